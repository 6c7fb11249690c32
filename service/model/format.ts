import { currencyText, roundTo } from '#/foundation/money';

import type { User } from '../demo';
import type { Visit } from './site';

// Amounts, dates and addresses as the service writes them. All its times are UTC.

export const currencyOf = ({ language }: User) => (language === 'fr-CA' ? 'CAD' : 'USD');

/** "$12.50", or "12,50 $" for a user who reads French. */
export const money = ({ user }: Pick<Visit, 'user'>, amount: number) =>
  currencyText(amount, user.language, currencyOf(user), true);

const french: Record<string, string> = {
  Sent: 'Envoyée',
  Confirmed: 'Confirmée',
  'Partly confirmed, rest cancelled': 'Partiellement confirmée, reste annulé',
  'Confirmed with changes': 'Confirmée avec changements',
  Cancelled: 'Annulée',
  Invoiced: 'Facturée',
  'Invoice only': 'Facture seule',
  Denied: 'Refusée',
  'Pending approval': 'En attente d’approbation',
  'Receipt in progress': 'Reçu en cours',
  'Delivery rejected': 'Livraison rejetée',
  Received: 'Reçue',
  'Partly received': 'Partiellement reçue',
  Error: 'Erreur',
  'Not started': 'Non commencé',
  'In progress': 'En cours',
  'Under way': 'En route',
  Completed: 'Terminé',
};

/** The name of an order's or a receipt's state, in French for a user who reads it. */
export const stateName = ({ user }: Pick<Visit, 'user'>, name: string) =>
  (user.language === 'fr-CA' && french[name]) || name;

export const sum = (values: readonly number[]) =>
  roundTo(
    values.reduce((total, value) => total + value, 0),
    6,
  );

export const daysFromNow = (days: number) => new Date(Date.now() + days * 86_400_000);

/** "2026-02-11T09:30:00" */
export const isoText = (date: Date) => date.toISOString().slice(0, 19);

/** "02/11/2026 09:30 AM" */
export function formattedDate(date: Date): string {
  const [year, month, day, , minutes] = isoText(date).split(/\D/);
  const hours = date.getUTCHours();
  return `${month}/${day}/${year} ${String(hours % 12 || 12).padStart(2, '0')}:${minutes} ${hours < 12 ? 'AM' : 'PM'}`;
}

export const pictureUrl = ({ origin }: Pick<Visit, 'origin'>, name: string) =>
  `${origin}/pictures/${name}.png`;
