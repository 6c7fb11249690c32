/*
 * Makes the creators for receipts, from their list and its filter to starting, filling, reviewing
 * and closing one. A request creator returns a function that, once dispatched, calls the service
 * and reports progress, then success or error, under its stem. The stems must match those of the
 * receiving records, since a reducer finds the record by the action type alone.
 */
import * as api from '#/api';
import type { Id } from '#/api/endpoint';

import { receiptFilter } from './receiving';
import { requestAction } from './slice';

/**
 * The progress type of this stem is irregular, GET_RECEIVING_DATA_IN_PROGRESS; `requestTypes`
 * knows it, so the plain stem is passed.
 */
export const fetchReceivingData = requestAction('GET_RECEIVING_DATA', api.getReceivingData);
export const fetchReceiptOrderFilters = requestAction('GET_RECEIPT_FILTERS', api.getReceiptOrderFilters);
export const { expandFilterCatagory, selectFilter, clearFilters, showMoreOrLess } = receiptFilter.actions;

export const startCreatingReceipt = requestAction('START_RECEIPT', api.startReceipt);
export const duplicateReceipt = requestAction('CHECK_DUPLICATE_RECEIPT', api.checkDuplicateReceipt);
export const makeReceiptWithoutPo = requestAction('CREATE_RECEIPT_WITHOUT_PO', api.createReceiptWithoutPo);
export const deleteReceipt = requestAction('RECEIPT_DELETE', api.receiptDelete);

export const fetchReceiptHeader = requestAction('GET_RECEIPT_HEADER', api.getReceiptHeader);
/**
 * A call without a receipt id asks for receipt 0.
 */
export const fetchReceiptSummary = requestAction('GET_RECEIPT_SUMMARY', (unitId: Id, receiptId: Id = 0) =>
  api.getReceiptSummary(unitId, receiptId),
);
export const editAdditionalCharge = requestAction('ADDITIONAL_CHARGE_EDIT', api.additionalCharge);

export const fetchReceiptProducts = requestAction('GET_RECEIPT_PRODUCTS', api.getReceiptProducts);
export const partialReceiptSave = requestAction('SAVE_PARTIAL_RECEIPT', api.savePartialReceipt);
export const addProducts = requestAction('ADD_PRODUCTS_TO_RECEIPT', api.addProductsToReceipt);
export const checkOffCatalogItem = requestAction('CHECK_OFF_CATALOG_ITEM', api.checkOffCatalogItems);
/**
 * `shoppingListActions` exports a `deleteItem` too, which takes an item out of the cart.
 */
export const deleteItem = requestAction('RECEIPT_ITEM_DELETE', api.receiptItemDelete);

export const fetchRejectReasons = requestAction('GET_RECEIPT_REJECT_REASONS', api.getRejectReasons);
export const itemReject = requestAction('REJECT_ITEM', api.rejectItem);
export const reviewReceiptProducts = requestAction('RECEIPT_PRODUCTS_REVIEW', api.receiptProductsReview);
export const closeReceipt = requestAction('RECEIPT_CLOSE', api.receiptClose);
