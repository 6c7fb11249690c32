import { Image } from 'expo-image';
import { useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, useNarrowing } from '#/foundation/theme';
import { translate } from '#/texts';

type CarouselProps = {
  urls: readonly (string | null)[] | null | undefined;
  isInCart: boolean;
  width: number;
  /** Of one picture. */
  edge: number;
};

/** The product's pictures, one a page. The dots can be pressed, since a mouse cannot swipe. */
export function Carousel({ urls, isInCart, ...props }: CarouselProps) {
  const narrowing = useNarrowing();
  const [width, edge] = [props.width * narrowing, props.edge * narrowing];
  const scroller = useRef<ScrollView>(null);
  const [page, setPage] = useState(0);
  const pictures = (urls ?? []).filter((url) => url !== null);
  if (pictures.length === 0) return null;
  return (
    <View style={[styles.carousel, { width }]}>
      <ScrollView
        ref={scroller}
        horizontal
        pagingEnabled
        tabIndex={pictures.length > 1 ? 0 : undefined} // for the arrow keys
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={50}
        onScroll={({ nativeEvent }) => setPage(Math.round(nativeEvent.contentOffset.x / width))}
        style={styles.pages}
      >
        {pictures.map((url, index) => (
          <View key={index} style={[styles.page, { width }]}>
            <View style={[styles.circle, { width: edge, height: edge, borderRadius: edge / 2 }]}>
              <Image source={images.DetailItemBg} accessibilityLabel="" style={StyleSheet.absoluteFill} />
              <Image
                source={url}
                placeholder={images.NoImage}
                accessibilityLabel=""
                contentFit="contain"
                placeholderContentFit="contain"
                style={StyleSheet.absoluteFill}
              />
            </View>
          </View>
        ))}
      </ScrollView>
      {pictures.length > 1 && (
        <View role="tablist" style={styles.dots}>
          {pictures.map((_, index) => (
            <Pressable
              key={index}
              role="tab"
              aria-label={`${translate('images')}, ${index + 1}/${pictures.length}`}
              aria-selected={index === page}
              onPress={() => scroller.current?.scrollTo({ x: index * width })}
              style={styles.target}
            >
              <View style={[styles.dot, index === page && styles.current]} />
            </Pressable>
          ))}
        </View>
      )}
      {isInCart && <Text style={styles.ribbon}>{translate('INTHECART')}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  carousel: { justifyContent: 'center', backgroundColor: colors.grayBlueShed },
  pages: { flexGrow: 0 },
  page: { alignItems: 'center', paddingVertical: 16 },
  circle: { overflow: 'hidden' },
  dots: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', marginTop: isTablet ? 0 : -16 },
  target: { width: TOUCH_TARGET, height: TOUCH_TARGET, alignItems: 'center', justifyContent: 'center' },
  dot: {
    width: normalize(9),
    height: normalize(9),
    borderRadius: normalize(5),
    backgroundColor: colors.disabledGray,
  },
  current: { backgroundColor: colors.blueShade },
  ribbon: {
    position: 'absolute',
    top: 12,
    left: 0,
    paddingHorizontal: 12,
    paddingVertical: 5,
    backgroundColor: colors.seaGreen,
    ...textBold(11, colors.white),
  },
});
