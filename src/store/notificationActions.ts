/*
 * Ties the calls for bulletins and order approvals to the types of the notification slice, and
 * stores values that are already known without a request.
 */
import * as api from '#/api';
import type { Bulletin } from '#/api/announcements';

import { plainAction, requestAction } from './slice';

export const fetchBulletins = requestAction('GET_BULLETIN', api.getBulletins);
export const acknowledgeBulletinsAction = requestAction('ACKNOWLEDGE_BULLETIN', api.acknowledgeBulletins);
export const fetchOrderApprovals = requestAction('GET_ORDER_APPROVAL', api.getOrderApprovals);

export const saveRemainderDay = plainAction<number | null>('SAVE_REMAINDER_DAY');
/**
 * Replaces the whole list and lowers both flags.
 */
export const saveBulletins = plainAction<readonly Bulletin[]>('SAVE_BULLETINS');
