/*
 * Shows the budget header with the first sample budget alone and with all of them; the cross
 * closes it.
 */
import { TabBudgetHeader } from '#/components/frames/BudgetStatus';

import { budgets } from '../headerSamples';
import { closes, show } from '../show';

export default show(TabBudgetHeader, {
  hears: { onCross: closes },
  opens: true,
  states: {
    'one budget': { budgetResponse: Object.values(budgets).slice(0, 1) },
    several: { budgetResponse: Object.values(budgets) },
  },
});
