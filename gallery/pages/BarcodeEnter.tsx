import { BarcodeEnter } from '#/components/search/barcode/BarcodeEnter';

import { noted, show } from '../show';

export default show(BarcodeEnter, {
  hears: {
    changeBarCodeNumber: ([value]) => ({ value }),
    onPressClose: noted,
    onPressScan: noted,
    onSearch: noted,
  },
  wide: true,
  height: 360,
  states: {
    empty: { value: '' },
    filled: { value: '012345678905' },
    unknown: { value: '0123', isError: true },
  },
});
