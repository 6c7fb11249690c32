import { BrowserContext, test as base, expect, Locator, Page, Request, Route } from '@playwright/test';

import { demoPassword } from '../service/demo';
import { createService, listen } from '../service/service';

export { expect };

const windows = {
  phone: { width: 390, height: 844 },
  'small phone': { width: 320, height: 568 },
  tablet: { width: 1180, height: 820 },
};
export type Form = keyof typeof windows;

/** Every test has the app in a browser of its own, and a fresh service behind it. */
export const test = base.extend<{ app: App; language: string | undefined }>({
  language: [undefined, { option: true }],
  app: async ({ page, language }, ready) => {
    const service = await listen(createService({ build: process.env.BUILD, language }));
    const app = new App(page, `http://localhost:${service.port}`);
    await ready(app);
    await app.page.close();
    await service.close();
  },
});

/** The app as a person uses it: by what stands on its controls. */
export class App {
  private form: Form = 'phone';

  constructor(
    public page: Page,
    readonly address: string,
  ) {}

  /** Fails, delays and cuts requests: `route`, `setOffline`. Lasts over a restart of the app. */
  get network(): BrowserContext {
    return this.page.context();
  }

  /** Opens the app, or a page of its own such as "/gallery/Counter". */
  async start(form: Form, path = ''): Promise<void> {
    this.form = form;
    await this.page.setViewportSize(windows[form]);
    await this.page.goto(this.address + path);
  }

  /** Starts the app and signs a demo user in (service/demo.ts). */
  async signIn(username: string, form: Form): Promise<void> {
    await this.start(form);
    await this.press('Login With Username');
    await this.logIn(username);
    await expect(this.greeting('.+')).toBeVisible();
  }

  /** What the dashboard says to the user who is signed in. */
  greeting(fullName: string): Locator {
    return this.text(new RegExp(`^(Hello|Bonjour),? ${fullName}!$`));
  }

  /** Fills the sign-in form and sends it. */
  async logIn(username: string, password = demoPassword): Promise<void> {
    await enter(this.page.getByLabel('Username', { exact: true }), username);
    await enter(this.page.getByLabel('Password', { exact: true }), password);
    await this.press('LOGIN');
  }

  /** Goes to a home by its name in the phone's menu, or on the tablet's rail. */
  async open(home: string | RegExp): Promise<void> {
    if (this.form !== 'tablet') await this.press('Menu');
    await this.press(home);
  }

  /** A button, tab, link or the like that can be pressed now. */
  control(name: string | RegExp): Locator {
    const roles = ['button', 'tab', 'link', 'checkbox', 'radio', 'menuitem'] as const;
    const [first, ...others] = roles.map((role) => this.page.getByRole(role, { name, exact: true }));
    return others.reduce((all, one) => all.or(one), first!);
  }

  /**
   * As long as a person's where a field has the focus: the press takes it away, and what then moves must not lose it.
   * Everywhere it would make the whole run an eighth longer.
   */
  async press(name: string | RegExp): Promise<void> {
    const isTyping = (await this.page.locator('input:focus, textarea:focus').count()) > 0;
    await this.control(name).click({ delay: isTyping ? 120 : 0 });
  }

  /** The second press comes before the first one has changed the screen. */
  pressTwice(name: string): Promise<unknown> {
    return this.control(name).evaluate((button: HTMLElement) => [button.click(), button.click()]);
  }

  /**
   * A double tap: the second tap hits whatever stands there so many milliseconds after the first. The page itself times
   * it, as a busy machine would send it too late; and it taps within a frame, as between two of them a busy machine can
   * leave the app no time to look.
   */
  async doubleTap(control: Locator, gap: number, position?: { x: number; y: number }): Promise<void> {
    const secondTap = this.page.evaluate(
      (wait) =>
        new Promise<void>((done) => {
          const tapAgain = ({ clientX, clientY }: MouseEvent) => {
            const hit = document.elementFromPoint(clientX, clientY);
            const init = { clientX, clientY, detail: 2, view: window, bubbles: true, cancelable: true };
            for (const type of ['pointerdown', 'mousedown'])
              hit?.dispatchEvent(new MouseEvent(type, { ...init, buttons: 1 }));
            for (const type of ['pointerup', 'mouseup', 'click'])
              hit?.dispatchEvent(new MouseEvent(type, init));
            done();
          };
          const onTap = async (event: MouseEvent) => {
            const end = performance.now() + wait;
            while (performance.now() < end) await new Promise(requestAnimationFrame);
            tapAgain(event);
          };
          document.addEventListener('click', onTap, { capture: true, once: true });
        }),
      gap,
    );
    await control.click({ position });
    await secondTap;
  }

  /** What is to be read on the screen in front. */
  text(text: string | RegExp): Locator {
    return this.page.getByText(text, { exact: true }).filter({ visible: true });
  }

  /** Lets timers that the app has set run out at once, in place of waiting for them. Needs `controlClock` before the start. */
  skip(milliseconds: number): Promise<void> {
    return this.page.clock.fastForward(milliseconds);
  }

  /** The clock goes on as ever, and can be moved ahead. */
  controlClock(): Promise<void> {
    return this.network.clock.install();
  }

  /** Closes the app and opens it again; what it has stored stays. */
  async restart(): Promise<void> {
    const browser = this.network;
    await this.page.close();
    this.page = await browser.newPage();
    await this.start(this.form);
  }
}

// What many journeys do to the service's calls, and look for on the screen.

export const everyCall = /\/api\//;

export const fail = (route: Route) => route.fulfill({ status: 500, json: {} });

/** The service does what it is asked, and the app never hears of it. */
export const loseAnswer = (route: Route) => route.fetch().then(() => route.abort());

/** Changes the service's replies on their way. */
export const rewrite = <Reply>(app: App, address: string | RegExp, change: (reply: Reply) => unknown) =>
  app.network.route(address, async (route) =>
    route.fulfill({ json: change((await (await route.fetch()).json()) as Reply) }),
  );

/**
 * Keeps the service's answers from the app, and can change them. `asked` is the first request; `letGo` ends it for all.
 */
export async function holdBack<Reply>(
  app: App,
  address: string | RegExp,
  change?: (reply: Reply) => unknown,
) {
  let letGo = () => {};
  const free = new Promise<void>((resolve) => (letGo = resolve));
  let tell = (_request: Request) => {};
  const asked = new Promise<Request>((resolve) => (tell = resolve));
  await app.network.route(address, async (route) => {
    const response = await route.fetch();
    const answer = change ? { json: change((await response.json()) as Reply) } : { response };
    tell(route.request());
    await free;
    await route.fulfill(answer);
  });
  return { asked, letGo };
}

/** The bodies of the requests to an address, as they go out from now on. */
export function bodiesOf<Body = Record<string, unknown>>(app: App, address: RegExp): Body[] {
  const bodies: Body[] = [];
  app.network.on('request', (request) => address.test(request.url()) && bodies.push(request.postDataJSON()));
  return bodies;
}

export const wentWrong = 'Something went wrong. Please try again.';

/**
 * As a person does it: by a press at the field, and by keys that replace what it holds. `fill` is left for what nobody
 * can type: a number that is refused as a whole, or a date as the browser keeps it.
 */
export async function enter(box: Locator, text: string): Promise<void> {
  const { keyboard } = box.page();
  await box.click();
  await keyboard.press('ControlOrMeta+a');
  await (text ? keyboard.type(text) : keyboard.press('Delete'));
}

export const field = (app: App, name: string) => app.page.getByRole('textbox', { name, exact: true });
export const tabs = (app: App) => app.page.getByRole('tab');
export const loader = (app: App) => app.page.getByRole('progressbar', { name: 'Loading' });

/** As if the user went to another app, or came back from it. */
export const goTo = (app: App, where: 'another app' | 'the app') =>
  app.page.evaluate(
    (state) => {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    },
    where === 'the app' ? 'visible' : 'hidden',
  );

/** Opens the menu of a card or a product, and takes an entry. */
export async function choose(app: App, name: string, entry: string): Promise<void> {
  await app.press(`${name}, More`);
  await app.press(entry);
}

/** The products at the top of the list. */
export async function expectFirst(app: App, names: string[]): Promise<void> {
  const fields = app.page.getByRole('textbox', { name: /, CS$/ });
  for (const [index, name] of names.entries())
    await expect(fields.nth(index)).toHaveAccessibleName(`${name}, CS`);
}
