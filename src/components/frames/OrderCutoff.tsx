/*
 * Lets the user choose accounts from a list that is copied from the store when the component
 * mounts. A tap goes through change, which refuses it offline, updates the copy and on phones
 * saves at once; on tablets the cross saves and then closes. The ids last saved are remembered, so
 * an unchanged choice isn't sent again. Cut-off times are the one thing still taken live from the
 * store, and are merged into the rows at each render.
 */
import { useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import type { Account } from '#/api/accounts';
import { timeOf } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { toast } from '#/foundation/messages';
import {
  colors,
  FONT_FAMILY,
  normalize,
  textBold,
  textRegular,
  textSize,
  widthScale,
} from '#/foundation/theme';
import { saveChoice, toggleAll, toggleOne } from '#/session/accountChoice';
import { isCloseToCutoff } from '#/store/accounts';
import { useIsOnline } from '#/store/online';
import { asList } from '#/store/read';
import { useAppSelector } from '#/store/store';
import { titled, translate } from '#/texts';

import { CheckBox } from '../controls/CheckBox';
import { DecorativeImage } from '../controls/DecorativeImage';
import { useBottomInset } from '../fields/FieldScrollView';
import { Header } from './Header';

type OrderCutoffProps = {
  /** Closes the panel that it is rendered in, on tablets. */
  onPressCross?: () => void;
  /** Called after each change that is saved. */
  onAccountChange?: () => void;
};

/** The accounts that the user orders through, each with its next cut-off. Phones save every change, tablets at the cross. */
export function OrderCutoff({ onPressCross, onAccountChange }: OrderCutoffProps) {
  const { accounts, newAccounts } = useAppSelector((state) => state.dashBoardReducer);
  const isConnected = useIsOnline();
  // Read once: later responses change nothing in an open selector but the cut-offs, which are others every day.
  const [list, setList] = useState(() =>
    asList(accounts)
      .filter(({ displayAccount }) => displayAccount)
      .map((account) => ({ ...account, selected: newAccounts?.includes(account.accountId) ?? false })),
  );
  // The starting point for the comparison in save: the ids that were selected on opening.
  const [saved, setSaved] = useState(() => chosenIn(list));
  const aboveSystemBar = useBottomInset();

  // Takes the choice as an argument because setList shows its effect only in the next render;
  // right after a tap, list is still the old one.
  function save(choice: typeof list) {
    const ids = chosenIn(choice);
    // Arrays are compared as text, so ids 3 and 7 become "3,7". The order matters, and chosenIn
    // keeps that of the list. An unchanged choice ends here, without calling onAccountChange.
    if (String(ids) === String(saved)) return;
    setSaved(ids);
    // Not awaited, so onAccountChange runs without waiting for the result.
    void saveChoice(ids);
    onAccountChange?.();
  }
  function change(choice: typeof list) {
    // The tap is dropped before it reaches the list. The panel is closed directly, not by way of
    // save, so earlier taps on a tablet are not saved here.
    if (!isConnected) {
      toast.error(translate('offlineMessage'));
      onPressCross?.();
      return;
    }
    setList(choice);
    // On tablets the choice stays in the list until the cross is pressed.
    if (!isTablet) save(choice);
  }

  // Rows take the selection from the copy and the cut-offs from the store. An account that is no
  // longer in the store keeps the cut-offs it was opened with. Taps toggle the copy, not this
  // merged list.
  const withCutOffs = list.map((account) => {
    const newest = asList(accounts).find(({ accountId }) => accountId === account.accountId) ?? account;
    return { ...account, accountCutOffTimes: newest.accountCutOffTimes };
  });
  // Decides the box for all accounts: 2 of 5 gives the mixed mark, 5 of 5 the full one.
  const chosen = chosenIn(list).length;
  return (
    <View style={styles.panel}>
      {isTablet && (
        <Header
          headerText={titled('accounts')}
          showCross
          onPressCross={() => {
            save(list);
            onPressCross?.();
          }}
        />
      )}
      <FlatList
        data={withCutOffs}
        contentContainerStyle={aboveSystemBar}
        keyExtractor={({ accountId }) => String(accountId)}
        ListHeaderComponent={
          <CheckBox
            label={translate('AllAccounts')}
            checked={chosen > 0 && chosen < list.length ? 'mixed' : true}
            onPress={() => change(toggleAll(list))}
            style={styles.row}
          />
        }
        renderItem={({ item }) => (
          <AccountRow account={item} onPress={() => change(toggleOne(list, item.accountId))} />
        )}
      />
    </View>
  );
}

const chosenIn = (list: readonly Account[]) =>
  list.filter(({ selected }) => selected).map(({ accountId }) => accountId);

function AccountRow({ account, onPress }: { account: Account; onPress: () => void }) {
  const { distributionCenterName, accountCode, selected, accountCutOffTimes } = account;
  const accountName = account.accountName?.trim() ?? '';
  const isClose = isCloseToCutoff(account);
  // Only the first cut-off is shown. A missing or empty list leaves next undefined, and the row
  // then has no time lines.
  const [next] = accountCutOffTimes ?? [];
  // The pairs serve twice: flattened into the spoken label, and as the visible lines. The label is
  // also the line's key, so the two texts must differ.
  const times: [label: string, time: string][] = next
    ? [
        [
          translate('NextOrderCutoff'),
          `${dayIn(next.nextAvailableOrderDate)} ${translate('at')} ${next.cutOffTimeAndZone ?? ''}`,
        ],
        [translate('forNextDeliveryOn'), dayIn(next.nextAvailableDeliveryDate)],
      ]
    : [];
  return (
    <CheckBox
      label={[distributionCenterName, accountName, `#${accountCode ?? ''}`, ...times.flat()].join(', ')}
      checked={selected}
      onPress={onPress}
      style={[styles.row, styles.account]}
    >
      <View style={styles.texts}>
        <View style={styles.center}>
          {isClose && <DecorativeImage source={images.Warning} style={styles.warning} />}
          <Text style={styles.name}>{distributionCenterName}</Text>
        </View>
        <Text style={styles.text}>{accountName}</Text>
        <Text style={[styles.text, styles.code]}>#{accountCode}</Text>
        {times.map(([label, time]) => (
          <Text key={label} style={styles.label}>
            {label}: <Text style={[styles.time, isClose && styles.close]}>{time}</Text>
          </Text>
        ))}
      </View>
    </CheckBox>
  );
}

/**
 * Gives empty text when timeOf returns nothing, so that "undefined" never gets into a line. The
 * day has two digits, as in 05.
 */
const dayIn = (time: string | null) => timeOf(time)?.format('ddd, MMM DD') ?? '';

const styles = StyleSheet.create({
  panel: { flex: 1, backgroundColor: colors.white },
  row: { paddingVertical: 12, paddingRight: widthScale(16) },
  account: { alignItems: 'flex-start', borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  texts: { flex: 1, gap: 2 },
  center: { flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: 2 },
  warning: { width: normalize(16), height: normalize(16), resizeMode: 'contain', tintColor: colors.error },
  name: { flexShrink: 1, ...textBold(16) },
  text: textRegular(14),
  code: { color: colors.grey, marginBottom: 6 },
  label: { color: colors.grayScale3, fontFamily: FONT_FAMILY.LatoItalic, fontSize: textSize(12) },
  time: { color: colors.black, fontFamily: FONT_FAMILY.LatoBold },
  close: { color: colors.errorText },
});
