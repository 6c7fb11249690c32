/*
 * Shows the photographs of a rejection and lets the user add some by camera or from the library,
 * or remove them. The `PhotoList` owns the data: this component subscribes to its state, merges
 * stored and new images into tiles for `PhotoStrip`, and sends changes back to the list. Camera
 * and library both involve waiting, so each path checks that `photos` is still the open list
 * before it acts. The camera path also goes through the permission dialogs.
 */
import { useNavigation } from '@react-navigation/native';
import { memo, useState } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';

import { toastFailure } from '#/api/toastFailure';
import { AlertText } from '#/components/controls/AlertText';
import { IconButton } from '#/components/controls/IconButton';
import { dialogTexts } from '#/components/layers/Dialog';
import { Loader } from '#/components/layers/Loader';
import { useStoredImages } from '#/components/orders/useStoredImages';
import { useAtom } from '#/foundation/atom';
import {
  hasCameraPermission,
  openSettings,
  requestCameraPermission,
} from '#/foundation/platform/cameraAccess';
import { ask } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { pickPhotographs, releasePhotographs } from '#/foundation/platform/photographs';
import { colors, textBold, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

import { PermissionAskPopUp } from './PermissionAskPopUp';
import { mostImages, openPhotoList, PhotoList } from './photoList';
import { PhotoStrip } from './PhotoStrip';
import { usePicker } from './usePicker';

/**
 * `photos` must stay the same object between renders for `memo` to help; changes inside it arrive
 * through its atom.
 */
type PhotoSectionProps = { photos: PhotoList; unitId: number };

/** The stored and the new photographs of a rejection. They are megabytes: a typed letter must not render them again. */
export const PhotoSection = memo(function PhotoSection({ photos, unitId }: PhotoSectionProps) {
  const navigation = useNavigation();
  const { stored, images } = useAtom(photos.state);
  const arrived = useStoredImages(photos.allStored, unitId, 'ITEM_REJECT_IMAGE');
  const [showPermissionPop, setShowPermissionPop] = useState(false);
  const [isAdding, setAdding] = useState(false);
  const { busy, pick } = usePicker();

  function openCamera() {
    Keyboard.dismiss();
    // The permission steps are asynchronous, and the list may have been closed or replaced
    // meanwhile; then the camera stays shut.
    if (openPhotoList() === photos) navigation.navigate('receiptCamera', { imageCount: photos.count() });
  }

  async function checkCameraPermission() {
    if (await hasCameraPermission()) openCamera();
    else setShowPermissionPop(true);
  }

  async function askForCamera() {
    // The app's own dialog goes away before the system's question appears. Answers other than
    // "granted" and "denied" end here without a further message.
    setShowPermissionPop(false);
    const answer = await requestCameraPermission();
    if (answer === 'granted') openCamera();
    if (answer === 'denied') await explainRefusal();
  }

  async function selectImages() {
    // The loader starts when the library reports a pick, not while the user is still browsing.
    await addFromLibrary(photos, () => setAdding(true));
    setAdding(false);
  }

  // Stored images come first and are keyed by id, new ones by file name. A stored image is matched
  // to its download by identity, so a copied descriptor would find no `uri` and leave its tile
  // empty. Once the tiles reach `mostImages`, both links for adding disappear.
  const tiles = [
    ...stored.map((image) => ({
      key: String(image.imageId),
      uri: arrived.images.find(({ descriptor }) => descriptor === image)?.uri,
      onRemove: () => photos.removeStored(image),
    })),
    ...images.map((image) => ({
      key: image.fileName,
      uri: image.uri,
      onRemove: () => photos.removeNew(image),
    })),
  ];
  return (
    <View>
      <Text style={[dialogTexts.message, dialogTexts.bold]}>{translate('addupto10Images')}</Text>
      {tiles.length < mostImages && (
        <View style={styles.links}>
          <AddLink picture="Camera" text={translate('takePictures')} onPress={checkCameraPermission} />
          <AddLink picture="Gallery" text={translate('fromLibrary')} onPress={() => pick(selectImages)} />
        </View>
      )}
      <PhotoStrip tiles={tiles} />
      {arrived.failed && <AlertText style={styles.failure}>{translate('somethingWentWrong')}</AlertText>}
      {showPermissionPop && (
        <PermissionAskPopUp
          label={translate('askToCameraNeed')}
          message={translate('willAllowToNeedAddPictures')}
          onPressNo={() => setShowPermissionPop(false)}
          onClickUpdate={askForCamera}
        />
      )}
      {(arrived.loading || isAdding || busy) && <Loader />}
    </View>
  );
});

async function addFromLibrary(photos: PhotoList, onPicked: () => void) {
  // Resolved from the start, so nothing is waited for if the callback never runs. Otherwise the
  // pause of 2000 ms begins with the pick and runs alongside the processing: work of 500 ms still
  // takes 2 seconds in all, work of 3 seconds gets no extra wait.
  let shortestWait = Promise.resolve();
  // Asks for no more than the room left: with 7 photographs counted, the limit is `mostImages`
  // minus 7.
  const picked = await pickPhotographs(mostImages - photos.count(), () => {
    onPicked();
    shortestWait = pause(2000);
  });
  if (picked === 'cancelled') return;
  if (picked === 'failed') return toastFailure();
  await shortestWait;
  // If the list was closed during the wait, nobody will own the picked files, so they are released
  // instead of added.
  if (openPhotoList() === photos) photos.add(picked);
  else releasePhotographs(picked);
}

async function explainRefusal() {
  const buttons: Record<string, string> = { cancel: translate('Cancel') };
  // `openSettings` may be absent; the dialog then offers just the cancel button.
  if (openSettings) buttons.settings = translate('openSettings');
  const message = translate('cameraPermissionNeededToOpenSetting');
  if ((await ask({ title: translate('permissionDenied'), message, buttons })) === 'settings')
    openSettings?.();
}

type AddLinkProps = { picture: 'Camera' | 'Gallery'; text: string; onPress: () => void };

const AddLink = ({ picture, text, onPress }: AddLinkProps) => (
  <IconButton picture={picture} name={text} size={18} color={colors.blueShade} onPress={onPress}>
    <Text style={styles.link}>{text}</Text>
  </IconButton>
);

const styles = StyleSheet.create({
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  link: { marginLeft: 8, ...textBold(14, colors.blueShade) },
  failure: { marginTop: 6, ...textRegular(13, colors.errorText) },
});
