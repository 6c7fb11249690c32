/*
 * Builds the home header from flags: menu and back at the left, sync, plus, receipt and cart at
 * the right, and a title that can act as a dropdown button. The open state of the dropdown and the
 * sync states belong to the caller and come in as props. The menu is the exception, as its button
 * opens the shared menu unless the caller passes a handler. The ordering right is checked here for
 * plus and receipt, and again inside PhoneCart for budget and cart.
 */
import { Pressable, StyleSheet, View } from 'react-native';

import { images } from '#/foundation/images';
import { colors, enterpriseTheme, menuColors, normalize } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { HeaderBar, HeaderTitle, PhoneCart, PhoneCartProps } from './HeaderBar';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { menuOpen } from '../navigation';

type MainHeaderProps = PhoneCartProps & {
  /**
   * Empty text renders no title, and so no dropdown button either.
   */
  headerText?: string;
  /** The title is plain text; otherwise it opens something below it. */
  isUnitUser?: boolean;
  onPressDown?: () => void;
  isDropdownOpen?: boolean;
  /**
   * Colours the title; a title that can be pressed gets a warning picture too.
   */
  shouldShowError?: boolean;
  /** The round button that opens the menu. */
  showToggle?: boolean;
  /**
   * Replaces the opening of the menu, rather than adding to it.
   */
  onPressToggle?: () => void;
  back?: boolean;
  onBackPress?: () => void;
  showPlus?: boolean;
  onPressPlus?: () => void;
  /** Shown only together with the cart. */
  showAddReceipt?: boolean;
  onPressAddReceipt?: () => void;
  /** The two buttons of the inventory home. */
  manualSync?: boolean;
  /**
   * Leaving it out disables the manual button, just as false does.
   */
  isManualSyncActive?: boolean;
  onPressManualSync?: () => void;
  isAutoSyncEnabled?: boolean;
  onPressAutoSync?: () => void;
};

/** The title bar of the phone homes. */
export function MainHeader(props: MainHeaderProps) {
  const may = useRights();
  const { headerText = '', showCart = false } = props;
  // With `showCart`, the plus and receipt buttons need the ordering right too.
  const ordering = showCart && may('ACCESS_MOBILE_APP_ORDERING_MODULE');
  // Take a user without the ordering right: with showCart the plus is hidden, without showCart it
  // is shown. The receipt button is hidden from that user in both cases, and from everyone when
  // showCart is off.
  return (
    <HeaderBar
      left={
        <>
          {props.showToggle && <MenuButton onPress={props.onPressToggle ?? (() => menuOpen.set(true))} />}
          {props.back && <IconButton picture="Back" name={a11yLabel('back')} onPress={props.onBackPress} />}
        </>
      }
      right={
        <>
          {props.manualSync && <SyncButtons {...props} />}
          {props.showPlus && (ordering || !showCart) && (
            <IconButton picture="Plus" name={a11yLabel('plus')} onPress={props.onPressPlus} />
          )}
          {props.showAddReceipt && ordering && (
            <IconButton
              picture="AddReceipt"
              name={translate('createReceipt')}
              onPress={props.onPressAddReceipt}
            />
          )}
          <PhoneCart {...props} />
        </>
      }
    >
      {headerText !== '' && <Title {...props} headerText={headerText} />}
    </HeaderBar>
  );
}

function Title({ headerText, ...props }: MainHeaderProps & { headerText: string }) {
  const title = (
    <HeaderTitle color={props.shouldShowError ? colors.errorText : colors.black}>{headerText}</HeaderTitle>
  );
  // Returning here skips the Pressable, so onPressDown, isDropdownOpen and the warning picture
  // have no effect for a plain title. An error then shows by colour alone.
  if (props.isUnitUser) return title;
  return (
    <Pressable
      role="button"
      aria-expanded={props.isDropdownOpen ?? false}
      onPress={props.onPressDown}
      style={styles.title}
    >
      {props.shouldShowError && (
        <DecorativeImage source={images.Warning} style={[styles.mark, { tintColor: colors.error }]} />
      )}
      {title}
      <DecorativeImage
        source={images.DownArrow}
        style={[styles.arrow, { tintColor: colors.black }, props.isDropdownOpen && styles.turned]}
      />
    </Pressable>
  );
}

/**
 * The pressable area is TOUCH_TARGET wide and high, while the visible disc inside it has its own
 * size.
 */
function MenuButton({ onPress }: { onPress: () => void }) {
  const info = useLoginInfo();
  // Disc and picture take their colours from the same theme, so they have to be changed as a pair.
  const theme = enterpriseTheme(info, menuColors);
  return (
    <Pressable role="button" aria-label={a11yLabel('menu')} onPress={onPress} style={styles.menu}>
      <View style={[styles.disc, { backgroundColor: theme.primary }]}>
        <DecorativeImage source={images.Menu} style={[styles.menuPicture, { tintColor: theme.text }]} />
      </View>
    </Pressable>
  );
}

/**
 * The second button changes its picture and its spoken name together, so that the state of auto
 * sync can be heard as well as seen. An undefined isAutoSyncEnabled counts as off.
 */
function SyncButtons(props: MainHeaderProps) {
  return (
    <>
      <IconButton
        picture="ManualSync"
        name={a11yLabel('syncNow')}
        color={grey}
        size={25}
        disabled={!props.isManualSyncActive}
        onPress={props.onPressManualSync}
      />
      <IconButton
        picture={props.isAutoSyncEnabled ? 'Sync' : 'SyncOff'}
        name={a11yLabel(props.isAutoSyncEnabled ? 'autoSyncOn' : 'autoSyncOff')}
        color={grey}
        onPress={props.onPressAutoSync}
      />
    </>
  );
}

const grey = '#424242';
/**
 * The radius is half of this, which makes the disc round, and the menu picture is half as wide as
 * the disc.
 */
const discSize = normalize(30);

const styles = StyleSheet.create({
  title: { minHeight: TOUCH_TARGET, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  mark: { width: normalize(16), height: normalize(16), marginRight: 6, resizeMode: 'contain' },
  arrow: { width: normalize(12), height: normalize(12), marginLeft: 6, resizeMode: 'contain' },
  turned: { transform: [{ rotate: '180deg' }] },
  menu: { width: TOUCH_TARGET, height: TOUCH_TARGET, alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: discSize,
    height: discSize,
    borderRadius: discSize / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  menuPicture: { width: discSize / 2, height: discSize / 2, resizeMode: 'contain' },
});
