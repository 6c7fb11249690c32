import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import type { StackParams } from '#/components/navigation';
import { isTablet } from '#/foundation/device';
import { widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { CardHeading, SummaryBar } from '../checkout/CardHeading';
import { Card, CheckoutCards, currentVisit, takesEntries } from '../checkout/checkoutCards';
import { SendBar } from '../checkout/SendBar';
import { TaskFrame } from '../checkout/TaskFrame';
import { ThankYou } from '../checkout/ThankYou';
import { look } from '../pieces';
import { PinnedPanel } from '../PinnedPanel';
import { ApprovalReason } from './ApprovalReason';
import { noteResultOf, orderResults } from './findings';
import { ProblemProduct, ResultLine } from './ProblemProduct';
import { useValidations, ValidationScreen } from './useValidations';

/** What the service has found in one card of the checkout, on phone and tablet. */
export function Validations() {
  const { sessionId } = useRoute<RouteProp<StackParams, 'Validations'>>().params;
  const [visit] = useState(currentVisit);
  const [card] = useState(() => visit?.cardOf(sessionId));
  // Only a sign-out or a change of unit ends the visit, and both close this screen.
  return visit && card ? <Results visit={visit} card={card} /> : null;
}

function Results({ visit, card }: { visit: CheckoutCards; card: Card }) {
  const screen = useValidations(visit, card);
  const { orderData, state, errorProducts, drafts, corrections, needsApproval } = screen;
  // Also those that the list has not rendered yet.
  useEffect(() => {
    for (const product of errorProducts)
      if (noteResultOf(product)) corrections.shownNotes.add(product.productId);
  }, [errorProducts, corrections]);
  const isBarPinned = !isTablet && errorProducts.length === 0;
  const sendBar = (
    <SendBar
      state={state}
      label={needsApproval ? 'SwipeToRequestApproval' : 'swipeToSubmitOrder'}
      tabletDistance={300}
      disabled={!screen.canSwipe}
      onRelease={corrections.swipe}
    />
  );
  const page = {
    bounces: false,
    insetBottom: !isBarPinned,
    style: look.fill,
    contentContainerStyle: styles.column,
  };

  return (
    <TaskFrame title={translate('Validations')} busy={screen.isLoading} goBack={screen.goBack}>
      {state === 'done' ? (
        <FieldScrollView {...page}>
          <ThankYou card={orderData} isLast={screen.isLast} onPress={screen.goBack} />
        </FieldScrollView>
      ) : (
        <FieldList
          {...page}
          data={errorProducts}
          keyExtractor={({ productId }) => String(productId)}
          initialNumToRender={6}
          keyboardDismissMode="none" // who scrolls to look at a product goes on with its note
          renderItem={({ item }) => (
            <ProblemProduct
              product={item}
              quantities={drafts.get(item.productId)?.quantities}
              note={drafts.get(item.productId)?.note?.itemNotes}
              locked={!takesEntries(state)}
              canDelete={errorProducts.length > 1}
              corrections={corrections}
            />
          )}
          ListHeaderComponent={<OrderFindings screen={screen} />}
          ListFooterComponent={
            <View style={styles.footer}>
              {needsApproval && <ApprovalReason screen={screen} sendBar={isTablet && sendBar} />}
              {isTablet && !needsApproval && <View style={styles.barAlone}>{sendBar}</View>}
              {!isTablet && !isBarPinned && sendBar}
            </View>
          }
        />
      )}
      {isBarPinned && <PinnedPanel>{sendBar}</PinnedPanel>}
    </TaskFrame>
  );
}

const OrderFindings = ({ screen: { orderData, answer } }: { screen: ValidationScreen }) => (
  <View style={styles.header}>
    <CardHeading card={orderData} />
    {orderResults(answer).map((result, index) => (
      <ResultLine key={index} result={result} />
    ))}
    <SummaryBar
      title={isTablet ? 'orderSummary' : 'OrderSummaryMessage'}
      totalPrice={orderData.totalPrice}
      items={orderData.totalLineItems ?? orderData.products.length}
    />
  </View>
);

const styles = StyleSheet.create({
  column: {
    width: isTablet ? widthScale(650) : '100%',
    maxWidth: isTablet ? '94%' : '100%',
    alignSelf: 'center',
    paddingHorizontal: isTablet ? 0 : 16,
    paddingVertical: 20,
  },
  header: { gap: 12 },
  footer: { gap: 16, paddingTop: 20 },
  barAlone: { width: widthScale(330), maxWidth: '100%', alignSelf: 'flex-end' },
});
