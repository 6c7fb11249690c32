/*
 * Shows the confirm dialog as a promise that the asking component awaits, and what happens when
 * that component is unmounted with its question open.
 */
import { useState } from 'react';

import { Button } from '#/components/controls/Button';
import { useConfirm } from '#/components/layers/Dialog';

import { Page, Tell } from '../show';

const question = { label: 'Delete Shopping List', message: 'Are you sure?', boldText: 'Dairy' };

function Asking({ tell }: { tell: Tell }) {
  const confirm = useConfirm();
  // The inner `await` comes first, so 'answer' is reported only once the promise has settled.
  return <Button buttonText="Delete" onButtonPress={async () => tell('answer', await confirm(question))} />;
}

/** Whoever asks goes a second later, as a screen does when the user is signed out. */
function Leaving({ tell }: { tell: Tell }) {
  // The timer belongs to the parent, which stays. Press "Go in a second", then "Delete" within
  // that second, to have the question open when its owner goes.
  const [there, setThere] = useState(true);
  return (
    <>
      {there && <Asking tell={tell} />}
      <Button
        buttonText="Go in a second"
        isEmptyButton
        onButtonPress={() => setTimeout(() => setThere(false), 1000)}
      />
    </>
  );
}

export default { states: { 'an awaited answer': Asking, 'who asks goes': Leaving } } satisfies Page;
