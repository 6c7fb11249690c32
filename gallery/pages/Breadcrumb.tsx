import { Breadcrumb } from '#/components/frames/Breadcrumb';

import { noted, show } from '../show';

export default show(Breadcrumb, {
  hears: { onPress: noted },
  wide: true,
  states: {
    'one level': { entries: ['Search results'], count: 0 },
    'three levels': {
      entries: [{ orderGuideName: 'Northern warehouse' }, { orderGuideName: 'Kitchen' }, 'Dairy'],
      count: 128,
    },
    'more levels': {
      entries: ['Northern warehouse', 'Kitchen', 'Cold', 'Dairy', 'Milk'].map((orderGuideName) => ({
        orderGuideName,
      })),
      count: 12,
    },
    'longest text': {
      entries: [
        'Distribution centre of the northern provinces',
        'Order guide of the harbour kitchen',
        'Milk, cream, butter and everything else that has to stay cold',
      ],
    },
  },
});
