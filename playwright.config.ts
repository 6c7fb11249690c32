import { defineConfig } from '@playwright/test';

import { findBrowser } from './scripts/lib/browser.mjs';

// Journeys through the app in a real browser. BUILD names a folder to test in place of a build of the present sources.
export default defineConfig({
  testDir: 'e2e',
  globalSetup: './scripts/lib/testBuild.mjs',
  fullyParallel: true,
  workers: '75%', // a journey waits for much of its time
  projects: [
    { name: 'journeys', testIgnore: 'speed/**' },
    { name: 'speed', testMatch: 'speed/*.spec.ts', workers: 1, timeout: 180_000 },
    { name: 'picture', testMatch: 'readmePicture.ts' },
  ],
  forbidOnly: Boolean(process.env.CI),
  timeout: 90_000,
  expect: { timeout: 20_000 },
  reporter: [['list'], ['./e2e/speed/reporter.ts']],
  use: {
    launchOptions: { executablePath: findBrowser() },
    actionTimeout: 20_000,
    screenshot: 'only-on-failure',
    trace: 'on-first-retry',
  },
});
