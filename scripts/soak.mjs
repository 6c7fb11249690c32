// npm run soak: the random counting of src/offline/model.test.ts, many thousands of times. RUNS and WORKERS choose how
// many runs on how many processes. A failure prints the seed that repeats it: SEED=... RUNS=... npx jest src/offline/model
import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';

const runs = Number(process.env.RUNS ?? 20_000);
const workers = Number(process.env.WORKERS ?? Math.max(1, Math.floor(availableParallelism() / 2)));
const share = Math.ceil(runs / workers);

const soak = (worker) =>
  new Promise((done) => {
    const env = { ...process.env, RUNS: String(share), SEED: String((Date.now() + worker * 7919) % 2 ** 31) };
    const arguments_ = [
      'node_modules/jest/bin/jest.js',
      '--runInBand',
      'src/offline/model',
      '-t',
      'no count is lost',
    ];
    spawn(process.execPath, arguments_, { env, stdio: 'inherit' }).on('exit', (code) => done(code));
  });

const codes = await Promise.all(Array.from({ length: workers }, (_, worker) => soak(worker)));
const failed = codes.filter((code) => code !== 0).length;
console.log(failed ? `${failed} of ${workers} processes failed` : `${share * workers} runs, no count lost`);
process.exitCode = failed ? 1 : 0;
