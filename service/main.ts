import { randomUUID } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';

import { demoData, demoPassword } from './demo';
import { createService, listen } from './service';

// Starts the stand-in service: with the browser build in the folder BUILD, or on its own. PORT and HOST are
// where to listen.

async function main() {
  const build = process.env.BUILD;
  const port = process.env.PORT || '8080';
  const host = process.env.HOST || undefined;
  const service = createService({ key: lastingKey(), build });
  const { port: taken } = await listen(service, Number(port), host).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'EADDRINUSE') throw error;
    console.log(`Port ${port} is in use, taking another one. PORT=... chooses it.`);
    return listen(service, 0, host);
  });

  const { users, units } = demoData();
  const people = users.map(({ username, about }) => `  ${username.padEnd(12)}${about}`);
  const codes = new Set(units.map(({ enterprise }) => enterprise.code));
  console.log(
    `\n${build ? 'Brevana' : 'The stand-in service'} runs at http://${(host ?? 'localhost').replace('0.0.0.0', 'localhost')}:${taken}\n`,
  );
  console.log(`Sign in with the password "${demoPassword}" as\n${people.join('\n')}\n`);
  console.log(`or with an access code: ${[...codes].join(', ')}\n`);
}

/** Made on this machine at the first start, so that stored sign-ins survive a restart. */
function lastingKey(): string {
  const file = path.join(__dirname, '../node_modules/.cache/brevana/service-key');
  if (!fs.existsSync(file)) {
    fs.mkdirSync(path.dirname(file), { recursive: true });
    fs.writeFileSync(file, randomUUID(), { mode: 0o600 });
  }
  return fs.readFileSync(file, 'utf8');
}

void main();
