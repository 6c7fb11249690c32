import { ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { sortName, SortPopUp } from '#/components/pickers/SortPopUp';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { translate } from '#/texts';

import type { Order, Tab } from './listRules';
import { TabStrip } from '#/components/controls/TabStrip';
import type { ProductRows } from './useProductRows';

// What stands above the products of a phone screen.

/** The tabs, with the counts of the whole level. */
export function CountTabs({ tab, counts, selectTab }: Pick<ProductRows, 'tab' | 'counts' | 'selectTab'>) {
  const shown = [counts?.all, counts?.uncounted, counts?.counted];
  const texts = ['ALL', 'UNCOUNTED', 'COUNTED'] as const;
  const tabs = texts.map((key, index) => ({
    id: (index + 1) as Tab,
    text: `${translate(key).toUpperCase()} (${shown[index] ?? 0})`,
  }));
  return <TabStrip tabs={tabs} selected={tab} onSelect={selectTab} />;
}

/** How many products, and what can be done with all of them. */
export const ListLine = ({ left, right }: { left?: ReactNode; right?: ReactNode }) => (
  <View style={styles.line}>
    <View>{left}</View>
    <View style={styles.right}>{right}</View>
  </View>
);

export const LineText = ({ children }: { children: string }) => <Text style={styles.text}>{children}</Text>;

type LinkProps = { text: string; onPress: () => void; disabled?: boolean };

export const LineLink = ({ text, onPress, disabled = false }: LinkProps) => (
  <Pressable role="button" disabled={disabled} onPress={onPress} style={styles.link}>
    <Text style={[styles.linkText, disabled && styles.disabled]}>{text}</Text>
  </Pressable>
);

export const ShowMore = ({ onPress }: { onPress: () => void }) => (
  <Pressable role="button" onPress={onPress} style={[styles.link, styles.more]}>
    <Text style={styles.linkText}>{translate('ShowMore')}</Text>
    <DecorativeImage source={images.DownArrowLong} style={styles.arrow} />
  </Pressable>
);

type SortLinkProps = Pick<ProductRows, 'tab' | 'order' | 'sort'> & {
  /** The number of rows. */
  count: number;
  /** Takes the fourth choice: to move the rows by hand. */
  onResequence?: () => void;
};

/** For a whole list of several products, and users who may arrange it. */
export function SortLink({ tab, order, sort, count, onResequence }: SortLinkProps) {
  const [isOpen, setIsOpen] = useState(false);
  const may = useRights();
  if (tab !== 1 || count < 2 || !may('MANAGE_INVENTORY_LIST')) return null;
  return (
    <>
      <LineLink text={sortText(order)} onPress={() => setIsOpen(true)} />
      {isOpen && <SortChoice {...{ order, sort, onResequence }} onClose={() => setIsOpen(false)} />}
    </>
  );
}

type SortChoiceProps = Pick<SortLinkProps, 'order' | 'sort' | 'onResequence'> & { onClose: () => void };

export const SortChoice = ({ order, sort, onResequence, onClose }: SortChoiceProps) => (
  <SortPopUp
    hasDefault={!onResequence}
    fromTabInventory
    initialPopUpId={order}
    onPressCancel={onClose}
    onPressSort={(id) => {
      onClose();
      if (id === 4) onResequence?.();
      else sort(id as Order);
    }}
  />
);

export const sortText = (order: Order) => `${translate('sortBy')} ${sortName(order, 'Sequence')}`;

const styles = StyleSheet.create({
  line: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
    paddingHorizontal: 16,
  },
  right: {
    flexGrow: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: 12,
  },
  text: textRegular(14, colors.grayScale3),
  link: { minHeight: TOUCH_TARGET, justifyContent: 'center' },
  linkText: textBold(14, colors.blueShade),
  more: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  arrow: { width: normalize(14), height: normalize(14), resizeMode: 'contain', tintColor: colors.blueShade },
  disabled: { color: colors.skyBlue },
});
