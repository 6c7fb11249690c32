import { translate } from '#/texts';

type Coded = { sku?: string | null; packDescription?: string | null; brand?: string | null };

/** The distributor's number, the pack and the brand, for `ProductFacts`. */
export const codesOf = ({ sku, packDescription, brand }: Coded) => [
  { label: translate('DistNumber'), text: sku },
  { label: translate('PackType'), text: packDescription },
  { label: translate('Brand'), text: brand },
];

const pictures = ['Hash', 'Bag', 'Tag'] as const;

/** With pictures in place of the labels. */
export const picturedCodesOf = (row: Coded) =>
  codesOf(row).map((code, index) => ({ ...code, picture: pictures[index]! }));
