import { lazy, Suspense } from 'react';

import { importWithRetry } from '#/foundation/importWithRetry';

import type { HtmlTextProps } from './HtmlBody';

// Reading HTML takes a large table of signs, which the first screen does without.
const HtmlBody = lazy(() =>
  importWithRetry(() => import('./HtmlBody').then((file) => ({ default: file.HtmlBody }))),
);

/** A text with marks from outside, drawn as native text. */
export const HtmlText = (props: HtmlTextProps) => (
  <Suspense fallback={null}>
    <HtmlBody {...props} />
  </Suspense>
);
