import type { UnknownAction } from '@reduxjs/toolkit';
import { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { filterByName, sortLines } from '#/ordering/lineList';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { anyPrice, FilterCategory, FilterOption, filterPanel, isNarrowed } from '#/store/filterPanel';
import { useLoginInfo } from '#/store/signedIn';
import { TextKey, translate } from '#/texts';

import { CheckBox } from '../controls/CheckBox';
import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { Pill } from '../controls/Pill';
import { TextLink } from '../controls/TextLink';
import { PriceSlider } from './PriceSlider';
import { SearchBar } from '../search/SearchField';

export type FilterRow<Key extends string> = {
  key: Key;
  title: TextKey;
  /** Options of the same name show as one. */
  oncePerName?: boolean;
  /** The label of its only option, whatever the service calls it. */
  only?: TextKey;
  /** Present in every response, so it doesn't show whether the options have loaded. */
  aside?: boolean;
  /** The screen leaves it out, though its options load with the others. */
  hidden?: boolean;
};

export type FilterActions<Key extends string> = ReturnType<typeof filterPanel<unknown, Key>>['actions'];

type FilterBlockProps<Key extends string> = {
  row: FilterRow<Key>;
  category: FilterCategory<Key>;
  actions: FilterActions<Key>;
  dispatch: (action: UnknownAction) => unknown;
  /** The category fills the whole panel. */
  isFullView: boolean;
  openFullView: () => void;
  searchedText: string;
  setSearchedText: (text: string) => void;
};

const shownAtFirst = isTablet ? 10 : 5;

/** One category of a filter panel: its title, and below it the options or the price range. */
export function FilterBlock<Key extends string>(props: FilterBlockProps<Key>) {
  const { row, category, actions, dispatch, isFullView, openFullView, searchedText, setSearchedText } = props;
  const { id, key, isExpanded, isShowMore } = category;
  const title = translate(row.title).replace(':', '').toUpperCase();
  const options = sortLines(
    row.oncePerName ? firstOfEachName(category.subList) : (category.subList ?? []),
    'name',
  );
  const isLong = options.length > shownAtFirst;
  const [chosen, mark] = useChoice(category, options);
  const toggleMore = () => dispatch(actions.showMoreOrLess({ id, key }));

  const visible = isFullView
    ? filterByName(options, searchedText, ({ name }) => name)
    : isShowMore && !isTablet
      ? options
      : options.slice(0, shownAtFirst);
  return (
    <View style={styles.block}>
      {!isFullView && (
        <Pressable
          role="button"
          aria-label={[title, mark].filter(Boolean).join(', ')}
          aria-expanded={isExpanded}
          onPress={() => dispatch(actions.expandFilterCatagory(category))}
          style={styles.title}
        >
          <Text style={styles.titleText}>{title}</Text>
          {mark !== '' && <Pill>{mark}</Pill>}
          <DecorativeImage source={images[isExpanded ? 'UpArrow' : 'DownArrow']} style={styles.arrow} />
        </Pressable>
      )}
      {(isExpanded || isFullView) && (
        <View style={styles.content}>
          {isFullView && (
            <SearchBar
              hideMic
              hideScan
              placeholder={translate('searchHere')}
              value={searchedText}
              onChangeText={setSearchedText}
              onPressCross={() => setSearchedText('')}
            />
          )}
          {!row.only && (
            <View style={styles.tools}>
              <TextLink
                isInline
                text={translate('ClearAll').toUpperCase()}
                name={`${translate('ClearAll')}, ${title}`}
                disabled={!chosen}
                onPress={() => dispatch(actions.clearFilters({ isClearAll: false, id, key }))}
              />
              {isTablet && isLong && !isFullView && (
                <IconButton
                  picture="SearchWithBorder"
                  name={`${translate('Search')}, ${title}`}
                  size={32}
                  onPress={openFullView}
                />
              )}
            </View>
          )}
          {category.subList ? (
            visible.map((option) => (
              <Option
                key={option.id}
                option={row.only ? { ...option, name: translate(row.only) } : option}
                onPress={() =>
                  dispatch(actions.selectFilter({ mainId: id, id: option.id, key, name: option.name }))
                }
              />
            ))
          ) : (
            <PriceSlider
              range={{ ...anyPrice, ...category }}
              onRelease={(range) => dispatch(actions.selectFilter({ mainId: id, ...range, key }))}
            />
          )}
          {isLong && !isFullView && (
            <TextLink
              isInline
              text={
                isTablet
                  ? `${translate('ViewAll')} (${options.length})`
                  : isShowMore
                    ? translate('ShowLess')
                    : `${translate('ShowMore')} (${options.length - shownAtFirst})`
              }
              onPress={isTablet ? openFullView : toggleMore}
            />
          )}
        </View>
      )}
    </View>
  );
}

/** Whether anything is chosen, and what the pill beside the title says of it. */
function useChoice(
  category: FilterCategory,
  options: readonly FilterOption[],
): [chosen: boolean, mark: string] {
  const sign = useLoginInfo()?.currencySymbol ?? '';
  const count = options.filter(({ isSelected }) => isSelected).length;
  if (category.subList) return [count > 0, count > 0 ? String(count) : ''];
  const range = `${sign}${category.minPrice} - ${sign}${category.maxPrice}`;
  return isNarrowed(category) ? [true, range] : [false, ''];
}

const firstOfEachName = (options: readonly FilterOption[] = []) => [
  ...new Map([...options].reverse().map((option) => [option.name, option])).values(),
];

const Option = ({ option, onPress }: { option: FilterOption; onPress: () => void }): ReactNode => (
  <CheckBox label={option.name} checked={option.isSelected} onPress={onPress}>
    {option.imageName ? <DecorativeImage source={{ uri: option.imageName }} style={styles.picture} /> : null}
    <Text style={styles.optionText}>{option.name}</Text>
  </CheckBox>
);

const styles = StyleSheet.create({
  block: { borderBottomWidth: 1, borderBottomColor: colors.grayScale1, backgroundColor: colors.white },
  title: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  titleText: { flexShrink: 1, ...textBold(14) },
  arrow: {
    width: normalize(14),
    height: normalize(14),
    marginLeft: 'auto',
    resizeMode: 'contain',
    tintColor: colors.grayScale3,
  },
  content: { paddingHorizontal: 16, paddingBottom: 12 },
  tools: { flexDirection: 'row', justifyContent: 'space-between' },
  picture: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  optionText: { flexShrink: 1, ...textRegular(14) },
});
