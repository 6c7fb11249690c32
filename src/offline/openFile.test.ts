const script = 'https://brevana.test/worker.js';

test('the first opening starts the worker, also where its address comes as a URL', async () => {
  const started: string[] = [];
  class BrowserWorker {
    constructor(address: string) {
      started.push(address);
    }
    postMessage() {}
  }
  Object.assign(globalThis, { Worker: BrowserWorker });
  // As `expo-sqlite` does it in a page that is not isolated.
  const openDatabaseAsync = async () => new Worker(new URL(script)).postMessage('open');
  jest.doMock('expo-sqlite', () => ({ openDatabaseAsync }));

  const { openFile } = require('./openFile.web') as typeof import('./openFile.web');
  await openFile('any.db');
  expect(started).toEqual([script]);
});
