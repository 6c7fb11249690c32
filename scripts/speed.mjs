// npm run speed: the timed cases, one at a time. Ends with an error when a median is over its limit.
import { install, installBrowser } from './lib/install.mjs';
import { tool } from './lib/run.mjs';

await install();
await installBrowser();
await tool('playwright', ['test', '--project=speed', ...process.argv.slice(2)]).catch(() => {
  process.exitCode = 1;
});
