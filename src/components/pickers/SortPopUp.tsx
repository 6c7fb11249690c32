import { useState } from 'react';

import { translate } from '#/texts';

import { useConnectionLoss } from '../useConnectionLoss';
import { OptionPicker } from './OptionPicker';

type OwnOrder = 'default' | 'Sequence';

/** 1 is the list's own order, 2 by brand, 3 by description. */
export const sortName = (id: number, own: OwnOrder = 'default') =>
  translate(id === 2 ? 'sortBrand' : id === 3 ? 'sortDescription' : own);

/** The link that opens a `SortPopUp`: "Sort By: Brand (A-Z)". */
export const returnDisplayNameForSort = (id: number, own?: OwnOrder) =>
  `${translate('sortBy')}: ${sortName(id, own)}`;

type SortPopUpProps = {
  /** The first order is the list's own, and the rows can't be moved. */
  hasDefault?: boolean;
  /** Calls the list's own order "Sequence" all the same, as phones do for a receipt too. */
  fromTabInventory?: boolean;
  initialPopUpId?: number;
  onPressSort: (id: number) => void;
  onPressCancel: () => void;
};

/** The order of a product list; 4 is to move the rows. */
export function SortPopUp({ hasDefault, fromTabInventory, initialPopUpId = 1, ...props }: SortPopUpProps) {
  const own = hasDefault && !fromTabInventory ? 'default' : 'Sequence';
  const options = [1, 2, 3].map((value) => ({ value, label: sortName(value, own) }));
  const toMove = { value: 4, label: 'Change Sequence' }; // English in every language
  return (
    <OptionPicker
      name={translate('sortBy')}
      options={hasDefault ? options : [...options, toMove]}
      selected={initialPopUpId}
      hasCancel
      onDone={props.onPressSort}
      onClose={props.onPressCancel}
    />
  );
}

/** The order of a list's loaded rows, as an id of `SortPopUp`. The caller renders `element`. */
export function useSortOrder() {
  const [id, setId] = useState(1);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  useConnectionLoss(close);

  function choose(chosen: number) {
    setId(chosen);
    close();
  }

  return {
    id,
    open: () => setOpen(true),
    element: isOpen && (
      <SortPopUp hasDefault initialPopUpId={id} onPressSort={choose} onPressCancel={close} />
    ),
  };
}
