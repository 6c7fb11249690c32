import { readBlocks } from './HtmlBody';

const plain = (html: string) =>
  readBlocks(html).map((block) => [block.mark, block.runs.map((run) => run.text).join('')]);
const runs = (html: string) => readBlocks(html).flatMap((block) => block.runs);

test.each([
  {
    name: 'paragraphs and entities',
    html: '<p>Fish &amp; chips</p><p>Milk</p>',
    expected: [
      [undefined, 'Fish & chips'],
      [undefined, 'Milk'],
    ],
  },
  {
    name: 'lists in lists',
    html: '<ul><li>A<ol><li>B</li><li>C</li></ol></li></ul>',
    expected: [
      ['•', 'A'],
      ['1.', 'B'],
      ['2.', 'C'],
    ],
  },
  {
    name: 'paragraphs in a list',
    html: '<ol><li>\n <p>A</p><p>B</p></li><li></li><li><div><p></p><p>C</p></div></li></ol><p>D</p>',
    expected: [
      ['1.', 'A'],
      [undefined, 'B'],
      ['3.', 'C'],
      [undefined, 'D'],
    ],
  },
  { name: 'blanks and empty blocks', html: '<p> </p>\n<div>A\n   B</div>', expected: [[undefined, 'A B']] },
  {
    name: 'tags that never close',
    html: '<div><b>A<p>B',
    expected: [
      [undefined, 'A'],
      [undefined, 'B'],
    ],
  },
  {
    name: 'nothing that could run',
    html: 'A<script>alert(1)</script><style>p{}</style><svg><a>x</a></svg>',
    expected: [[undefined, 'A']],
  },
])('a text from outside: $name', ({ html, expected }) => {
  expect(plain(html)).toEqual(expected);
});

test.each([
  { name: 'paragraphs', html: '<p><br></p><p>A</p>\n<ul><li> <p>B &amp; C</p></li></ul><p>D</p><p>E</p>' },
  { name: 'line breaks', html: '<div><b>A</b><br>B &amp; C<br>D<br>E</div>' },
])('a preview reads no further than it shows: $name', ({ html }) => {
  const read = readBlocks(html, 2).flatMap((block) => block.runs.map((run) => run.text));
  expect(read.join('').replace(/\s/g, '')).toBe('AB&C');
});

test.each([
  ['https://example.com/a', 'https://example.com/a'],
  ['javascript:alert(1)', undefined],
  ['java\nscript:alert(1)', undefined],
  [' data:text/html,x', undefined],
  ['tel:112', undefined],
  ['/relative', undefined],
])('a link to %j leads to %j', (href, expected) => {
  expect(runs(`<a href="${href}">x</a>`)[0]?.href).toBe(expected);
});

test('of an own style only the last line under or through the text counts', () => {
  const style = 'color: red; text-decoration: line-through; text-decoration: underline';
  expect(runs(`<p style="${style}">A <b>B</b></p><p>C</p>`)).toEqual([
    { text: 'A ', bold: false, italic: false, line: 'underline' },
    { text: 'B', bold: true, italic: false, line: 'underline' },
    { text: 'C', bold: false, italic: false },
  ]);
});
