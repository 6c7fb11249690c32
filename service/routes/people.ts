import type { ContactDetails, Region } from '../../src/api/contactDetails';
import type { ClosedInventoryReminder } from '../../src/api/inventory';

import { fiscalWeeks } from '../model/fiscalWeeks';
import { Area, unitOf } from '../area';

// Who works at a unit and where it lies, and the weeks whose inventory somebody still has to close.

const day = 86_400_000;

const region = (regionId: number, regionName: string, regionCode: string, states?: Region[]): Region => ({
  regionId,
  regionName,
  regionCode,
  states,
});
const regions = [
  region(1, 'United States', 'US', [region(11, 'Maine', 'ME'), region(12, 'Vermont', 'VT')]),
  region(2, 'Canada', 'CA', [region(21, 'Ontario', 'ON'), region(22, 'Quebec', 'QC')]),
];

export const people: Area = (app) => {
  const contacts = new Map<number, ContactDetails>();
  const seen = new Set<string>();

  app.get('/user/v1/api/settings/regions', (c) => c.json(regions));

  app.get('/user/v1/api/settings/contact-details', (c) => {
    const unit = unitOf(c);
    const { user } = c.var.asker;
    const [firstName, lastName] = user.fullName.split(' ');
    const details: ContactDetails = contacts.get(user.id) ?? {
      unitId: unit.id,
      firstName,
      lastName,
      email: `${user.username}@example.com`,
      phone: '(207) 555-0143',
      isUserEmailVerified: true,
      addressInfo: {
        addressId: unit.id,
        unitAddressLine1: '12 Quay Street',
        unitAddressLine2: '',
        unitAddressLine3: '',
        unitAddressCity: 'Eastport',
        unitStateProvinceRegionId: 11,
        unitCountryRegionId: 1,
        unitPostalCode: '04631',
      },
    };
    return c.json(details);
  });

  app.put('/user/v1/api/settings/contact-details', async (c) => {
    contacts.set(c.var.asker.user.id, await c.req.json<ContactDetails>());
    c.var.asker.user.reviewsContact = false;
    return c.json({});
  });

  app.put('/user/v1/api/settings/resetForceUserInfoReview', (c) => {
    c.var.asker.user.reviewsContact = false;
    return c.json({});
  });

  app.put('/inventory/v1/api/inventory/closeInvReminderSeen', (c) => {
    seen.add(`${unitOf(c).id} ${c.req.query('fiscalInventoryId')}`);
    return c.json({});
  });

  app.get('/inventory/v1/api/inventory/closedFiscalInventoryReminder', (c) => {
    const unit = unitOf(c);
    if (!unit.hasWeeksToClose) return c.json([]);
    const closing = [fiscalWeeks(Date.now() - 7 * day)[0]!, fiscalWeeks()[0]!];
    return c.json<ClosedInventoryReminder[]>(
      closing
        .filter(({ fiscalInventoryId }) => !seen.has(`${unit.id} ${fiscalInventoryId}`))
        .map(({ fiscalInventoryId, weekStartDate, weekEndDate, periodNumber, periodWeekNumber }, index) => ({
          fiscalInventoryId,
          weekStartDate,
          weekEndDate,
          periodNumber,
          periodWeekNumber,
          forcePeriodCloseDateTimeUTC: new Date(Date.now() + (2 + index) * day).toISOString().slice(0, 19),
        })),
    );
  });
};
