import { useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { useConfirm } from '#/components/layers/Dialog';
import { NameForm } from '#/components/fields/NameForm';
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
import { translate } from '#/texts';

import { changeInventory, ChangeResult, isPossible, isSyncOn } from '../changeInventory';
import { deleteLevelText } from '../confirmTexts';
import type { LevelKind } from './useLevelPath';

type Options = {
  /** What the rows are. */
  kind: LevelKind;
  /** As they are shown. */
  rows: readonly LocationRow[];
  /** The level that they stand in; null for the unit. */
  parent: LocationRow | null;
  form?: keyof typeof forms;
};

/** What can be done with the locations of a unit, the areas of a location, or the places of an area. */
export function useLevelActions({ kind, rows, parent, form = 'phone' }: Options) {
  const [opened, setOpened] = useState<Opened | null>(null);
  const confirm = useConfirm();
  const { word, note, offline, lines } = kinds[kind];
  const { titles, isNumberedAnew } = forms[form];
  const title = titles(word);
  const parentId = parent ? parent.localID || parent.classificationId : undefined;

  const create = (name: string): Promise<ChangeResult> =>
    changeInventory({
      request: (unitId) => async (dispatch) => {
        const level = {
          classificationName: name,
          classificationSequence: rows.length + 1,
          parentClassificationId: parentId,
        };
        const answer = await dispatch(callAddClassificationApi(level, unitId));
        return answer.ok && !answer.data?.classificationId ? { ok: false, data: null, reset: false } : answer;
      },
      apply: (level, unitId) => addNode(unitId, level, parentId ?? null),
      texts: { done: `${word}HasBeenCreated`, refused: 'unableToCreateClassification' },
      offline: 'banner',
      lines: lines.create,
    });

  const rename = (row: LocationRow, name: string): Promise<ChangeResult> =>
    changeInventory({
      request: (unitId) =>
        callRenameClassificationApi(
          {
            classificationId: row.localID || row.classificationId,
            classificationName: name,
            classificationSequence:
              parent && isNumberedAnew ? rows.findIndex(isSame(row)) + 1 || row.sequence : row.sequence,
            parentClassificationId: parentId,
          },
          unitId,
        ),
      apply: (_, unitId) => renameLocation(openDb(), name, row.localID || row.classificationId, unitId),
      texts: { done: `${word}HasBeenRenamed`, refused: 'unableToRenameClassification' },
      offline: 'banner',
      lines: lines.rename,
    });

  /** Asks first. */
  async function remove(row: LocationRow): Promise<void> {
    setOpened(null);
    if (!(await confirm(deleteLevelText(kind, row.classificationName, getFiscalId() !== null)))) return;
    await changeInventory({
      request: (unitId) => callDeleteClassificationApi(null, unitId, row.classificationId),
      apply: (_, unitId) => removeLevel(unitId, row.classificationId),
      download: 'awaited',
      texts: { done: `${word}HasBeenDeleted`, refused: 'unableToDeleteClassification' },
      offline,
      lines: lines.remove,
    });
  }

  /** What can't be sent stays in its form. Otherwise the form goes at once: the loader doesn't cover a keyboard. */
  function submit(change: () => Promise<ChangeResult>) {
    if (!isPossible('banner')) return;
    setOpened(null);
    void change();
  }
  const openCreate = () => setOpened({ form: 'create' });
  const openRename = (row: LocationRow) => setOpened(!parent || isSyncOn() ? { form: 'rename', row } : null);

  return {
    create,
    rename,
    remove,
    openCreate,
    openRename,
    /** For a menu that offers to add things. */
    addEntry: { displayName: translate(`AddNew${word}`), onPressAction: openCreate },
    openMenu: (row: LocationRow) => setOpened({ form: 'menu', row }),
    /** The menu and the forms; the screen draws them. */
    element: opened && (
      <>
        {opened.form === 'menu' && (
          <PopUpMenu
            data={[
              { displayName: translate('Rename'), onPressAction: () => openRename(opened.row) },
              { displayName: translate('Delete'), onPressAction: () => void remove(opened.row) },
            ]}
            onCancelPress={() => setOpened(null)}
          />
        )}
        {opened.form === 'create' && (
          <NameForm
            title={translate(title.create)}
            message={translate(note)}
            label={translate(`${word}Name`)}
            buttonText={translate(title.button).toUpperCase()}
            onClose={() => setOpened(null)}
            onSubmit={(name) => submit(() => create(name))}
          />
        )}
        {opened.form === 'rename' && (
          <NameForm
            title={translate(title.rename)}
            label={translate(`${word}Name`)}
            value={opened.row.classificationName ?? ''}
            buttonText={translate('Rename').toUpperCase()}
            onClose={() => setOpened(null)}
            onSubmit={(name) => submit(() => rename(opened.row, name))}
          />
        )}
      </>
    ),
  };
}

type Opened = { form: 'create' } | { form: 'menu' | 'rename'; row: LocationRow };

const isSame = (row: LocationRow) => (other: LocationRow) => other.classificationId === row.classificationId;

type Word = 'Location' | 'Area' | 'Place';

/** Phones call every level a location when they rename it, and number it by its place in the list. */
const forms = {
  phone: {
    titles: (word: Word) => ({ create: `AddNew${word}`, button: 'ADD', rename: 'RenameLocation' }) as const,
    isNumberedAnew: true,
  },
  tablet: {
    titles: (word: Word) =>
      ({ create: `CreateNew${word}`, button: 'CREATE', rename: `Rename${word}` }) as const,
    isNumberedAnew: false,
  },
} as const;

// For the crash report.
const linesInside = {
  create: {
    sent: 'Add sub location API called',
    done: [
      'onClassificationCreated function called',
      'update child count in local DB after sub location created',
      'On create area/place success',
    ],
    refused: 'On create area/place error',
  },
  rename: {
    sent: 'Rename classification API called',
    done: ['Rename sub location success', 'rename sub location in local DB'],
    refused: 'Rename sub location error',
  },
  remove: {
    sent: 'Delete location API called',
    done: [
      'Delete location from local DB after delete location success',
      'Update location child count in local DB after delete location success',
      'Delete sub location success',
    ],
    refused: 'Delete sub location error',
  },
};

const kinds = {
  location: {
    word: 'Location',
    note: 'InventoryAddToLocationMessage',
    offline: 'banner',
    lines: {
      create: {
        sent: 'Add inventory main location API called',
        done: ['Add main location API success'],
        refused: 'Add main location API error',
      },
      rename: {
        sent: 'Rename inventory main location API called',
        done: ['Rename main location API success'],
        refused: 'Rename main location API error',
      },
      remove: { sent: 'Delete inventory main location API called' },
    },
  },
  area: { word: 'Area', note: 'addNewAreaMessage', offline: 'toast', lines: linesInside },
  place: { word: 'Place', note: 'addNewPlaceMessage', offline: 'toast', lines: linesInside },
} as const;
