import { Keyboard, StyleSheet, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { heightScale, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { Button } from '../../controls/Button';
import { IconButton } from '../../controls/IconButton';
import { TextField } from '../../fields/TextField';
import { BarcodePage } from './BarcodePage';

type BarcodeEnterProps = {
  value: string;
  isError?: boolean;
  changeBarCodeNumber: (code: string) => void;
  onFocus?: () => void;
  onPressClose: () => void;
  onPressScan: () => void;
  onSearch: (code: string) => void;
};

/** A barcode, typed. The return key only closes the keyboard. */
export function BarcodeEnter(props: BarcodeEnterProps) {
  const { value, isError, changeBarCodeNumber, onFocus, onPressClose, onPressScan, onSearch } = props;
  return (
    <BarcodePage
      title={translate('BarcodeEnterMessage')}
      onClose={onPressClose}
      tools={<IconButton picture="Scan" name={a11yLabel('scanBarcode')} onPress={onPressScan} />}
    >
      <View style={styles.form}>
        <TextField
          label={translate('BarcodeNumber')}
          value={value}
          errorText={isError ? translate('invalidBarcodeTryAgain') : undefined}
          onChangeText={changeBarCodeNumber}
          onFocus={onFocus}
          maxLength={150}
          autoFocus
          autoCorrect={false}
          autoCapitalize="none"
          contextMenuHidden
          returnKeyType="done"
          changeColorOnFocus
          hideStar
          showCross={value !== ''}
          onPressCross={() => changeBarCodeNumber('')}
        />
        <Button
          buttonText={translate('Search').toUpperCase()}
          disabled={value === ''}
          onButtonPress={() => {
            Keyboard.dismiss();
            onSearch(value);
          }}
        />
      </View>
    </BarcodePage>
  );
}

const styles = StyleSheet.create({
  form: {
    alignSelf: 'center',
    width: isTablet ? widthScale(400) : '100%',
    gap: heightScale(16),
    padding: 16,
    paddingTop: heightScale(isTablet ? 24 : 16),
  },
});
