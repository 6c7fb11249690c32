import { Image } from 'expo-image';
import { ComponentProps, ReactNode, useState } from 'react';
import { Image as Icon, PixelRatio, Pressable, StyleSheet, Text, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import {
  colors,
  FONT_FAMILY,
  isTextEnlarged,
  normalize,
  textBold,
  textRegular,
  textSize,
} from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { Counter, CounterCircle } from '../quantities/QuantityField';

// The building blocks of every product list. They get ready-made texts and hold no rules of their own.

type ProductRowProps = {
  picture: ReactNode;
  facts: ReactNode;
  /** `QuantityRow`s. */
  quantities?: ReactNode;
  /** The room that they need beside the facts, where it is more than usual. */
  quantitiesWidth?: number;
  /** Below everything: links, notes. */
  children?: ReactNode;
};

/** Quantities stand beside the facts, in one column down the list, where there is room for them; else below. */
export function ProductRow({
  picture,
  facts,
  quantities,
  quantitiesWidth = textSize(290),
  children,
}: ProductRowProps) {
  return (
    <View style={styles.product}>
      <View style={styles.columns}>
        <View style={styles.about}>
          {picture}
          <View style={styles.beside}>{facts}</View>
        </View>
        {quantities && <View style={[styles.quantities, { flexBasis: quantitiesWidth }]}>{quantities}</View>}
      </View>
      {children}
    </View>
  );
}

const badgeColors = { good: '#00796B', warning: '#9A5300', error: '#B73831', plain: '#455A64' } as const;
export type Badge = { text: string; tone?: keyof typeof badgeColors };

type ProductPictureProps = {
  uri: string | null | undefined;
  badges?: readonly Badge[];
  size?: number;
  isRound?: boolean;
  /**
   * For touch and mouse only: the product's name beside it does the same, and is what keyboards and screen readers
   * reach.
   */
  onPress?: () => void;
};

export function ProductPicture({
  uri,
  badges = [],
  size = isTablet ? 104 : 80,
  isRound = false,
  onPress,
}: ProductPictureProps) {
  const [missing, setMissing] = useState<string | null>(null);
  const edge = normalize(size);
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.pictureFrame, { width: edge }]}
    >
      <Image
        source={uri && uri !== missing ? uri : images.NoImage}
        placeholder={images.NoImage}
        recyclingKey={uri}
        cachePolicy="memory-disk"
        contentFit="contain"
        placeholderContentFit="contain"
        onError={() => setMissing(uri ?? null)}
        accessibilityLabel="" // in the browser "alt" reaches only the placeholder
        style={[styles.picture, { height: edge }, isRound && { borderRadius: edge / 2 }]}
      />
      <View style={[styles.badges, !isTextEnlarged() && styles.onPicture]}>
        {badges.map(({ text, tone = 'good' }) => (
          <Text
            key={text}
            allowFontScaling={false}
            style={[styles.badge, { backgroundColor: badgeColors[tone], fontSize: badgeSize(text, edge) }]}
          >
            {text}
          </Text>
        ))}
      </View>
    </Pressable>
  );
}

/** Follows the user's text size, as long as the longest word fits on the picture. */
const badgeSize = (text: string, edge: number) =>
  Math.min(
    textSize(10) * PixelRatio.getFontScale(),
    (edge - 14) / (0.62 * Math.max(...text.split(/\s+/).map((word) => word.length))),
  );

/** A picture may replace the label; a screen reader still reads the label. */
type Fact = { label: string; text: string | null | undefined; picture?: ImageName };

type ProductFactsProps = {
  name: string;
  /** Where it comes from, above the name. */
  source?: string | null;
  facts?: readonly Fact[];
  /** Facts with pictures stand one under the other. */
  stacked?: boolean;
  marks?: readonly Mark[];
  /** Whole lines, such as the last order. */
  notes?: readonly string[];
  /** Opens the product. */
  onPress?: () => void;
  /** Opens a menu, by three dots at the upper right. */
  onMenu?: () => void;
  children?: ReactNode;
};

export function ProductFacts({ onMenu, ...props }: ProductFactsProps) {
  if (!onMenu) return <FactLines {...props} />;
  const isNameAlone = !props.source && !props.onPress;
  return (
    <View style={styles.besideDots}>
      <View style={styles.beside}>
        <FactLines {...props} />
      </View>
      <IconButton
        picture="VerticalDots"
        name={`${props.name}, ${a11yLabel('more')}`}
        size={18}
        color={null}
        onPress={onMenu}
        style={[styles.dots, isNameAlone && styles.raised]}
      />
    </View>
  );
}

function FactLines(props: ProductFactsProps) {
  const { name, source, facts = [], marks = [], notes = [], onPress, children } = props;
  const labelled = facts.filter(({ picture }) => !picture);
  const pictured = facts.filter(({ picture, text }) => picture && text);
  const title = (
    <>
      {Boolean(source) && <Text style={styles.small}>{source}</Text>}
      <Text style={styles.name}>{name}</Text>
    </>
  );
  return (
    <View style={styles.facts}>
      {onPress ? (
        <Pressable
          role="button"
          aria-label={name || translate('ProductDetails')}
          onPress={onPress}
          style={({ pressed }) => [styles.title, pressed && styles.faint]}
        >
          {title}
        </Pressable>
      ) : (
        <View>{title}</View>
      )}
      {labelled.map(({ label, text }) => (
        <Text key={label} style={styles.small}>
          {`${label}: `}
          <Text style={styles.value}>{text}</Text>
        </Text>
      ))}
      {pictured.length > 0 && (
        <View style={props.stacked ? styles.facts : styles.line}>
          {pictured.map(({ label, text, picture }) => (
            <View key={label} style={styles.fact}>
              {picture && <Icon source={images[picture]} aria-label={label} style={styles.icon} />}
              <Text style={[styles.small, styles.value]}>{text}</Text>
            </View>
          ))}
        </View>
      )}
      <StatusMarks marks={marks} />
      {notes.map((note) => (
        <Text key={note} style={styles.small}>
          {note}
        </Text>
      ))}
      {children}
    </View>
  );
}

type Mark = { uri: string; name?: string | null };

/** Small pictures of a product's status and attributes. */
export function StatusMarks({ marks }: { marks: readonly Mark[] }) {
  if (marks.length === 0) return null;
  return (
    <View style={styles.line}>
      {marks.map(({ uri, name }) => (
        <Image
          key={uri}
          source={uri}
          accessibilityLabel={name ?? ''}
          contentFit="contain"
          style={styles.mark}
        />
      ))}
    </View>
  );
}

type PriceLineProps = {
  /** With its currency; null where there is none. */
  price: string | null;
  unit?: string | null;
  /** Shown with a mark instead of a price, such as "N/A". */
  missing?: string;
  rebate?: string | null;
};

export function PriceLine({ price, unit, missing, rebate }: PriceLineProps) {
  return (
    <View>
      {price !== null && (
        // Two texts, so that a narrow column breaks before the "/" and not inside the unit.
        <View style={styles.priceLine}>
          <Text style={styles.price}>{price}</Text>
          {Boolean(unit) && <Text style={[styles.price, styles.unit]}>{`/${unit}`}</Text>}
        </View>
      )}
      {price === null && missing !== undefined && (
        <View style={styles.fact}>
          <DecorativeImage source={images.CircleError} style={[styles.icon, styles.errorIcon]} />
          <Text style={styles.missing}>{missing}</Text>
        </View>
      )}
      {Boolean(rebate) && <Text style={styles.rebate}>{rebate}</Text>}
    </View>
  );
}

type QuantityRowProps = {
  /** A `PriceLine`, or the field that it is typed into. Without it the quantity stands in the middle. */
  price?: ReactNode;
  /** With less room than this the price takes a line of its own. */
  priceWidth?: number;
  /** The quantity's field: one of the two, or none. */
  counter?: ComponentProps<typeof Counter>;
  circle?: ComponentProps<typeof CounterCircle>;
  /** The quantity can be read, not changed. */
  locked?: boolean;
  total?: { label: string; text: string };
};

/** One unit of a product: its price, its quantity and what that comes to. */
export function QuantityRow({
  price,
  priceWidth = textSize(90),
  counter,
  circle,
  locked = false,
  total,
}: QuantityRowProps) {
  const lock = locked && { counterDisabled: true, isEditable: false };
  return (
    <View>
      <View style={[styles.quantity, !price && styles.centred]}>
        {price && <View style={[styles.priceSide, { flexBasis: priceWidth }]}>{price}</View>}
        {counter && <Counter {...counter} {...lock} />}
        {circle && <CounterCircle {...circle} {...lock} />}
      </View>
      {total && (
        <Text style={[styles.small, styles.total]}>
          {`${total.label}: `}
          <Text style={styles.amount}>{total.text}</Text>
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  product: { gap: 8, paddingVertical: 12 },
  columns: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, rowGap: 8 },
  // On a shared line `about` takes nearly all the spare width; on a line of its own `quantities` takes all of it.
  about: { flexDirection: 'row', gap: 12, flexGrow: 1000, flexShrink: 1, flexBasis: textSize(300) },
  quantities: { gap: 8, flexGrow: 1, flexShrink: 1 },
  beside: { flex: 1 },

  pictureFrame: { alignSelf: 'flex-start' },
  picture: {
    width: '100%',
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  badges: { alignItems: 'flex-start', gap: 2 },
  onPicture: { position: 'absolute', left: 0, bottom: 0 },
  badge: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: normalize(4),
    overflow: 'hidden',
    color: colors.white,
    fontFamily: FONT_FAMILY.LatoBold,
  },

  besideDots: { flexDirection: 'row', alignItems: 'flex-start' },
  dots: { marginRight: -12 }, // the picture, not its touch target, lines up with the row's edge
  raised: { marginTop: -10 },
  facts: { gap: 3 },
  title: { minHeight: TOUCH_TARGET, justifyContent: 'center' },
  faint: { opacity: 0.5 },
  name: { ...textBold(15), lineHeight: textSize(19) },
  small: { ...textRegular(12, colors.grayScale3), lineHeight: textSize(16) },
  value: { flexShrink: 1, color: colors.blackShade },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 14, rowGap: 4 },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 5, flexShrink: 1 },
  icon: { width: normalize(14), height: normalize(14), resizeMode: 'contain', tintColor: colors.grayScale3 },
  mark: { width: normalize(22), height: normalize(22) },

  priceLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline' },
  price: { flexShrink: 1, ...textBold(17) },
  unit: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(13) },
  errorIcon: { tintColor: colors.error },
  missing: textRegular(14, colors.grayScale3),
  rebate: textRegular(12, colors.seaGreen),

  quantity: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
  },
  centred: { justifyContent: 'center' },
  priceSide: { flexGrow: 1, flexShrink: 1 },
  total: { marginTop: 4, textAlign: 'right' },
  amount: textBold(14),
});
