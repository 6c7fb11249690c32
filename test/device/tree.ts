import fs from 'node:fs';
import path from 'node:path';

import type { screen } from '@testing-library/react-native/pure';

// Reading the rendered tree, in which the app's components stand beside the native views that they end in.

export type Instance = typeof screen.root;

/** The roles of what can be pressed. */
export const controls = /^(button|tab|link|checkbox|radio|menuitem|switch)$/;

export const isHost = (node: Instance) => typeof node.type === 'string';

export function nameOf(node: Instance): string {
  const type = node.type as string | { displayName?: string; name?: string };
  return typeof type === 'string' ? type : (type.displayName ?? type.name ?? '');
}

/** From its parent up to the root. */
export function ancestorsOf(node: Instance): Instance[] {
  const ancestors = [];
  for (let above = node.parent; above; above = above.parent) ancestors.push(above);
  return ancestors;
}

/** The native views and texts directly inside. */
export const hostsIn = (node: Instance): (Instance | string)[] =>
  (node.children as (Instance | string)[]).flatMap((child) =>
    typeof child === 'string' || isHost(child) ? [child] : hostsIn(child),
  );

export const textsIn = (node: Instance): string[] =>
  hostsIn(node).flatMap((child) => (typeof child === 'string' ? [child] : textsIn(child)));

/** Where to look: the app's own components around a node, the innermost first, each with its file. */
export function placeOf(node: Instance): string {
  const files = componentFiles();
  const own = ancestorsOf(node).filter((above) => !isHost(above) && files.has(nameOf(above)));
  const lines = own.slice(0, 4).map((above) => `${nameOf(above)} (${files.get(nameOf(above))})`);
  return lines.map((line) => `\n    in ${line}`).join('');
}

let known: Map<string, string> | undefined;

function componentFiles(): Map<string, string> {
  if (known) return known;
  known = new Map();
  const root = path.join(__dirname, '../..');
  const files = fs.readdirSync(path.join(root, 'src'), { recursive: true, encoding: 'utf8' });
  for (const file of files.filter((name) => /(?<!\.web|\.test)\.tsx$/.test(name))) {
    const source = fs.readFileSync(path.join(root, 'src', file), 'utf8');
    for (const [, name = ''] of source.matchAll(/^(?:export )?(?:function|const|class) ([A-Z]\w+)/gm))
      known.set(name, [known.get(name), `src/${file}`].filter(Boolean).join(' or '));
  }
  return known;
}
