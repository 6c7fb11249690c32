import { decimalSeparator } from '#/foundation/device';
import { currencyFormat } from '#/session/prices';

/** A comma is the decimal point of a typed amount where the device's keyboard has one, or the shown prices do. */
export const amountSeparator = () => (currencyFormat(0).includes(',') ? ',' : decimalSeparator);
