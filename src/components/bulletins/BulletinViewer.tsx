import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { Bulletin } from '#/api/announcements';
import type { Id } from '#/api/endpoint';
import { isTablet } from '#/foundation/device';
import { colors, heightScale, normalize, useNarrowing, widthScale } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { Header } from '../frames/Header';
import { IconButton } from '../controls/IconButton';
import { Overlay } from '../layers/Overlay';
import { BulletinText } from './BulletinText';
import { bulletinDate } from './bulletins';

type BulletinViewerProps = {
  list: readonly Bulletin[];
  /** The announcement that is shown first. */
  first: Id;
  heading: string;
  /** Called with the unread announcements that were shown, in that order. */
  onClose: (unread: Id[]) => void;
};

/** One announcement on the whole screen, and the way to those before and after it. */
export function BulletinViewer({ list, first, heading, onClose }: BulletinViewerProps) {
  const [shown, setShown] = useState(first);
  const [seen, setSeen] = useState<readonly Id[]>([first]);
  const { bottom } = useSafeAreaInsets();
  const inset = widthScale(isTablet ? 225 : 16) * useNarrowing();

  function show(id: Id) {
    setShown(id);
    if (!seen.includes(id)) setSeen([...seen, id]);
  }
  const close = () => onClose(seen.filter((id) => list.some((one) => one.id === id && one.unRead)));

  // The list may change meanwhile: the viewer stays with its announcement, and closes when that is removed.
  const index = list.findIndex(({ id }) => id === shown);
  const bulletin = list[index];
  const isGone = bulletin === undefined;
  const leave = useEffectEvent(close);
  useEffect(() => {
    if (isGone) leave();
  }, [isGone]);
  if (isGone) return null;

  const title = `${heading} ${index + 1}/${list.length}`;
  const cross = isTablet
    ? { leftCross: true, onLeftCrossPress: close }
    : { showCross: true, onPressCross: close };
  const arrow = (name: 'previous' | 'next', to: Bulletin | undefined) =>
    to && (
      <IconButton
        picture="UpArrow"
        name={a11yLabel(name)}
        color={colors.white}
        size={16}
        onPress={() => show(to.id)}
        style={[styles.arrow, turns[name]]}
      />
    );
  return (
    <Overlay name={title} onClose={close} shade={colors.white} style={styles.whole}>
      <Header headerText={title} {...cross} />
      <ScrollView
        key={shown /* the next one begins at its top */}
        style={styles.page}
        contentContainerStyle={[styles.text, { paddingHorizontal: inset }]}
        tabIndex={0}
      >
        <BulletinText bulletin={bulletin} time={bulletinDate(bulletin.dateTimeCreated)} />
      </ScrollView>
      <View style={[styles.arrows, { right: inset, bottom: bottom + heightScale(18) }]}>
        {arrow('previous', list[index - 1])}
        {arrow('next', list[index + 1])}
      </View>
    </Overlay>
  );
}

const arrowSize = Math.max(48, normalize(45));

const turns = StyleSheet.create({
  previous: { transform: [{ rotate: '270deg' }] },
  next: { transform: [{ rotate: '90deg' }] },
});

const styles = StyleSheet.create({
  whole: { alignItems: 'stretch', justifyContent: 'flex-start' },
  page: { flex: 1 },
  text: { paddingTop: heightScale(16), paddingBottom: arrowSize + heightScale(40) },
  arrows: { position: 'absolute', flexDirection: 'row', gap: 12 },
  arrow: {
    width: arrowSize,
    height: arrowSize,
    borderRadius: arrowSize / 2,
    backgroundColor: colors.blueShade,
  },
});
