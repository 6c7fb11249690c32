import { defineConfig } from '@playwright/test';

import { findBrowser } from './scripts/lib/browser.mjs';

// Journeys through the app in a real browser. BUILD names a folder to test in place of a build of the present sources.
export default defineConfig({
  testDir: 'e2e',
  globalSetup: './scripts/lib/testBuild.mjs',
  fullyParallel: true,
  projects: [
    { name: 'journeys', testIgnore: 'speed.spec.ts' },
    { name: 'speed', testMatch: 'speed.spec.ts', workers: 1, retries: 2 },
  ],
  forbidOnly: Boolean(process.env.CI),
  retries: process.env.CI ? 1 : 0, // a loaded machine may miss a time limit once; the report names such a journey
  timeout: 45_000,
  expect: { timeout: 10_000 },
  reporter: [['list']],
  use: {
    launchOptions: { executablePath: findBrowser() },
    actionTimeout: 10_000,
    screenshot: 'only-on-failure',
    trace: 'retain-on-failure',
  },
});
