import { products } from '../model/catalog';
import { addList } from '../model/lists';
import type { Seed } from '../model/world';
import { mara } from './people';

export const demoLists: Seed = (site) => {
  const made = { owner: mara, createdAt: new Date('2026-02-11T09:30:00Z') };
  const { eggs, milk, oats, salmon, raspberries, butter, prawns, dishwasherTablets } = products;
  addList(site, { ...made, name: 'Breakfast basics' }, [[eggs, 2], [milk, 0, 6], [oats, 1]]); // prettier-ignore
  addList(site, { ...made, name: 'cold store' }, [[salmon, 1], [raspberries, 2], [butter, 1], [prawns, 1]]); // prettier-ignore
  addList(site, { ...made, name: 'Summer terrace', isPrivate: true });
  addList(site, { ...made, name: 'Weekly cleaning', disabled: true }, [[dishwasherTablets, 1]]);
};
