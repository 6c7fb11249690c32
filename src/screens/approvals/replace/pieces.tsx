import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { EmptyView, ListSpinner, LoadFailed } from '#/components/controls/EmptyView';
import { TextEntry } from '#/components/fields/TextEntry';
import { ProductPicture, ProductRow } from '#/components/products/ProductCells';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import type { ChosenProduct } from '#/ordering/draft';
import { rowKey } from '#/ordering/productRow';
import { translate } from '#/texts';

import { Counters, Facts } from '../ProductPieces';
import type { Replacement } from './useReplacement';

// Pieces shared by the phone's and the tablet's replacement screens.

type ReplacementRowProps = {
  product: ChosenProduct;
  /** Its place in a list. */
  row?: number;
  locked: boolean;
  onChange?: Replacement['setQuantity'];
  onFocus?: () => void;
  onBlur?: () => void;
  /** Below the counters. */
  children?: ReactNode;
};

export const ReplacementRow = ({ product, onChange, children, ...counters }: ReplacementRowProps) => (
  <ProductRow
    picture={<ProductPicture uri={product.imageName} />}
    facts={<Facts product={product} />}
    quantities={
      <Counters
        {...counters}
        product={product}
        cases={product.previousOrderedCaseQuantity}
        eaches={product.previousOrderedEachQuantity}
        onChange={(unit, quantity) => onChange?.(product, unit, quantity)}
      />
    }
  >
    {children}
  </ProductRow>
);

/** The empty state and the footer of the result lists. */
export const resultListProps = ({
  failed,
  loaded,
  loading,
  loadingMore,
  more,
  reload,
}: Replacement['list']) => ({
  keyExtractor: rowKey,
  ListEmptyComponent: loading ? null : (
    <>
      {failed && <LoadFailed onRetry={reload} />}
      {loaded && <EmptyView message={translate('noProductsAvailable')} />}
    </>
  ),
  ListFooterComponent: <ListSpinner animating={loadingMore} />,
  onEndReached: more,
  onEndReachedThreshold: 0.2,
  initialNumToRender: 4,
});

type ReasonFieldProps = {
  title: string;
  placeholder?: string;
  value: string;
  onChangeText: (text: string) => void;
};

export const ReasonField = ({ title, ...field }: ReasonFieldProps) => (
  <View style={styles.reason}>
    <Text style={styles.reasonTitle}>{title}</Text>
    <TextEntry
      {...field}
      aria-label={title}
      multiline
      placeholderTextColor={colors.grey}
      style={styles.field}
    />
  </View>
);

type SlotProps = { title?: string; look?: 'empty' | 'previous'; children?: ReactNode };

/** One side of the comparison. What is replaced turns grey, and can still be read. */
export const Slot = ({ title, look, children }: SlotProps) => (
  <View style={[styles.slot, look && styles[look]]}>
    {title !== undefined && <Text style={styles.slotTitle}>{title}</Text>}
    {children}
  </View>
);

const styles = StyleSheet.create({
  reason: { gap: 8 },
  reasonTitle: textBold(12),
  field: {
    minHeight: textSize(100),
    padding: 10,
    borderWidth: 1,
    borderColor: colors.disabledGray,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    textAlignVertical: 'top',
    ...textRegular(14),
  },
  slot: {
    flexGrow: 1,
    minHeight: normalize(150),
    padding: normalize(10),
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  empty: { borderStyle: 'dashed', borderColor: colors.orange },
  previous: { backgroundColor: colors.grayScale1 },
  slotTitle: { color: colors.grayScale3, fontFamily: FONT_FAMILY.LatoBoldItalic, fontSize: textSize(13) },
});
