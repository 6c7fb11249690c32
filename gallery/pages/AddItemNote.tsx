import { AddItemNote } from '#/components/products/AddItemNote';

import { noted, show } from '../show';

export default show(AddItemNote, {
  hears: { onChangeItemNote: noted },
  states: {
    'a saved note': {
      status: true,
      isItemNoteText: true,
      isApiToBeCalled: true,
      data: 'Leave at the back door',
    },
    'a new note': { status: true, isItemNoteText: true, sessionId: '42', autoFocus: true },
    'only to be read': { data: 'Leave at the back door', disable: true },
    'longest text': { status: true, data: 'W'.repeat(56) },
    'no note': { data: null },
  },
});
