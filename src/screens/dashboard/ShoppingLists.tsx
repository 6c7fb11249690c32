/*
 * Shows the shopping lists as a strip of cards, in the order that `byName` gives. Pressing the
 * upper part of a card opens the list, while the button below puts the whole list into the cart or
 * updates it there. The cards share one `useListToCart`, whose element and loader are rendered
 * once, beside the strip. Which cards can be ordered is decided in `ShoppingLists`; `ListCard`
 * only displays the result.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { ShoppingListInfo } from '#/api/lists';
import { Button } from '#/components/controls/Button';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { Loader } from '#/components/layers/Loader';
import { openList, showHome } from '#/components/navigation';
import { byName, nameOf } from '#/components/lists/lists';
import { useListToCart } from '#/components/lists/useListToCart';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textSize, widthScale } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { titled, translate } from '#/texts';

import { dashBoardStyles } from '#/components/orders/dashBoardStyles';
import { whenOnline } from '#/store/online';
import { Section, Strip } from './Section';

/** The unit's shopping lists; a whole one goes into the cart from here. */
export function ShoppingLists({ lists }: { lists: readonly ShoppingListInfo[] }) {
  // Called here and not in `ListCard`, so that there is one cart state, one element and one loader
  // for the whole section rather than one per card.
  const cart = useListToCart(lists, 'dashboard');
  // Without this right the lists can still be opened; only their cart buttons are disabled.
  const canOrder = useRights()('ORDER_FROM_TEMPLATES');
  // A count of 0 or a missing count disables the button, as there is nothing to order.
  // `disableCartQuantity` counts only when it is exactly true, so null or undefined leaves the
  // button enabled. `timesInCart` is compared with undefined, so even a 0 would count as being in
  // the cart.
  return (
    <Section title={translate('ShoppingLists')} onLink={() => showHome('SlHome', { fromDashboard: true })}>
      <Strip
        rows={byName(lists)}
        keyOf={(list) => String(list.productListId)}
        card={(list) => (
          <ListCard
            list={list}
            disabled={!list.templateItemCount || list.disableCartQuantity === true || !canOrder}
            isInCart={cart.timesInCart(list) !== undefined}
            onAdd={() => cart.press(list)}
          />
        )}
      />
      {cart.element}
      {cart.busy && <Loader />}
    </Section>
  );
}

type ListCardProps = { list: ShoppingListInfo; disabled: boolean; isInCart: boolean; onAdd: () => void };

/**
 * The opening area and the cart button are siblings, not nested, so adding a list does not open it
 * as well.
 */
function ListCard({ list, disabled, isInCart, onAdd }: ListCardProps) {
  const name = nameOf(list);
  // A missing count is shown as 0.
  const count = list.templateItemCount ?? 0;
  // Also part of the button's spoken name, together with the list's name, since the same action
  // appears on every card.
  const action = translate(isInCart ? 'UpdateCart' : 'AddToCart');
  // Tints the icon and the text of the phone's button; the tablet's `Button` is given `disabled`
  // instead.
  const color = disabled ? colors.disbaledButton : colors.buttonBgColor;
  return (
    <View style={[dashBoardStyles.horizontalItem, styles.card]}>
      <Pressable
        role="button"
        aria-label={name}
        onPress={whenOnline(() => openList(list))}
        style={styles.content}
      >
        <Text numberOfLines={1} style={dashBoardStyles.detailRowTitle}>
          {name.toUpperCase()}
        </Text>
        <Text style={styles.count}>{count}</Text>
        <Text style={styles.items}>{titled(count > 1 ? 'items' : 'item')}</Text>
      </Pressable>
      {isTablet ? (
        <Button
          buttonText={action.toUpperCase()}
          name={`${action}, ${name}`}
          disabled={disabled}
          onButtonPress={onAdd}
        />
      ) : (
        <Pressable
          role="button"
          aria-label={`${action}, ${name}`}
          disabled={disabled}
          onPress={onAdd}
          style={styles.add}
        >
          <DecorativeImage source={images.RoundedPlus} style={[styles.plus, { tintColor: color }]} />
          <Text style={[dashBoardStyles.buttonTextOrder, { color }]}>{action}</Text>
        </Pressable>
      )}
    </View>
  );
}

/**
 * Evaluated once, when the module loads, so `isTablet` and the scaled sizes are fixed from then
 * on.
 */
const styles = StyleSheet.create({
  card: { width: widthScale(isTablet ? 170 : 160), justifyContent: 'space-between' },
  content: { minHeight: TOUCH_TARGET },
  count: { marginTop: 8, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(28), color: colors.blackShade },
  items: { marginBottom: 8, fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(13), color: colors.grey },
  add: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 6,
  },
  plus: { width: normalize(22), height: normalize(22), resizeMode: 'contain' },
});
