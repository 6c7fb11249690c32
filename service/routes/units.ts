import type { Account, AccountCutOffTime } from '../../src/api/accounts';
import type { Unit as UnitEntry, UnitListPage } from '../../src/api/units';

import { ownAccountOf, Unit } from '../demo';
import { Area, unitOf } from '../area';

// The units of a user, their ordering accounts, and which of these are chosen.

/** Small, whatever size is asked for, so that a few demo units fill several pages. */
const pageSize = 12;

export const units: Area = (app) => {
  /** Account ids by user and unit; until something is chosen, all are. */
  const chosen = new Map<string, readonly number[]>();

  app.get('/company/v1/api/unitList', (c) => {
    const { user } = c.var.asker;
    const { page = '0', searchText = '' } = c.req.query();
    const from = Number(page) * pageSize;
    const found = user.units.filter(({ name, code }) =>
      `${name} ${code}`.toLowerCase().includes(searchText.toLowerCase()),
    );
    const preference = user.preferences.find(({ prefName }) => prefName === 'primaryUnitId');
    const primary = user.units.find(({ id }) => id === Number(preference?.prefValue));
    return c.json<UnitListPage>({
      unitList: {
        content: found.slice(from, from + pageSize).map(entryOf),
        last: from + pageSize >= found.length,
      },
      primaryUnitDetail: primary && entryOf(primary),
      prefrenceDetail: preference && { id: preference.id },
    });
  });

  app.get('/company/v1/api/accounts', (c) => {
    const unit = unitOf(c);
    return c.json(accountsOf(unit, chosen.get(`${c.var.asker.user.id} ${unit.id}`)));
  });

  app.put('/company/v1/api/account-selection', async (c) => {
    chosen.set(`${c.var.asker.user.id} ${unitOf(c).id}`, await c.req.json<number[]>());
    return c.json({});
  });
};

const entryOf = ({ id, name, code, accounts }: Unit): UnitEntry => ({
  unitId: id,
  unitName: name,
  unitCode: code,
  noOfAccounts: accounts.length,
});

/** The unit's accounts, the hidden one for its own articles last. */
function accountsOf(unit: Unit, chosen?: readonly number[]): Account[] {
  return [...unit.accounts, ownAccountOf(unit)].map(({ id, name, code, center, range, hoursToCutOff }) => ({
    accountId: id,
    accountName: name,
    accountCode: code,
    distributionCenterName: center,
    selected: chosen?.includes(id) ?? true,
    ogrestrictedFlag: unit.orderGuidesOnly ?? false,
    displayAccount: range !== 'own',
    accountCutOffTimes: range === 'own' ? [] : [cutOffIn(hoursToCutOff)],
  }));
}

function cutOffIn(hours: number): AccountCutOffTime {
  const after = (more: number) => new Date(Date.now() + (hours + more) * 3_600_000);
  return {
    isCloseToCutoff: hours < 3,
    nextAvailableOrderDate: after(0).toISOString().slice(0, 19),
    cutOffTimeAndZone: `${after(0).getUTCHours()}:00 UTC`,
    nextAvailableDeliveryDate: after(24).toISOString().slice(0, 19),
  };
}
