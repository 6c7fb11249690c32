// npm run dev: the development server and the stand-in service behind one address. Both follow every change.
import http from 'node:http';
import net from 'node:net';

import { install } from './lib/install.mjs';
import { run, tool } from './lib/run.mjs';

const port = process.env.PORT || '8080';
const loopback = '127.0.0.1';
const host = process.env.HOST || loopback;
const ofTheService = /^\/((common|company|inventory|catalog|order|user|logos|pictures)\/|privacy-policy$)/;

await install();
const [service, bundler] = [await freePort(), await freePort()];
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit());

http
  .createServer((request, response) => {
    const { url: path, method, headers } = request;
    const target = ofTheService.test(path) ? service : bundler;
    const call = http.request(
      { host: target === service ? loopback : 'localhost', port: target, path, method, headers },
      (answer) => {
        // The finished build is served with both, too (service/pages.ts).
        response.setHeader('Cross-Origin-Embedder-Policy', 'credentialless');
        response.setHeader('Cross-Origin-Opener-Policy', 'same-origin');
        response.writeHead(answer.statusCode, answer.headers);
        answer.pipe(response);
      },
    );
    call.on('error', () => response.writeHead(502).end('Not ready yet'));
    request.pipe(call);
  })
  .on('upgrade', ({ method, url, rawHeaders }, socket, head) => {
    // The bundler tells the page of changes over a web socket.
    const behind = net.connect(bundler, () => {
      const headers = rawHeaders.map((text, index) => text + (index % 2 ? '\r\n' : ': ')).join('');
      behind.write(`${method} ${url} HTTP/1.1\r\n${headers}\r\n`);
      behind.write(head);
      behind.pipe(socket).pipe(behind);
    });
    for (const end of [behind, socket])
      end.on('error', () => [behind, socket].forEach((one) => one.destroy()));
  })
  .listen(port, host, () =>
    console.log(
      `\nOpen http://${(process.env.HOST || 'localhost').replace('0.0.0.0', 'localhost')}:${port}; the address that the bundler names has no service.\n`,
    ),
  );

await Promise.race([
  run(process.execPath, ['--watch', '--import', 'tsx', 'service/main.ts'], {
    env: { PORT: service, HOST: loopback },
  }),
  tool(
    'expo',
    ['start', '--port', bundler, ...(process.env.HOST ? [] : ['--localhost']), ...process.argv.slice(2)],
    { env: { EXPO_PUBLIC_GALLERY: '1' } },
  ),
]);

function freePort() {
  return new Promise((resolve) => {
    const probe = net.createServer().listen(0, loopback, () => {
      const { port } = probe.address();
      probe.close(() => resolve(String(port)));
    });
  });
}
