import { RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import type { StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import {
  colors,
  heightScale,
  normalize,
  textBold,
  textRegular,
  textSize,
  widthScale,
} from '#/foundation/theme';
import { addUnitsToReducer } from '#/store/inventoryActions';
import { useAppDispatch } from '#/store/store';
import { TextKey, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

/** Explains what a primary unit is; the user chooses one, or only the unit for now. */
export function PrimaryUnit() {
  const fromSSO = useRoute<RouteProp<StackParams, 'PrimaryUnit'>>().params?.fromSSO;
  const navigation = useNavigation();
  const goBack = useGoBack();
  const dispatch = useAppDispatch();

  function back() {
    dispatch(addUnitsToReducer([]));
    if (fromSSO) navigation.dispatch(StackActions.popTo('Landing'));
    else goBack();
  }
  const choose = (title: TextKey, toSetPrimary: boolean) => () =>
    navigation.navigate('SelectUnit', { title: translate(title), toSetPrimary });

  return (
    <SafeAreaView style={styles.page}>
      <IconButton picture="Back" name={a11yLabel('back')} onPress={back} style={styles.back} />
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.block}>
          <Text role="heading" style={styles.title}>
            {translate('PrimaryUnit')}
          </Text>
          <Text style={styles.text}>{translate('SelectPrimaryUnitMessage')}</Text>
          <DecorativeImage source={images.ItemSelectImage} style={styles.picture} />
          <Button
            buttonText={translate('SELECTPRIMARYUNIT')}
            onButtonPress={choose('SelectYourPrimaryUnit', true)}
            filledButtonStyle={styles.button}
          />
          <TextLink text={translate('SkipThisStep')} onPress={choose('SelectUnitToLogin', false)} />
        </View>
      </ScrollView>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.grayBlueShed },
  back: { alignSelf: 'flex-start' },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: widthScale(16) },
  block: { width: isTablet ? widthScale(530) : '100%', alignItems: 'center', gap: heightScale(20) },
  title: textBold(24),
  text: { textAlign: 'center', ...textRegular(15, colors.grayScale3), lineHeight: textSize(22) },
  picture: {
    width: normalize(isTablet ? 430 : 290),
    height: normalize(isTablet ? 264 : 178),
    maxWidth: '100%',
    resizeMode: 'contain',
  },
  button: { width: isTablet ? widthScale(300) : '100%' },
});
