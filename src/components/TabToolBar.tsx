import { ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Image, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { ImageName, images } from '#/foundation/images';
import { colors, FONT_FAMILY, heightScale, normalize, textSize, widthScale } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';
import { spoken } from '#/texts/spoken';

import { Button } from './Button';
import { CheckBox } from './CheckBox';
import { IconButton, TOUCH_TARGET } from './IconButton';
import { PopOver } from './PopOver';
import { Mic, Scan, SearchInput, SearchPicture, SearchProps, useSearch } from './SearchField';

type TabToolBarProps = SearchProps & {
  /** Filter and sort order at the left, a search box that is always open at the right. */
  showNewView?: boolean;
  showFilter?: boolean;
  onPressFilter?: () => void;
  /** Anything: a filter is in force. */
  filterData?: unknown;
  showSortBy?: boolean;
  sortByText?: string;
  onPressSortBy?: () => void;
  showMic?: boolean;
  showScanner?: boolean;
  showCross?: boolean;
  /** After `onPressCross`, by the cross of the open search only. */
  clearSearch?: () => void;
  /** The search opens and stays open. */
  showAll?: boolean;
  /** Presses the cross in the user's place. */
  forcePressCross?: boolean;
  resetForcePressCross?: () => void;
} & MenuProps;

type MenuProps = {
  /** No choice of the kind of search. */
  showSearchOnly?: boolean;
  /** Whether that choice is open; `showOptions` asks the host to change it. */
  showSearchOptions?: boolean;
  showOptions?: (show: boolean) => void;
  /** Neither more menu nor expand button. */
  isGridView?: boolean;
  /** No more menu. */
  hideMore?: boolean;
  showPressMoreOption?: boolean;
  showPressOptions?: (show: boolean) => void;
  /** The host has columns to choose from. */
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
      name={spoken('filter')}
      color={props.filterData ? colors.blueShade : colors.grayScale3}
      onPress={props.onPressFilter}
    />
  );
  const cross = (onPress: () => void) => (
    <IconButton picture="Cross" name={spoken('clear')} size={13} color="#424242" onPress={onPress} />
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
            setTimeout(() => setSearchOpen(true)); // beneath the list of kinds the field could not take the focus
          }}
        />
      )}
      {!props.isGridView && !props.hideMore && <MoreMenu {...props} />}
      {!props.isGridView && (
        <IconButton
          picture="Crop"
          name={spoken('expand')}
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
  const name = spoken('waysToSearch');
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
  const name = spoken('more');
  const close = () => props.closeShowHideCol?.();
  return (
    <View ref={button}>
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
    {picture && <Image source={images[picture]} alt="" style={styles.optionPicture} />}
    <Text style={styles.optionText}>{children.toUpperCase()}</Text>
  </Pressable>
);

/** A column of a table. The host's further fields come back as they are. */
export type ColumnItem = { text: string; checked: boolean; [field: string]: unknown };

type ShowAndHideColProps = {
  items?: readonly ColumnItem[];
  filterItems: (items: ColumnItem[]) => void;
  closeShowAndHideDialog: () => void;
};

/** Chooses the columns of a table. One stays in any case. */
export function ShowAndHideCol({ items, filterItems, closeShowAndHideDialog }: ShowAndHideColProps) {
  const [shown, setShown] = useState(items ?? []);
  const [before, setBefore] = useState(items);
  const [warning, setWarning] = useState(false);
  if (items && items !== before) {
    setBefore(items);
    setShown(items);
  }

  function change(next: ColumnItem[]) {
    setShown(next);
    filterItems(next);
  }
  function toggleItems(index: number) {
    const toggled = shown.map((item, at) => (at === index ? { ...item, checked: !item.checked } : item));
    const isLast = !toggled.some((item) => item.checked);
    setWarning(isLast);
    change(isLast ? [...shown] : toggled);
  }

  return (
    <View style={styles.columns}>
      {warning ? (
        <Text role="alert" style={[styles.title, styles.warning]}>
          {translate('atLeastOneColumnMustBeSelected')}
        </Text>
      ) : (
        <Text role="heading" style={styles.title}>
          {translate('showAndHideColumns').toUpperCase()}
        </Text>
      )}
      <ScrollView style={styles.rows} alwaysBounceVertical={false}>
        {shown.map(({ text, checked }, index) => (
          <CheckBox key={index} label={text} checked={checked} onPress={() => toggleItems(index)} />
        ))}
      </ScrollView>
      <View style={styles.buttons}>
        <Button
          isEmptyButton
          buttonText={translate('close')}
          filledButtonStyle={[styles.button, styles.grey]}
          filledbuttonText={styles.greyText}
          onButtonPress={closeShowAndHideDialog}
        />
        <Button
          buttonText={translate('reset').toUpperCase()}
          filledButtonStyle={styles.button}
          onButtonPress={() => change(shown.map((item) => ({ ...item, checked: true })))}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: TOUCH_TARGET + 2,
    flexDirection: 'row',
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
  sortText: {
    color: colors.blackShade,
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(14),
    textDecorationLine: 'underline',
  },
  box: {
    width: widthScale(256),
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
  optionText: {
    flexShrink: 1,
    color: colors.blackShade,
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(12),
  },
  columns: { flexShrink: 1, borderRadius: normalize(8), backgroundColor: colors.white },
  title: {
    padding: 16,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    color: '#424242',
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(14),
  },
  warning: { color: colors.redShade, fontSize: textSize(12) },
  rows: { flexGrow: 0, flexShrink: 1, maxHeight: heightScale(220) },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    padding: 12,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
  },
  button: { flexGrow: 1 },
  grey: { borderColor: colors.disabledGray },
  greyText: { color: colors.grayScale3 },
});
