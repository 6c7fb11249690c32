/*
 * Draws the camera screen from the single visit object that useCameraVisit returns; the components
 * here keep no state of their own and report each tap back through that object. A tablet shows a
 * column of tiles beside one large preview. A phone shows the empty preview until there is a
 * photograph, and then a grid to tick in its place. The bar with Cancel, retake and Done is the
 * same on both.
 */
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { pressedBySpace } from '#/components/controls/spaceBar';
import { Loader } from '#/components/layers/Loader';
import { isTablet } from '#/foundation/device';
import { colors, heightScale, normalize, screenWidth } from '#/foundation/theme';
import { translate } from '#/texts';

import { mostImages } from './photoList';
import { NoPhoto, Photo, photoName, PhotoTile } from './PhotoTile';
import { CameraVisit, useCameraVisit } from './useCameraVisit';

/** Takes the photographs of a rejection, one after the other, with the system's camera. */
export function ReceiptCamera() {
  const visit = useCameraVisit();
  const { preview } = visit;
  // The grid takes the place of the preview on phones only, because a tablet already has its
  // thumbnails in the column. Done depends on the preview alone and not on how many photographs
  // are ticked.
  return (
    <SafeAreaView style={styles.page}>
      {isTablet && <Column visit={visit} />}
      <View style={styles.main}>
        {preview && !isTablet ? (
          <Grid visit={visit} />
        ) : (
          <View style={styles.preview}>
            {preview ? <Photo uri={preview.uri} /> : <NoPhoto edge={normalize(72)} />}
          </View>
        )}
        <View style={styles.bar}>
          <BarButton text={translate('Cancel')} color={colors.white} onPress={visit.goBack} />
          <BarButton text={translate('retake')} color="#FFEEC0" onPress={visit.retake} />
          <BarButton
            text={translate('Done')}
            color="#FFBF5F"
            onPress={visit.handleDone}
            disabled={!preview}
          />
        </View>
      </View>
      {visit.isLoading && <Loader />}
    </SafeAreaView>
  );
}

/** Phones: the photographs to keep are ticked. */
const Grid = ({ visit }: { visit: CameraVisit }) => (
  <ScrollView contentContainerStyle={styles.grid}>
    {visit.photos.map((photo, index) => {
      // Compared by identity, so selectedPhotos must hold the same objects as photos; an equal
      // copy would show as not ticked.
      const isSelected = visit.selectedPhotos.includes(photo);
      // One function for the press and for the space bar, so that both ways of ticking do the
      // same.
      const toggle = () => visit.toggleSelection(photo);
      // The file name is the key, so it must be unique among the photographs of the visit. The
      // ring is drawn for each cell, the dot inside it only for a ticked one.
      return (
        <Pressable
          key={photo.fileName}
          role="checkbox"
          aria-label={photoName(index)}
          aria-checked={isSelected}
          onPress={toggle}
          {...pressedBySpace(toggle)}
          style={styles.cell}
        >
          <Photo uri={photo.uri} />
          <View style={styles.ring}>{isSelected && <View style={styles.dot} />}</View>
        </Pressable>
      );
    })}
  </ScrollView>
);

/** Tablets: what is not to be kept is removed. */
const Column = ({ visit }: { visit: CameraVisit }) => (
  <ScrollView tabIndex={0} style={styles.column} contentContainerStyle={styles.tiles}>
    {Array.from({ length: mostImages }, (_, index) => {
      // Undefined past the last photograph: with 3 photographs, places 0 to 2 show them and 3 to 9
      // stay empty.
      const photo = visit.photos[index];
      // A filled tile is keyed by its file name, so it stays with its photograph when an earlier
      // one is removed and the places shift. An empty tile gets no onRemove, which hides its
      // remove button.
      return (
        <PhotoTile
          key={photo?.fileName ?? index}
          index={index}
          onRemove={photo && (() => visit.removeImage(photo))}
          removePicture="CrossCircle"
          style={styles.tile}
        >
          {photo ? (
            <Pressable
              role="button"
              aria-label={photoName(index)}
              onPress={() => visit.showInPreview(photo)}
              style={StyleSheet.absoluteFill}
            >
              <Photo uri={photo.uri} />
            </Pressable>
          ) : (
            <NoPhoto edge={normalize(28)} />
          )}
        </PhotoTile>
      );
    })}
  </ScrollView>
);

type BarButtonProps = { text: string; color: string; onPress: () => void; disabled?: boolean };

const BarButton = ({ text, color, onPress, disabled }: BarButtonProps) => (
  <Button
    buttonText={text}
    onButtonPress={onPress}
    disabled={disabled}
    disabledColor={colors.rule}
    filledButtonStyle={[styles.button, { backgroundColor: color }]}
    filledbuttonText={styles.buttonText}
    disabledEmptybuttonText={styles.disabledText}
  />
);

const gap = normalize(8);
/**
 * At least three columns, also on a narrow screen. With a width of 360, a gap of 8 and a scaled
 * 80, 360 / 88 gives 4 columns.
 */
const columns = Math.max(3, Math.floor(screenWidth / (heightScale(80) + gap)));
/**
 * Takes off the left padding first, then one gap for each cell. In the same example 352 / 4 - 8 is
 * 80, and 4 cells with 5 gaps fill 360. Rounding down matters: a cell slightly too wide would push
 * the last one onto the next row.
 */
const cellEdge = Math.floor((screenWidth - gap) / columns - gap);

/**
 * The column must not grow, since a ScrollView does so by default and would take width from the
 * main part.
 */
const styles = StyleSheet.create({
  page: { flex: 1, flexDirection: 'row', backgroundColor: colors.white },
  main: { flex: 1 },
  preview: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.rule },
  bar: {
    minHeight: normalize(64),
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    padding: 8,
    borderTopWidth: 1,
    borderTopColor: colors.rule,
  },
  button: { minWidth: normalize(96), paddingHorizontal: 6, borderWidth: 1, borderColor: colors.rule },
  buttonText: { color: colors.blackShade },
  disabledText: { color: '#8C9798' },

  grid: { flexDirection: 'row', flexWrap: 'wrap', gap, padding: gap },
  cell: { width: cellEdge, height: cellEdge, borderRadius: normalize(8), overflow: 'hidden' },
  ring: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.blueShade,
    borderRadius: 14,
    backgroundColor: colors.white,
  },
  dot: { width: 16, height: 16, borderRadius: 8, backgroundColor: colors.blueShade },

  column: { flexGrow: 0 },
  tiles: { gap: 12, padding: 12 },
  tile: { width: normalize(98), height: normalize(98) },
});
