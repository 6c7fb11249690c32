import type { Unit } from '../demo';
import { demoOwnProducts } from './catalog';
import type { Site } from './site';

/** Adds demo states to a site. It is called for every unit, and picks its own by `site.unit.id`. */
export type Seed = (site: Site) => void;

export type World = ReturnType<typeof createWorld>;

/** The sites of one service. Each is made and seeded when it is first asked for, which keeps a fresh service cheap. */
export function createWorld() {
  const sites = new Map<number, Site>();
  const seeds: Seed[] = [];

  function siteOf(unit: Unit): Site {
    const known = sites.get(unit.id);
    if (known) return known;
    const site: Site = {
      unit,
      cart: new Map(),
      saved: [],
      lists: [],
      orders: [],
      invoices: [],
      receipts: [],
      ownProducts: unit.isEmpty ? [] : demoOwnProducts(),
      barcodes: new Map(),
      lastIds: new Map(),
    };
    sites.set(unit.id, site);
    if (!unit.isEmpty) for (const seed of seeds) seed(site);
    return site;
  }

  return { siteOf, seed: (seed: Seed) => void seeds.push(seed) };
}
