/*
 * Draws the counters for what is to be removed from a row, and the two buttons that save the
 * removal. Amounts come from `amountOf` and changes go back through `edit`, both supplied by the
 * caller, so nothing is stored here. The buttons hand `save` the word for what comes afterwards.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { FormButtons } from '#/components/fields/FormButtons';
import { colors, FONT_FAMILY } from '#/foundation/theme';
import { kindsShown, largestCount } from '#/offline/counts';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import { CountBlock, countName, countUnits } from '../products/CountBlock';
import type { Removal } from './useRemoval';

type RemovalCountsProps = Pick<Removal, 'amountOf' | 'edit'> & { row: ProductRow };

/** What is there of a product, and how much of it is to go. */
export function RemovalCounts({ row, amountOf, edit }: RemovalCountsProps) {
  const login = useLoginInfo();
  return (
    <View style={styles.counts}>
      {kindsShown(row, login).map((kind) => {
        // The object is taken apart here so that the memoized counter receives plain numbers,
        // which compare equal when unchanged even if `amountOf` builds a new object for each call.
        const { count, quantity } = amountOf(row, kind);
        return <RemovalCount key={kind} {...{ row, kind, count, quantity, edit }} />;
      })}
    </View>
  );
}

type RemovalCountProps = Pick<RemovalCountsProps, 'row' | 'edit'> & {
  kind: CountKind;
  count: number;
  quantity: number;
};

/**
 * Skips rendering when its props are the same as before. That works only while `row` and `edit`
 * keep their identity between renders.
 */
const RemovalCount = memo(function RemovalCount({ row, kind, count, quantity, edit }: RemovalCountProps) {
  // The count present is the upper limit. With a count of 3 and a quantity of 3, plus is disabled;
  // with a count of 0 or less the whole block is locked, as there is nothing to remove.
  return (
    <CountBlock
      name={countName(row, kind)}
      value={quantity}
      cap={largestCount}
      minusDisabledOnZero
      maxValue={count}
      showZeroAsMin
      addDisabled={quantity >= count}
      isLocked={count <= 0}
      onEdit={(change) => edit(row, kind, change)}
      beside={
        <>
          <Text style={styles.count}>{count}</Text>
          {`${breakHere}/${row[countUnits[kind].unit] ?? ''}`}
        </>
      }
    />
  );
});

/** A blank without width: a long unit goes to the next line whole. */
const breakHere = '\u200B';

/** The bar below the list. */
export function RemovalButtons({ isListUpdated, save }: Pick<Removal, 'isListUpdated' | 'save'>) {
  // Builds both buttons from one rule: they stay disabled until `isListUpdated` is true, and only
  // 'next' is outlined.
  const button = (then: 'next' | 'finish', text: string) => ({
    text: text.toLocaleUpperCase(),
    outlined: then === 'next',
    disabled: !isListUpdated,
    onPress: () => save(then),
  });
  return (
    <FormButtons
      isBar
      atEnd
      buttons={[button('next', translate('remove&Next')), button('finish', translate('remove&Finish'))]}
    />
  );
}

const styles = StyleSheet.create({
  counts: { gap: 8, paddingBottom: 12 },
  count: { color: colors.blackShade, fontFamily: FONT_FAMILY.LatoBold },
});
