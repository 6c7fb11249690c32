import type { Person } from '../model/site';

const person = (username: string, fullName: string): Person => ({ username, fullName });

export const mara = person('manager', 'Mara Lindqvist');
export const bea = person('buyer', 'Bea Santos');

/** Those whose names stand on demo orders. Only the first two can sign in. */
export const orderers: readonly Person[] = [
  mara,
  bea,
  person('aweber', 'Anton Weber'),
  person('cnguyen', 'Chi Nguyen'),
  person('dmurphy', 'Declan Murphy'),
  person('eortiz', 'Elena Ortiz'),
  person('fhaddad', 'Farid Haddad'),
  person('gbianchi', 'Giulia Bianchi'),
  person('hsato', 'Hana Sato'),
  person('ipetrov', 'Ivan Petrov'),
  person('jadeyemi', 'Joy Adeyemi'),
  person('knielsen', 'Karin Nielsen'),
];
