import { useState } from 'react';

import { TabToolBar } from '#/components/frames/TabToolBar';
import type { SearchText } from '#/components/search/useSearchText';
import { translate } from '#/texts';

import { chooserItems } from './products/columns';
import { unlessTyping } from './products/keypad';
import type { Columns } from './products/useColumns';

type LevelToolbarProps = {
  search: SearchText;
  columns: Columns;
  /** The table of products is shown. */
  hasColumns: boolean;
  isGridView: boolean;
};

/** The search of the open level, and the choice of the table's columns. */
export function LevelToolbar({ search, columns, hasColumns, isGridView }: LevelToolbarProps) {
  const [menu, setMenu] = useState<'searchOptions' | 'more' | 'columns' | null>(null);
  const items = chooserItems(columns.keys);
  return (
    <TabToolBar
      search={search}
      placeholder={`${translate('Search')} ${translate('items')}`}
      autoFocus
      showMic
      showScanner
      showCross
      isGridView={isGridView}
      showSearchOptions={menu === 'searchOptions'}
      showOptions={(show) => setMenu(show ? 'searchOptions' : null)}
      hideMore={!hasColumns}
      pressMoreIconVisible
      showPressMoreOption={menu === 'more'}
      showPressOptions={unlessTyping((show: boolean) => setMenu(show ? 'more' : null))}
      showAndHideColumn={() => setMenu('columns')}
      showandHideColStatus={menu === 'columns'}
      showAndHideItems={items}
      setShowAndHideCol={(next) =>
        columns.choose(items.filter((_, at) => next[at]?.checked).map(({ key }) => key))
      }
      closeShowHideCol={() => setMenu(null)}
    />
  );
}
