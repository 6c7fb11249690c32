/*
 * Describes the calls that read and change these details; endpoint turns each description into a
 * function that sends it with the access token. The reads name the shape of reply they expect, a
 * record or a list, while the writes use the bare put and name none.
 */
import { endpoint, get, Id, put } from './endpoint';

// The user's contact details and the unit's address.

export const fetchContactInfo = endpoint((unitId: Id) =>
  get.record<ContactDetails>('USER_CONTACT_DETAILS', { unitId }),
);
export const updateContactInfo = endpoint((unitId: Id, body: ContactDetails) =>
  put('USER_CONTACT_DETAILS', { query: { unitId }, body }),
);
export const fetchRegions = endpoint((unitId: Id) => get.list<Region>('GET_REGIONS', { unitId }));
/**
 * Sends no body; the unit goes in the query alone.
 */
export const resetUserInfoApi = endpoint((unitId: Id) => put('RESET_USER_INFO', { query: { unitId } }));

export type ContactDetails = {
  unitId?: Id;
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
  isUserEmailVerified?: boolean;
  addressInfo?: UnitAddress;
};

type UnitAddress = {
  addressId?: Id | null;
  unitAddressLine1?: string;
  unitAddressLine2?: string;
  unitAddressLine3?: string;
  unitAddressCity?: string;
  /**
   * A field left undefined is dropped from the JSON that is sent, while a null goes out as null.
   */
  unitStateProvinceRegionId?: Id | null;
  unitCountryRegionId?: Id | null;
  unitPostalCode?: string;
};

/** A country, or one of its states. */
export type Region = {
  regionId: Id;
  regionName: string | null;
  regionCode?: string | null;
  states?: Region[] | null;
};
