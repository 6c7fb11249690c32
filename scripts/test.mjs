// npm test: every check but the timed ones. The steps of a group run side by side.
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';

import { build, checkFirstLoad, checkNoGallery, exportApp } from './lib/build.mjs';
import { install, installBrowser } from './lib/install.mjs';
import { checkNativeProjects } from './lib/prebuild.mjs';
import { inRoot, tool } from './lib/run.mjs';

/**
 * The groups run one after another, so a step may rely on an earlier group: the journeys need the
 * browser that the first one installs. The keys are the names in the output. `take` calls a step
 * without arguments, hence the arrow functions around those that need some.
 */
const groups = [
  {
    Linter: () => tool('eslint', ['.'], { collect: true }),
    Layout: () => tool('prettier', ['--check', '.'], { collect: true }),
    Types: () => tool('tsc', ['--noEmit'], { collect: true }),
    'Unit tests': () => tool('jest', ['--selectProjects', 'unit'], { collect: true }),
    'Browser for the journeys': installBrowser,
    // The first walk compiles the whole app. Started together, all walks would do so, each for itself.
    'First device walks': () => walks('test/walks/signIn.phone', '--maxWorkers=2'),
  },
  {
    'Browser version': browserVersion,
    'Android bundle': () => bundle('android'),
    'iOS bundle': () => bundle('ios'),
    'Native projects': checkNativeProjects,
  },
  { 'Device walks': () => walks() },
  { Journeys: journeys },
];

await install();
/**
 * This list and the next must exist before the loop, because `take` and `journeys` fill them while
 * it runs.
 */
const failed = [];
const repeated = [];
// `take` catches what a step throws, so one failure neither cuts short its group nor keeps the
// later groups from running.
for (const group of groups) await Promise.all(Object.entries(group).map(([name, step]) => take(name, step)));
if (repeated.length) console.log(`\nPassed only when repeated:\n${repeated.join('\n')}`);
/**
 * With the 12 steps above and two failures this reports 10 passed. A journey that passed when
 * repeated does not count as failed.
 */
const count = groups.flatMap(Object.keys).length;
console.log(
  `\n${count - failed.length} passed, ${failed.length} failed${failed.length ? `: ${failed.join(', ')}` : ''}`,
);
process.exitCode = failed.length ? 1 : 0;

async function take(name, step) {
  const start = Date.now();
  const report = (mark, text = '') =>
    console.log(`${mark} ${name} (${Math.round((Date.now() - start) / 1000)} s)${text && `\n${text}`}`);
  try {
    await step();
    report('✓');
  } catch (error) {
    failed.push(name);
    report('✗', error.message);
  }
}

function walks(...options) {
  return tool('jest', [...options, '--selectProjects', 'ios', 'android'], { collect: true });
}

/** A loaded machine may miss a time limit once. A journey that needs its repeat often has a fault, so it is named. */
async function journeys() {
  const report = inRoot('test-results/journeys.json');
  const options = ['--project=journeys', '--retries=1', '--reporter=list,json'];
  // This throws when a journey fails its repeat too, and then the report is not read.
  await tool('playwright', ['test', ...options], { env: { PLAYWRIGHT_JSON_OUTPUT_FILE: report } });
  // Suites nest to any depth, so this gathers the specs of a suite and then those of its inner
  // suites; the defaults stand in where a level lacks either.
  const journeysOf = ({ specs = [], suites = [] }) => [...specs, ...suites.flatMap(journeysOf)];
  for (const { file, line, title, tests } of journeysOf(JSON.parse(fs.readFileSync(report, 'utf8'))))
    if (tests.some(({ status }) => status === 'flaky')) repeated.push(`  e2e/${file}:${line} ${title}`);
}

async function browserVersion() {
  const folder = await build();
  checkFirstLoad(folder);
  checkNoGallery(folder);
}

async function bundle(platform) {
  // The two platforms are bundled side by side, so each gets a folder of its own. It is removed
  // only once the check has passed.
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), `${platform}-`));
  await exportApp(platform, folder, { EXPO_PUBLIC_SERVICE_URL: 'https://service.example' });
  checkNoGallery(folder);
  fs.rmSync(folder, { recursive: true });
}
