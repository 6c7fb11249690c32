/*
 * Replays sequences of store actions and checks which cart count a header using useCartSummary
 * ends up showing. The hook's module follows the shared store on its own, so its remembered cart
 * and unit outlive a case. Each case therefore takes the unit away first, renders the header, and
 * only then dispatches its actions.
 */
import { act, create, ReactTestRenderer } from 'react-test-renderer';

import { useCartSummary } from './cartSummary';
import { store } from './store';

const unit = (unitId: number) => ({ type: 'CHANGE_UNIT', payload: { unitId, unitName: '', unitCode: '' } });
/**
 * The count is untyped so that a case can send null, which must not replace a known number.
 */
const answer = (itemCount: unknown) => ({
  type: 'GET_CART_SUMMARY_SUCCESS',
  payload: { itemCount, totalPrice: 9.5 },
});
const failure = { type: 'GET_CART_SUMMARY_ERROR', payload: { message: 'Internal Server Error' } };
const reset = { type: 'RESET_ORDER_GUIDES_STATES' };

test.each([
  { name: 'nothing has answered', actions: [unit(1)], count: undefined },
  { name: 'the last answer', actions: [unit(1), answer(2), answer(3)], count: 3 },
  { name: 'an empty cart is an answer', actions: [unit(1), answer(2), answer(0)], count: 0 },
  { name: 'a failure leaves it', actions: [unit(1), answer(2), failure, reset], count: 2 },
  { name: 'so does an answer without a number', actions: [unit(1), answer(2), answer(null)], count: 2 },
  { name: 'the same unit leaves it', actions: [unit(1), answer(2), unit(1)], count: 2 },
  { name: 'another unit takes it away', actions: [unit(1), answer(2), unit(2), reset], count: undefined },
  {
    name: 'a sign-out, too',
    actions: [unit(1), answer(2), { type: 'CLEAR_STATES_0N_LOGOUT' }],
    count: undefined,
  },
])('the cart in the headers: $name', ({ actions, count }) => {
  // Without a unit, follow() drops the cart that the case before left behind.
  store.dispatch({ type: 'CHANGE_UNIT', payload: null });
  let shown: number | undefined;
  function Header() {
    shown = useCartSummary()?.itemCount;
    return null;
  }
  let screen: ReactTestRenderer | undefined;
  act(() => {
    screen = create(<Header />);
  });
  act(() => actions.forEach((action) => store.dispatch(action)));
  // toBe keeps 0, an answered empty cart, apart from undefined, no known cart.
  expect(shown).toBe(count);
  act(() => screen?.unmount());
});
