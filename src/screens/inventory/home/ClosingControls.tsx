import { StyleSheet, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { TextLink } from '#/components/controls/TextLink';
import { textSize } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

type ClosingControlsProps = {
  hasLocations: boolean;
  onCloseInventory: () => void;
  onSetUpReminder: () => void;
};

/** For the phone's and the tablet's home: the buttons for the closing and the reminder, as the user's rights allow. */
export function ClosingControls({ hasLocations, onCloseInventory, onSetUpReminder }: ClosingControlsProps) {
  const may = useRights();
  return (
    <View style={styles.row}>
      {may('CLOSE_INVENTORY') && (
        <Button
          buttonText={translate('CLOSEINVENTORY').toLocaleUpperCase()}
          disabled={!hasLocations}
          onButtonPress={whenOnline(onCloseInventory, 'noInternet')}
          filledButtonStyle={styles.button}
          filledbuttonText={styles.buttonText}
        />
      )}
      {may('TAKE_INVENTORY') && (
        <TextLink style={styles.link} text={translate('setUpReminder')} onPress={onSetUpReminder} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 16,
  },
  link: { paddingHorizontal: 0 },
  button: { marginVertical: 6 },
  buttonText: { fontSize: textSize(14) },
});
