/* global __dirname */
const fs = require('node:fs');

const { defineConfig, globalIgnores } = require('eslint/config');
const expo = require('eslint-config-expo/flat');
const prettier = require('eslint-config-prettier');

// A room imports only from the rooms after it in this list (docs/architecture.md, "Rooms").
const rooms = [
  'app',
  'screens',
  'components',
  'ordering',
  'session',
  'offline',
  'store',
  'api',
  'texts',
  'foundation',
];

const order = rooms.slice(1).map((room, index) => ({
  target: `./src/${room}`,
  from: rooms.slice(0, index + 1).map((above) => `./src/${above}`),
  message: `src/${room} imports only from the rooms below it: ${rooms.slice(index + 2).join(', ') || 'none'}.`,
}));

// Where a disk ignores case, as on most Macs, `./ProductList` finds a `productList.ts` beside it.
const modules = fs
  .readdirSync(`${__dirname}/src`, { recursive: true })
  .filter((file) => /\.tsx?$/.test(file))
  .map((file) => file.replace(/\.tsx?$/, '').toLowerCase());
const twins = modules.filter((name, index) => modules.indexOf(name) !== index);
if (twins.length > 0)
  throw new Error(`Two modules of src differ in case or ending alone: ${twins.join(', ')}`);

// What two features need lives in `components`, `ordering` or lower.
const features = fs.readdirSync(`${__dirname}/src/screens`).map((feature) => ({
  target: `./src/screens/${feature}`,
  from: './src/screens',
  except: [`./${feature}`],
  message: 'One feature never imports from another.',
}));

module.exports = defineConfig([
  globalIgnores(['dist', '.expo', 'android', 'ios', 'test-results', 'playwright-report']),
  expo,
  prettier,
  {
    settings: { 'import/resolver': { typescript: true } },
    rules: {
      '@typescript-eslint/no-require-imports': 'off', // pictures, fonts and text tables are loaded where they are needed
    },
  },
  {
    files: ['**/*.{ts,tsx}'],
    rules: {
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['src/**/*.tsx'],
    rules: {
      'no-restricted-syntax': [
        'error',
        { selector: "JSXIdentifier[name='TextInput']", message: 'Use TextEntry (components/fields).' },
      ],
    },
  },
  {
    files: ['{src,service}/**/*.{ts,tsx}'],
    rules: {
      'import/no-cycle': ['error', { ignoreExternal: true }],
      'import/no-restricted-paths': [
        'error',
        {
          basePath: __dirname,
          zones: [
            ...order,
            ...features,
            { target: './src', from: './gallery', message: 'The app knows no gallery.' },
          ],
        },
      ],
    },
  },
]);
