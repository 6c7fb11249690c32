import { StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { TextLink } from '#/components/controls/TextLink';
import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import { translate } from '#/texts';
import { countText, itemsText } from '#/texts/countText';

import { CartList } from './CartList';
import { CartTotals, useSummary } from './CartTotals';
import { look, TotalRow } from './pieces';
import { PinnedPanel } from './PinnedPanel';
import { Cart, useCart } from './useCart';

/** The phone's cart. */
export function ScHome() {
  const cart = useCart();
  return (
    <CartTotals cart={cart}>
      <View style={look.page}>
        <CartHeader cart={cart} />
        {!cart.isLoading && <CartList cart={cart} header={<Label cart={cart} />} />}
        {!cart.isLoading && <OrderTotal onCheckOut={cart.checkOut} />}
        {cart.busy && <Loader />}
      </View>
    </CartTotals>
  );
}

function CartHeader({ cart }: { cart: Cart }) {
  const summary = useSummary();
  // Until a page has come, the figures are those that every header shows.
  const cartSummary = cart.page.askedAt > 0 ? summary : null;
  return <Header showBack goBack={cart.goBack} showCart showCartItems cartSummary={cartSummary} />;
}

function Label({ cart }: { cart: Cart }) {
  const { itemCount } = useSummary();
  const groups = cart.cartList.length;
  const accounts = countText(groups, 'account', 'accounts').toLowerCase();
  return (
    <View style={styles.label}>
      <View style={styles.titles}>
        <Text role="heading" style={look.title}>
          {translate('ShoppingCart')}
        </Text>
        {(groups > 0 || !cart.failed) && (
          <Text style={look.small}>{`${accounts}   |   ${itemsText(itemCount)}`}</Text>
        )}
      </View>
      {groups > 0 && (
        <TextLink
          isInline
          text={translate('deleteAllItems').toUpperCase()}
          onPress={cart.deleteAllItemFromCart}
        />
      )}
    </View>
  );
}

function OrderTotal({ onCheckOut }: { onCheckOut: () => void }) {
  const { itemCount, totalPrice } = useSummary();
  if (itemCount === 0) return null;
  return (
    <PinnedPanel>
      {totalPrice > 0 && (
        <TotalRow label={`${translate('OrderTotal')} (${itemsText(itemCount)}):`} amount={totalPrice} />
      )}
      <Button buttonText={translate('PROCEEDTOCHECKOUT').toUpperCase()} onButtonPress={onCheckOut} />
    </PinnedPanel>
  );
}

const styles = StyleSheet.create({
  label: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
    paddingHorizontal: 16,
    paddingTop: 16,
  },
  titles: { gap: 4 },
});
