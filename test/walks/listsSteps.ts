import { isTablet } from '#/foundation/device';

import { walk } from '../device/walk';

export const walkThroughLists = () =>
  walk('someone orders from a list, edits it, and files a product into a new one', async (device) => {
    await device.signIn('manager');
    await device.open('Shopping Lists');
    await device.press('ADD LIST TO CART, Wine cellar');
    await device.type('Shopping Lists', '2');
    await device.press(
      isTablet ? 'ADD TO CART' : /^ADD LIST TO CART$/,
      'Wine cellar, IN THE CART- X2, 2 items',
    );

    await device.type('Merlot, CS', '7');
    await device.press(
      ...(isTablet ? ['Merlot, Update Default Quantity'] : ['Merlot, More', 'Update Default Qty']),
    );
    await device.type('Merlot, CS', '5');
    await device.press('Update');
    await device.see(/^Default Qty ?: 5 ?CS/);
    await device.press(/^Sort By/, 'Change Sequence', 'Done', 'DONE');

    await device.press('Merlot', 'Add to Shopping List');
    await device.type('Merlot, CS', '1');
    await device.press('SELECT SHOPPING LIST', 'Create New Shopping List');
    await device.type('Shopping List Name', 'Bar');
    await device.press('CREATE', 'DONE');
    await device.toast('Item has been added to the shopping list');
  });
