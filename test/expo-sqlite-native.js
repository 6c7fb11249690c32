// Stands in for the native half of expo-sqlite under jest: a real SQLite, compiled to WebAssembly. Parameters, rows and
// results go through expo-sqlite's own code, as on a device.
const fs = require('fs');
const os = require('os');
const path = require('path');

const { Database } = require('node-sqlite3-wasm');

/** A test that reopens its database after a crash names the folder; otherwise it is new and goes with the process. */
const folder = process.env.TEST_DATABASE_FOLDER ?? fs.mkdtempSync(path.join(os.tmpdir(), 'expo-sqlite-'));
if (!process.env.TEST_DATABASE_FOLDER)
  process.on('exit', () => fs.rmSync(folder, { recursive: true, force: true }));

/** One connection a path, as on a device. */
const connections = new Map();

class NativeDatabase {
  constructor(file) {
    this.file = file;
  }
  initSync() {
    this.connection = connections.get(this.file) ?? new Database(this.file);
    connections.set(this.file, this.connection);
    // Without a lock of its own, this SQLite has no write-ahead log, and rolls nothing back after a crash.
    this.connection.exec('PRAGMA locking_mode = EXCLUSIVE');
  }
  closeSync() {
    connections.delete(this.file);
    if (this.connection.isOpen) this.connection.close();
  }
  isInTransactionSync() {
    return this.connection.inTransaction;
  }
  execSync(source) {
    this.connection.exec(source);
  }
  prepareSync(statement, source) {
    statement.prepared = this.connection.prepare(source);
    statement.givesRows = /^\s*(select|pragma|with)\b/i.test(source);
  }
}

class NativeStatement {
  runSync(_database, parameters, _blobs, asArray) {
    const values = asArray ? Object.values(parameters) : parameters;
    this.rows = [];
    if (!this.givesRows) {
      const { changes, lastInsertRowId } = this.prepared.run(values);
      return { changes, lastInsertRowId, firstRowValues: [] };
    }
    this.rows = this.prepared.all(values);
    this.names = Object.keys(this.rows[0] ?? {});
    return { changes: 0, lastInsertRowId: 0, firstRowValues: this.stepSync() ?? [] };
  }
  stepSync() {
    const row = this.rows.shift();
    return row && Object.values(row);
  }
  getAllSync() {
    return this.rows.splice(0).map((row) => Object.values(row));
  }
  getColumnNamesSync() {
    return this.names;
  }
  finalizeSync() {
    this.prepared.finalize();
  }
}

for (const { prototype } of [NativeDatabase, NativeStatement])
  for (const name of Object.getOwnPropertyNames(prototype).filter((member) => member.endsWith('Sync')))
    prototype[name.replace(/Sync$/, 'Async')] = async function (...values) {
      return this[name](...values);
    };

module.exports = {
  __esModule: true,
  // This file also answers for the module of the developer tools.
  registerDatabaseForDevToolsAsync: async () => {},
  unregisterDatabaseForDevToolsAsync: async () => {},
  default: {
    NativeDatabase,
    NativeStatement,
    defaultDatabaseDirectory: folder,
    ensureDatabasePathExistsAsync: async () => {},
    bundledExtensions: {},
  },
};
