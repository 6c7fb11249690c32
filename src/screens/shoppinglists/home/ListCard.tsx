/*
 * Draws one shopping list as a card: a pressable body that opens it, a menu button for those who
 * may manage lists and a cart button for those who may order. The card keeps no state; what it
 * shows comes from `list` and `home`, and every press goes back to `home`. The menu and the cart
 * button lie beside the pressable body and not inside it, so pressing them does not open the list
 * as well.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { ShoppingListInfo } from '#/api/lists';
import { Button } from '#/components/controls/Button';
import { Card } from '#/components/controls/Card';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { nameOf } from '#/components/lists/lists';
import { timeOf } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';
import { a11yLabel } from '#/texts/labels';

import type { ListsHome } from './useShoppingLists';

export function ListCard({ list, home }: { list: ShoppingListInfo; home: ListsHome }) {
  const name = nameOf(list);
  // Undefined means that the list is not in the cart, and this decides both the badge and the
  // button's text.
  const times = home.cart.timesInCart(list);
  // The number shows from the second time on: 1 gives the bare text, 3 adds '- X3'.
  const badge = times === undefined ? null : `${translate('INTHECART')}${times > 1 ? `- X${times}` : ''}`;
  // A missing count reads as 0, and the cart button is disabled for both.
  const count = itemsText(list.templateItemCount ?? 0);
  // Null for a public list, which drops it from the spoken label as well as from the facts.
  const privacy = list.isPrivate ? translate('Private') : null;
  // A list that was never edited shows its creation date, and the text before the date switches on
  // the same field. An unreadable or missing date leaves the place empty.
  const date = timeOf(list.editedOn || list.datetimeCreated)?.format('ll') ?? '';
  // Also the start of the button's spoken name, followed by the list's name, so that the buttons
  // of different cards can be told apart.
  const action = translate(badge ? 'REMOVELISTFROMCART' : 'ADDLISTTOCART').toUpperCase();
  return (
    <Card mainViewStyle={styles.card}>
      <Pressable
        role="button"
        aria-label={[name, badge, count, privacy].filter(Boolean).join(', ')}
        onPress={() => home.open(list)}
        style={styles.content}
      >
        <TopLine badge={badge} hasGrip={isTablet && home.mayManage} />
        <Text numberOfLines={isTablet ? 1 : undefined} style={styles.name}>
          {name}
        </Text>
        <View style={styles.facts}>
          <DecorativeImage source={images.Cube} style={styles.icon} />
          <Text style={styles.fact}>{count}</Text>
          {privacy !== null && (
            <>
              <View style={styles.separator} />
              <DecorativeImage source={images.Lock} style={styles.icon} />
              <Text style={styles.fact}>{privacy}</Text>
            </>
          )}
        </View>
        <Text style={styles.small}>{`${translate('CreatedBy')}: ${list.createdBy ?? ''}`}</Text>
        <Text style={styles.small}>{`${translate(list.editedOn ? 'EditedOn' : 'CreatedOn')}: ${date}`}</Text>
      </Pressable>
      {home.mayManage && (
        <IconButton
          picture="HorizontalDots"
          name={`${name}, ${a11yLabel('more')}`}
          onPress={() => home.openMenu(list)}
          style={styles.menu}
        />
      )}
      {home.mayOrder && (
        <View style={styles.foot}>
          <Button
            buttonText={action}
            name={`${action}, ${name}`}
            isEmptyButton={badge !== null && Boolean(list.templateItemCount)}
            disabled={!list.templateItemCount}
            onButtonPress={() => home.cart.press(list)}
            filledbuttonText={styles.action}
          />
        </View>
      )}
    </Card>
  );
}

/** The grip is only decoration: lists are always sorted by name. */
function TopLine({ badge, hasGrip }: { badge: string | null; hasGrip: boolean }) {
  // With neither badge nor grip the row is left out altogether, so its minimum height and the gap
  // after it take no space.
  if (badge === null && !hasGrip) return null;
  return (
    <View style={[styles.topLine, badge !== null && styles.badge]}>
      {isTablet && (
        <DecorativeImage
          source={images.DraggableDots}
          style={[styles.icon, badge !== null && styles.onBadge]}
        />
      )}
      {badge !== null && <Text style={styles.badgeText}>{badge}</Text>}
    </View>
  );
}

/**
 * The padding of the card's content, which `topLine` undoes and adds again: the margin of -16
 * takes the badge's colour to the card's edge, and the padding of 16 brings its text back in line
 * with the name.
 */
const inset = 16;

/**
 * `TOUCH_TARGET` keeps texts clear of the menu button, which floats in the top right corner. On
 * phones the name subtracts `inset`, as the content's padding already gives that much. On tablets
 * the name needs no such margin, since the top line with the grip stands above it for those who
 * have the menu. The width of 31.6% belongs with the column gap in `ListCards`.
 */
const styles = StyleSheet.create({
  card: { width: isTablet ? '31.6%' : undefined, padding: 0 },
  content: { flexGrow: 1, gap: 6, padding: inset },
  topLine: {
    minHeight: textSize(22),
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    marginLeft: -inset,
    marginRight: TOUCH_TARGET,
    paddingLeft: inset,
    paddingRight: 12,
  },
  badge: {
    borderTopRightRadius: normalize(12),
    borderBottomRightRadius: normalize(12),
    backgroundColor: colors.seaGreen,
  },
  onBadge: { tintColor: colors.white },
  badgeText: { flexShrink: 1, ...textBold(11, colors.white) },
  menu: { position: 'absolute', top: 4, right: 4 },
  name: { marginRight: isTablet ? 0 : TOUCH_TARGET - inset, ...textBold(18) },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  icon: { width: normalize(16), height: normalize(16), resizeMode: 'contain', tintColor: colors.grayScale3 },
  fact: textRegular(14),
  separator: { width: 1, height: normalize(14), marginHorizontal: 6, backgroundColor: colors.disabledGray },
  small: textRegular(12, colors.grayScale3),
  foot: {
    paddingHorizontal: inset,
    paddingVertical: 12,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
  },
  action: { fontSize: textSize(14) },
});
