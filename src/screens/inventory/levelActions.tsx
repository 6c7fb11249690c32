import { useState } from 'react';

import type { ClassificationReply } from '#/api/inventory';
import { PopUpMenu } from '#/components/BottomSheet';
import { useConfirm } from '#/components/Dialog';
import { NameForm } from '#/components/NameForm';
import { openDb } from '#/offline/db';
import { addNode, renameLocation } from '#/offline/locations';
import { removeLevel } from '#/offline/removal';
import { getFiscalId } from '#/session/fiscalWeek';
import type { LocationRow } from '#/store/inventory';
import {
  callAddClassificationApi,
  callDeleteClassificationApi,
  callRenameClassificationApi,
} from '#/store/inventoryActions';
import { TextKey, translate } from '#/texts';

import { changeInventory, isPossible } from './changeInventory';
import { deleteLevelText } from './confirmTexts';
import type { LevelKind } from './useLevelPath';

// Creating, renaming and deleting a location, an area or a place.

type Texts = Record<
  'create' | 'rename' | 'note' | 'name' | 'created' | 'renamed' | 'deleted',
  TextKey
>;

/** A new level is named in a form with the title of its menu entry. */
const phoneTexts: Record<LevelKind, Texts> = {
  location: {
    create: 'AddNewLocation',
    rename: 'RenameLocation',
    note: 'InventoryAddToLocationMessage',
    name: 'LocationName',
    created: 'LocationHasBeenCreated',
    renamed: 'LocationHasBeenRenamed',
    deleted: 'LocationHasBeenDeleted',
  },
  area: {
    create: 'AddNewArea',
    rename: 'RenameLocation',
    note: 'addNewAreaMessage',
    name: 'AreaName',
    created: 'AreaHasBeenCreated',
    renamed: 'AreaHasBeenRenamed',
    deleted: 'AreaHasBeenDeleted',
  },
  place: {
    create: 'AddNewPlace',
    rename: 'RenameLocation',
    note: 'addNewPlaceMessage',
    name: 'PlaceName',
    created: 'PlaceHasBeenCreated',
    renamed: 'PlaceHasBeenRenamed',
    deleted: 'PlaceHasBeenDeleted',
  },
};
