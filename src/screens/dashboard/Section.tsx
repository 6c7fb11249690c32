/*
 * Lays out the dashboard's sections: a title row with a link, an optional count line, then
 * whatever content the caller passes. `Strip` is one such content, a horizontal list that leaves
 * both the keys and the look of its cards to the caller. Neither component keeps state, so what
 * they show follows from their props.
 */
import { ReactElement, ReactNode } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { TextLink } from '#/components/controls/TextLink';
import { colors, FONT_FAMILY, heightScale, textSize, widthScale } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';

import { margin } from '#/components/orders/dashBoardStyles';

type SectionProps = {
  title: string;
  /**
   * When omitted, it becomes the translated 'ViewAll', looked up on each render.
   */
  link?: string;
  onLink: () => void;
  /** "You have 3 confirmed orders". */
  count?: { value: number; of: TextKey };
  children: ReactNode;
};

/** One section of the dashboard: its title with a link to the full list, a count, and the content. */
export function Section({ title, link = translate('ViewAll'), onLink, count, children }: SectionProps) {
  // `count` is an object, so a value of 0 still shows the line and only a missing `count` hides
  // it. The link's name joins title and link text, which tells apart links that read the same in
  // different sections.
  return (
    <View style={styles.section}>
      <View style={styles.titleRow}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        <TextLink text={link} name={`${title}, ${link}`} onPress={onLink} />
      </View>
      {count && (
        <Text style={styles.count}>
          {translate('youHave')} <Text style={styles.bold}>{count.value}</Text>{' '}
          {translate(count.of).toLowerCase()}
        </Text>
      )}
      {children}
    </View>
  );
}

type StripProps<Row> = {
  rows: readonly Row[];
  /**
   * Must be unique among the rows, because FlatList uses it as the React key.
   */
  keyOf: (row: Row) => string;
  card: (row: Row) => ReactElement;
};

/** Cards side by side, scrolling horizontally. */
export function Strip<Row>({ rows, keyOf, card }: StripProps<Row>) {
  // The padding belongs to the content container, so it scrolls along with the cards instead of
  // cutting them off at the edges.
  return (
    <FlatList
      horizontal
      data={rows}
      keyExtractor={keyOf}
      renderItem={({ item }) => card(item)}
      showsHorizontalScrollIndicator={false}
      bounces={false}
      contentContainerStyle={styles.strip}
    />
  );
}

const styles = StyleSheet.create({
  section: { marginTop: heightScale(14) },
  titleRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: margin,
  },
  title: {
    flexShrink: 1,
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(18),
    color: colors.blackShade,
  },
  count: {
    paddingHorizontal: margin,
    marginBottom: heightScale(8),
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
    color: colors.grayScale3,
  },
  bold: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(16), color: colors.blackShade },
  /** Leaves room for the cards' shadows. */
  strip: { paddingHorizontal: margin, paddingTop: 2, paddingBottom: 8, gap: widthScale(12) },
});
