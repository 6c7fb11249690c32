import { registerRootComponent } from 'expo';
import { AppRegistry } from 'react-native';

import { App, appIdentity } from '#/app/App';

AppRegistry.registerComponent(appIdentity.name, () => App);
registerRootComponent(App); // as "main", the name that the generated native projects start; a browser starts it here
