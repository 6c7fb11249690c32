/*
 * Shows the product picture with its badges, one or two, in several tones. A null address and an
 * address that fails are separate cases; the `.invalid` domain is reserved and never resolves, so
 * that load fails.
 */
import { ProductPicture } from '#/components/products/ProductCells';

import { milkPicture } from '../productSamples';
import { noted, show } from '../show';

export default show(ProductPicture, {
  hears: { onPress: noted },
  common: { uri: milkPicture },
  states: {
    filled: {},
    'without a picture': { uri: null },
    'its picture is gone': { uri: 'https://example.invalid/gone.png' },
    'in the cart': { badges: [{ text: 'In The Cart' }] },
    'confirmed otherwise': { badges: [{ text: 'In The Cart' }, { text: 'Back ordered', tone: 'plain' }] },
    'partially rejected': { badges: [{ text: 'Partially Rejected', tone: 'warning' }] },
    rejected: { badges: [{ text: 'Rejected', tone: 'error' }] },
    small: { size: 48 },
  },
});
