import type { UnknownAction } from '@reduxjs/toolkit';

import type { Endpoint } from '#/api/endpoint';
import dispatchResponseToReducers, { Dispatch, FailureBody, Outcome } from '#/api/pipeline';

// One engine for every slice: a slice is a table of its request records and plain fields; a creator is one line.

/** How one request last ended. After a failure `response` holds the error body: read it through `store/read`. */
export type RequestState<Reply = unknown> = {
  success: boolean;
  error: boolean;
  response: Reply | FailureBody | Nothing;
};

/** What a record holds before its first response; for some it is an empty list, even where the reply is not a list. */
type Nothing = null | [];

type RequestRow<Reply> = {
  stems: readonly string[];
  initial: Reply | Nothing;
  /** What a success keeps, where that is not the payload itself. */
  keep?: (payload: unknown, extra: unknown) => Reply;
  /** Types that change what the record holds and leave its flags as they are. */
  edits?: Record<string, (response: never, payload: never) => Reply | Nothing>;
};

/** A request's record: the stem of its action types (or several), and what it holds before the first answer. */
export const request = <Reply>(
  stem: string | readonly string[],
  initial: Reply | Nothing = null,
  keep?: RequestRow<Reply>['keep'],
): RequestRow<Reply> => ({ stems: [stem].flat(), initial, keep });

type RequestRows = Record<string, RequestRow<unknown>>;
type Records<Rows extends RequestRows> = {
  [Name in keyof Rows]: RequestState<Rows[Name] extends RequestRow<infer Reply> ? Reply : never>;
};
type Case<State> = (state: State, payload: never, action: UnknownAction) => Partial<State>;

type Table<Rows extends RequestRows, Fields extends object> = {
  requests?: Rows;
  fields?: Fields;
  /** The type that clears the flags of every request record, and what else it resets. */
  reset?: string;
  onReset?: Partial<Fields>;
  /** What a sign-out resets to its initial value: everything, unless the slice names a part. */
  onSignOut?: readonly (keyof Fields | keyof Rows)[];
  /** What belongs to the current unit: it is reset when another one becomes current. */
  ofUnit?: readonly (keyof Fields | keyof Rows)[] | 'everything';
  /** Types whose payload becomes the field's value. */
  setters?: Record<string, keyof Fields>;
  /** The few types that do more; each gives the changed fields. */
  cases?: Record<string, Case<Records<Rows> & Fields>>;
};

export function sliceReducer<Rows extends RequestRows = Record<never, never>, Fields extends object = object>(
  table: Table<Rows, Fields>,
) {
  type State = Records<Rows> & Fields;
  const rows = Object.entries(table.requests ?? {});
  const initial = {
    ...Object.fromEntries(
      rows.map(([name, row]) => [name, { success: false, error: false, response: row.initial }]),
    ),
    ...table.fields,
  } as State;
  const cases = new Map<string, (state: State, action: UnknownAction) => Partial<State>>();

  for (const [name, row] of rows) {
    for (const { success, error } of row.stems.map(requestTypes)) {
      cases.set(success, (_, { payload, extra }) => {
        const response = row.keep ? row.keep(payload, extra) : payload;
        return { [name]: { success: true, error: false, response } } as Partial<State>;
      });
      cases.set(error, (_, { payload }) => {
        return { [name]: { success: false, error: true, response: payload } } as Partial<State>;
      });
    }
    for (const [type, edit] of Object.entries(row.edits ?? {}))
      cases.set(type, (state, { payload }) => {
        const response = edit(state[name]!.response as never, payload as never);
        return { [name]: { ...state[name], response } } as Partial<State>;
      });
  }
  for (const [type, field] of Object.entries(table.setters ?? {}))
    cases.set(type, (_, { payload }) => ({ [field]: payload }) as Partial<State>);
  if (table.reset)
    cases.set(table.reset, (state) => {
      const lowered = rows.map(([name]) => [name, { ...state[name], success: false, error: false }]);
      return { ...Object.fromEntries(lowered), ...table.onReset };
    });
  const resets = {
    CLEAR_STATES_0N_LOGOUT: table.onSignOut ?? 'everything',
    FORGET_UNIT: table.ofUnit,
  } as const;
  for (const [type, names] of Object.entries(resets))
    if (names)
      cases.set(type, () => {
        if (names === 'everything') return initial;
        return Object.fromEntries(names.map((name) => [name, initial[name]])) as Partial<State>;
      });
  for (const [type, change] of Object.entries(table.cases ?? {}))
    cases.set(type, (state, action) => change(state, action.payload as never, action));

  return (state: State = initial, action: UnknownAction): State => {
    const change = cases.get(action.type);
    return change ? { ...state, ...change(state, action) } : state;
  };
}

// All others are "<stem>_SUCCESS", "<stem>_ERROR" and "<stem>_PROGRESS".
const irregularTypes: Record<string, Partial<RequestTypes>> = {
  SIGN_IN: { error: 'SIGN_IN_FAILURE' },
  CREATE_CLASSIFICATION: { success: 'CREATE_CLASSIFICATION_SUCEESSS' },
  RENAME_CLASSIFICATION: { success: 'RENAME_CLASSIFICATION_SUCEESSS' },
  GET_RECEIVING_DATA: { progress: 'GET_RECEIVING_DATA_IN_PROGRESS' },
  GET_RECEIPT_PRODUCTS: { progress: 'GET_RECEIPT_PRODUCTS_IN_PROGRESS' },
  START_RECEIPT: { progress: 'START_RECEIPT_IN_PROGRESS' },
  RECEIPT_DELETE: { progress: 'RECEIPT_DELETE_IN_PROGRESS' },
};

type RequestTypes = { success: string; error: string; progress: string };

export const requestTypes = (stem: string): RequestTypes => ({
  success: `${stem}_SUCCESS`,
  error: `${stem}_ERROR`,
  progress: `${stem}_PROGRESS`,
  ...irregularTypes[stem],
});

/** A creator that calls the service, updates the stem's record and resolves with the outcome. */
export const requestAction =
  <Values extends unknown[], Reply>(stem: string, call: Endpoint<Values, Reply>) =>
  (...values: Values) => {
    const { success, error, progress } = requestTypes(stem);
    return dispatchResponseToReducers<Reply>(() => call(...values), success, error, progress);
  };

/**
 * A request creator for a call that also takes values from the store. `complete` reads them once, when the action is
 * dispatched: the retry after a token refresh sends the same ones.
 */
export const requestActionWith =
  <State, Given extends unknown[], Values extends unknown[], Reply>(
    stem: string,
    call: Endpoint<Values, Reply>,
    complete: (state: State, ...given: Given) => [...Values],
  ) =>
  (...given: Given) =>
  (dispatch: Dispatch, getState: () => State): Promise<Outcome<Reply>> =>
    requestAction(stem, call)(...complete(getState(), ...given))(dispatch);

/** A creator whose one argument, if it has any, is the payload. */
export const plainAction =
  <Payload = void>(type: string) =>
  (payload: Payload) =>
    payload === undefined ? { type } : { type, payload };
