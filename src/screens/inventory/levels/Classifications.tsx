/*
 * Draws the inventory level the user has opened: cards for the levels inside it if it has some,
 * otherwise tabs and a search box for its own products, with the product list below either. The
 * stored path decides which level that is, so opening a card or going back changes the store and
 * the same mounted component draws the next level. Child rows and product rows are read
 * separately, and the list waits for both the child rows and the counts. Resequencing takes the
 * place of the list inside the same frame.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { Animated } from 'react-native';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { useTapCover } from '#/components/layers/TapCover';
import { useBusy } from '#/components/useBusy';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchHeirarchyData } from '#/offline/locations';
import { useRights } from '#/session/rights';
import type { LocationRow } from '#/store/inventory';
import { translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

import { requireSync } from '../changeInventory';
import { finishCounting } from '../loader';
import { InventoryScreen } from '../InventoryScreen';
import { offCatalogEntry } from '../operations/AddOffCatalogItem';
import { InventorySearchBox, SearchOpener } from '../search/InventorySearchBox';
import { useItemActions } from '../products/itemActions';
import { LevelCards } from './LevelCards';
import { useLevelActions } from './levelActions';
import { CountTabs, LineText, ListLine, ShowMore, SortLink } from '../products/ListHead';
import { ProductList } from '../products/ProductList';
import { tabStates } from '../products/listRules';
import { LevelKind, nameOf, useLevelPath } from './useLevelPath';
import { Resequence } from '../products/Resequence';
import { phoneRules, useProductRows } from '../products/useProductRows';

/** A location, area or place: what is inside it as cards, and its own products. It serves all levels, one after another. */
export function Classifications() {
  const open = useLevelPath();
  const [shown, show] = useState(open); // stays while the screen closes
  // Setting state while rendering makes React start over with the new level before it draws the
  // old one again. A null level is not taken over, so after `leave` has emptied the path the last
  // level stays on screen until the navigation has finished.
  if (open.level && open.level !== shown.level) show(open);
  return shown.level && <Level level={shown.level} childKind={shown.childKind} />;
}

function Level({ level, childKind }: { level: LocationRow; childKind: LevelKind }) {
  const navigation = useNavigation();
  const may = useRights();
  const { up, leave, open } = useLevelPath();
  const { run } = useBusy();
  useTapCover(level.classificationId);
  const [isAdding, setIsAdding] = useState(false);
  const [isResequencing, setIsResequencing] = useState(false);

  const cards = useChildren(level.classificationId);
  const levels = useLevelActions({ kind: childKind, rows: cards ?? [], parent: level });
  const products = useProductRows(level.classificationId, phoneRules.level);
  const { rows, tab, counts, order, text, selectTab, sort, search, clear, hasMore, more } = products;
  const items = useItemActions({ download: 'behind' });
  // False both while the cards are still unread and when the level has no children. The list
  // itself waits for `cards`, so the two cases don't look alike on screen.
  const hasCards = Boolean(cards?.length);

  // The box of a level with cards searches elsewhere: nobody could end a search of its own products.
  const endSearch = useEffectEvent(() => text && clear());
  // Runs when `hasCards` flips, not at each typed letter, because the effect event reads the
  // latest `text` by itself. If a level gets its first child during a search, `hasCards` turns
  // true, the search box gives way to the opener, and the search is cleared here. `void` keeps the
  // result from being taken for a cleanup function.
  useEffect(() => void (hasCards && endSearch()), [hasCards]);

  // The path changes only after `finishCounting`, which takes two seconds or more and lets the
  // level above show the new totals. If it fails, the user stays on this level.
  async function back() {
    logConsolesOnCrashlytics('On back press called sub location');
    await finishCounting();
    // Going up keeps this component mounted, so the mode has to be ended by hand or the parent
    // level would open in it.
    setIsResequencing(false);
    // The children are areas just when the path holds a single location. From there Back leaves
    // the screen and empties the path; with two or more levels in the path, `up` drops the last
    // one and the screen stays.
    if (childKind !== 'area') return up();
    navigation.goBack();
    leave();
  }

  function endResequence() {
    setIsResequencing(false);
    sort(1);
  }

  // Each missing right leaves a `false`, which the filter takes out. What remains is the menu, in
  // this order, and the plus is hidden when nothing remains.
  const entries = [
    may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL') && levels.addEntry,
    may('MANAGE_INVENTORY_LIST') && {
      displayName: translate('AddUnassignedItem'),
      onPressAction: () =>
        requireSync() &&
        navigation.navigate('Products', {
          id: level.classificationId,
          item: level,
          isMovingFromUnassigned: true,
        }),
    },
    may('MANAGE_OFF_CATALOG_ITEMS') && offCatalogEntry(level),
  ].filter((entry) => entry !== false);

  /** With cards, it leads to the search of everything below the level. */
  const searchBox = (floating: Animated.Value) =>
    hasCards ? (
      <SearchOpener
        floating={floating}
        onOpen={(by) =>
          navigation.navigate('AreaPlaceSearch', {
            micPressed: by === 'mic',
            scanPressed: by === 'scan',
          })
        }
      />
    ) : (
      <InventorySearchBox
        floating={floating}
        onSearch={search}
        initialText={text}
        minLength={3}
        clearsAtOnce
      />
    );

  // `tabStates` turns the selected tab into its key in `counts`. The 0 can only reach the header
  // of `Resequence`, as the product list is not drawn without counts.
  const count = counts ? counts[tabStates[tab]] : 0;
  const countText = <LineText>{itemsInsideLine(count)}</LineText>;
  // With cards this button is the list's footer and scrolling loads nothing. Without cards the
  // list pages by scrolling and gets no button, while `Resequence` gets it in both cases.
  const showMore = hasMore && rows.length > 0 ? <ShowMore onPress={more} /> : undefined;
  return (
    <InventoryScreen
      headerText={nameOf(level)}
      goBack={() => void run(back)}
      showPlus={!isResequencing && entries.length > 0}
      onPressPlus={() => setIsAdding(true)}
    >
      {isResequencing ? (
        <Resequence
          rows={rows}
          header={<ListLine right={countText} />}
          more={showMore}
          onDone={endResequence}
        />
      ) : (
        cards &&
        counts && (
          <ProductList
            key={level.classificationId}
            products={products}
            onMore={may('MANAGE_INVENTORY_LIST') ? items.openMenu : undefined}
            pagesByScrolling={!hasCards}
            hasEmptyText={!hasCards}
            footer={hasCards ? showMore : undefined}
            search={searchBox}
            header={
              <>
                {hasCards ? (
                  <LevelCards
                    kind={childKind}
                    rows={cards}
                    onOpen={(row) => void open(row)}
                    onMenu={levels.openMenu}
                  />
                ) : (
                  <CountTabs {...{ tab, counts, selectTab }} />
                )}
                <ListLine
                  right={
                    <>
                      {countText}
                      <SortLink
                        {...{ tab, order, sort, count }}
                        onResequence={() => setIsResequencing(true)}
                      />
                    </>
                  }
                />
              </>
            }
          />
        )
      )}
      {isAdding && <PopUpMenu data={entries} onCancelPress={() => setIsAdding(false)} />}
      {levels.element}
      {items.element}
    </InventoryScreen>
  );
}

/** null until they have been read. */
function useChildren(levelId: number): LocationRow[] | null {
  // The id travels with the rows, so a result can be told apart from one that was read for another
  // level.
  const read = useStored(
    async () => ({ levelId, rows: await fetchHeirarchyData(openDb(), levelId) }),
    [levelId],
  );
  // After a move from level 7 to level 9, a result still marked 7 gives null instead of showing
  // the children of 7 under the heading of 9.
  return read?.levelId === levelId ? read.rows : null;
}
