import { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

import { Button } from './Button';
import { DecorativeImage } from './DecorativeImage';

type EmptyViewProps = { picture?: ImageName; title?: string; message?: string; children?: ReactNode };

/** Shown instead of a list that has no rows. */
export const EmptyView = ({ picture, title, message, children }: EmptyViewProps) => (
  <View style={styles.view}>
    {picture && <DecorativeImage source={images[picture]} style={styles.picture} />}
    {Boolean(title) && <Text style={styles.title}>{title}</Text>}
    {Boolean(message) && <Text style={styles.message}>{message}</Text>}
    {children}
  </View>
);

type LoadFailedProps = { onRetry: () => void; message?: string };

/** Shown instead of a list that failed to load, which must not look like an empty one. */
export const LoadFailed = ({ onRetry, message = translate('somethingWentWrong') }: LoadFailedProps) => (
  <EmptyView message={message}>
    <Button isEmptyButton buttonText={translate('retry')} onButtonPress={onRetry} />
  </EmptyView>
);

/** The footer of a paged list. Its height is constant: a list whose length changes at its end requests a page again. */
export const ListSpinner = ({ animating }: { animating: boolean }) => (
  <ActivityIndicator aria-hidden animating={animating} color={colors.grey} style={styles.spinner} />
);

const edge = normalize(isTablet ? 170 : 130);

const styles = StyleSheet.create({
  view: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  picture: { width: edge * 1.3, height: edge, resizeMode: 'contain' },
  spinner: { marginVertical: 12 },
  title: { textAlign: 'center', ...textBold(18) },
  message: {
    maxWidth: textSize(420),
    textAlign: 'center',
    ...textRegular(14, colors.grayScale3),
    lineHeight: textSize(20),
  },
});
