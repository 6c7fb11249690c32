/*
 * Shows the loader, with 2000 ms as its opening time.
 */
import { Loader } from '#/components/layers/Loader';

import { show } from '../show';

export default show(Loader, { hears: {}, states: { 'busy for two seconds': {} }, opens: 2000 });
