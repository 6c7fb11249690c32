import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { PendingOrder } from '#/api/approvals';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';
import { translate } from '#/texts';

import { Button } from '../controls/Button';
import { DecorativeImage } from '../controls/DecorativeImage';
import { TOUCH_TARGET } from '../controls/IconButton';
import { dashBoardStyles } from './dashBoardStyles';
import type { Decision } from './useOrderDecision';

const buttons = [
  { decision: 'deny', label: 'DENY', picture: 'Deny', color: colors.errorText },
  { decision: 'defer', label: 'DEFER', picture: 'Defer', color: colors.blueShade },
  { decision: 'approve', label: 'APPROVE', picture: 'Correct', color: colors.greenText },
] as const;

const buttonsOf = ({ allowDefer }: PendingOrder) =>
  buttons.filter(({ decision }) => decision !== 'defer' || allowDefer);

type DecisionProps = { order: PendingOrder; onDecide: (decision: Decision) => void };

/** At the foot of a card. `of` names the card to a screen reader. */
export const DecisionButtons = ({ order, of, onDecide }: DecisionProps & { of: string }) => (
  <View style={styles.row}>
    {buttonsOf(order).map((button) => (
      <TextButton key={button.decision} button={button} of={of} onPress={() => onDecide(button.decision)} />
    ))}
  </View>
);

/** Below the lines of an order. */
export function DecisionBar({ order, onDecide }: DecisionProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.row, styles.bar, isTablet && styles.tabletBar, { marginBottom: bottom }]}>
      {buttonsOf(order).map((button) =>
        isTablet ? (
          <FramedButton key={button.decision} button={button} onPress={() => onDecide(button.decision)} />
        ) : (
          <TextButton key={button.decision} button={button} onPress={() => onDecide(button.decision)} />
        ),
      )}
    </View>
  );
}

type ButtonProps = { button: (typeof buttons)[number]; onPress: () => void };

/** On a card its icon stands beside the text, in the bar above it. */
const TextButton = ({ button: { label, picture, color }, of, onPress }: ButtonProps & { of?: string }) => (
  <Pressable
    role="button"
    aria-label={of ? `${translate(label)}, ${of}` : undefined}
    onPress={onPress}
    style={({ pressed }) => [styles.button, of === undefined && styles.inBar, pressed && styles.pressed]}
  >
    <DecorativeImage source={images[picture]} style={[styles.icon, { tintColor: color }]} />
    <Text style={[dashBoardStyles.buttonTextOrder, { color }]}>{translate(label)}</Text>
  </Pressable>
);

const framedColors = { deny: colors.black, defer: colors.buttonBgColor, approve: colors.white };

function FramedButton({ button: { decision, label, picture }, onPress }: ButtonProps) {
  const color = framedColors[decision];
  const isOutlined = decision !== 'approve';
  return (
    <Button
      buttonText={translate(label)}
      onButtonPress={onPress}
      isEmptyButton={isOutlined}
      icon={images[picture]}
      iconColor={color}
      filledbuttonText={{ color }}
      filledButtonStyle={[styles.framed, isOutlined && { borderColor: color }]}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    borderTopWidth: 1,
    borderColor: colors.borderGray,
  },
  bar: { backgroundColor: colors.white },
  tabletBar: { gap: 16, paddingHorizontal: 16, paddingVertical: 10 },
  button: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: isTablet ? 16 : normalize(10),
  },
  inBar: { flex: 1, flexDirection: 'column', gap: 2, paddingVertical: 10 },
  pressed: { opacity: 0.5 },
  icon: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  framed: { minWidth: 160 },
});
