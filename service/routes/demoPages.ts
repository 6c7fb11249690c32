/*
 * Serves small HTML pages for a demo sign-on and a privacy policy. Signing on takes three steps:
 * the app asks for the page's address by access code, the page lists the people of that
 * enterprise, and choosing one leads to a last page whose address carries that person's token. The
 * pages share one layout and one response header. Users and tokens come from the service; nothing
 * is stored here.
 */
import { html } from 'hono/html';

import { Area } from '../area';

// Two web pages that the app shows in a frame or a web view: an enterprise's own sign-on page, and the privacy policy.

export const demoPages: Area = (app, { users, tokens }) => {
  /** Who works for the enterprise with this access code. */
  const staffOf = (code: string) =>
    users.filter(({ units }) => units.some(({ enterprise }) => enterprise.code === code.toUpperCase()));

  // Everything below the common address is served by the service in development, too.
  const page = '/common/api/auth/signOn';

  app.get('/common/api/auth/zr/cusotmerPortal/:code?', (c) => {
    const code = c.req.param('code') ?? '';
    // A code that belongs to nobody's enterprise is answered with a 404 in plain text, not with a
    // page.
    if (!staffOf(code).length) return c.text('Unknown access code', 404);
    // Built on the origin of the request, so the address works under whatever host the service was
    // reached by. The code is passed on as it was typed, since staffOf ignores case. The text ends
    // in a line break.
    return c.text(`${new URL(c.req.url).origin}${page}/${code}\n`);
  });

  // The tokens are made before the page is sent, one for each person listed, because each link
  // already carries its own. A code without staff gives a page with no buttons, not a 404.
  app.get(`${page}/:code`, async (c) => {
    const staff = await Promise.all(
      staffOf(c.req.param('code')).map(async (user) => ({ ...user, token: await tokens.signOn(user) })),
    );
    // Values put into an html template are escaped, while nested html results are inserted as
    // markup. That is why the buttons are built with html too and not as plain strings.
    return c.html(
      document(
        'Sign on',
        html`<h1>Sign on</h1>
          <p>Who are you? This page stands for your company’s own.</p>
          ${staff.map(
            ({ fullName, about, token }) =>
              html`<a class="button" href="${page}/${c.req.param('code')}/done?jwt=${token}">
                ${fullName}<small>${about}</small>
              </a>`,
          )}`,
      ),
      200,
      framed,
    );
  });

  // The token is not read here. It stands in the address of this page, where whoever opened the
  // frame or web view can pick it up.
  app.get(`${page}/:code/done`, (c) => c.html(document('Signed on', html`<p>One moment …</p>`), 200, framed));

  // Each section prints its text four times, so the six sections make a page of 24 paragraphs,
  // long enough to scroll. The numbers in the headings come from the order of the list.
  app.get('/privacy-policy', (c) =>
    c.html(
      document(
        'Privacy policy',
        html`<h1>Privacy policy</h1>
          <p>A sample text. Each section says what a real policy would.</p>
          ${policy.map(
            ([title, text], index) => html`
              <h2>${index + 1}. ${title}</h2>
              ${Array.from({ length: 4 }, () => html`<p>${text}</p>`)}
            `,
          )}`,
      ),
      200,
      framed,
    ),
  );
};

/** A page that keeps other origins out lets only those in that do the same. */
const framed = { 'Cross-Origin-Embedder-Policy': 'credentialless' };

/**
 * The common frame of all pages, with its styles inline so that no further request is needed. The
 * content must be a result of html; a plain string would show its tags as text. Within this module
 * the name hides the browser's global document.
 */
const document = (title: string, content: ReturnType<typeof html>) =>
  html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>${title}</title>
        <style>
          body {
            max-width: 34rem;
            margin: 0 auto;
            padding: 1.25rem;
            font:
              1rem/1.55 system-ui,
              sans-serif;
            color: #212121;
          }
          h1 {
            font-size: 1.4rem;
          }
          h2 {
            font-size: 1.05rem;
          }
          .button {
            display: block;
            margin: 0.75rem 0;
            padding: 0.75rem 1rem;
            border: 1px solid #0336ff;
            border-radius: 0.5rem;
            color: #0336ff;
            font-weight: bold;
            text-decoration: none;
          }
          small {
            display: block;
            color: #616161;
            font-weight: normal;
          }
        </style>
      </head>
      <body>
        ${content}
      </body>
    </html>`;

/**
 * Pairs of title and text, in the order in which they are numbered; a section put in between
 * renumbers those after it. As const keeps each pair a tuple, so that taking it apart yields two
 * strings.
 */
const policy = [
  [
    'What we collect',
    'We keep your name, your contact details and the units that you work for. Your employer gives them to us when it opens your account.',
  ],
  [
    'What it is for',
    'With these data we show you the right products and prices, pass your orders on to the distributors, and tell your colleagues who has placed, approved or received an order.',
  ],
  [
    'What the app measures',
    'The app counts which of its screens are opened, and reports when it fails. Neither tells us what you ordered or counted.',
  ],
  [
    'Who sees it',
    'Distributors see the orders that they are to deliver. Nobody else outside your company sees your data, unless a law obliges us.',
  ],
  [
    'How long we keep it',
    'Orders are kept for as long as the law asks of your company. Everything else goes when your account is closed.',
  ],
  [
    'Your rights',
    'You may ask at any time what we know about you, and have mistakes mended or data removed. Write to the address that your company names.',
  ],
] as const;
