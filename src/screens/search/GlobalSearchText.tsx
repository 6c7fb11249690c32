/*
 * Draws the text search screen and leaves all searching to `useTextSearch`, whose state decides
 * which parts are shown. The search bar feeds typed text and key presses into the hook. The hook
 * answers with the loader, the message for no results, the recent searches its mode allows and the
 * scanner overlay. Opening the results is also the hook's work, so nothing here navigates except
 * the back button.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, Text, TextInput, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { useAnnouncement } from '#/components/controls/AlertText';
import { IconButton } from '#/components/controls/IconButton';
import { AboveKeyboard } from '#/components/fields/AboveKeyboard';
import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import type { StackParams } from '#/components/navigation';
import { Quoted } from '#/components/search/Quoted';
import { RecentPanel, searchColumn } from '#/components/search/RecentList';
import { SearchBar } from '#/components/search/SearchField';
import { useGoBack } from '#/components/useGoBack';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, normalize, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { useTextSearch } from './useTextSearch';

/** Finds products by a typed text: in the catalog, or in the inventory on the device. */
export function GlobalSearchText() {
  // The route can be opened without params; the empty object then means a plain catalog search.
  const params = useRoute<RouteProp<StackParams, 'globalSearchText' | 'globalSearchTextInv'>>().params ?? {};
  const search = useTextSearch(params);
  const { mode, showNoResultsFound, round } = search;
  const goBack = useGoBack();

  // `autoFocus` comes too early when an overlay has opened this screen: it is inert until that overlay has gone.
  const input = useRef<TextInput>(null);
  // The timer puts the focus after the current work is done. `round` grows when the user comes
  // back from taking an item out, which runs this again, so that the next item can be typed
  // without a tap on the field.
  useEffect(() => {
    const timer = setTimeout(() => input.current?.focus());
    return () => clearTimeout(timer);
  }, [round]);

  return (
    <AboveKeyboard style={styles.page}>
      {isTablet ? (
        <SafeAreaView edges={['top']} style={styles.back}>
          <IconButton picture="Back" name={a11yLabel('back')} onPress={goBack} />
        </SafeAreaView>
      ) : (
        <Header
          headerText={params.barcode === undefined ? '' : translate('assignBarcode')}
          showBack
          goBack={goBack}
        />
      )}
      <View style={[searchColumn, styles.field]}>
        <SearchBar
          autoFocus
          setRef={input}
          placeholder={params.searchLocalDb ? translate('searchItems') : catalogPlaceholder()}
          value={search.text}
          onChangeText={search.changeText}
          onSubmitEditing={search.submit}
          onPressCross={search.clear}
          onPressMic={search.listen}
          onPressScan={search.scan}
          hideScan={!mode.scans}
        />
      </View>
      {showNoResultsFound && <NoResults text={search.text} />}
      {mode.showsRecents && <RecentPanel kind="text" folds={showNoResultsFound} onPick={search.repeat} />}
      {search.scanner}
      {search.isLoading && <Loader />}
    </AboveKeyboard>
  );
}

function catalogPlaceholder(): string {
  // Phones get the first 28 characters and three dots, to fit the narrow field; a translation of
  // 40 characters loses its last 12. Tablets show it whole.
  const text = translate('SearchByProductNameSKU');
  return isTablet ? text : `${text.slice(0, 28)}...`;
}

/**
 * The last tip is the text of the catalog's placeholder, which phones cut short in the field but
 * show in full here.
 */
const tips = ['checkSpelling', 'useSimpleKeywords', 'SearchByProductNameSKU'] as const;

/**
 * Mounted only while a search has found nothing. Taps are handled while the keyboard is open, so
 * the first one is not spent on closing it.
 */
function NoResults({ text }: { text: string }) {
  const sorry = translate('sorryThereAreNoResultsFoundFor');
  // Sentence and searched text go out as one string, so they are announced together although they
  // are drawn as separate parts.
  useAnnouncement(`${sorry} ${text}`);
  return (
    <ScrollView
      style={searchColumn}
      contentContainerStyle={styles.noResults}
      keyboardShouldPersistTaps="handled"
    >
      <Text role="alert" style={styles.text}>
        {sorry}
        <Quoted text={text} />
      </Text>
      <Text style={[styles.text, styles.advice]}>{translate('forBetterResultsPlease')}</Text>
      {tips.map((tip) => (
        <Text key={tip} style={styles.text}>{`•  ${translate(tip)}`}</Text>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  back: { flexDirection: 'row', padding: normalize(4) },
  field: { paddingHorizontal: isTablet ? 0 : 16, paddingBottom: 8 },
  noResults: { gap: 8, padding: 16 },
  text: textRegular(isTablet ? 18 : 14),
  advice: { marginTop: 16, fontFamily: FONT_FAMILY.LatoBold },
});
