// npm start: the app and the stand-in service, ready to be tried. Needs nothing but Node: the rest is installed first.
import { build } from './lib/build.mjs';
import { install } from './lib/install.mjs';

await install();
process.env.BUILD = await build();
const { tsImport } = await import('tsx/esm/api');
await tsImport('../service/main.ts', import.meta.url);
