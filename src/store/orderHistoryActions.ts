/*
 * Makes the creators for earlier orders: the request creators call the service and report its
 * progress and outcome under a stem, which must match that of a reducer's record, and the filter
 * creators come from the panel.
 */
import * as api from '#/api';
import type { Id } from '#/api/endpoint';
import { getRejectionImagesApi, RejectionImageKind } from '#/api/orders';
import dispatchResponseToReducers from '#/api/pipeline';
import type { RejectionImage } from '#/api/receipts';

import { orderFilter } from './orderHistory';
import { requestAction, requestTypes } from './slice';

export const fetchOrderHistory = requestAction('GET_ORDER_HISTORY', api.getOrderHistory);
export const fetchOrderInvoice = requestAction('GET_ORDER_INVOICE', api.getOrderInvoice);
export const fetchOrderFilters = requestAction('GET_ORDER_FILTERS', api.getOrderFilters);
export const fetchOrderProducts = requestAction('GET_ORDER_PRODUCTS', api.getOrderProducts);
export const fetchOrderSummary = requestAction('ORDER_DETAIL_SUMMARY', api.orderDetailSummary);
export const addPreviousOrderToCart = requestAction('ADD_FROM_ORDER_TO_CART', api.addPreviousOrder);
export const addPreviousOrderItemsToCart = requestAction(
  'ADD_PRODUCT_FROM_ORDER_TO_CART',
  api.addPreviousOrderItems,
);

/** Several photographs are requested at once: each answer brings back the record of its own. */
export const fetchRejectedImages = (
  unitId: Id,
  image: RejectionImage,
  receiptId: Id | null | undefined,
  kind: RejectionImageKind,
) => {
  // `requestAction` has no place for extra data, so the pipeline is called directly, with the same
  // three types and the image as `data`.
  const { success, error, progress } = requestTypes('GET_RECEIPT_IMAGE');
  const call = () => getRejectionImagesApi(unitId, image.imageId, receiptId, kind);
  return dispatchResponseToReducers(call, success, error, progress, null, { data: image });
};

/**
 * `receivingActions` exports the same four names for its own panel, so an import must make clear
 * which module it means.
 */
export const { expandFilterCatagory, selectFilter, clearFilters, showMoreOrLess } = orderFilter.actions;
