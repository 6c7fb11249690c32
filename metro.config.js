const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// SQLite in the browser is a WebAssembly file.
config.resolver.assetExts.push('wasm');

// Settings are written into the compiled modules, which the cache would otherwise give out with their former values.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify(settings.sort());

module.exports = config;
