import assert from 'node:assert/strict';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';

import { inRoot, tool } from './run.mjs';

/** Lets Expo write the native projects into a scratch folder, and fails when they ask for more or less than they should. */
export async function checkNativeProjects() {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'prebuild-'));
  const read = (file) => fs.readFileSync(path.join(folder, file), 'utf8');
  try {
    for (const name of ['app.json', 'package.json', 'native', 'src/assets/icons'])
      fs.cpSync(inRoot(name), path.join(folder, name), { recursive: true });
    fs.symlinkSync(inRoot('node_modules'), path.join(folder, 'node_modules'), 'junction');
    await tool('expo', ['prebuild', folder, '--no-install'], { env: { CI: '1' }, collect: true });
    checkAndroid(read);
    checkIos(read);
  } finally {
    fs.rmSync(folder, { recursive: true });
  }
}

const allOf = (text, pattern) => [...text.matchAll(pattern)].map(([, found]) => found).sort();

// The libraries' own manifests are merged into this one only by a build; `tools:node="remove"` holds against them too.
function checkAndroid(read) {
  const manifest = read('android/app/src/main/AndroidManifest.xml');
  const entries = allOf(manifest, /<uses-permission ([^>]*)>/g);
  const permissions = (isRemoved) =>
    allOf(entries.filter((entry) => entry.includes('"remove"') === isRemoved).join(), /permission\.(\w+)/g);
  assert.deepEqual(permissions(false), [
    'CAMERA',
    'INTERNET',
    'RECORD_AUDIO',
    'VIBRATE',
    'WRITE_EXTERNAL_STORAGE',
  ]);
  assert.deepEqual(permissions(true), ['READ_EXTERNAL_STORAGE', 'SYSTEM_ALERT_WINDOW']);
  assert.match(manifest, /WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="28"/);

  // One manifest serves phones and tablets, so the app locks the orientation itself.
  assert.doesNotMatch(manifest, /android:screenOrientation="(?!unspecified)/);
  assert.match(manifest, /ALLOW_RESTRICTED_RESIZABILITY" android:value="true"/);
  assert.match(manifest, /<application [^>]*android:resizeableActivity="false"/);
  assert.match(
    read('android/app/src/main/res/values/styles.xml'),
    /"AppTheme" parent="Theme\.AppCompat\.Light/,
  );
}

function checkIos(read) {
  const plist = read('ios/Brevana/Info.plist');
  const orientations = (key) =>
    allOf(plist.split(`<key>${key}</key>`)[1]?.split('</array>')[0] ?? '', /UIInterfaceOrientation(\w+)/g);
  assert.deepEqual(orientations('UISupportedInterfaceOrientations'), ['Portrait']);
  assert.deepEqual(orientations('UISupportedInterfaceOrientations~ipad'), [
    'LandscapeLeft',
    'LandscapeRight',
  ]);
  assert.match(plist, /UIRequiresFullScreen<\/key>\s*<true/); // or an iPad ignores them
  assert.match(plist, /UIApplicationSceneManifest/); // or iOS 27 ends the app at its launch

  const textsIn = (code) => read(`ios/Brevana/Supporting/${code}.lproj/InfoPlist.strings`);
  textsIn('en'); // without a folder of its own, an iPhone in English may ask in another language
  for (const texts of [plist, textsIn('fr'), textsIn('es')])
    assert.deepEqual(allOf(texts, /NS(\w+)UsageDescription/g), [
      'Camera',
      'Microphone',
      'PhotoLibrary',
      'SpeechRecognition',
    ]);
}
