/*
 * Sends a shopping list to the cart under three fates of the request and checks what the user is
 * told. A refusal comes back as data and leads to a toast; a lost connection comes back as an
 * Error and leads to a question, since the cart may have changed.
 */
import { questions, shownToast, withdrawQuestions } from '#/foundation/messages';
import { leaveScope } from '#/session/signIn/leaveScope';
import { changeUnit } from '#/store/inventoryActions';
import { addSLToCart } from '#/store/shoppingListActions';
import { store } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { changeCart } from './cartChanges';

jest.mock('#/foundation/storage', () => jest.requireActual('../../test/memoryStorage'));
jest.mock('#/session/cart', () => ({ refreshCart: jest.fn() }));

const answers = {
  taken: async () => Response.json({ validProducts: [], invalidProductInfos: [] }),
  refused: async () => Response.json({ message: 'No' }, { status: 500 }),
  lost: () => Promise.reject(new TypeError('Network request failed')),
};

test.each([
  ['taken', [], []],
  ['refused', [translate('somethingWentWrong')], []],
  ['lost', [], [a11yLabel('cartMayHaveChanged')]],
] as const)(
  'a list is sent at once, and alone; when it is %s, the user hears %j%j',
  async (fate, toasts, asked) => {
    console.debug = () => undefined;
    withdrawQuestions();
    leaveScope();
    store.dispatch(changeUnit({ unitId: 7, unitName: 'Unit', unitCode: 'U' }));
    store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload: true });
    const said: (string | undefined)[] = [];
    // Collects the toast texts as they appear, so an unexpected second one would fail the
    // comparison too.
    const stopListening = shownToast.subscribe(() => said.push(shownToast.get()?.text));
    global.fetch = jest.fn(answers[fate]);

    const answer = await changeCart(addSLToCart(7, 5, { selectedAccountIds: [1] }, 1));
    expect(answer.ok).toBe(fate === 'taken');
    // One request whatever the fate: a list is added on top of the cart, so a repeat could count
    // it twice.
    expect(global.fetch).toHaveBeenCalledTimes(1);
    expect(said).toEqual(toasts);
    expect(questions.get().map(({ message }) => message)).toEqual(asked);
    stopListening();
  },
);
