import { useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import { FormButtons } from '#/components/fields/FormButtons';
import { Header } from '#/components/frames/Header';
import { TabHeader } from '#/components/frames/TabHeader';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { colors } from '#/foundation/theme';
import { translate } from '#/texts';

import { lineKey } from '../editor/lines';
import { ReceiptLoader } from '../editor/ReceiptLoader';
import { isAllPlaced } from './closing';
import { ReviewCard } from './ReviewCard';
import { Review, useReview } from './useReview';

/** Spreads what was received of a product over its inventory locations, and then closes the receipt. */
export function QuantityReview() {
  const review = useReview();
  return (
    <View style={styles.page}>
      <Header headerText={translate('quantityReview')} showBack goBack={review.goBack} />
      <Body review={review} />
    </View>
  );
}

export function TabQuantityReview() {
  const review = useReview();
  return (
    <TabletFrame accountHide acknowledge={false}>
      <TabHeader
        isSecondBar
        hideCartView
        headerText={translate('quantityReview')}
        showBack
        goBack={review.goBack}
      />
      <Body review={review} />
    </TabletFrame>
  );
}

function Body({ review }: { review: Review }) {
  const { receipt, rows, counts, login } = review;
  return (
    <>
      <FieldList
        data={rows}
        keyExtractor={lineKey}
        renderItem={({ item, index }) => <ReviewCard row={item} {...{ index, counts, login }} />}
        revealsRows
        insetBottom={false}
        contentContainerStyle={styles.cards}
      />
      <Buttons review={review} />
      {receipt && <ReceiptLoader receipt={receipt} />}
    </>
  );
}

function Buttons({ review }: { review: Review }) {
  const { rows, counts, login } = review;
  const canUpdate = useSyncExternalStore(counts.subscribe, () => isAllPlaced(rows, counts.get(), login));
  return (
    <FormButtons
      isBar
      atEnd
      buttons={[
        { text: translate('CANCELCAPS').toUpperCase(), outlined: true, onPress: review.goBack },
        { text: translate('update').toUpperCase(), disabled: !canUpdate, onPress: review.onPressUpdate },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  cards: { paddingTop: 12, paddingHorizontal: 12 },
});
