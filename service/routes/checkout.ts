/*
 * Takes a cart through checkout, one card for each account that has lines in it. Opening the
 * checkout makes the cards, validation stores on a card which checks the user wants, and
 * submitting applies those same checks before the lines become an order. In between, a card is
 * found by its session id and, for most units, only while the cart still matches what the card has
 * on record. Replies about an unknown card carry a flag, except on submitting, which fails with a
 * 400.
 */
import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';

import type {
  CheckoutCard,
  CheckoutItemUpdateRequest,
  CheckoutItemUpdateResult,
  CheckoutValidation,
  SubmitOrderRequest,
  ValidateCheckoutRequest,
} from '#/api/checkout';
import type { Id } from '#/api/endpoint';

import { Area, visitOf } from '../area';
import type { Account } from '../demo';
import { cartLines, quantitiesOf, setInCart, totalOf } from '../model/cart';
import {
  approvalReasons,
  Checks,
  dateIn,
  findingsOf,
  hasBareForm,
  isError,
  leadDays,
  methodsOf,
  needsApproval,
  offeredDates,
} from '../model/checkout';
import { accountsNamed, offerOf } from '../model/offers';
import { addOrder } from '../model/orders';
import { rowOf } from '../model/rows';
import type { Site, Visit } from '../model/site';

/** One account's part of the cart. Most units know it only while its quantities are those that the checkout has seen. */
type Card = {
  sessionId: string;
  account: Account;
  /**
   * The products at the time the card was made. It is not updated, so validation can tell which
   * have left the cart since.
   */
  productIds: readonly number[];
  /**
   * The text from contentOf, taken when the card is made and again after each change through the
   * checkout.
   */
  seen: string;
  /**
   * What the last validation asked for. A card that was never validated is submitted with budgets
   * checked and stock not.
   */
  checks: Checks;
};

export const checkout: Area = (app) => {
  // Held in memory per site. Opening the checkout replaces the whole list of a site.
  const cards = new Map<Site, Card[]>();

  // Gives undefined for a site without cards, for an unknown session id, and for a card whose cart
  // was changed elsewhere. Units with keepsCheckout skip that last comparison and keep their cards
  // through such changes.
  const cardOf = (site: Site, sessionId: Id | undefined) =>
    cards
      .get(site)
      ?.find(
        (card) =>
          card.sessionId === sessionId &&
          (site.unit.keepsCheckout || card.seen === contentOf(site, card.account)),
      );

  app.get('/order/v1/api/checkout/checkoutPageInfo', (c) => {
    const visit = visitOf(c);
    const { site } = visit;
    const made = accountsNamed(site, c.req.query('selectedAccountIds'))
      .filter((account) => linesOf(site, account).length > 0)
      .map((account) => ({
        sessionId: randomUUID(),
        account,
        productIds: linesOf(site, account).map(({ product }) => product.id),
        seen: contentOf(site, account),
        checks: { stock: false, budgets: true },
      }));
    // Every opening makes new session ids, so cards from an earlier opening of the same site are
    // unknown from here on.
    cards.set(site, made);
    return c.json(made.map((card) => checkoutCardOf(visit, card)));
  });

  app.post('/order/v1/api/checkout/updateCheckoutItem', async (c) => {
    const { site } = visitOf(c);
    const { productId, caseQuantity, eachQuantity } = await c.req.json<CheckoutItemUpdateRequest>();
    // Looked up before the cart changes: the new quantity would make the card differ from its
    // record, and it would not be found.
    const card = cardOf(site, c.req.query('sessionId'));
    if (!card) return c.json<CheckoutItemUpdateResult>({ sessionIdNotFound: true });
    const offer = offerOf(site, { accountId: card.account.id, productId });
    setInCart(site, offer, quantitiesOf(caseQuantity, eachQuantity));
    // Takes the new content on record. Without this the next request for the card would answer
    // that its session is not found.
    card.seen = contentOf(site, card.account);
    const lines = linesOf(site, card.account);
    return c.json<CheckoutItemUpdateResult>({
      sessionIdNotFound: false,
      checkoutCardInfo: { totalPrice: totalOf(lines), totalLineItems: lines.length },
    });
  });

  app.post('/order/v1/api/checkout/validateCheckoutCard', async (c) => {
    const visit = visitOf(c);
    const request = await c.req.json<ValidateCheckoutRequest>();
    const card = cardOf(visit.site, request.sessionId);
    if (!card) return c.json({ sessionIdNotFound: true });
    // Returns before the checks are stored, so a failed stock check leaves those of the previous
    // validation in force.
    if (request.realTimeInventory && hasBareForm(card.account))
      return c.json({ distributorStockCheckFailed: true, errorCount: 0, warningCount: 0 });

    // Kept for submitting, which repeats the findings with the same choices.
    card.checks = { stock: request.realTimeInventory, budgets: !request.bypassBudgetsForOrder };
    const lines = linesOf(visit.site, card.account);
    const findings = findingsOf(visit, lines, card.checks);
    const errorCount = findings.filter(isError).length;
    // Products that the card began with but the cart no longer has. They are reported with zero
    // quantities: if a card began with products 11 and 12 and only 11 is left, the reply lists 11
    // with its quantities and 12 with 0 and 0.
    const gone = card.productIds.filter((id) => !lines.some(({ product }) => product.id === id));
    return c.json<CheckoutValidation>({
      sessionIdNotFound: false,
      distributorStockCheckFailed: false,
      needsManagerApproval: needsApproval(lines),
      canSubmitOrder: errorCount === 0,
      errorCount,
      warningCount: findings.length - errorCount,
      orderValidationResults: findings.map((finding) => ({ ...finding, sessionId: card.sessionId })),
      checkoutValidationItems: [
        ...lines.map(({ product, cases, eaches }) => ({
          productId: product.id,
          cartCaseQuantity: cases,
          cartEachQuantity: eaches,
        })),
        ...gone.map((productId) => ({ productId, cartCaseQuantity: 0, cartEachQuantity: 0 })),
      ],
      workflowApprovalReasons: needsApproval(lines) ? approvalReasons : [],
    });
  });

  app.post('/order/v1/api/checkout/submitOrder', async (c) => {
    const visit = visitOf(c);
    const { site, user } = visit;
    const request = await c.req.json<SubmitOrderRequest>();
    const card = cardOf(site, request.sessionId);
    // A missing card and a refused order end in the same 400; only the message differs.
    const refusal = card ? refusalOf(visit, card, request) : 'This checkout is no longer known';
    if (!card || refusal) throw new HTTPException(400, { message: refusal });

    // Read before the cart is emptied below, because the order is made from these lines.
    const lines = linesOf(site, card.account);
    addOrder(site, {
      account: card.account,
      orderedBy: user,
      lines,
      ...(request.purchaseOrderNumber && { poNumber: request.purchaseOrderNumber }),
      // At noon, so that it stays this day in the time zones in which it is read.
      deliveryDate: new Date(`${request.deliveryDate.slice(0, 10)}T12:00:00Z`),
      deliveryMethod: request.deliveryMethodName,
      notes: request.specialInstructions || null,
      separateInvoices: request.separateInvoices,
      drawsOnBudget: true,
      approval: needsApproval(lines)
        ? { workflowName: 'Large order', reason: request.approvalReason }
        : undefined,
    });
    // Only after the order exists, so that a failure in making it leaves the cart as it was.
    for (const line of lines) setInCart(site, line, { cases: 0, eaches: 0 });
    // Drops just this card, so its session id cannot be submitted a second time. The cards of
    // other accounts stay open.
    cards.set(site, cards.get(site)?.filter((other) => other !== card) ?? []);
    return c.json({});
  });
};

const linesOf = (site: Site, account: Account) => cartLines(site, [account.id]);

/**
 * The cart of one account as text, for example "11 2 0,12 1 6" for two cases of product 11, and
 * one case and six eaches of product 12. Equal texts mean an unchanged cart. Notes and prices are
 * not part of it, so changing them does not make a card unknown.
 */
const contentOf = (site: Site, account: Account) =>
  linesOf(site, account)
    .map(({ product, cases, eaches }) => `${product.id} ${cases} ${eaches}`)
    .join();

/**
 * Describes a card from the cart as it is now, not from what the card has on record. Accounts with
 * a bare form hide the order number, separate invoices, budget bypass and instructions, and start
 * with the real-time stock check turned on.
 */
function checkoutCardOf(visit: Visit, { sessionId, account }: Card): CheckoutCard {
  const lines = linesOf(visit.site, account);
  const isFull = !hasBareForm(account);
  return {
    sessionId,
    accountId: account.id,
    accountName: account.name,
    accountCode: account.code,
    distributorName: account.name,
    products: lines.map((line) => rowOf(visit, line)),
    totalPrice: totalOf(lines),
    totalLineItems: lines.length,
    leadDays,
    deliveryMethods: methodsOf(account),
    deliveryDates: offeredDates(),
    orderHasSOOItem: lines.some(({ product }) => product.specialOrder),
    showPurchaseOrderNumber: isFull,
    maximumPurchaseOrderNumberLength: 12,
    showSeparateInvoices: isFull,
    showBypassBudgetsForOrder: isFull,
    showSpecialInstructions: isFull,
    showRealTimeInventory: true,
    defaultRealTimeInventoryOn: !isFull,
    realTimeInventoryWebService: true,
    realTimeInventoryFileFeed: false,
  };
}

/**
 * Gives the first reason against an order, or undefined if it may go through. The order of the
 * checks decides which message a user sees when several apply. Lines and findings are worked out
 * anew, so a passed validation is no promise that the order is accepted.
 */
function refusalOf(visit: Visit, card: Card, request: SubmitOrderRequest): string | undefined {
  const lines = linesOf(visit.site, card.account);
  const method = methodsOf(card.account).find(
    (one) => one.organizationDeliveryMethodId === request.organizationDeliveryMethodId,
  );
  if (lines.length === 0) return 'The order has no lines';
  if (findingsOf(visit, lines, card.checks).some(isError)) return 'The order has errors';
  if (needsApproval(lines) && !request.approvalReason) return 'The order needs a reason for its approval';
  if (!method) return 'This delivery method is not offered';
  // West of Greenwich, today is up to twelve hours behind.
  const isOffered = method.allowDateSelectionFlag
    ? request.deliveryDate >= dateIn(-0.5)
    : offeredDates().includes(request.deliveryDate);
  // Dates are compared as ISO text, which sorts in the order of time. A method with a free choice
  // of date only rules out the past; for the others the text must equal an offered date exactly.
  return isOffered ? undefined : 'This delivery date is not offered';
}
