import { Text } from 'react-native';

import { Scanner } from '#/components/search/BarcodeOverlay';

import { noted, show } from '../show';

export default show(Scanner, {
  hears: { setSearch: noted, toggleScanner: noted, onPressKeyboard: noted },
  wide: true,
  height: 480,
  states: {
    'by itself': {},
    'with more below': { below: <Text style={{ color: 'white', padding: 16 }}>Recent scans</Text> },
  },
});
