import { RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { FormButtons } from '#/components/fields/FormButtons';
import { BackTitle } from '#/components/frames/Breadcrumb';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { useTapCover } from '#/components/layers/TapCover';
import { showHome, StackParams } from '#/components/navigation';
import { Quoted } from '#/components/search/Quoted';
import { useSearchText } from '#/components/search/useSearchText';
import { useGoBack } from '#/components/useGoBack';
import { colors, normalize, textRegular, widthScale } from '#/foundation/theme';
import { released } from '#/foundation/touch';
import type { DraftLine } from '#/ordering/draft';
import { filterLines } from '#/ordering/lineList';
import { rowKey } from '#/ordering/productRow';
import { translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

import { ReasonField, ReplacementRow, resultListProps, Slot } from './pieces';
import { isChosen, Replacement, useReplacement, useSaveReplacement } from './useReplacement';

/** On tablets the search for a replacement and the comparison with the line are two views of one screen. */
export function TabProductReplace() {
  const { productForReplacement: line, ...params } =
    useRoute<RouteProp<StackParams, 'TabProductReplace'>>().params;
  const goBack = useGoBack();
  const replacement = useReplacement(line, params);
  const save = useSaveReplacement(line);
  const [showSearchedProducts, setShowSearchedProducts] = useState(false);
  useTapCover(showSearchedProducts); // Back would go on, and leave the screen
  const [showSearchOptions, setShowSearchOptions] = useState(false);
  const [searched, setSearched] = useState('');
  const [reason, setReason] = useState('');
  const search = useSearchText(
    async (text) => {
      setSearched(text);
      if (await replacement.find(text)) setShowSearchedProducts(true);
    },
    { delay: 2000 },
  );
  const emptySearch = () => search.show('');
  const choice = replacement.choice && isChosen(replacement.choice) ? replacement.choice : null;

  function onBackPress() {
    if (!showSearchedProducts) return goBack();
    setShowSearchedProducts(false);
    emptySearch();
  }

  function onAction() {
    if (!choice) return;
    if (!showSearchedProducts) return save(choice, reason);
    if (!replacement.accepts(choice)) return;
    search.show(search.text); // a pending search would bring the results back
    setShowSearchedProducts(false);
  }

  return (
    <TabletFrame busy={replacement.list.loading} onAccountChange={() => showHome('OrderApprovals')}>
      <View style={styles.head}>
        <BackTitle title={translate('ReplaceItem')} onBack={onBackPress} />
        <TabToolBar
          search={search}
          isGridView
          autoFocus
          showMic
          showScanner
          showCross
          showSearchOptions={showSearchOptions}
          showOptions={setShowSearchOptions}
          onPressCross={emptySearch}
          onScanClose={emptySearch}
        />
      </View>
      {showSearchedProducts ? (
        <Results replacement={replacement} text={search.text} isSearched={search.text === searched} />
      ) : (
        <FieldScrollView insetBottom={!choice} contentContainerStyle={styles.comparison}>
          <Cards line={line} replacement={replacement} />
          <View style={styles.reason}>
            <ReasonField
              title={translate('reasonForReplace').toUpperCase()}
              placeholder="Add order notes"
              value={reason}
              onChangeText={setReason}
            />
          </View>
        </FieldScrollView>
      )}
      {choice && (
        <FormButtons
          isBar
          atEnd
          buttons={[
            { text: translate('Cancel').toUpperCase(), onPress: onBackPress, outlined: true },
            {
              text: translate(showSearchedProducts ? 'REPLACE' : 'SAVEREPLACEMENT').toUpperCase(),
              onPress: onAction,
            },
          ]}
        />
      )}
    </TabletFrame>
  );
}

type ResultsProps = { replacement: Replacement; text: string; isSearched: boolean };

function Results({ replacement: { list, rows, setQuantity }, text, isSearched }: ResultsProps) {
  const holder = rows.find(isChosen);
  const holderKey = holder && rowKey(holder);
  return (
    <View style={styles.results}>
      <View style={styles.resultsTitle}>
        <Text role="heading" style={[styles.text, styles.wide]}>
          {translate('SearchResultsFor')}
          <Quoted text={text} />
        </Text>
        {list.loaded && <Text style={styles.text}>{itemsInsideLine(list.total)}</Text>}
      </View>
      <FieldList
        revealsRows
        insetBottom={!holder}
        // Narrowed only ahead of the next search: the service also finds by brand and barcode.
        data={isSearched ? rows : filterLines(rows, text)}
        renderItem={({ item, index }) => (
          <View style={styles.result}>
            <ReplacementRow
              product={item}
              row={index}
              locked={holderKey !== undefined && holderKey !== rowKey(item)}
              onChange={setQuantity}
            />
          </View>
        )}
        {...resultListProps(list)}
      />
    </View>
  );
}

function Cards({
  line,
  replacement: { choice, setQuantity },
}: {
  line: DraftLine;
  replacement: Replacement;
}) {
  // A field that is emptied to type again holds 0 for a moment; its card stays until the field is left. In a browser a
  // press on plus begins with that, so the field counts until the press has done its work.
  const [fieldsInUse, setFieldsInUse] = useState(0);
  const ordered = <ReplacementRow product={line} locked />;
  return choice && (fieldsInUse > 0 || isChosen(choice)) ? (
    <View key="chosen" style={styles.cards}>
      <Slot title="Replace With">
        <ReplacementRow
          product={choice}
          locked={false}
          onChange={setQuantity}
          onFocus={() => setFieldsInUse((count) => count + 1)}
          onBlur={() => void released().then(() => setFieldsInUse((count) => count - 1))}
        />
      </Slot>
      <Slot title="Previous Item" look="previous">
        {ordered}
      </Slot>
    </View>
  ) : (
    <View key="none" style={styles.cards}>
      <Slot title="Current Item">{ordered}</Slot>
      <Slot look="empty" />
    </View>
  );
}

const edge = widthScale(16);

const styles = StyleSheet.create({
  head: { gap: 4, paddingHorizontal: edge, paddingTop: 8, paddingBottom: 12 },
  comparison: { flexDirection: 'row', gap: edge, padding: edge, paddingTop: 0 },
  cards: { flex: 7, gap: 12 },
  reason: { flex: 3 },
  results: {
    flex: 1,
    marginHorizontal: edge,
    marginBottom: 8,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  resultsTitle: { flexDirection: 'row', gap: 12, padding: edge, backgroundColor: colors.gray },
  result: { paddingHorizontal: edge, borderTopWidth: 1, borderTopColor: colors.rule },
  text: textRegular(15),
  wide: { flex: 1 },
});
