import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { pressedBySpace } from '#/components/controls/spaceBar';
import { timeOf } from '#/foundation/day';
import { leavesFocus } from '#/foundation/platform/fieldFocus';
import { colors, textBold, textRegular, textSize, widthScale } from '#/foundation/theme';
import { fill } from '#/foundation/words';
import { useIsOnline } from '#/store/online';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { unlessTyping } from './products/keypad';

type TitleBarProps = {
  /** When the last inventory was closed. */
  closedAt: string | null | undefined;
  busy: boolean;
  isRemoving: boolean;
  onSwitchMode: (isRemoving: boolean) => void;
  onManualSync: () => unknown;
  onAutoSync: () => unknown;
  /** Without it there is no button. */
  onAddNew?: () => void;
};

export function TitleBar({
  closedAt,
  busy,
  isRemoving,
  onSwitchMode,
  onManualSync,
  onAutoSync,
  onAddNew,
}: TitleBarProps) {
  const isConnected = useIsOnline();
  const isSyncOn = useAppSelector(({ inventoryReducer }) => inventoryReducer.autoSyncEnabled);
  const closed = timeOf(closedAt);
  return (
    <View style={styles.bar}>
      <View style={styles.titles}>
        <Text role="heading" style={styles.title}>
          {translate('manageInventory')}
        </Text>
        {closed && (
          <Text style={styles.closed}>
            {fill(translate('LastClosedInventoryMessage'), closed.format('ll'), closed.format('LT'))}
          </Text>
        )}
      </View>
      <ModeSwitch isOn={isRemoving} onPress={() => onSwitchMode(!isRemoving)} />
      <View style={styles.divider} />
      <View {...leavesFocus}>
        <IconButton
          picture="ManualSync"
          name={a11yLabel('syncNow')}
          size={20}
          color={ink}
          disabled={!isConnected || busy}
          onPress={unlessTyping(onManualSync)}
        />
      </View>
      <IconButton
        picture={isSyncOn ? 'Sync' : 'SyncOff'}
        name={a11yLabel(isSyncOn ? 'autoSyncOn' : 'autoSyncOff')}
        size={20}
        color={ink}
        onPress={() => void onAutoSync()}
      />
      {onAddNew && (
        <>
          <View style={styles.divider} />
          <Button
            buttonText={translate('AddNew').toLocaleUpperCase()}
            disabled={isRemoving || !isSyncOn}
            onButtonPress={onAddNew}
            filledbuttonText={styles.buttonText}
          />
        </>
      )}
    </View>
  );
}

/** A custom switch, since the system's is too small for a glove: both words belong to the control. */
const ModeSwitch = ({ isOn, onPress }: { isOn: boolean; onPress: () => void }) => (
  <Pressable
    role="switch"
    aria-label={translate('removeInventory')}
    aria-checked={isOn}
    onPress={onPress}
    {...pressedBySpace(onPress)}
    style={styles.mode}
  >
    <Text style={styles.modeText}>{translate('takeInventory')}</Text>
    <View style={[styles.track, isOn && styles.trackOn]}>
      <View style={[styles.thumb, isOn && styles.thumbOn]} />
    </View>
    <Text style={styles.modeText}>{translate('removeInventory')}</Text>
  </Pressable>
);

const ink = '#424242';

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingVertical: 6,
    paddingHorizontal: widthScale(16),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
  titles: { flex: 1, minWidth: widthScale(200) },
  title: textBold(24),
  closed: textRegular(12, colors.grey),
  divider: { width: 1, height: 24, marginHorizontal: 10, backgroundColor: colors.borderGray },
  buttonText: { fontSize: textSize(14) },
  mode: { minHeight: TOUCH_TARGET, flexDirection: 'row', alignItems: 'center', gap: 8 },
  modeText: textRegular(13),
  track: {
    width: 38,
    height: 14,
    justifyContent: 'center',
    borderRadius: 7,
    backgroundColor: colors.disabledGray,
  },
  trackOn: { alignItems: 'flex-end', backgroundColor: colors.skyBlue },
  thumb: { width: 22, height: 22, borderRadius: 11, backgroundColor: ink },
  thumbOn: { backgroundColor: colors.blueShade },
});
