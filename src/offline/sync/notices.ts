import { toast } from '#/foundation/messages';
import { dataAvailableForUpsync } from '#/store/inventoryActions';
import { translate } from '#/texts';

import { Context, seconds } from './context';

const uncountedTab = 2;

/** One sync shows one notice, however many requests it takes. */
export function createNotices({ store, state, after }: Context) {
  /** Counts failures and notices shown: an upload that began before the latest of them shows no notice. */
  let endings = 0;
  const exchanges = new Set<Promise<unknown>>();

  /** For work that may go on from an upload to a download: the notice of the upload waits for its end. */
  function asOneExchange<Result>(work: Promise<Result>): Promise<Result> {
    const ended: Promise<unknown> = work.catch(() => undefined).then(() => exchanges.delete(ended));
    exchanges.add(ended);
    return work;
  }

  /** Other screens show their own messages, and no toast may cover a keypad in use. */
  function announceUpload(hasNews: boolean, known: number) {
    const { manualSyncInProgress: isManual, isAddingInInventory: isChanging, isRemovingInventory } = state();
    const { inventoryLoadingType: pane } = store.getState().dashBoardReducer;
    const isTyping = !Array.isArray(pane) && pane.keyboardIsOpen && pane.tab === uncountedTab;
    const isQuiet = !hasNews || isManual || isChanging || isRemovingInventory || isTyping;
    after(2 * seconds, () => {
      store.dispatch(dataAvailableForUpsync(false));
      if (!isQuiet) after(seconds, () => void announce(known));
    });
  }

  async function announce(known: number) {
    while (exchanges.size) await Promise.all(exchanges);
    if (endings === known) toast.success(translate('dataHasBeenSynced'));
  }

  return { asOneExchange, announceUpload, endings: () => endings, cancelPending: () => void endings++ };
}

export type Notices = ReturnType<typeof createNotices>;
