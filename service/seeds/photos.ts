/*
 * Turns the first `count` names of a fixed list into photos, reading each picture's bytes
 * synchronously from disk and naming the file after its newly taken id.
 */
import fs from 'node:fs';
import path from 'node:path';

import { nextId, Photo, Site } from '../model/site';

const goods = 'tomato lemon apple pepper carrot onion potato orange avocado lime'.split(' ');

/** Stand-ins for photographs of a rejection, ten at most. */
export const demoPhotos = (site: Site, count: number): Photo[] =>
  goods.slice(0, count).map((name) => {
    const id = nextId(site, 'photo');
    const bytes = fs.readFileSync(path.join(__dirname, '../pictures', `${name}.png`));
    return { id, fileName: `photo-${id}.png`, bytes };
  });
