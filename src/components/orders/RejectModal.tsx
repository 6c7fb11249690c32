/*
 * Puts a rejection's note into a dialog, read-only and with no state of its own: the parent
 * decides when it is shown and takes it away in `onClose`. An empty note is replaced by the
 * translated `typeHere` text.
 */
import { StyleSheet, Text } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, normalize, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

import { Dialog } from '../layers/Dialog';

type RejectModalProps = { label: string; rejectNotes: string; onClose: () => void };

/** Shows the note of a rejection. The cross and OK both close it. */
export const RejectModal = ({ label, rejectNotes, onClose }: RejectModalProps) => (
  <Dialog
    title={label}
    onClose={onClose}
    buttons={[{ text: translate('Ok').toUpperCase(), onPress: onClose }]}
  >
    <Text style={styles.note}>{rejectNotes || translate('typeHere')}</Text>
  </Dialog>
);

/**
 * `minHeight` lets a long note grow the box, while a short one still fills it.
 */
const styles = StyleSheet.create({
  note: {
    minHeight: normalize(isTablet ? 176 : 112),
    padding: 12,
    borderWidth: 1,
    borderColor: colors.disabledGray,
    borderRadius: normalize(8),
    backgroundColor: colors.gray,
    ...textRegular(14, colors.grayScale3),
  },
});
