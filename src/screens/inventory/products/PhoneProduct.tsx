import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton } from '#/components/controls/IconButton';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
import { countColumns, eachShown, isWeighed, largestCount, weightFactor } from '#/offline/counts';
import { currentLogin, Login } from '#/offline/currentUnit';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { currencyFormat } from '#/session/prices';
import { useRights } from '#/session/rights';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { CountBlock, countName, countUnits } from './CountBlock';
import { ProductCard } from './ProductCard';
import { lastClosed, ProductInfo } from './ProductInfo';
import type { ProductRows } from './useProductRows';

type PhoneProductProps = Pick<ProductRows, 'edit'> &
  Partial<Pick<ProductRows, 'enter' | 'leave'>> & {
    row: ProductRow;
    index: number;
    isTakingInventory: boolean;
    /** A count can be taken back to "not counted". */
    canEmpty: boolean;
    onMore?: (row: ProductRow) => void;
    /** Chooses the product, or no longer. */
    onToggle?: (row: ProductRow) => void;
    isChosen?: boolean;
  };

/** A product as phones list and count it. Only its own count, or another place in the list, draws it anew. */
export const PhoneProduct = memo(function PhoneProduct({
  row,
  isTakingInventory,
  ...props
}: PhoneProductProps) {
  const { onMore, onToggle, isChosen = false } = props;
  const may = useRights();
  const login = useAppSelector(currentLogin);
  const quantity = `${translate(isTakingInventory ? 'prevQty' : 'Qty')}: ${lastClosed(row, login)}`;
  const info = <ProductInfo row={row} notes={[quantity]} />;
  return (
    <ProductCard isChosen={isChosen}>
      {onToggle ? (
        <Pressable
          role="checkbox"
          aria-checked={isChosen}
          aria-label={row.productDescription ?? ''}
          onPress={() => onToggle(row)}
          style={({ pressed }) => pressed && styles.pressed}
        >
          {info}
          {isChosen && <DecorativeImage source={images.GreenTick} style={styles.check} />}
        </Pressable>
      ) : (
        info
      )}
      {onMore && (
        <IconButton
          picture="VerticalDots"
          color={null}
          name={`${row.productDescription ?? ''}, ${a11yLabel('more')}`}
          onPress={() => onMore(row)}
          style={styles.more}
        />
      )}
      {isTakingInventory && (
        <View style={styles.counts}>
          <Text style={styles.label}>{`${translate('NewQty')}:`}</Text>
          {may('TAKE_INVENTORY') && (
            <>
              <Count {...props} row={row} login={login} kind="cs" />
              {eachShown(row, login) && <Count {...props} row={row} login={login} kind="ea" />}
            </>
          )}
        </View>
      )}
    </ProductCard>
  );
});

type CountProps = Pick<PhoneProductProps, 'row' | 'index' | 'canEmpty' | 'edit' | 'enter' | 'leave'> & {
  kind: CountKind;
  login: Login;
};

function Count({ row, index, canEmpty, kind, login, edit, enter, leave }: CountProps) {
  const { column, unit, price, isMissing } = countUnits[kind];
  const isByWeight = isWeighed(row, login);
  const [value, each] = [row[countColumns[kind]], row[price] ?? 0];
  return (
    <CountBlock
      name={countName(row, kind)}
      value={value}
      cap={largestCount}
      lowest={canEmpty ? undefined : 0}
      placeholder={isByWeight ? translate('lbs') : undefined}
      position={[index, column]}
      onEdit={(change) => edit(row, kind, change)}
      onEnter={() => enter?.(row)}
      onLeave={leave}
      price={{
        text: row[isMissing] ? null : currencyFormat(each, true),
        unit: row[unit],
        missing: isByWeight ? `${translate('NA')} /${translate('weight')}` : translate('NA'),
      }}
      beside={row[isMissing] ? (row[unit] ?? undefined) : undefined} // two missing prices look alike
      worth={currencyFormat(each * (value ?? 0) * weightFactor(row, login), true)}
    />
  );
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.6 },
  check: { position: 'absolute', right: 0, bottom: 8, width: normalize(24), height: normalize(24) },
  more: { position: 'absolute', top: 0, right: 0 },
  counts: { gap: 8, paddingBottom: 12 },
  label: { color: colors.grayScale3, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(12) },
});
