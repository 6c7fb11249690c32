import path from 'node:path';

import { serveStatic } from '@hono/node-server/serve-static';

import type { LoginInfo, NewPreference, Preference } from '../../src/api/signIn';

import type { Area } from '../area';
import { currencyOf } from '../model/format';

// What the app asks about itself and its user: login info, preferences, versions.

/** The newest version that the app's stores hold, and whether older ones must be replaced. */
const requiredVersion = '2.4.0|true';

const properties: Record<string, string> = {
  'zr.app.version.android': requiredVersion,
  'zr.app.version.ios': requiredVersion,
  'zr.android.app.url': 'https://example.com/brevana/android',
  'zr.ios.app.url': 'https://example.com/brevana/ios',
};

export const settings: Area = (app) => {
  let lastPreference = 100;

  app.get('/common/v1/api/zrLoginInfo', (c) => {
    const { user, unit = user.units[0]! } = c.var.asker;
    const named = user.units.find(({ id }) => String(id) === c.req.query('unitId'));
    const { enterprise } = named ?? unit;
    return c.json<LoginInfo>({
      username: user.username,
      fullName: user.fullName,
      logoUrl: enterprise.logo && `${new URL(c.req.url).origin}/logos/${enterprise.logo}/`,
      zrApplicationTheme: enterprise.theme,
      enterpriseCode: enterprise.code,
      enterpriseOrganizationId: enterprise.id,
      localizationKey: user.language,
      languageCode: user.language,
      storefrontCode: enterprise.storefront,
      currencySymbol: '$',
      currencyFormat: { currency: currencyOf(user) },
      organizationRuleset: {
        useInventoryFiscalPeriod: enterprise.hasFiscalPeriods,
        enableEmailVerification: true,
      },
      hideEachOnMasterInventory: enterprise.hidesEaches,
      takeCatchWeightInventoryByWeight: enterprise.countsByWeight,
      showContactInfoVerificationPopUp: user.reviewsContact,
      unitId: user.units.length === 1 ? user.units[0]!.id : 0,
    });
  });

  app.get('/common/v1/api/application-property/getByName', (c) =>
    c.json({ value: properties[c.req.query('propertyName') ?? ''] ?? null }),
  );

  app.post('/common/v1/api/loginTracking', (c) => c.json({}));

  app.get('/user/v1/api/zrUserPreferences/all', (c) => c.json<Preference[]>(c.var.asker.user.preferences));

  app.post('/user/v1/api/zrUserPreferences', async (c) => {
    const { user } = c.var.asker;
    const preference = await c.req.json<NewPreference>();
    const others = user.preferences.filter(({ prefName }) => prefName !== preference.prefName);
    user.preferences = [...others, { ...preference, id: ++lastPreference }];
    return c.json<Preference[]>(user.preferences);
  });

  // The app deletes 0 when it knows of no preference.
  app.delete('/user/v1/api/zrUserPreferences/:id', (c) => {
    const { user } = c.var.asker;
    user.preferences = user.preferences.filter(({ id }) => String(id) !== c.req.param('id'));
    return c.json({});
  });

  app.get('/:folder{logos|pictures}/*', serveStatic({ root: path.join(__dirname, '..') }));
};
