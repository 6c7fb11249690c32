import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { ProductInOrder, ShownProduct } from '#/api/products';
import { TextLink } from '#/components/controls/TextLink';
import { ConfirmBox } from '#/components/layers/Dialog';
import { Timeline } from '#/components/orders/Timeline';
import { colors, normalize } from '#/foundation/theme';
import { fill } from '#/foundation/words';
import { useRights } from '#/session/rights';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { shortQuantities, titleOf } from './details';
import { DetailStaticView } from './DetailStaticView';
import { Section, sectionText } from './Section';
import type { Details } from './useProductDetails';

/** Everything below the product's name and prices. Lists and orders are shown only once they have loaded. */
export function ProductSections({ details }: { details: Details }) {
  const { product, detail } = details;
  if (!detail) return null;
  return (
    <>
      <DetailStaticView data={product} detailData={detail} />
      <ShoppingLists details={details} />
      <OrderHistory product={product} orders={detail.orderHistory ?? []} />
    </>
  );
}

const joined = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' · ');

function ShoppingLists({ details }: { details: Details }) {
  const { product, lists, listToLeave, askToLeave } = details;
  const may = useRights();
  const maySee = may('ACCESS_MOBILE_APP_ORDERING_MODULE') && may('VIEW_TEMPLATE_FOR_UNITS');
  const canOpen = maySee && lists.length > 0;
  const isOpen = canOpen && details.areListsOpen;
  const count =
    lists.length > 0
      ? fill(translate('AddedToShoppingLists'), lists.length)
      : translate('NotInAnyShoppingLists');
  const note = maySee ? count : 'Does not have permission to View Shopping list'; // English in every language
  return (
    <Section
      title={translate('ShoppingLists')}
      note={isOpen ? null : note}
      isOpen={isOpen}
      onToggle={canOpen ? details.toggleLists : undefined}
    >
      <Text style={[sectionText.small, styles.lead]}>{`${translate('ItemAddedShoppingList')}:`}</Text>
      {lists.map((list) => (
        <View key={list.templateId} style={styles.list}>
          <View style={styles.fill}>
            <TextLink isInline text={list.name ?? ''} onPress={() => details.openList(list)} />
            <Text style={[sectionText.small, styles.belowLink]}>
              {joined(
                itemsText(list.totalRows ?? 0),
                shortQuantities(product, list.defaultCaseQty, list.defaultEachQty),
              )}
            </Text>
          </View>
          {details.mayManageLists && (
            <TextLink
              isInline
              text={translate('Remove')}
              name={`${list.name ?? ''}, ${translate('Remove')}`}
              onPress={() => askToLeave(list)}
            />
          )}
        </View>
      ))}
      {listToLeave && (
        <ConfirmBox
          label={translate('DeleteItem')}
          message={translate('areYouSureYouWantToDelete')}
          mainBoldText={titleOf(product)}
          middleText={translate('fromShoppingList')}
          boldText={listToLeave.name ?? ''}
          onPressNo={() => askToLeave(null)}
          onPressYes={() => {
            askToLeave(null);
            details.leaveList(listToLeave);
          }}
        />
      )}
    </Section>
  );
}

function OrderHistory({ product, orders }: { product: ShownProduct; orders: readonly ProductInOrder[] }) {
  const may = useRights();
  const [isUnfolded, setUnfolded] = useState(false);
  const maySee = may('ACCESS_MOBILE_APP_ORDERING_MODULE') && may('VIEW_PREVIOUS_ORDERS');
  const canOpen = maySee && orders.length > 0;
  const isOpen = canOpen && isUnfolded;
  const count =
    orders.length > 0 ? fill(translate('HasBeenOrdered'), orders.length) : translate('NeverOrderedMessage');
  const note = maySee ? count : 'Does not have permission to View Order History'; // English in every language
  return (
    <Section
      title={translate('OrderHistory')}
      note={isOpen ? null : note}
      isOpen={isOpen}
      onToggle={canOpen ? () => setUnfolded(!isUnfolded) : undefined}
    >
      <Text style={[sectionText.small, styles.lead]}>{translate('ItemOrderedMessage')}</Text>
      {orders.map((order, index) => (
        <View key={index} style={styles.order}>
          <Timeline hasLabels={false} isLast={index === orders.length - 1}>
            <View style={styles.orderTexts}>
              <Text style={[sectionText.plain, sectionText.bold]}>{order.dateTimeCreatedFormatted}</Text>
              <Text style={sectionText.plain}>
                {joined(
                  shortQuantities(product, order.caseQtyOrdered, order.eachQtyOrdered),
                  order.totalProductPriceFormatted,
                )}
                {Boolean(order.orderStatusName) && ' · '}
                <Text style={styles.status}>{order.orderStatusName}</Text>
              </Text>
            </View>
          </Timeline>
        </View>
      ))}
    </Section>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  lead: { paddingHorizontal: 16, paddingBottom: 10 },
  list: { flexDirection: 'row', gap: 16, paddingHorizontal: 16, paddingBottom: 8 },
  belowLink: { marginTop: -10, pointerEvents: 'none' },
  order: { paddingHorizontal: 16 },
  orderTexts: { paddingTop: normalize(13), marginBottom: -normalize(13) }, // the first line beside the dot
  status: { color: colors.blueShade },
});
