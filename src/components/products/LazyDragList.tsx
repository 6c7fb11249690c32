import { lazy, Suspense } from 'react';

import { importWithRetry } from '#/foundation/importWithRetry';

import { Loader } from '../layers/Loader';
import type { DragList, DragListProps } from './DragList';

/** Follows the screens' own code at once: the connection can be gone when it is needed. */
const code = importWithRetry(() => import('./DragList'));
// `lazy` forgets the type parameter.
const Loaded = lazy(async () => ({ default: (await code).DragList })) as typeof DragList;

/** The one way to a `DragList`: the bundler would put libraries that two `import()`s share into the first load. */
export function LazyDragList<Row>(props: DragListProps<Row>) {
  return (
    <Suspense fallback={<Loader />}>
      <Loaded {...props} />
    </Suspense>
  );
}
