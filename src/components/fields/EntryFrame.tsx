import type { ReactNode } from 'react';

import { isTablet } from '#/foundation/device';
import { translate } from '#/texts';

import { BottomSheet } from '../layers/BottomSheet';
import { Button } from '../controls/Button';
import { Dialog } from '../layers/Dialog';

type EntryFrameProps = {
  title: string;
  buttonText: string;
  /** Disables the button: there is nothing to submit yet. */
  disabled: boolean;
  onSubmit: () => void;
  onClose: () => void;
  children: ReactNode;
};

/** One thing to enter, and the button that submits it: in a sheet on phones, in a dialog on tablets. */
export function EntryFrame({ title, buttonText, disabled, onSubmit, onClose, children }: EntryFrameProps) {
  if (!isTablet)
    return (
      <BottomSheet title={title} onClose={onClose}>
        {children}
        <Button buttonText={buttonText} disabled={disabled} onButtonPress={onSubmit} />
      </BottomSheet>
    );
  const buttons = [
    { text: translate('CANCELCAPS'), outlined: true, onPress: onClose },
    { text: buttonText, disabled, onPress: onSubmit },
  ];
  return (
    <Dialog title={title} onClose={onClose} buttons={buttons}>
      {children}
    </Dialog>
  );
}
