import { registerRootComponent } from 'expo';
import { createElement } from 'react';
import { AppRegistry } from 'react-native';

import { App, appIdentity } from '#/app/App';
import { os } from '#/foundation/device';

// Without the setting the bundler leaves the gallery out.
const loadRoot =
  process.env.EXPO_PUBLIC_GALLERY && os === 'web' && globalThis.location.pathname.startsWith('/gallery')
    ? () => (require('./gallery/loadGallery') as typeof import('./gallery/loadGallery')).loadGallery()
    : undefined;
const Main = () => createElement(App, { loadRoot });

AppRegistry.registerComponent(appIdentity.name, () => Main);
registerRootComponent(Main); // as "main", the name that the generated native projects start; a browser starts it here
