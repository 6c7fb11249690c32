import { lazy, Suspense } from 'react';

import { importWithRetry } from '#/foundation/importWithRetry';

import { Loader } from '../layers/Loader';
import type { DragList, DragListProps } from './DragList';

/** Preloaded right after the screens' code: the connection may be gone by the time it is needed. */
const code = importWithRetry(() => import('./DragList'));
// `lazy` forgets the type parameter.
const Loaded = lazy(async () => ({ default: (await code).DragList })) as typeof DragList;

/** The one way to a `DragList`: the bundler would put libraries that two `import()`s share into the initial bundle. */
export function LazyDragList<Row>(props: DragListProps<Row>) {
  return (
    <Suspense fallback={<Loader />}>
      <Loaded {...props} />
    </Suspense>
  );
}
