import { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import type { AccountCart } from '#/api/cart';
import { Button } from '#/components/controls/Button';
import { TextLink } from '#/components/controls/TextLink';
import { BackTitle } from '#/components/frames/Breadcrumb';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { colors, normalize, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { CartList } from './CartList';
import { CartTotals, useGroupSummary, useSummary } from './CartTotals';
import { look, TotalRow } from './pieces';
import { Cart, useCart } from './useCart';

/** The tablet's cart. */
export function TabScHome() {
  const cart = useCart();
  const hasLines = cart.cartList.length > 0;
  return (
    <CartTotals cart={cart}>
      <Frame busy={cart.busy} isLoaded={cart.page.askedAt > 0}>
        <View style={styles.page}>
          <View style={look.row}>
            <View style={look.fill}>
              <BackTitle title={translate('ShoppingCart')} onBack={cart.goBack} />
            </View>
            {hasLines && (
              <TextLink
                text={translate('deleteAllItems').toUpperCase()}
                onPress={cart.deleteAllItemFromCart}
              />
            )}
          </View>
          <View style={styles.panes}>
            <View style={styles.lines}>
              <CartList cart={cart} />
            </View>
            {(hasLines || cart.saveForLaterList.length > 0) && (
              <View style={styles.aside}>{hasLines && <Summary cart={cart} />}</View>
            )}
          </View>
        </View>
      </Frame>
    </CartTotals>
  );
}

const stay = () => {};

function Frame({ busy, isLoaded, children }: { busy: boolean; isLoaded: boolean; children: ReactNode }) {
  const summary = useSummary();
  return (
    <TabletFrame keypad busy={busy} summary={isLoaded ? summary : null} onCartPress={stay}>
      {children}
    </TabletFrame>
  );
}

function Summary({ cart }: { cart: Cart }) {
  const { totalPrice } = useSummary();
  return (
    <View style={styles.summary}>
      <Text role="heading" style={look.bold}>
        {translate('cartSummary').toUpperCase()}
      </Text>
      <ScrollView style={styles.accounts}>
        {cart.cartList.map((group) => (
          <AccountSummary key={group.accountId} group={group} />
        ))}
      </ScrollView>
      <TotalRow label={`${translate('Total1')}:`} amount={totalPrice} />
      <Button buttonText={translate('Checkout').toUpperCase()} onButtonPress={cart.checkOut} />
    </View>
  );
}

function AccountSummary({ group }: { group: AccountCart }) {
  const { itemCount, totalPrice } = useGroupSummary(group.accountId);
  return (
    <View style={[styles.account, look.ruleBelow]}>
      <TotalRow label={group.accountName ?? ''} amount={totalPrice} />
      <Text style={look.small}>{itemsText(itemCount)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: widthScale(16), paddingTop: 8 },
  panes: { flex: 1, flexDirection: 'row', gap: 16 },
  lines: { flex: 7 },
  aside: { flex: 3, paddingVertical: 12 },
  summary: {
    maxHeight: '100%',
    gap: 14,
    padding: 16,
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  accounts: { flexGrow: 0, flexShrink: 1 },
  account: { gap: 2, paddingVertical: 10 },
});
