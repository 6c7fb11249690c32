import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ProductFacts, ProductPicture, ProductRow as Row } from '#/components/products/ProductCells';
import { codesOf, picturedCodesOf } from '#/components/products/productCodes';
import { colors, normalize, textBold } from '#/foundation/theme';
import { eachShown } from '#/offline/counts';
import type { Login } from '#/offline/counts';
import type { ProductRow } from '#/offline/schema';
import { translate } from '#/texts';

type ProductInfoProps = {
  row: ProductRow;
  /** In place of the labels. */
  withPictures?: boolean;
  /** Without the customer's number. */
  isBrief?: boolean;
  /** The picture's width and height. */
  size?: number;
  /** Whole lines, such as the previous quantity. */
  notes?: readonly string[];
  /** Opens a menu, by three dots at the upper right. */
  onMenu?: () => void;
  quantities?: ReactNode;
  children?: ReactNode;
};

/** A product of the inventory: where it comes from, what it is, and how it can be counted. */
export function ProductInfo({ row, withPictures, isBrief, size = 70, ...props }: ProductInfoProps) {
  const facts = [
    ...(withPictures ? picturedCodesOf : codesOf)({ ...row, brand: row.brandName }),
    { label: translate('custNumberHash'), text: isBrief ? null : row.accountProductSku },
  ].filter(({ text }) => text);
  return (
    <Row
      picture={<ProductPicture uri={row.imageUrl} size={size} />}
      facts={
        <>
          {row.productTypeId === offCatalog && (
            <View style={styles.mark}>
              <View style={styles.dot} />
              <Text style={styles.markText}>{translate('offcatalogitem').toUpperCase()}</Text>
            </View>
          )}
          <ProductFacts
            source={row.distributionCenterName}
            name={row.productDescription ?? ''}
            facts={facts}
            marks={marksOf(row)}
            notes={props.notes}
            onMenu={props.onMenu}
          />
        </>
      }
      quantities={props.quantities}
    >
      {props.children}
    </Row>
  );
}

const offCatalog = 2;

/** What was there when the last inventory was closed: "Previous Qty: 12 CS   3 EA". */
export function lastClosed(row: ProductRow, login: Login, isTakingInventory = false): string {
  const cases = `${row.lastClosedCaseInvCount ?? 0} ${row.unitOfMeasure ?? ''}`;
  const eaches = `${row.lastClosedEachInvCount ?? 0} ${row.splitUnitOfMeasure ?? ''}`;
  const quantity = eachShown(row, login) ? `${cases}   ${eaches}` : cases;
  return `${translate(isTakingInventory ? 'prevQty' : 'Qty')}: ${quantity}`;
}

type Attribute = { isActive?: boolean; attributeImage?: string | null } | null;

/** The device keeps the attributes as the text of a list. */
export function marksOf({ productAttributeList: text }: Pick<ProductRow, 'productAttributeList'>) {
  if (!text || text.length <= 3) return [];
  let attributes: unknown;
  try {
    attributes = JSON.parse(text);
  } catch {
    return [];
  }
  if (!Array.isArray(attributes)) return [];
  return (attributes as Attribute[]).flatMap((attribute) =>
    attribute?.isActive && attribute.attributeImage ? { uri: attribute.attributeImage } : [],
  );
}

const styles = StyleSheet.create({
  mark: { flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: 2 },
  dot: {
    width: normalize(8),
    height: normalize(8),
    borderRadius: normalize(4),
    backgroundColor: colors.appleGreen,
  },
  markText: textBold(11, colors.greenText),
});
