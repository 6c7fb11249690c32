import { ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { ImageName, images } from '#/foundation/images';
import { leavesFocus } from '#/foundation/platform/fieldFocus';
import { colors, normalize, textBold, widthScale } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { PopOver } from '../layers/PopOver';
import { Mic, Scan, SearchInput, SearchPicture, SearchProps, useSearch } from '../search/SearchField';
import { ColumnItem, ShowAndHideCol } from './ShowAndHideCol';

type TabToolBarProps = SearchProps & {
  /** Filter and sort order at the left, a search box that is always open at the right. */
  showNewView?: boolean;
  /** The sort order stands in that view only. */
  showSortBy?: boolean;
  sortByText?: string;
  onPressSortBy?: () => void;
  showFilter?: boolean;
  onPressFilter?: () => void;
  /** Any value means that a filter is applied. */
  filterData?: unknown;
  showMic?: boolean;
  showScanner?: boolean;
  showCross?: boolean;
  /** After `onPressCross`, by the cross of the open search only. */
  clearSearch?: () => void;
  /** The search opens and stays open. */
  showAll?: boolean;

  // The app does not use these.
  /** Acts as if the user had pressed the cross. */
  forcePressCross?: boolean;
  resetForcePressCross?: () => void;
} & MenuProps;

type MenuProps = {
  /** No choice of the kind of search. */
  showSearchOnly?: boolean;
  /** Whether that choice is open; `showOptions` asks the parent to change it. */
  showSearchOptions?: boolean;
  showOptions?: (show: boolean) => void;
  /** Neither more menu nor expand button. */
  isGridView?: boolean;
  /** No more menu. */
  hideMore?: boolean;
  showPressMoreOption?: boolean;
  showPressOptions?: (show: boolean) => void;
  /** The parent has columns to choose from. */
  pressMoreIconVisible?: boolean;
  showAndHideColumn?: () => void;
  showandHideColStatus?: boolean;
  showAndHideItems?: readonly ColumnItem[];
  setShowAndHideCol?: (items: ColumnItem[]) => void;
  closeShowHideCol?: () => void;
};

/** The bar above a tablet's list. */
export function TabToolBar(props: TabToolBarProps) {
  const { showNewView, showAll = false, forcePressCross = false, showMic, showScanner } = props;
  const { field, overlays } = useSearch(props);
  const [isSearchOpen, setSearchOpen] = useState(showAll);
  const [before, setBefore] = useState({ showAll, forcePressCross });
  if (showAll !== before.showAll || forcePressCross !== before.forcePressCross) {
    setBefore({ showAll, forcePressCross });
    if (showAll) setSearchOpen(true);
    else if (forcePressCross) setSearchOpen(false);
  }
  const force = useEffectEvent(() => {
    props.resetForcePressCross?.();
    field.onPressCross?.();
  });
  useEffect(() => {
    if (forcePressCross) force();
  }, [forcePressCross]);
  function pressCross() {
    setSearchOpen(showAll);
    field.onPressCross?.();
  }

  const filter = props.showFilter && (
    <IconButton
      picture="Filter"
      name={a11yLabel('filter')}
      color={props.filterData ? colors.blueShade : colors.grayScale3}
      onPress={props.onPressFilter}
    />
  );
  const cross = (onPress: () => void) => (
    <IconButton picture="Cross" name={a11yLabel('clear')} size={13} color="#424242" onPress={onPress} />
  );
  const mic = showMic && <Mic onPress={field.onPressMic} />;
  const scan = showScanner && <Scan onPress={field.onPressScan} />;

  if (showNewView)
    return (
      <View style={styles.bar}>
        {filter}
        {props.showSortBy && (
          <Pressable role="button" onPress={props.onPressSortBy} style={styles.sort}>
            <Text style={styles.sortText}>{props.sortByText}</Text>
          </Pressable>
        )}
        <View style={styles.gap} />
        <View style={styles.box}>
          {field.value ? cross(pressCross) : <SearchPicture />}
          <SearchInput {...field} autoFocus={false} size={14} />
        </View>
        {mic}
        {scan}
        {overlays}
      </View>
    );

  if (isSearchOpen)
    return (
      <View style={styles.bar}>
        {filter}
        <View style={styles.badge}>
          <SearchPicture />
        </View>
        <SearchInput {...field} size={14} />
        {mic}
        {mic && scan && <View style={styles.divider} />}
        {scan}
        {props.showCross &&
          cross(() => {
            pressCross();
            props.clearSearch?.();
          })}
        {overlays}
      </View>
    );

  return (
    <View style={styles.bar}>
      {filter}
      <View style={styles.gap} />
      <IconButton
        picture="Search"
        name={translate('Search')}
        size={18}
        color={colors.grayScale3}
        onPress={() => setSearchOpen(true)}
      />
      {!props.showSearchOnly && (
        <SearchKinds
          {...props}
          onChoose={(kind) => {
            if (kind === 'Scan') field.onPressScan?.();
            if (kind === 'Mic') field.onPressMic?.();
            props.showOptions?.(false);
            setTimeout(() => setSearchOpen(true)); // it can't take the focus until the list of kinds closes
          }}
        />
      )}
      {!props.isGridView && !props.hideMore && <MoreMenu {...props} />}
      {!props.isGridView && (
        <IconButton
          picture="Crop"
          name={a11yLabel('expand')}
          size={18}
          color={colors.grayScale3}
          onPress={() => props.showOptions?.(false)}
        />
      )}
      {overlays}
    </View>
  );
}

const kinds = [
  { picture: 'TextIcon', text: 'TextSearch' },
  { picture: 'Mic', text: 'VoiceSearch' },
  { picture: 'Scan', text: 'BarcodeScanSearch' },
] as const satisfies { picture: ImageName; text: TextKey }[];

type SearchKindsProps = MenuProps & { onChoose: (kind: (typeof kinds)[number]['picture']) => void };

function SearchKinds({ showSearchOptions = false, showOptions, onChoose }: SearchKindsProps) {
  const button = useRef<View>(null);
  const name = a11yLabel('waysToSearch');
  return (
    <View ref={button}>
      <IconButton
        picture={showSearchOptions ? 'UpArrow' : 'DownArrow'}
        name={name}
        size={18}
        color={colors.grayScale3}
        onPress={() => showOptions?.(!showSearchOptions)}
        style={showSearchOptions && styles.lit}
      />
      {showSearchOptions && (
        <PopOver name={name} anchor={button} width={widthScale(200)} onClose={() => showOptions?.(false)}>
          {kinds.map(({ picture, text }) => (
            <Option key={text} picture={picture} onPress={() => onChoose(picture)}>
              {translate(text)}
            </Option>
          ))}
        </PopOver>
      )}
    </View>
  );
}

function MoreMenu(props: MenuProps) {
  const { showPressMoreOption = false, showPressOptions, pressMoreIconVisible = false } = props;
  const button = useRef<View>(null);
  const open = showPressMoreOption && pressMoreIconVisible;
  const name = a11yLabel('more');
  const close = () => props.closeShowHideCol?.();
  return (
    <View ref={button} {...leavesFocus}>
      <IconButton
        picture="VerticalDots"
        name={name}
        size={18}
        color={colors.grayScale3}
        onPress={() => showPressOptions?.(!showPressMoreOption)}
        style={open && styles.lit}
      />
      {open && (
        <PopOver
          name={name}
          anchor={button}
          width={widthScale(200)}
          onClose={() => showPressOptions?.(false)}
        >
          <Option onPress={props.showAndHideColumn}>{translate('showAndHideColumns')}</Option>
        </PopOver>
      )}
      {props.showandHideColStatus && (
        <PopOver
          name={translate('showAndHideColumns')}
          anchor={button}
          width={widthScale(240)}
          onClose={close}
        >
          <ShowAndHideCol
            items={props.showAndHideItems}
            filterItems={(items) => props.setShowAndHideCol?.(items)}
            closeShowAndHideDialog={close}
          />
        </PopOver>
      )}
    </View>
  );
}

type OptionProps = { picture?: ImageName; onPress?: () => void; children: string };

const Option = ({ picture, onPress, children }: OptionProps): ReactNode => (
  <Pressable role="button" onPress={onPress} style={({ pressed }) => [styles.option, pressed && styles.lit]}>
    {picture && <DecorativeImage source={images[picture]} style={styles.optionPicture} />}
    <Text style={styles.optionText}>{children.toUpperCase()}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  bar: {
    minHeight: TOUCH_TARGET + 2,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  gap: { flex: 1 },
  sort: {
    minHeight: TOUCH_TARGET,
    minWidth: TOUCH_TARGET,
    flexShrink: 1,
    justifyContent: 'center',
    paddingHorizontal: 8,
  },
  sortText: { ...textBold(14), textDecorationLine: 'underline' },
  box: {
    width: widthScale(256),
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: colors.disabledGray,
    borderRadius: normalize(8),
  },
  badge: { marginRight: 8, borderRadius: TOUCH_TARGET / 2, paddingVertical: 16, backgroundColor: '#E3F2FD' },
  divider: { width: 1, height: 24, backgroundColor: colors.disabledGray },
  lit: { backgroundColor: '#E3F2FD' },
  option: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  optionPicture: {
    width: normalize(18),
    height: normalize(18),
    resizeMode: 'contain',
    tintColor: colors.grayScale3,
  },
  optionText: { flexShrink: 1, ...textBold(12) },
});
