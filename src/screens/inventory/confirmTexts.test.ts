import type { Question } from '#/components/layers/Dialog';

import { deleteLevelText, removeItemsText } from './confirmTexts';

/** As the box joins them. */
const read = ({ label, message, mainBoldText, middleText, boldText }: Question) =>
  `${label}: ${message} "${mainBoldText}" ${middleText}${boldText ? ` "${boldText}"?` : ''}`;

const milk = { productDescription: 'Milk' };
const warning = '\n\nThis action can not be undone.\n\nAre you sure you would like to continue?';
const loss = "If you don't have the items elsewhere they will be removed from the inventory.";

test.each([
  [
    deleteLevelText('location', 'Bar', false),
    `Delete Location: Are you sure you want to delete "Bar" location? All items will be removed from this location. ${loss}`,
  ],
  [
    deleteLevelText('place', 'Rack', false),
    `Delete Place: Are you sure you want to delete "Rack" place? All items will be removed from this place. ${loss}`,
  ],
  [
    deleteLevelText('area', 'Dairy', true),
    `Delete Area: You are deleting "Dairy" . This area will be deleted for all open Fiscal Weeks. If you don’t have the items in another Inventory location, they will be removed from Inventory.${warning}`,
  ],
  [removeItemsText([milk], 'Bar', false), 'Delete Item: Are you sure you want to remove "Milk" from "Bar"?'],
  [
    removeItemsText([milk], 'Bar', false, true),
    'Delete Items: Are you sure you want to remove "1 item" from "Bar"?',
  ],
  [
    removeItemsText([milk, milk], null, false),
    'Delete Items: Are you sure you want to remove "2 items" from "Unassigned"?',
  ],
  [
    removeItemsText([milk], '', true),
    `Delete Item: You are removing this item from "Unassigned" . This will affect all open Fiscal Weeks.${warning}`,
  ],
  [
    removeItemsText([milk, milk], 'Bar', true),
    `Delete Items: You are removing these items from "Bar" . This will affect all open Fiscal Weeks.${warning}`,
  ],
])('%#', (question, text) => expect(read(question)).toBe(text));
