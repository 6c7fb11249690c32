import { Linking, StyleSheet, Text, TextStyle, View } from 'react-native';
import { Parser } from 'htmlparser2';

import { os } from '#/foundation/device';
import { colors, FONT_FAMILY, textSize, widthScale } from '#/foundation/theme';

export type HtmlTextProps = {
  html: string;
  size?: number;
  lineHeight?: number;
  /** For a preview: no more than so many lines are drawn of a paragraph, and so many paragraphs. */
  lines?: number;
};

/** Untrusted HTML, rendered as native text: no script runs, nothing is loaded, and links lead to the web only. */
export function HtmlBody({ html, size = 14, lineHeight, lines }: HtmlTextProps) {
  const face = { fontSize: textSize(size), lineHeight: lineHeight && textSize(lineHeight) };
  return (
    <View style={lines === undefined && styles.blocks}>
      {readBlocks(html, lines).map((block, index) => (
        <View key={index} style={[styles.block, { paddingLeft: widthScale(12) * Math.min(block.depth, 5) }]}>
          {block.mark !== undefined && <Text style={[styles.text, face, styles.mark]}>{block.mark}</Text>}
          <Text style={[styles.text, face, styles.words]} numberOfLines={lines}>
            {block.runs.map((run, place) => (
              <Piece key={place} run={run} />
            ))}
          </Text>
        </View>
      ))}
    </View>
  );
}

function Piece({ run: { text, bold, italic, line, href } }: { run: Run }) {
  const family = bold
    ? italic
      ? FONT_FAMILY.LatoBoldItalic
      : FONT_FAMILY.LatoBold
    : italic
      ? FONT_FAMILY.LatoItalic
      : FONT_FAMILY.LatoRegular;
  const look = { fontFamily: family, textDecorationLine: href === undefined ? line : 'underline' } as const;
  if (href === undefined) return <Text style={look}>{text}</Text>;
  // A browser needs the `href` itself, or the keyboard could not reach the link.
  const target = { href, hrefAttrs: { target: 'blank', rel: 'noopener noreferrer' } };
  const way = os === 'web' ? target : { onPress: () => void Linking.openURL(href) };
  return (
    <Text role="link" style={[look, styles.link]} {...way}>
      {text}
    </Text>
  );
}

type Run = {
  text: string;
  bold: boolean;
  italic: boolean;
  line?: TextStyle['textDecorationLine'];
  href?: string;
};
type Block = { depth: number; /** The dot or number of a list entry. */ mark?: string; runs: Run[] };
type Marks = Omit<Run, 'text'>;

const longestText = 200_000;

const newBlocks = new Set(
  'p div li ul ol h1 h2 h3 h4 h5 h6 table tr blockquote section article header footer hr pre'.split(' '),
);
const leftOut = new Set('script style iframe object svg template noscript title select textarea'.split(' '));

/**
 * Paragraphs in order, each a row of runs that carry their own formatting; at most as many lines as are wanted. Exported
 * for its test.
 */
export function readBlocks(html: string, wanted = Infinity): Block[] {
  const blocks: Block[] = [];
  let lines = 0;
  let open: Block | null = null;
  let hidden = 0;
  const marks: { name: string; is: Marks }[] = [];
  const lists: { ordered: boolean; count: number }[] = [];

  const now = (): Marks => marks.at(-1)?.is ?? { bold: false, italic: false };
  const start = (mark?: string) => {
    open = { depth: lists.length, mark, runs: [] };
    blocks.push(open);
    return open;
  };
  const endBlock = (name: string) => {
    // In <li><p>…</p></li> the entry's bullet waits for its first paragraph.
    if (open?.mark !== undefined && !hasText(open) && name !== 'li') open.runs = [];
    else open = null;
  };
  const write = (text: string) => {
    if (!open && !text.trim()) return;
    const block = open ?? start();
    const isNewLine = hasText(block) ? text === '\n' : text.trim() !== '';
    if (isNewLine && ++lines > wanted) return parser.pause();
    block.runs.push({ text, ...now() });
  };

  const parser = new Parser({
    onopentag(name, attributes) {
      if (leftOut.has(name)) hidden++;
      if (hidden) return;
      if (newBlocks.has(name)) endBlock(name);
      if (name === 'ul' || name === 'ol') lists.push({ ordered: name === 'ol', count: 0 });
      if (name === 'li') {
        const list = lists.at(-1);
        start(list?.ordered ? `${++list.count}.` : '•');
      }
      if (name === 'br') write('\n');
      if (name === 'td' || name === 'th') write(' ');
      marks.push({ name, is: marksOf(name, attributes, now()) });
    },
    ontext(text) {
      if (!hidden) write(text.replace(/[ \t\r\n]+/g, ' '));
    },
    onclosetag(name) {
      if (leftOut.has(name)) hidden = Math.max(0, hidden - 1);
      else if (!hidden) {
        const opened = marks.findLastIndex((mark) => mark.name === name);
        if (opened >= 0) marks.length = opened;
        if (name === 'ul' || name === 'ol') lists.pop();
        if (newBlocks.has(name)) endBlock(name);
      }
    },
  });
  parser.end(html.slice(0, longestText));
  return blocks.filter(hasText);
}

const hasText = (block: Block) => block.runs.some((run) => run.text.trim());

function marksOf(name: string, attributes: Record<string, string>, outer: Marks): Marks {
  return {
    bold: outer.bold || ['b', 'strong', 'h2', 'h3', 'h4', 'h5', 'h6', 'th'].includes(name),
    italic: outer.italic || ['i', 'em'].includes(name),
    line: ownLine(attributes.style) ?? (name === 'u' ? 'underline' : outer.line),
    href: name === 'a' ? webAddress(attributes.href ?? '') : outer.href,
  };
}

// Of an inline style only underline and line-through are used; of several, the last one.
function ownLine(style = ''): Run['line'] {
  const declarations = style.split(';').map((declaration) => declaration.split(':'));
  const value = declarations
    .findLast(([name]) => name?.trim().toLowerCase() === 'text-decoration')?.[1]
    ?.trim();
  return (['none', 'underline', 'line-through', 'underline line-through'] as const).find(
    (line) => line === value,
  );
}

// Blanks and control characters are dropped first: browsers ignore them, so "java\nscript:" would pass as something
// else.
function webAddress(href: string): string | undefined {
  const address = href.replace(/[\u0000-\u0020]/g, '');
  return /^https?:\/\//i.test(address) ? address : undefined;
}

const styles = StyleSheet.create({
  blocks: { gap: 8 },
  block: { flexDirection: 'row' },
  text: { color: colors.black, fontFamily: FONT_FAMILY.LatoRegular },
  mark: { minWidth: widthScale(16), paddingRight: 4 },
  /** In a browser it would otherwise be as wide as its longest word. */
  words: { flex: 1, minWidth: 0 },
  link: { color: colors.blueShade },
});
