import type { ContactDetails, Region } from '#/api/contactDetails';
import type { Id } from '#/api/endpoint';
import { sameId } from '#/foundation/sameId';
import { EMAIL_REGEX } from '#/foundation/settings';

// The rules of the form in which contact details are reviewed.

export type TextFieldName = 'email' | 'phone' | 'line1' | 'line2' | 'city' | 'postalCode';
type Entries = Record<TextFieldName, string> & { country: Region | null; state: Region | null };

/** What the form begins with; whatever the record lacks is empty. */
export function entriesOf(
  { email, phone, addressInfo }: ContactDetails,
  countries: readonly Region[],
): Entries {
  const country = findRegion(countries, addressInfo?.unitCountryRegionId);
  return {
    email: email ?? '',
    phone: phone ?? '',
    line1: addressInfo?.unitAddressLine1 ?? '',
    line2: addressInfo?.unitAddressLine2 ?? '',
    city: addressInfo?.unitAddressCity ?? '',
    postalCode: addressInfo?.unitPostalCode ?? '',
    country,
    state: findRegion(country?.states, addressInfo?.unitStateProvinceRegionId),
  };
}

export const findRegion = (regions: readonly Region[] | null | undefined, regionId: Id | null | undefined) =>
  regions?.find((region) => sameId(region.regionId, regionId)) ?? null;

export const isEmail = (text: string) => new RegExp(EMAIL_REGEX).test(text);

/** What is sent back. Country and state stay as they were when there was no list to choose them from. */
export function detailsOf(
  entries: Entries,
  data: ContactDetails,
  unitId: Id,
  hadRegions: boolean,
): ContactDetails {
  const address = data.addressInfo;
  const regions = hadRegions
    ? { state: entries.state?.regionId, country: entries.country?.regionId }
    : { state: address?.unitStateProvinceRegionId, country: address?.unitCountryRegionId };
  return {
    unitId,
    firstName: data.firstName ?? '',
    lastName: data.lastName ?? '',
    email: entries.email,
    phone: entries.phone,
    addressInfo: {
      addressId: address?.addressId ?? null,
      unitAddressLine1: entries.line1,
      unitAddressLine2: entries.line2,
      unitAddressLine3: address?.unitAddressLine3 ?? '',
      unitAddressCity: entries.city,
      unitStateProvinceRegionId: regions.state ?? null,
      unitCountryRegionId: regions.country ?? null,
      unitPostalCode: entries.postalCode,
    },
  };
}

/** Drops the characters that may not be typed. What stood there before stays, whatever it holds. */
export function dropRefused(before: string, after: string, refused: RegExp): string {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end++;
  const tail = after.length - end;
  return after.slice(0, start) + after.slice(start, tail).replace(refused, '') + after.slice(tail);
}
