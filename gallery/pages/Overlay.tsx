/*
 * Tries layers against each other: a menu over a dialog under a toast, a loader whose screen is
 * left, and a pop-over that a press beside it closes. Each case is a small component that keeps
 * its own open state and mounts its layer just while that is set.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { Button } from '#/components/controls/Button';
import { Dialog } from '#/components/layers/Dialog';
import { Loader } from '#/components/layers/Loader';
import { navigation } from '#/components/navigation';
import { Overlay } from '#/components/layers/Overlay';
import { toast } from '#/foundation/messages';
import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';

import { Page, Tell } from '../show';

/** A menu over a dialog, and a toast over both: each layer answers while it is the topmost. */
function Stacked({ tell }: { tell: Tell }) {
  // One value for the whole stack, so a menu cannot be open without its dialog.
  const [open, setOpen] = useState<'nothing' | 'dialog' | 'menu'>('nothing');
  // Builds the close handler of one layer; `next` is what remains. Closing the menu leads back to
  // 'dialog', closing the dialog to 'nothing'.
  const close = (name: string, next: 'nothing' | 'dialog') => () => {
    tell(`closed ${name}`);
    setOpen(next);
  };
  // The dialog stays mounted under the menu, since 'menu' also differs from 'nothing'.
  return (
    <>
      <Button buttonText="Open a dialog" onButtonPress={() => setOpen('dialog')} />
      {open !== 'nothing' && (
        <Dialog title="Dairy" onClose={close('dialog', 'nothing')}>
          <View style={styles.body}>
            <Button buttonText="Open a menu over it" onButtonPress={() => setOpen('menu')} />
            <Button
              buttonText="Show a toast"
              onButtonPress={() => toast.success('The list has been saved')}
            />
          </View>
        </Dialog>
      )}
      {open === 'menu' && (
        <PopUpMenu
          data={[{ displayName: 'Rename', onPressAction: () => tell('renamed') }]}
          onCancelPress={close('menu', 'dialog')}
        />
      )}
    </>
  );
}

/** The loader belongs to a screen that has been left: the next one must be free. */
function Left() {
  // Held by this screen, not by the one navigated to.
  const [busy, setBusy] = useState(false);
  // The loader is raised before leaving and stays set for four seconds, long enough to try the
  // next screen meanwhile.
  const start = () => {
    setBusy(true);
    navigation.navigate('BudgetHeader');
    setTimeout(() => setBusy(false), 4000);
  };
  return (
    <>
      <Button buttonText="Load, and go elsewhere" onButtonPress={start} />
      {busy && <Loader />}
    </>
  );
}

/**
 * The clear shade leaves the page visible, and `corner` puts the box at the top right.
 */
function PopOver() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button buttonText="Open a pop-over" onButtonPress={() => setOpen(true)} />
      {open && (
        <Overlay
          name="Path"
          onClose={() => setOpen(false)}
          closesBeside
          shade="transparent"
          style={styles.corner}
        >
          <Text style={styles.popOver}>A press beside it closes it.</Text>
        </Overlay>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12 },
  corner: { alignItems: 'flex-end', justifyContent: 'flex-start', padding: 16 },
  popOver: {
    padding: 16,
    borderRadius: 8,
    backgroundColor: colors.white,
    boxShadow: '0 3px 12px rgba(0, 24, 106, 0.25)',
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
  },
});

export default {
  states: { 'one over another': Stacked, 'its screen is left': Left, 'a small pop-over': PopOver },
} satisfies Page;
