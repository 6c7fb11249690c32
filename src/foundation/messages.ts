import { atom } from './atom';

// Dialogs and toasts to be shown above every screen. `MessageHost` renders them: the platform's own alert does nothing
// in a browser, and toasts must lie above dialogs.

type Question<Key extends string = string> = {
  title: string;
  message?: string;
  /** From left to right; the last one is the one to press next. */
  buttons: Record<Key, string>;
};
export type AskedQuestion = Question & { id: number; answer: (key: string) => void };
export type Toast = { id: number; type: 'success' | 'error'; text: string };

export const questions = atom<readonly AskedQuestion[]>([]);
export const shownToast = atom<Toast | null>(null);

let lastId = 0;

/**
 * Asks in a box that only its buttons close, and returns the key of the button pressed. If `signal` aborts the
 * question, the promise never settles.
 */
export function ask<Key extends string>(question: Question<Key>, signal?: AbortSignal): Promise<Key> {
  return new Promise((resolve) => {
    const id = ++lastId;
    const remove = () => questions.set(questions.get().filter((other) => other.id !== id));
    signal?.addEventListener('abort', remove);
    const answer = (key: string) => {
      remove();
      resolve(key as Key);
    };
    questions.set([...questions.get(), { ...question, id, answer }]);
  });
}

const show = (type: Toast['type']) => (text: string) => shownToast.set({ id: ++lastId, type, text });

export const toast = { success: show('success'), error: show('error') };

/** Dismisses every open question; their promises never settle. */
export const withdrawQuestions = () => questions.set([]);
