/*
 * Draws the tablet page of shopping lists from a single useShoppingLists result: the frame takes
 * its busy state, the cards take the whole object, and the add button opens the name dialog
 * through openNewList.
 */
import { StyleSheet, Text } from 'react-native';

import { FormButtons } from '#/components/fields/FormButtons';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { images } from '#/foundation/images';
import { textBold, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { ListCards } from './ListCards';
import { useShoppingLists } from './useShoppingLists';

/** The unit's shopping lists on tablets. */
export function TabSlHome() {
  const home = useShoppingLists();
  const addNew = {
    text: translate('AddNewList'),
    icon: images.Plus,
    outlined: true,
    onPress: home.openNewList,
  };
  // The button bar is left out for users without the right to manage lists; they still get the
  // cards.
  return (
    <TabletFrame busy={home.busy}>
      <Text role="heading" style={styles.title}>
        {translate('ShoppingLists')}
      </Text>
      <ListCards home={home} />
      {home.mayManage && <FormButtons isBar atEnd buttons={[addNew]} />}
    </TabletFrame>
  );
}

const styles = StyleSheet.create({
  title: { paddingTop: 16, paddingHorizontal: widthScale(16), ...textBold(24) },
});
