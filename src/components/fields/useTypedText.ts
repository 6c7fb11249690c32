import { useState } from 'react';

const ANSWER_TIME = 500; // in ms: an owner that has changed nothing by then has refused what was typed

/**
 * For a text field: it shows what was typed until its owner has answered. In an overlay the owner's text comes one render
 * later than the key, and a device would put the old text back for that long: a letter typed then would replace the last.
 */
export function useTypedText<Value extends string | undefined>(
  value: Value,
  onChangeText?: (text: string) => void,
) {
  const [typed, setTyped] = useState<string | null>(null);
  if (typed !== null && typed === value) setTyped(null);
  return {
    value: value === undefined ? value : (typed ?? value),
    onChangeText(text: string) {
      setTyped(text);
      onChangeText?.(text);
      setTimeout(() => setTyped((now) => (now === text ? null : now)), ANSWER_TIME);
    },
  };
}
