import { enter, expect, field } from '../app';
import { keys, openPath, openTabletInventory, searchItems } from '../tabletInventory';
import { tour } from './tour';

tour(
  'inventory on a tablet',
  async ({ app, stop }) => {
    const escape = () => app.page.keyboard.press('Escape');
    await openTabletInventory(app);
    await stop('overview');
    await app.page.getByRole('button', { name: /^Select Fiscal Week/ }).click();
    await expect(app.page.getByRole('radio').first()).toBeVisible();
    await stop('weeks');
    await escape();

    await openPath(app, 'Walk-in cooler');
    await expect(app.control('Items')).toBeVisible();
    await stop('areas');
    await keys(app, 'Dairy, More', 'Rename Area');
    await stop('name');
    await keys(app, 'Close', 'Items');
    await field(app, 'Chicken breast, CS').click();
    await stop('table');
    await keys(app, 'Done', 'More', 'SHOW AND HIDE COLUMNS');
    await stop('columns');
    await keys(app, 'CLOSE', 'Chicken breast');
    await stop('chosen rows');
    await keys(app, 'Move', 'Terrace');
    await stop('move');
    await keys(app, 'Close', 'ADD NEW', 'Add Unassigned Item', 'Wild rice');
    await stop('unassigned items');
    await keys(app, 'CANCEL', 'Cards');
    await expect(app.control('Chicken breast, CS, plus')).toBeVisible();
    await stop('cards');
    await searchItems(app, 'salt');
    await expect(app.control('Butter, salted, CS, plus').first()).toBeVisible();
    await stop('grouped search');

    await app.page.getByRole('switch').click();
    await keys(app, 'Search', 'Text Search');
    await enter(app.page.getByRole('searchbox'), 'sea salt, fine');
    await app.page.keyboard.press('Enter');
    await expect(app.control('REMOVE & FINISH')).toBeVisible();
    await stop('removal');
  },
  'tablet',
);
