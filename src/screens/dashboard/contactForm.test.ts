/*
 * Checks two rules of the contact form: which characters survive typing, and which country and
 * state are sent. The second test passes a record through `entriesOf` and `detailsOf`, as the form
 * does.
 */
import type { ContactDetails, Region } from '#/api/contactDetails';

import { detailsOf, dropRefused, entriesOf } from './contactForm';

/**
 * Can be shared by the cases despite its g flag, as `replace` starts from the beginning each time.
 */
const digits = /\D/g;

// In the pasted case "K1A" and " 0B1" match the old text, so only "5z" is filtered and "5"
// remains. In the replaced case nothing matches, so the space goes too.
test.each([
  { name: 'letters are refused', before: '04', after: '04x', kept: '04' },
  { name: 'what was loaded stays', before: 'K1A 0B1', after: 'K1A 0B12', kept: 'K1A 0B12' },
  { name: 'pasted in the middle', before: 'K1A 0B1', after: 'K1A5z 0B1', kept: 'K1A5 0B1' },
  { name: 'deleted', before: 'K1A 0B1', after: 'K1 0B1', kept: 'K1 0B1' },
  { name: 'replaced', before: 'K1A 0B1', after: '4 5', kept: '45' },
])('typing into the postal code: $name', ({ before, after, kept }) => {
  expect(dropRefused(before, after, digits)).toBe(kept);
});

const countries: Region[] = [
  { regionId: 1, regionName: 'United States', states: [{ regionId: 11, regionName: 'Maine' }] },
  { regionId: 2, regionName: 'Canada' },
];
/**
 * The state's id is a string here but a number in `countries`: a matched region sends 11, an
 * untouched record '11'.
 */
const loaded: ContactDetails = {
  firstName: 'Reza',
  email: 'reza@example.com',
  addressInfo: {
    addressId: 5,
    unitAddressLine3: 'Dock 4',
    unitStateProvinceRegionId: '11',
    unitCountryRegionId: 1,
  },
};

test.each([
  { name: 'as it was', regions: countries, country: 1, state: 11 },
  {
    name: 'another country has no state yet',
    regions: countries,
    chosen: countries[1],
    country: 2,
    state: null,
  },
  { name: 'without a list both stay', regions: [], country: 1, state: '11' },
])('country and state that are sent: $name', ({ regions, chosen, country, state }) => {
  // Choosing a country clears the state, just as the form's picker does.
  const entries = { ...entriesOf(loaded, regions), ...(chosen && { country: chosen, state: null }) };
  expect(detailsOf(entries, loaded, 7, regions.length > 0)).toEqual({
    unitId: 7,
    firstName: 'Reza',
    lastName: '',
    email: 'reza@example.com',
    phone: '',
    addressInfo: {
      addressId: 5,
      unitAddressLine1: '',
      unitAddressLine2: '',
      unitAddressLine3: 'Dock 4',
      unitAddressCity: '',
      unitStateProvinceRegionId: state,
      unitCountryRegionId: country,
      unitPostalCode: '',
    },
  });
});
