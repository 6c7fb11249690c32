/*
 * Shows the photographs of a rejection in two layouts that share one hook, `useStoredImages`, and
 * the same title, failure text and picture names. The phone screen takes what to load from its
 * route's params and keeps the chosen picture as state; the tablet pane takes it from props and
 * keeps none. In both, the count in the title is that of the requested list, so it stands there
 * before any picture has loaded. The failure text does not depend on the pictures, so it can
 * appear above those the hook does return.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import type { Id } from '#/api/endpoint';
import type { RejectionImageKind } from '#/api/orders';
import type { RejectionImage } from '#/api/receipts';
import { colors, heightScale, normalize, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { AlertText } from '../controls/AlertText';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { Pill } from '../controls/Pill';
import { HeaderBar, HeaderTitle } from '../frames/HeaderBar';
import { Loader } from '../layers/Loader';
import type { StackParams } from '../navigation';
import { useGoBack } from '../useGoBack';
import { useStoredImages } from './useStoredImages';

/** The photographs of a rejection on phones: one large, all of them in a strip below. */
export function ViewImagesScreen() {
  // The type argument is only a promise to the compiler: the screen has to be mounted as the
  // `viewImages` route for these params to be there.
  const { data, unitId, type } = useRoute<RouteProp<StackParams, 'viewImages'>>().params;
  const goBack = useGoBack();
  const { images, loading, failed } = useStoredImages(data, unitId, type);
  // A place in `images`, not a picture, so it can be set before anything has loaded; 0 makes the
  // first picture the large one.
  const [chosen, setChosen] = useState(0);
  // Undefined while `images` is empty or shorter than `chosen` needs; the check on `large` below
  // then leaves out both the picture and the strip.
  const large = images[chosen];
  return (
    <SafeAreaView edges={['bottom']} style={styles.page}>
      <HeaderBar left={<IconButton picture="Back" name={a11yLabel('back')} onPress={goBack} />} right={null}>
        <Title count={data.length} />
      </HeaderBar>
      {failed && <Failure />}
      {loading && <Loader />}
      {!loading && large && (
        <>
          <Image
            source={large.uri}
            accessibilityLabel={nameOf(chosen)}
            contentFit="contain"
            style={styles.large}
          />
          <ScrollView
            horizontal
            bounces={false}
            style={styles.strip}
            contentContainerStyle={styles.thumbnails}
          >
            {images.map(({ uri }, index) => (
              <Pressable
                key={index}
                role="radio"
                aria-label={nameOf(index)}
                aria-checked={index === chosen}
                onPress={() => setChosen(index)}
                style={[styles.target, index === chosen && styles.chosen]}
              >
                <Image source={uri} accessibilityLabel="" style={styles.thumbnail} />
              </Pressable>
            ))}
          </ScrollView>
        </>
      )}
    </SafeAreaView>
  );
}

type ViewImagesProps = {
  imageData: readonly RejectionImage[];
  unitID: Id;
  fromImage: RejectionImageKind;
  close: () => void;
};

/**
 * The photographs of a rejection on tablets: a pane beside a list, one below the other. It updates when its props
 * change.
 */
export function ViewImages({ imageData, unitID, fromImage, close }: ViewImagesProps) {
  // New props go straight into the hook, and no chosen index has to be reset with them, since the
  // pane shows every picture at once.
  const { images, loading, failed } = useStoredImages(imageData, unitID, fromImage);
  return (
    <View style={styles.pane}>
      <View style={styles.paneHead}>
        <Title count={imageData.length} />
        <IconButton picture="Cross" name={a11yLabel('close')} size={16} onPress={close} />
      </View>
      {failed && <Failure />}
      {loading ? (
        <Loader />
      ) : (
        <ScrollView tabIndex={0} contentContainerStyle={styles.column}>
          {images.map(({ uri }, index) => (
            <Image key={index} source={uri} accessibilityLabel={nameOf(index)} style={styles.inColumn} />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * Counts from 1 for the reader: index 0 ends in ", 1". The large picture and its thumbnail's radio
 * button get the same name, which is why the image inside the button has an empty label.
 */
const nameOf = (index: number) => `${translate('rejectionImage')}, ${index + 1}`;

const Title = ({ count }: { count: number }) => (
  <View style={styles.title}>
    <HeaderTitle>{translate('rejectionImage')}</HeaderTitle>
    <Pill>{String(count)}</Pill>
  </View>
);

const Failure = () => <AlertText style={styles.failure}>{translate('somethingWentWrong')}</AlertText>;

/**
 * `flexGrow: 0` keeps the strip as low as its thumbnails and leaves the remaining height to
 * `large`. The transparent border of `target` is as wide as the chosen one, so choosing only
 * changes its colour and moves nothing. `inColumn` needs its own height, as the scrolling column
 * gives its pictures none.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  title: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  failure: { padding: 16, textAlign: 'center', ...textRegular(14, colors.errorText) },
  large: { flex: 1, margin: 16, borderRadius: normalize(8) },
  strip: { flexGrow: 0 },
  thumbnails: { gap: 4, paddingHorizontal: 12, paddingBottom: 16 },
  target: {
    minHeight: TOUCH_TARGET,
    justifyContent: 'center',
    padding: 4,
    borderWidth: 2,
    borderColor: 'transparent',
    borderRadius: normalize(8),
  },
  chosen: { borderColor: colors.blueShade },
  thumbnail: { width: normalize(50), height: normalize(32), borderRadius: normalize(4) },

  pane: {
    flex: 1,
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  paneHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingLeft: 16 },
  column: { gap: 12, paddingHorizontal: 12, paddingBottom: heightScale(48) },
  inColumn: { height: heightScale(288), borderRadius: normalize(8) },
});
