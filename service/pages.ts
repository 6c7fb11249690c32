import { serveStatic } from '@hono/node-server/serve-static';
import type { Context } from 'hono';

import type { App } from './area';

// Files with a hash in their names never change; everything else is asked for again each time.
const hashed = /^\/(_expo|assets)\//;

/** Serves the browser build, compressed where the build has left a compressed file beside the plain one. */
export function pages(app: App, root: string) {
  const files = { root, precompressed: true, onFound };
  const index = serveStatic({ ...files, path: 'index.html' });
  app.get('*', serveStatic(files));
  app.get('*', async (c, next) => (hashed.test(c.req.path) ? c.notFound() : index(c, next)));
}

function onFound(_file: string, c: Context) {
  // The first two isolate the page, but not in Safari, which doesn't know `credentialless`. The app runs either way.
  c.header('Cross-Origin-Embedder-Policy', 'credentialless');
  c.header('Cross-Origin-Opener-Policy', 'same-origin');
  c.header('Cache-Control', hashed.test(c.req.path) ? 'public, max-age=31536000, immutable' : 'no-cache');
}
