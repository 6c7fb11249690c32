import { NavigationRouteContext } from '@react-navigation/native';

import type { StoreBudgetWorkflow } from '#/api/accounts';
import { BudgetHeader } from '#/components/frames/BudgetStatus';

import { budgets } from '../headerSamples';
import { Page, State } from '../show';

const screenOf = (...budgetResponse: StoreBudgetWorkflow[]): State =>
  function Screen() {
    return (
      <NavigationRouteContext value={{ key: 'budgets', name: 'BudgetHeader', params: { budgetResponse } }}>
        <BudgetHeader />
      </NavigationRouteContext>
    );
  };

const each = Object.entries(budgets).map(([words, budget]) => [words, screenOf(budget)] as const);

export default {
  states: { ...Object.fromEntries(each), several: screenOf(...Object.values(budgets)) },
  height: 420,
} satisfies Page;
