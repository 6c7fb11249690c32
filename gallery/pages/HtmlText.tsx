/*
 * Shows markup turned into app text, whole, larger, cut to one line, empty and as plain text.
 */
import { HtmlText } from '#/components/controls/HtmlText';

import { show } from '../show';

/**
 * Mixes headings, nested lists, inline styles, a web link, a link with another scheme and a
 * script, so one sample covers the markup a bulletin may carry.
 */
const bulletin = `
  <h1>Holiday deliveries</h1>
  <p>Orders for <b>Thursday</b> close <span style="color: red; text-decoration: underline">Tuesday at noon</span>.</p>
  <ul><li>Dairy and bread: <i>no change</i></li><li>Produce: one day earlier<ol><li>Berries</li><li>Salads</li></ol></li></ul>
  <p>More on <a href="https://example.com/holidays">the holiday page</a>. <a href="javascript:alert(1)">Not a link.</a></p>
  <script>alert('never')</script>`;

export default show(HtmlText, {
  hears: {},
  common: { html: bulletin },
  states: {
    'a bulletin with links and underlined text': {},
    large: { size: 16, lineHeight: 24 },
    'a preview of one line each': { size: 12, lineHeight: 16, lines: 1 },
    empty: { html: '' },
    'plain text': { html: 'Fish & chips < 5 dollars' },
  },
});
