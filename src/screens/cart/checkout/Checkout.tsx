import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { isTablet } from '#/foundation/device';
import { colors, heightScale, useNarrowing, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { counts } from '../cart';
import { look, TotalRow } from '../pieces';
import { CardHeading, SummaryBar } from './CardHeading';
import { Card, takesEntries } from './checkoutCards';
import { isComplete } from './order';
import { OrderForm } from './OrderForm';
import { OrderLines } from './OrderLines';
import { SendBar } from './SendBar';
import { TaskFrame } from './TaskFrame';
import { ThankYou } from './ThankYou';
import { CheckoutScreen, useCheckout } from './useCheckout';

/** One card for each account's part of the cart, on phone and tablet. */
export function Checkout() {
  const checkout = useCheckout();
  const { cards, isLoading, failed } = checkout;
  return (
    <TaskFrame
      title={translate('Checkout')}
      trail={translate('ShoppingCart')}
      orderNum={cards.length}
      busy={isLoading}
      goBack={checkout.goBack}
    >
      {failed && <LoadFailed onRetry={checkout.load} />}
      {!failed && !isLoading && cards.length === 0 && (
        <EmptyView message={translate(isTablet ? 'noItemsInCart' : 'noProductsAvailable')} />
      )}
      {cards.length > 0 && (
        <FieldScrollView bounces={false} showsVerticalScrollIndicator={false}>
          {cards.map((card, index) => (
            <View key={card.orderData.sessionId} style={[styles.card, index > 0 && styles.furtherCard]}>
              <OrderCard card={card} checkout={checkout} />
            </View>
          ))}
        </FieldScrollView>
      )}
    </TaskFrame>
  );
}

function OrderCard({ card, checkout }: { card: Card; checkout: CheckoutScreen }) {
  const { orderData, state } = card;
  const { sessionId, products, totalPrice } = orderData;
  const paddingHorizontal = widthScale(116) * useNarrowing();
  if (state === 'done')
    return (
      <View style={isTablet && styles.thanks}>
        <ThankYou
          card={orderData}
          isLast={checkout.cards.length === 1}
          onPress={() => checkout.onSuccessButtonPress(sessionId)}
        />
      </View>
    );
  return (
    <View style={isTablet && styles.columns}>
      <View style={[styles.form, isTablet && [styles.left, { paddingHorizontal }]]}>
        <CardHeading card={orderData} />
        {!isTablet && <FoldedLines card={card} />}
        <OrderForm
          card={orderData}
          locked={!takesEntries(state)}
          onChange={(entries) => checkout.changeValue(sessionId, entries)}
        />
        <SendBar
          state={state}
          tabletDistance={350}
          checksStock={orderData.stockCheck}
          disabled={checkout.isOneUnderWay || !isComplete(orderData)}
          onRelease={() => checkout.onSwipe(sessionId)}
        />
      </View>
      {isTablet && (
        <View style={styles.right}>
          <ScrollView nestedScrollEnabled tabIndex={0} style={styles.lines}>
            <OrderLines products={products} />
          </ScrollView>
          <TotalRow
            label={`${translate('OrderTotal')}:`}
            amount={totalPrice}
            style={[styles.total, look.ruleAbove]}
          />
        </View>
      )}
    </View>
  );
}

/** They unfold by themselves when they hold quantities that nobody has seen yet. */
function FoldedLines({ card: { orderData, isChanged } }: { card: Card }) {
  const { products, totalPrice } = orderData;
  const [isSummaryExpanded, setExpanded] = useState(false);
  const [wasChanged, setWasChanged] = useState(isChanged);
  if (isChanged !== wasChanged) {
    setWasChanged(isChanged);
    if (isChanged) setExpanded(true);
  }
  return (
    <View>
      <SummaryBar
        title={isSummaryExpanded ? 'hideOrderSummary' : 'OrderSummaryMessage'}
        totalPrice={totalPrice}
        items={products.filter(counts).length}
        fold={{ isOpen: isSummaryExpanded, onPress: () => setExpanded(!isSummaryExpanded) }}
      />
      {isSummaryExpanded && (
        <>
          <OrderLines products={products} />
          <TotalRow
            label={translate('OrderTotal')}
            amount={totalPrice}
            style={[styles.total, look.ruleAbove]}
          />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: isTablet ? 0 : 16, paddingTop: 20, paddingBottom: 32 },
  furtherCard: { borderTopWidth: 8, borderTopColor: colors.grayScale1 },
  form: { gap: 16 },
  // Without room beside the form, as after a zoom in a browser, the goods come below it.
  columns: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 24 },
  left: {
    width: widthScale(632),
    maxWidth: '100%',
    borderRightWidth: 1,
    borderRightColor: colors.borderGray,
  },
  right: {
    flex: 1,
    minWidth: widthScale(280),
    maxWidth: widthScale(632),
    maxHeight: heightScale(525),
    paddingHorizontal: widthScale(32),
  },
  lines: { flexGrow: 0, flexShrink: 1 },
  total: { marginTop: 12, paddingTop: 14 },
  thanks: { width: widthScale(420), maxWidth: '100%', alignSelf: 'center' },
});
