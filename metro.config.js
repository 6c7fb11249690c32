const { getDefaultConfig } = require('expo/metro-config');

const { expo } = require('./app.json');

const config = getDefaultConfig(__dirname);

// SQLite in the browser is a WebAssembly file.
config.resolver.assetExts.push('wasm');

// Settings and the version are written into the compiled modules, which the cache would otherwise give out with their
// former values.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify([settings.sort(), expo.version]);

// A device has no page whose address it could use: without the setting, the app would be offline for good.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = (entries, options, ...rest) => {
  if (!options.dev && ['android', 'ios'].includes(options.platform) && !process.env.EXPO_PUBLIC_SERVICE_URL)
    throw new Error(
      'A release build needs the address of the service: set EXPO_PUBLIC_SERVICE_URL=https://...',
    );
  return getTransformOptions(entries, options, ...rest);
};

module.exports = config;
