const esModules =
  '(jest-)?react-native|@react-native|expo|@expo|@react-navigation|react-navigation|immer|redux|reselect|@reduxjs|react-redux|posthog|htmlparser2|dom-serializer|domhandler|domutils|domelementtype|entities|yoga-layout';

const common = {
  resolver: 'react-native-worklets/jest/resolver.js',
  setupFiles: ['react-native-gesture-handler/jestSetup.js', '<rootDir>/test/unrefTimeouts.js'],
  transformIgnorePatterns: [`node_modules/(?!(${esModules}))`],
  moduleNameMapper: {
    '^#/(.*)$': '<rootDir>/src/$1',
    '^\\./ExpoSQLite$': '<rootDir>/test/expo-sqlite-native.js',
    '^\\./SQLiteDevToolsClient$': '<rootDir>/test/expo-sqlite-native.js',
  },
};

const unit = {
  ...common,
  displayName: 'unit',
  preset: 'jest-expo',
  testPathIgnorePatterns: ['/node_modules/', '/e2e/', '/dist/', '/test/walks/', '/test/fields/'],
};

/** The whole app with a platform's own files and branches, compiled as for a build. */
const walks = (platform) => ({
  ...common,
  displayName: platform,
  preset: `jest-expo/${platform}`,
  testMatch: ['<rootDir>/test/walks/*.test.ts'],
  setupFilesAfterEnv: ['<rootDir>/test/fields/setup.ts', '<rootDir>/test/device/setup.ts'],
  transform: {
    '\\.[jt]sx?$': [
      'babel-jest',
      {
        presets: ['babel-preset-expo'],
        plugins: ['dynamic-import-node'], // or no lazy screen ever arrives
        caller: { name: 'metro', bundler: 'jest', platform, supportsReactCompiler: true },
      },
    ],
  },
});

/** Typing alone, in random order. */
const fields = (platform) => ({
  ...walks(platform),
  testMatch: ['<rootDir>/test/fields/*.test.tsx'],
  setupFilesAfterEnv: ['<rootDir>/test/fields/setup.ts'],
});

const devices = ['ios', 'android'].flatMap((platform) => [walks(platform), fields(platform)]);
// For tests that hang: with a cold cache, what a test loads first is compiled within it.
module.exports = { testTimeout: 120_000, projects: [unit, ...devices] };
