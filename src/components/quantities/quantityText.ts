import {
  acceptTyped,
  addExactly,
  cleanQuantity,
  numberOf,
  Quantity,
  step,
  StepAction,
} from '#/foundation/quantity';
import { atom } from '#/foundation/atom';

// What a quantity field shows while the user types fast and its parent saves slowly, or refuses a value.

export type TextRules = {
  /** Zero shows as "0": it is a count. Elsewhere it shows as an empty field. */
  isInventory?: boolean;
  /** The largest quantity: a larger typed one is refused, and plus works only below it. */
  cap?: number;
  /** A larger typed number becomes this one; 0 sets no limit. */
  maxValue?: Quantity;
  /** An emptied field shows "0". */
  showZeroAsMin?: boolean;
  /** Button presses are only reported: the field waits for the parent's value. */
  disabledChange?: boolean;
  /** For temperatures: a minus sign can be typed, and minus goes on below zero. */
  negativeValueAllowed?: boolean;
  /** How many times a whole list is ordered: it takes no decimals. */
  isShoppingAllList?: boolean;
  /** A table cell: zero always shows, -1 is "none", and the text is never replaced while the user types in it. */
  isCell?: boolean;
};

type Host<Change extends readonly unknown[]> = (...change: Change) => unknown;

function shownFor(value: Quantity, { isInventory, isCell }: TextRules): string {
  const text = String(value ?? '');
  if (isInventory) return text;
  if (isCell) return text === '-1' ? '' : text;
  return Number(text) === 0 ? '' : text;
}

/**
 * The text of one field, outside React, so that two presses before the next render both count. It continues from what
 * it last sent; only a value that it did not send itself replaces it.
 */
export function quantityText(value: Quantity, initialRules: TextRules) {
  const shown = atom(shownFor(value, initialRules));
  let accepted = shown.get();
  let held = keyOf(value, initialRules); // the parent's current value
  let unanswered: string[] = []; // sent to the parent and not yet passed back, oldest first
  let typing = false;

  function take(text: string, sent: Quantity, rules: TextRules) {
    accepted = text;
    unanswered.push(keyOf(sent, rules));
    shown.set(text);
  }

  return {
    shown,

    type(typed: string, rules: TextRules, host: Host<[text: string]>) {
      const { cap, isInventory, isCell, showZeroAsMin } = rules;
      const wanted = rules.isShoppingAllList ? typed.replace(/\D/g, '') : typed;
      const text = cleanQuantity(wanted, { max: rules.maxValue, negative: rules.negativeValueAllowed });
      const withinCap = cap === undefined || acceptTyped(text, cap);
      if (withinCap && host(text) !== false) {
        const hidesZero = text === '0' && !isInventory && !isCell;
        take(hidesZero ? '' : text === '' && showZeroAsMin ? '0' : text, text, rules);
      } else {
        // The dot of ".5" is no number yet.
        const stays = isCell || Number.isNaN(numberOf(text));
        shown.set(stays ? text : accepted);
      }
    },

    press(action: StepAction, rules: TextRules, host: Host<[action: StepAction, next: number | null]>) {
      const { cap = Infinity, negativeValueAllowed } = rules;
      const quantity = numberOf(accepted) || 0;
      if (action === 'add' ? quantity >= cap : quantity > cap) return;
      const next = negativeValueAllowed
        ? addExactly(quantity, action === 'add' ? 1 : -1)
        : step(quantity, action);
      if (host(action, next) === false) shown.set(accepted);
      else if (!rules.disabledChange) take(shownFor(next, rules), next, rules);
    },

    /** The parent's value has changed: to something sent earlier, or to something new. */
    follow(next: Quantity, rules: TextRules) {
      held = keyOf(next, rules);
      const answer = unanswered.indexOf(held);
      const isAnswer = answer >= 0;
      // The parent may also pass back a value of its own, such as 0 for an emptied field. While the user keeps typing,
      // that counts as the answer to the oldest value sent.
      unanswered = isAnswer ? unanswered.slice(answer + 1) : typing ? unanswered.slice(1) : [];
      if (unanswered.length) return;
      const keepsZero = isAnswer && rules.showZeroAsMin && accepted === '0';
      accepted = shownFor(next, rules) || (keepsZero ? '0' : '');
      if (!typing || !(isAnswer || rules.isCell || isHalfTyped(shown.get()))) shown.set(accepted);
    },

    focus() {
      typing = true;
      if (unanswered.at(-1) === held) unanswered = []; // changed and changed back: no answer will come
    },

    /** A text that was refused, or never became a number, is replaced. */
    blur() {
      typing = false;
      shown.set(accepted);
    },
  };
}

/** The next digit would mean something else without the dot or the sign before it. */
const isHalfTyped = (text: string) => text.endsWith('.') || text === '-';

/** "2." and 2 are the same value. */
function keyOf(value: Quantity, rules: TextRules): string {
  const text = shownFor(value, rules);
  const quantity = numberOf(text);
  return text === '' || Number.isNaN(quantity) ? text : String(quantity);
}

export type MinusRules = {
  isInventory?: boolean;
  /** Disables minus. */
  disabled?: boolean;
  /** Disables both buttons and greys out the field. */
  counterDisabled?: boolean;
  minusDisabledOnZero?: boolean;
  /** How many times a whole list is ordered: minus stops at 1. */
  isShoppingAllList?: boolean;
  /** As `minusDisabledOnZero`, also at "0.0" and "0°", and below. */
  stopOnZero?: boolean;
  negativeValueAllowed?: boolean;
  maxNegativeValue?: number;
};

/** Looks at the parent's value, never at the shown text: an empty field may stand for a zero. */
export function isMinusOff(value: Quantity, rules: MinusRules): boolean {
  const text = String(value ?? '');
  const { negativeValueAllowed, maxNegativeValue = -Infinity } = rules;
  return Boolean(
    rules.disabled ||
    rules.counterDisabled ||
    text === '' ||
    (text === '0' && (!rules.isInventory || rules.minusDisabledOnZero)) ||
    (text === '1' && rules.isShoppingAllList) ||
    (numberOf(text) <= 0 && rules.stopOnZero) ||
    (negativeValueAllowed ? numberOf(text) <= maxNegativeValue : Number(text) < 0),
  );
}
