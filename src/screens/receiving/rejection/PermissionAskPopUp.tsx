/*
 * Asks for consent in a dialog with two buttons and leaves the actual permission request to the
 * caller.
 */
import { Text } from 'react-native';

import { Dialog, dialogTexts } from '#/components/layers/Dialog';
import { translate } from '#/texts';

/**
 * `onPressNo` also runs when the dialog is closed, so closing counts as a refusal. An empty
 * `message` draws no text.
 */
type Props = { label: string; message?: string; onPressNo: () => void; onClickUpdate: () => void };

/** Says why the app needs a permission, before the system asks for it. */
export const PermissionAskPopUp = ({ label, message, onPressNo, onClickUpdate }: Props) => (
  <Dialog
    title={label}
    onClose={onPressNo}
    width={340}
    buttons={[
      { text: translate('donotAllow'), outlined: true, onPress: onPressNo },
      { text: translate('Ok'), onPress: onClickUpdate },
    ]}
  >
    {message ? <Text style={dialogTexts.message}>{message}</Text> : null}
  </Dialog>
);
