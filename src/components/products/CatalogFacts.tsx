import { ReactNode } from 'react';
import { StyleProp, ViewStyle } from 'react-native';

import type { ShownProduct } from '#/api/products';
import { isTablet } from '#/foundation/device';
import { lastOrderedText, marksOf, nameFor, offerOf } from '#/ordering/productRow';
import { translate } from '#/texts';

import { TextLink } from '../controls/TextLink';
import { ProductFacts } from './ProductCells';
import { picturedCodesOf } from './productCodes';

type CatalogFactsProps = {
  row: ShownProduct;
  /** Above the name. */
  showsCategory?: boolean;
  /** Opens the details. */
  onPress?: () => void;
  children?: ReactNode;
};

/** What a list says of a catalog's product: centre, number, pack, brand, marks and the last order. */
export function CatalogFacts({ row, showsCategory = false, onPress, children }: CatalogFactsProps) {
  const lastOrdered = lastOrderedText(row, { titleCase: isTablet });
  return (
    <ProductFacts
      name={row.productDescription ?? ''}
      source={showsCategory ? row.categoryName : null}
      facts={[
        { picture: 'Dc', label: translate('DCName'), text: row.distributionCenterName },
        ...picturedCodesOf(row),
      ]}
      marks={marksOf(row, row.orderGuideProductStatus)}
      notes={lastOrdered ? [lastOrdered] : []}
      onPress={onPress}
    >
      {children}
    </ProductFacts>
  );
}

const offerTexts = isTablet
  ? ({ replacement: 'viewReplacement', substitute: 'viewSubstitute' } as const)
  : ({ replacement: 'REPLACE', substitute: 'substitute' } as const);

type OfferLinkProps = { row: ShownProduct; onPress: () => void; style?: StyleProp<ViewStyle> };

/** Leads to a row's replacement or substitutes; nothing where it has neither. */
export function OfferLink({ row, onPress, style }: OfferLinkProps) {
  const offer = offerOf(row);
  if (!offer) return null;
  const text = translate(offerTexts[offer]);
  return <TextLink isInline text={text} name={nameFor(row, text)} onPress={onPress} style={style} />;
}
