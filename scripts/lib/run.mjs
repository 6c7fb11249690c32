import { Buffer } from 'node:buffer';
import { spawn } from 'node:child_process';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('../../', import.meta.url));
export const inRoot = (...names) => path.join(root, ...names);

// Expo's tool neither asks the network nor reports home, and leaves `.env` alone.
const quiet = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_NO_DOTENV: '1' };

/** The settings are for users' builds: what is started from here keeps to the stand-in service, and reports nothing. */
const withoutSettings = (env) =>
  Object.fromEntries(Object.entries(env).filter(([name]) => !name.startsWith('EXPO_PUBLIC_')));

/**
 * Runs a command in the project's folder. With `collect` nothing is printed, and the promise gives the output. A failure
 * rejects, with the collected output as its message.
 */
export function run(command, args, { env = {}, collect = false } = {}) {
  return new Promise((resolve, reject) => {
    const child = spawn(command, args, {
      cwd: root,
      env: { ...withoutSettings(process.env), ...quiet, ...env },
      stdio: collect ? ['ignore', 'pipe', 'pipe'] : 'inherit',
      shell: process.platform === 'win32', // npm and the installed tools are scripts there
    });
    const end = () => child.kill();
    process.once('exit', end);
    const output = [];
    child.stdout?.on('data', (part) => output.push(part));
    child.stderr?.on('data', (part) => output.push(part));
    child.on('error', reject);
    child.on('close', (code, signal) => {
      process.off('exit', end);
      const text = Buffer.concat(output).toString();
      if (code === 0) resolve(text);
      else
        reject(new Error(text || `${path.basename(command)} ${args.join(' ')} ended with ${signal ?? code}`));
    });
  });
}

/** Runs a tool of an installed package. */
export const tool = (name, args, options) => run(inRoot('node_modules/.bin', name), args, options);
