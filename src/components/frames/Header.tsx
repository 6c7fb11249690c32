/*
 * Fills the shared header bar with whichever buttons the caller's flags ask for, a title and a
 * count of orders. It holds no state: each press goes straight to the caller's handler, while
 * budget and cart are left to PhoneCart, which checks the ordering right itself. The left side is
 * passed even when it has no button, so the bar keeps that space and the title stays centred.
 */
import { Pressable, StyleSheet, Text } from 'react-native';

import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { countText } from '#/texts/countText';
import { a11yLabel } from '#/texts/labels';

import { HeaderBar, HeaderTitle, PhoneCart, PhoneCartProps } from './HeaderBar';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';

type HeaderProps = PhoneCartProps & {
  /**
   * When empty, the order count is left out as well.
   */
  headerText?: string;
  /** A number of orders below the title; 0 renders nothing. */
  orderNum?: number;
  showBack?: boolean;
  goBack?: () => void;
  leftCross?: boolean;
  onLeftCrossPress?: () => void;
  showPlus?: boolean;
  /** Also the plus among the receipt icons. */
  onPressPlus?: () => void;
  showCross?: boolean;
  onPressCross?: () => void;
  /**
   * Empty text renders no button, whatever the handler.
   */
  rightText?: string;
  onPressRightText?: () => void;
  /**
   * Blocks the press and also greys the text.
   */
  rightTextDisabled?: boolean;
  showReceiptIcons?: boolean;
  onPressDelete?: () => void;
  /**
   * Has an effect only together with showReceiptIcons, as the edit button sits between trash and
   * plus.
   */
  showEditIcon?: boolean;
  onPressEdit?: () => void;
};

/** The title bar of phone screens below a home, and of some panels on phones and tablets. */
export function Header({ headerText = '', orderNum = 0, rightText = '', ...props }: HeaderProps) {
  // One element for two places, after showPlus and at the end of the receipt icons, so both share
  // onPressPlus. A caller that sets both flags gets two plus buttons.
  const plus = <IconButton picture="Plus" name={a11yLabel('plus')} onPress={props.onPressPlus} />;
  return (
    <HeaderBar
      left={
        <>
          {props.showBack && <IconButton picture="Back" name={a11yLabel('back')} onPress={props.goBack} />}
          {props.leftCross && (
            <IconButton picture="Close" name={a11yLabel('close')} onPress={props.onLeftCrossPress} />
          )}
        </>
      }
      right={
        <>
          {props.showPlus && plus}
          {props.showCross && (
            <IconButton picture="Close" name={a11yLabel('close')} onPress={props.onPressCross} />
          )}
          <PhoneCart {...props} />
          {rightText !== '' && (
            <Pressable
              role="button"
              disabled={props.rightTextDisabled}
              onPress={props.onPressRightText}
              style={styles.textButton}
            >
              <Text style={[styles.textButtonText, props.rightTextDisabled && styles.disabled]}>
                {rightText}
              </Text>
            </Pressable>
          )}
          {props.showReceiptIcons && (
            <>
              <IconButton picture="Trash" name={a11yLabel('delete')} onPress={props.onPressDelete} />
              {props.showEditIcon && (
                <IconButton picture="Edit" name={a11yLabel('edit')} onPress={props.onPressEdit} />
              )}
              {plus}
            </>
          )}
        </>
      }
    >
      {headerText !== '' && <HeaderTitle>{headerText}</HeaderTitle>}
      {headerText !== '' && orderNum > 0 && (
        <Text numberOfLines={1} style={styles.orders}>
          {countText(orderNum, 'order', 'Orders')}
        </Text>
      )}
    </HeaderBar>
  );
}

/**
 * The text button gets the minimum touch size in both directions, so that a short word is still
 * easy to hit.
 */
const styles = StyleSheet.create({
  orders: { textAlign: 'center', ...textRegular(12, colors.grayScale3) },
  textButton: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    paddingHorizontal: normalize(8),
    justifyContent: 'center',
  },
  textButtonText: textBold(14, colors.blueShade),
  disabled: { color: colors.disbaledButton },
});
