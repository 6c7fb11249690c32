import axe from 'axe-core';

import { App, expect } from './app';

// The screen in front, as someone with gloves, a screen reader or weak eyes meets it.

const controls = ['button', 'link', 'checkbox', 'radio', 'switch', 'slider', 'tab', 'textbox', 'menuitem'];
const everyControl = controls.map((role) => `[role=${role}]`).join() + ',button,input,textarea';

/** Every control has a name and 44 points, every text has contrast, and nothing is cut off. */
export async function expectUsable(app: App): Promise<void> {
  await expectNothingCut(app);
  expect.soft(await tooSmall(app), 'controls under 44 points').toEqual([]);
  expect.soft(await violations(app), 'names, roles and contrast').toEqual([]);
}

export async function expectNothingCut(app: App): Promise<void> {
  await animationsEnded(app);
  expect.soft(await cutOff(app), 'texts that are cut off').toEqual([]);
}

/** Sheets slide in and banners fade in by changing styles. What never comes to rest is looked at after a second. */
const animationsEnded = (app: App): Promise<void> =>
  app.page.evaluate(async () => {
    let changes = 0;
    const observer = new MutationObserver(() => changes++);
    observer.observe(document.body, { attributes: true, childList: true, subtree: true });
    const end = performance.now() + 1000;
    for (let stillFrames = 0; stillFrames < 5 && performance.now() < end; changes = 0) {
      await new Promise(requestAnimationFrame);
      stillFrames = changes ? 0 : stillFrames + 1;
    }
    observer.disconnect();
  });

/** The checker stays in the page: bringing it anew for each look takes longer than the look. */
async function violations(app: App): Promise<string[]> {
  if (!(await app.page.evaluate(() => 'axe' in window))) await app.page.evaluate(axe.source);
  return app.page.evaluate(async () => {
    const checker = (window as unknown as { axe: typeof axe }).axe;
    const found = await checker.run(document, { resultTypes: ['violations'] });
    return found.violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) => nodes.map(({ html, any }) => `${id}: ${html} ${any[0]?.message ?? ''}`));
  });
}

/** A link within a sentence is as high as its line. */
const tooSmall = (app: App): Promise<string[]> =>
  app.page.evaluate(
    (selector) =>
      [...document.querySelectorAll(selector)]
        .filter(
          (one) =>
            one.checkVisibility({ visibilityProperty: true }) && !one.closest('[inert], [aria-hidden=true]'),
        )
        .filter((one) => one.role !== 'link' || getComputedStyle(one).display !== 'inline')
        .map((one) => ({ one, box: one.getBoundingClientRect() }))
        .filter(({ box }) => box.width > 0 && box.height > 0 && (box.width < 43.9 || box.height < 43.9))
        .map(
          ({ one, box }) =>
            `${one.getAttribute('aria-label') ?? one.textContent}: ${box.width} x ${box.height}`,
        ),
    everyControl,
  );

/** Texts that end without an ellipsis, and what can't be scrolled into the window. */
const cutOff = (app: App): Promise<string[]> =>
  app.page.evaluate(() => {
    const within = (one: Element | null, fits: (box: Element) => boolean): boolean =>
      one !== null && (fits(one) || within(one.parentElement, fits));
    const endsWell = (box: Element) => getComputedStyle(box).textOverflow === 'ellipsis';
    const scrollsSideways = (box: Element) => /auto|scroll/.test(getComputedStyle(box).overflowX);
    return [...document.querySelectorAll('#root *')]
      .filter(
        (one) =>
          !one.closest('[inert], [aria-hidden=true]') && one.childElementCount === 0 && one.textContent,
      )
      .filter((one) => {
        const { left, right, width } = one.getBoundingClientRect();
        const isCut = getComputedStyle(one).overflowX !== 'visible' && one.scrollWidth > one.clientWidth + 1;
        const isOutside = (left < -1 || right > innerWidth + 1) && !within(one, scrollsSideways);
        return width > 0 && (isCut || isOutside) && !within(one, endsWell);
      })
      .map((one) => one.textContent);
  });
