import { lazy, Suspense } from 'react';

import { importWithRetry } from '#/foundation/importWithRetry';

import type { HtmlTextProps } from './HtmlBody';

// Loaded lazily: parsing HTML needs a large table of entities, which the first screen can do without.
const HtmlBody = lazy(() =>
  importWithRetry(() => import('./HtmlBody').then((file) => ({ default: file.HtmlBody }))),
);

/** Untrusted HTML, rendered as native text. */
export const HtmlText = (props: HtmlTextProps) => (
  <Suspense fallback={null}>
    <HtmlBody {...props} />
  </Suspense>
);
