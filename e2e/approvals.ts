import { App, expect, Form, loader } from './app';
import { search } from './orders';

// What the journeys through the approvals have in common.

export const pendingLists = '**/orderWorkflow/workflows';
export const notes = '**/itemNote?*';
export const decisions = /\/(deny|defer|approve)OrderWorkflow/;

/** The card of the order with this workflow. */
export const card = (app: App, workflow: string) =>
  app.page.getByRole('button', { name: new RegExp(`^${workflow}, `) });

export async function openApprovals(app: App, form: Form, username = 'manager'): Promise<void> {
  await app.signIn(username, form);
  await app.open(`Order Approvals, ${username === 'depot' ? 200 : 12}`);
  await expect(card(app, 'APPROVE').first()).toBeVisible();
}

export async function openPending(app: App, workflow: string): Promise<void> {
  await search(app, workflow);
  await card(app, workflow).click();
  await expect(app.control('APPROVE')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
}

const actions = {
  note: ['Add Item Notes', 'Add Item Notes'],
  remove: ['Remove Item', 'Remove'],
  replace: ['Replace Item', 'Replace'],
  switchBack: ['Switch to Original Item', 'Cancel Replacement'],
} as const;

/** From a line's menu on phones, by its link on tablets. */
export async function onLine(app: App, form: Form, product: string, action: keyof typeof actions) {
  const [option, link] = actions[action];
  await app.press(`${product}, ${form === 'tablet' ? link : 'More'}`);
  if (form !== 'tablet') await app.press(option);
}

/** The requests to such an address from now on, each as the last word of its path and its body. */
export function record(app: App, address: RegExp) {
  const sent: { call: string | undefined; body: unknown }[] = [];
  app.page.on('request', (request) => {
    const { pathname } = new URL(request.url());
    if (address.test(pathname)) sent.push({ call: pathname.split('/').at(-1), body: request.postDataJSON() });
  });
  return sent;
}
