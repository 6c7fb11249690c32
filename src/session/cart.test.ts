import { shownToast } from '#/foundation/messages';
import { translate } from '#/texts';

import { demoService, failed } from '../../test/demoService';
import { refreshCart } from './cart';
import { refreshDashboard } from './dashboard';
import { continueSignIn } from './signIn/signIn';

jest.mock('#/foundation/platform/appIcon', () => ({})); // needs a native module

test('only the dashboard tells of missing budgets: after an edit that went well, somebody would order twice', async () => {
  const service = demoService();
  await continueSignIn('password', await service.signIn('manager'));
  service.faults.storeBudgetWorkflow = failed;
  await refreshCart();
  expect(shownToast.get()).toBeNull();
  await refreshDashboard('cart');
  expect(shownToast.get()).toMatchObject({ text: translate('somethingWentWrong') });
});
