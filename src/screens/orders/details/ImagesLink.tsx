/*
 * Draws an underlined button that counts the images and hands the whole list back to the caller on
 * press. It neither opens a viewer nor tests for an empty list: an empty array would read as 0
 * before the label, so the caller decides whether to render it.
 */
import { Pressable, StyleSheet, Text } from 'react-native';

import type { RejectionImage } from '#/api/receipts';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { colors, textBold } from '#/foundation/theme';
import { translate } from '#/texts';

type ImagesLinkProps = {
  /** What the photographs show, for a screen reader. */
  of: string;
  images: readonly RejectionImage[];
  onPress: (images: readonly RejectionImage[]) => void;
};

/** "3 Images": leads to the photographs of a rejection. */
export function ImagesLink({ of, images, onPress }: ImagesLinkProps) {
  // Used both as the visible text and inside the accessible name, so the count that is read aloud
  // matches the one on screen.
  const text = `${images.length} ${translate('images')}`;
  return (
    <Pressable
      role="button"
      aria-label={`${of}, ${text}`}
      onPress={() => onPress(images)}
      style={styles.link}
    >
      <Text style={styles.text}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    alignSelf: 'flex-start',
    justifyContent: 'center',
  },
  text: { ...textBold(13, colors.seaGreen), textDecorationLine: 'underline' },
});
