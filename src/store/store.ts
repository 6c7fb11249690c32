/*
 * Joins the slice reducers into one Redux store and takes the state type, the dispatch type and
 * the typed hooks from it. The keys of the combined reducer are also the keys of the state, so the
 * cart is read at state.shoppingCartReducer. An action passes the listener middleware first, then
 * the toolkit's default middleware, and then reaches the reducers.
 */
import { combineReducers, configureStore, createListenerMiddleware, Middleware } from '@reduxjs/toolkit';
import { useDispatch, useSelector } from 'react-redux';

import { dashBoardReducer } from './dashboard';
import { inventoryReducer } from './inventory';
import { notificationReducer } from './notifications';
import { orderApprovalReducer } from './orderApprovals';
import { orderGuideReducer } from './orderGuides';
import { orderHistoryReducer } from './orderHistory';
import { receivingReducer } from './receiving';
import { signInReducer } from './signIn';
import { sliceReducer } from './slice';
import { shoppingCartReducer, shoppingListsReducer } from './unread';

const main = sliceReducer({
  fields: { isConnected: true },
  onSignOut: [],
  setters: { NETWORK_STATE_CHANGE: 'isConnected' },
});

export const rootReducer = combineReducers({
  main,
  signInReducer,
  inventoryReducer,
  dashBoardReducer,
  orderGuideReducer,
  shoppingListsReducer,
  shoppingCartReducer,
  orderHistoryReducer,
  notificationReducer,
  orderApprovalReducer,
  receivingReducer,
});

/**
 * Taken from the reducer and not from the store, because the listener middleware needs this type
 * before the store exists.
 */
export type RootState = ReturnType<typeof rootReducer>;

/** For the rooms above, which may keep something in step with an action. */
export const listeners = createListenerMiddleware<RootState>();

export const store = configureStore({
  reducer: rootReducer,
  // Exceptions travel as payloads, and pages hold 2,000 rows: the checks of the toolkit would refuse or crawl.
  middleware: (defaults) =>
    defaults({ serializableCheck: false, immutableCheck: false }).prepend(listeners.middleware as Middleware),
});

export type AppDispatch = typeof store.dispatch;
/**
 * The third argument is undefined because the thunk middleware is given no extra argument.
 */
export type Thunk<Result> = (dispatch: AppDispatch, getState: () => RootState, extra: undefined) => Result;

export const useAppDispatch = useDispatch.withTypes<AppDispatch>();
export const useAppSelector = useSelector.withTypes<RootState>();
