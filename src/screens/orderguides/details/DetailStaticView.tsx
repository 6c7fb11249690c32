import { Image } from 'expo-image';
import { ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { ProductDetail, ShownProduct } from '#/api/products';
import { colors, normalize } from '#/foundation/theme';
import { translate } from '#/texts';

import { Section, sectionText } from './Section';

type DetailStaticViewProps = { data: ShownProduct; detailData: ProductDetail | null };
type Words = string | null | undefined;

/** What distributor and supplier say of a product: its data, its marks, its nutrition facts. */
export function DetailStaticView({ data, detailData }: DetailStaticViewProps) {
  if (!detailData) return null;
  const { distributorProvidedData, supplierProvidedData, disclaimer, nutritionalInfo } = detailData;
  return (
    <>
      <Block title={translate('ProductDetails')}>
        <Pairs title={translate('DistributorProvidedData')} pairs={distributorProvidedData?.nameValues} />
        <Pairs title={translate('SupplierProvidedData')} pairs={supplierProvidedData?.nameValues} />
        {Boolean(disclaimer) && <Description title={translate('Disclaimer')} text={disclaimer} />}
      </Block>
      {Boolean(data.productAttributeList?.length || data.catalogProductStatus) && (
        <Block title={translate('AttributesAndStatuses')}>
          <Marks data={data} />
        </Block>
      )}
      {nutritionalInfo && (
        <Block
          title={nutritionalInfo.nutritionalFactsTitle ?? ''}
          openNote={nutritionalInfo.nutritionalTable?.[0]?.servingSize}
        >
          <Nutrition detail={detailData} />
        </Block>
      )}
    </>
  );
}

function Block({ title, openNote, children }: { title: string; openNote?: Words; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <Section title={title} note={isOpen ? openNote : null} isOpen={isOpen} onToggle={() => setOpen(!isOpen)}>
      {children}
    </Section>
  );
}

function Marks({ data }: { data: ShownProduct }) {
  const attributes = (data.productAttributeList ?? [])
    .filter(({ isActive }) => isActive)
    .map(({ attributeImage, toolTip }) => ({ uri: attributeImage, toolTip }));
  const statuses = [data.catalogProductStatus, data.orderGuideProductStatus].flatMap((status) =>
    status?.isVisible ? [{ uri: status.productStatusImage, toolTip: status.toolTip }] : [],
  );
  return [...attributes, ...statuses].map(({ uri, toolTip }, index) => (
    <View key={index} style={[styles.row, styles.mark]}>
      <Image source={uri} accessibilityLabel="" contentFit="contain" style={styles.icon} />
      <Text style={[sectionText.plain, styles.toolTip]}>{toolTip}</Text>
    </View>
  ));
}

const factColumns = [50, 32, 18];

function Nutrition({ detail: { nutritionalInfo, ingredientsInfo, disclaimer } }: { detail: ProductDetail }) {
  const table = nutritionalInfo?.nutritionalTable?.[0];
  const { allergenInfo, dietType, ingredients, preparationInfo } = ingredientsInfo ?? {};
  const preparation = preparationInfo?.values?.[0];
  return (
    <>
      <Band cells={['', table?.amountTableTitle, table?.percentDailyValueTableTitle]} shares={factColumns} />
      {table?.nutritionalTableInfos?.map(({ label, value1, value2 }, index) => (
        <Row key={index} index={index} cells={[label, value1, value2]} shares={factColumns} />
      ))}
      <Pairs title={allergenInfo?.headerName} pairs={allergenInfo?.values} />
      {dietType && <Description title={dietType.headerName} text={dietType.value} />}
      {ingredients && <Description title={ingredients.headerName} text={ingredients.value} />}
      {preparation && <Description title={preparationInfo?.headerName} text={preparation.value} />}
      {Boolean(ingredientsInfo && disclaimer) && (
        <Description title={translate('Disclaimer')} text={disclaimer} />
      )}
    </>
  );
}

type PairsProps = { title: Words; pairs: readonly { name?: Words; value?: Words }[] | null | undefined };

const Pairs = ({ title, pairs }: PairsProps) => (
  <>
    <Band cells={[title]} shares={[1]} />
    {pairs?.map(({ name, value }, index) => (
      <Row key={index} index={index} cells={[name, value]} shares={[1, 1]} />
    ))}
  </>
);

const Description = ({ title, text }: { title: Words; text: Words }) => (
  <>
    <Band cells={[title]} shares={[1]} />
    <Text style={[sectionText.plain, styles.paragraph]}>{text}</Text>
  </>
);

/** `shares`: how the cells divide the width. */
type CellsProps = { cells: readonly Words[]; shares: readonly number[] };

const Band = ({ cells, shares }: CellsProps) => (
  <View style={[styles.row, styles.band]}>
    {cells.map((cell, column) => (
      <Text key={column} style={[sectionText.small, sectionText.bold, { flex: shares[column] }]}>
        {cell?.toUpperCase()}
      </Text>
    ))}
  </View>
);

const Row = ({ cells, shares, index }: CellsProps & { index: number }) => (
  <View style={[styles.row, index % 2 === 1 && styles.shaded]}>
    {cells.map((cell, column) => (
      <Text
        key={column}
        style={[sectionText.plain, column === 0 && sectionText.bold, { flex: shares[column] }]}
      >
        {cell}
      </Text>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  shaded: { backgroundColor: colors.screenBackground },
  band: { backgroundColor: colors.lightPink },
  paragraph: { paddingHorizontal: 16, paddingVertical: 10 },
  mark: { alignItems: 'center', gap: 12 },
  icon: { width: normalize(22), height: normalize(22) },
  toolTip: { flex: 1 },
});
