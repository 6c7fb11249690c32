// What `expo prebuild` is to write into the Android project, and app.json has no key for.
const { AndroidConfig, withAndroidManifest, withAndroidStyles } = require('expo/config-plugins');

/** Without it Android 16 ignores a tablet's orientation lock and `resizeableActivity`. */
const keepsLock = 'android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY';

module.exports = (config) => withAndroidStyles(withAndroidManifest(config, setManifest), setLightTheme);

function setManifest(config) {
  const application = AndroidConfig.Manifest.getMainApplicationOrThrow(config.modResults);
  const others = (application.property ?? []).filter(({ $ }) => $['android:name'] !== keepsLock);
  application.property = [...others, { $: { 'android:name': keepsLock, 'android:value': 'true' } }];
  // The screens are built for the whole display: in split screen names would stand one letter a line.
  application.$['android:resizeableActivity'] = 'false';

  // Only up to Android 9 does the image picker need it, to take a photograph.
  for (const { $ } of config.modResults.manifest['uses-permission'])
    if ($['android:name'] === 'android.permission.WRITE_EXTERNAL_STORAGE') $['android:maxSdkVersion'] = '28';
  return config;
}

/** The app has no dark look; the system's dialogs and bars above it would follow dark mode. */
function setLightTheme(config) {
  const theme = config.modResults.resources.style.find(({ $ }) => $.name === 'AppTheme');
  theme.$.parent = 'Theme.AppCompat.Light.NoActionBar';
  return config;
}
