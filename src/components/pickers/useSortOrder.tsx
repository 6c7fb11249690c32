import { useState } from 'react';

import { useConnectionLoss } from '../useConnectionLoss';
import { SortPopUp } from './OptionPicker';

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
