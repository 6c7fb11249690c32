import { spawn } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';

import { Database } from 'node-sqlite3-wasm';

import type { ProductRow } from './schema';

// The app dies at any moment, also in the middle of a download: every confirmed count is there afterwards.

const kills = Number(process.env.KILLS ?? 3);
const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kill-'));
const file = path.join(folder, 'UserDatabase.db');
const report = path.join(folder, 'confirmed');

afterAll(() => fs.rmSync(folder, { recursive: true }));

/** Starts the counting, and ends it without a warning once so many more counts are confirmed. */
function countAndKill(more: number): Promise<void> {
  const enough = confirmed().length + more;
  const jest = path.join(__dirname, '../../node_modules/jest/bin/jest.js');
  const child = spawn(
    process.execPath,
    [jest, '--runInBand', '--selectProjects', 'unit', '--testMatch', '<rootDir>/test/countUntilKilled.ts'],
    {
      env: { ...process.env, TEST_DATABASE_FOLDER: folder, KILL_TEST_REPORT: report },
      stdio: ['ignore', 'ignore', 'pipe'],
    },
  );
  let output = '';
  child.stderr.on('data', (text) => (output += text));
  return new Promise((resolve, reject) => {
    const watch = setInterval(() => {
      if (confirmed().length < enough) return;
      clearInterval(watch);
      setTimeout(() => child.kill('SIGKILL'), Math.random() * 100);
    }, 5);
    child.on('exit', (_, signal) => {
      clearInterval(watch);
      if (signal === 'SIGKILL') resolve();
      else reject(new Error(output));
    });
  });
}

const confirmed = () =>
  fs.existsSync(report) ? fs.readFileSync(report, 'utf8').split('\n').slice(0, -1) : [];

test(
  `${kills} kills lose no confirmed count`,
  async () => {
    /** What was there after the last kill, or has been confirmed since. */
    const known = new Map<number, number>();
    for (let kill = 0; kill < kills; kill++) {
      await countAndKill(20 + Math.floor(Math.random() * 60));
      fs.rmSync(`${file}.lock`, { recursive: true, force: true }); // this SQLite's lock folder outlives a kill
      const database = new Database(file);
      database.exec('PRAGMA locking_mode = EXCLUSIVE'); // as test/expo-sqlite-native.js has it
      const rows = database.all('SELECT * FROM product_details') as unknown as ProductRow[];
      database.close();

      expect(rows).toHaveLength(400);
      expect(new Set(rows.map((row) => row.productDescription)).size).toBe(1); // all rows are from the same download
      const byId = new Map(rows.map((row) => [row.productId, row]));
      for (const line of confirmed()) {
        const [productId, value] = line.split(' ').map(Number) as [number, number];
        known.set(productId, Math.max(value, known.get(productId) ?? 0));
      }
      for (const [productId, value] of known) {
        const row = byId.get(productId);
        // One more count may have been stored than the process had time to report.
        expect([value, value + 1]).toContain(row?.caseInventoryCount);
        expect(row?.unixTimeStamp).toBeGreaterThan(0);
        known.set(productId, row!.caseInventoryCount!);
      }
    }
  },
  kills * 180_000, // on a busy machine each process takes a minute to start
);
