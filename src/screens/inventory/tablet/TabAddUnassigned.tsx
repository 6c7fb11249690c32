import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormButtons } from '#/components/fields/FormButtons';
import { FormFrame } from '#/components/fields/FormFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { useSearchText } from '#/components/search/useSearchText';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { colors, widthScale } from '#/foundation/theme';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchLevelRows } from '#/offline/levelRows';
import type { ProductRow } from '#/offline/schema';
import { filterLines } from '#/ordering/lineList';
import type { LocationRow } from '#/store/inventory';
import { translate } from '#/texts';

import { requireConnection } from '../changeInventory';
import { assignItems, UNASSIGNED } from '../operations/assignItems';
import type { Tab } from '../products/listRules';
import { useChoice } from '../products/useProductRows';
import { columnKeys } from './products/columns';
import { ProductsTableView } from './products/ProductsTableView';
import { ChoiceBox } from './products/TableHead';
import { Tabs } from './Tabs';

type TabAddUnassignedProps = {
  /** The level that receives the products. */
  classificationDetails: Pick<LocationRow, 'classificationId' | 'classificationName'>;
  onPressCross: () => void;
};

const lines = {
  sent: 'moveProductItem API called - TabAddUnassigned',
  done: ['moveProduct API success & fetch locations API called - TabAddUnassigned'],
  refused: 'moveProduct API error - TabAddUnassigned',
  renewed: 'Products save top local DB success - TabAddUnassigned',
  notRenewed: 'products API error - TabAddUnassigned',
};

/** Chooses products of Unassigned for the open level. */
export function TabAddUnassigned({ classificationDetails: level, onPressCross }: TabAddUnassignedProps) {
  const stored = useStored(
    () => fetchLevelRows(openDb(), UNASSIGNED, { state: 'all', text: '', rows: Infinity }),
    [],
  );
  const [tab, setTab] = useState<Tab>(1);
  const search = useSearchText();
  const { chosen, choose, toggle } = useChoice();
  useEffect(() => logConsolesOnCrashlytics('TabAddUnassigned screen focus'), []);

  const all = stored ?? [];
  const isChosen = ({ productId }: ProductRow) => chosen.has(productId);
  const selected = all.filter(isChosen);
  const rows = filterLines(tab === 3 ? selected : all, search.text);
  const hasChosenRow = rows.some(isChosen);

  async function add() {
    if (!requireConnection()) return onPressCross();
    const result = await assignItems(
      selected.map(({ productId }) => productId),
      level.classificationId,
      {
        texts: { renewed: 'newItemAddedMessage', refused: 'unableToAddUnassignedItems' },
        name: level.classificationName,
        lines,
      },
    );
    if (result === 'done') onPressCross();
  }

  return (
    <FormFrame title={translate('AddUnassignedItem')} place="left" width={wholeScreen} onClose={onPressCross}>
      <View style={styles.tools}>
        <Tabs
          counts={{ all: all.length, uncounted: 0, counted: selected.length }}
          selectedTab={tab}
          changeTab={setTab}
          hideUncounted
          thirdLabel="Selected"
        />
        <View style={styles.toolbar}>
          <TabToolBar search={search} autoFocus showCross showSearchOnly isGridView />
        </View>
      </View>
      <ProductsTableView
        mode="unassigned"
        {...{ rows, chosen, columnKeys }}
        isLoaded={stored !== null}
        hasGrips
        selectProd={toggle}
        choiceBox={
          <ChoiceBox
            checked={hasChosenRow && 'mixed'}
            disabled={!rows.length}
            onPress={() => choose(new Set(hasChosenRow ? [] : all.map(({ productId }) => productId)))}
          />
        }
      />
      <FormButtons
        isBar
        atEnd
        buttons={[
          { text: translate('CANCELCAPS'), outlined: true, onPress: onPressCross },
          { text: translate('ADDITEMS'), disabled: !selected.length, onPress: () => void add() },
        ]}
      />
    </FormFrame>
  );
}

/** In design units; a panel is never wider than the screen. */
const wholeScreen = 2048;

const styles = StyleSheet.create({
  tools: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: widthScale(12),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  toolbar: { flex: 1 },
});
