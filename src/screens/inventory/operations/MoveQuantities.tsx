/*
 * Lists the products being moved and lets the user set a quantity for each kind of count. All the
 * state lives in the `move` object passed in: the counters read `move.quantities` and report
 * through `move.edit` and `move.selectAll`, and the button calls `move.submit`. Nothing is kept
 * here, so quantities survive this list being unmounted for as long as the owner of `move` keeps
 * them.
 */
import { StyleSheet, Text, View } from 'react-native';

import { TextLink } from '#/components/controls/TextLink';
import { FieldList } from '#/components/fields/FieldList';
import { FormButtons } from '#/components/fields/FormButtons';
import { isTablet } from '#/foundation/device';
import { colors, textBold } from '#/foundation/theme';
import { isWeighed, kindsShown } from '#/offline/counts';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { placeKey } from '#/offline/unsent';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import { CountBlock, countName, countUnits } from '../products/CountBlock';
import { ProductCard } from '../products/ProductCard';
import { ProductInfo } from '../products/ProductInfo';
import { quantityKey } from './quantities';
import type { Move } from './useMove';

/** How much of each product goes to the chosen level, and the button that moves it. */
export function MoveQuantities({ move }: { move: Move }) {
  // The login decides which kinds of count a row shows and whether it is weighed, so two users may
  // see different counters for one product.
  const login = useLoginInfo();
  const button = {
    text: translate(isTablet ? 'Move' : 'MoveItem').toLocaleUpperCase(),
    onPress: move.submit,
  };
  return (
    <>
      <FieldList
        data={move.rows}
        keyExtractor={placeKey}
        renderItem={({ item: row }) => (
          <ProductCard>
            <ProductInfo row={row} isBrief />
            <Text style={styles.band}>{translate('SELECTQUANTITYTOMOVE').toLocaleUpperCase()}</Text>
            <View style={styles.counts}>
              {kindsShown(row, login).map((kind) => (
                <Quantity key={kind} {...{ move, row, kind }} isByWeight={isWeighed(row, login)} />
              ))}
            </View>
          </ProductCard>
        )}
        insetBottom={false}
        contentContainerStyle={styles.content}
      />
      <FormButtons isBar atEnd buttons={[button]} />
    </>
  );
}

/**
 * `isByWeight` affects nothing but the placeholder of the empty field.
 */
type QuantityProps = { move: Move; row: ProductRow; kind: CountKind; isByWeight: boolean };

function Quantity({ move, row, kind, isByWeight }: QuantityProps) {
  // Both values are names of fields in the row, not the contents: `row[unit]` and
  // `row[lastClosed]` below look them up. This lets one component serve every kind of count.
  const { unit, lastClosed } = countUnits[kind];
  // The key joins place and kind, so the same product on two levels, or its two kinds, never share
  // a quantity. A quantity that was not set becomes null, which keeps it apart from an entered 0.
  const quantity = move.quantities[quantityKey(row, kind)] ?? null;
  const name = countName(row, kind);
  // The text beside the counter shows the last closed count, with 0 when the row has none. The
  // link's spoken name begins with the counter's name, since several links on the screen carry the
  // same visible text.
  return (
    <View>
      <CountBlock
        name={name}
        value={quantity}
        minusDisabledOnZero
        placeholder={isByWeight ? translate('lbs') : undefined}
        beside={`${translate('prevQtyShort')} ${row[lastClosed] ?? 0} ${row[unit] ?? ''}`}
        onEdit={(change) => move.edit(row, kind, change)}
      />
      <TextLink
        style={styles.link}
        text={translate('SelectAll')}
        name={`${name}, ${translate('SelectAll')}`}
        onPress={() => move.selectAll(row, kind)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingTop: 16, paddingBottom: 8 },
  band: {
    marginHorizontal: -12,
    paddingHorizontal: 12,
    paddingVertical: 10,
    backgroundColor: colors.grayBlueShed,
    ...textBold(12, colors.grayScale3),
  },
  counts: { gap: 8, paddingVertical: 12 },
  link: { alignSelf: 'flex-end' },
});
