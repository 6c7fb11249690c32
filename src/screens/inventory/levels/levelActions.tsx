/*
 * Gives a list of levels its create, rename and delete, together with the menu and the name form
 * that start them. The state `opened` says which of these is showing, and `element` is drawn from
 * it. A submitted name passes through `submit` to `create` or `rename`; these and `remove` hand
 * `changeInventory` a request for the service and an `apply` step for the device's database. Two
 * tables, one by kind of level and one by device form, supply the texts, log lines, dialogs and
 * differing rules.
 */
import { useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { useConfirm } from '#/components/layers/Dialog';
import { NameForm } from '#/components/fields/NameForm';
import { form } from '#/foundation/device';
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

import { changeInventory, ChangeResult, requireService, requireSync } from '../changeInventory';
import { deleteLevelText } from '../confirmTexts';
import { CreateTabLocation } from '../tablet/CreateTabLocation';
import type { LevelKind } from './useLevelPath';

type Options = {
  /** What the rows are. */
  kind: LevelKind;
  /** As they are shown. */
  rows: readonly LocationRow[];
  /** The level that contains them; null for the unit. */
  parent: LocationRow | null;
  /** Once the device holds the new level. */
  onCreated?: (classificationId: number) => void;
  /**
   * Called only when a removal ended as 'done', not when the user declined or the change failed.
   */
  onDeleted?: () => void;
};

/** What can be done with the locations of a unit, the areas of a location, or the places of an area. */
export function useLevelActions({ kind, rows, parent, onCreated, onDeleted }: Options) {
  const [opened, setOpened] = useState<Opened | null>(null);
  const confirm = useConfirm();
  const { word, note, lines } = kinds[kind];
  const { menu, NameDialog, renamed, refusesEarly } = forms[form];
  const entries = menu(word);
  // Used by `remove` alone. On phones a location reports being offline in the banner and an area
  // or place in a toast; on tablets it is the banner for all three.
  const offline = refusesEarly ? kinds[kind].offline : 'banner';
  // `localID` wins when it is set; otherwise the parent's `classificationId` is used. Undefined
  // means the top of the unit, whereas 0 is a real id, that of Unassigned. The code below
  // therefore tests for undefined or uses `??`, and a plain truth test would move children of 0 to
  // the top.
  const parentId = parent ? parent.localID || parent.classificationId : undefined;

  const create = (name: string): Promise<ChangeResult> =>
    changeInventory({
      // Wraps the call in a thunk of its own so that the answer can be checked before
      // `changeInventory` acts on it.
      request: (unitId) => async (dispatch) => {
        // The new level goes last: with three rows showing, it gets sequence 4.
        const level = {
          classificationName: name,
          classificationSequence: rows.length + 1,
          parentClassificationId: parentId,
        };
        const answer = await dispatch(callAddClassificationApi(level, unitId));
        // Failures pass through unchanged, and so does a success with an id. A success without one
        // is turned into a failure, because `apply` needs the id to store the level.
        if (!answer.ok || answer.data?.classificationId) return answer;
        return { ok: false, data: new Error('The new level has no id'), reset: false };
      },
      // The order matters: `onCreated` promises that the device holds the level, so it runs after
      // `addNode` has finished, and not at all if that throws.
      async apply(level, unitId) {
        await addNode(unitId, level, parentId ?? null);
        onCreated?.(level.classificationId);
      },
      texts: { done: `${word}HasBeenCreated`, refused: 'unableToCreateClassification' },
      offline: 'banner',
      lines: lines.create,
    });

  const rename = (row: LocationRow, name: string): Promise<ChangeResult> =>
    changeInventory({
      // The spread adds what the device form requires beside the name: phones send a position and
      // the parent, tablets only the stored sequence.
      request: (unitId) =>
        callRenameClassificationApi(
          {
            classificationId: row.localID || row.classificationId,
            classificationName: name,
            ...renamed(row, rows, parentId),
          },
          unitId,
        ),
      // The service may have changed the name, such as its blanks.
      apply: ({ classificationName }, unitId) =>
        renameLocation(openDb(), classificationName || name, row.localID || row.classificationId, unitId),
      texts: { done: `${word}HasBeenRenamed`, refused: 'unableToRenameClassification' },
      offline: 'banner',
      lines: lines.rename,
    });

  /** Asks first. */
  async function remove(row: LocationRow): Promise<void> {
    // Declining ends here, before anything is sent or removed.
    if (!(await confirm(deleteLevelText(kind, row.classificationName, getFiscalId() !== null)))) return;
    const result = await changeInventory({
      request: (unitId) => callDeleteClassificationApi(null, unitId, row.classificationId),
      apply: (_, unitId) => removeLevel(unitId, row.classificationId),
      download: 'awaited',
      texts: { done: `${word}HasBeenDeleted`, refused: 'unableToDeleteClassification' },
      offline,
      lines: lines.remove,
    });
    if (result === 'done') onDeleted?.();
  }

  /**
   * On phones what can't be sent stays in its form. Otherwise the form closes at once: the loader doesn't cover a
   * keyboard.
   */
  function submit(change: () => Promise<ChangeResult>) {
    // Returning before `setOpened(null)` leaves the form mounted, and with it the name the user
    // typed.
    if (refusesEarly && !requireService('banner')) return;
    setOpened(null);
    // Not awaited, as the form is gone by now. `change` has captured the row and the name, so it
    // no longer depends on `opened`.
    void change();
  }
  // Phones ask `requireSync` before renaming an area or place. Tablets, and locations directly in
  // the unit, open the form without asking.
  function openRename(row: LocationRow) {
    if (!refusesEarly || !parent || requireSync()) setOpened({ form: 'rename', row });
  }

  return {
    create,
    rename,
    remove,
    openRename,
    /** For a menu that offers to add things. */
    addEntry: { displayName: translate(`AddNew${word}`), onPressAction: () => setOpened({ form: 'create' }) },
    openMenu: (row: LocationRow) => setOpened({ form: 'menu', row }),
    /** The menu and the forms; the screen renders them. */
    element: opened && (
      <>
        {opened.form === 'menu' && (
          <PopUpMenu
            data={[
              { displayName: translate(entries.rename), onPressAction: () => openRename(opened.row) },
              { displayName: translate(entries.remove), onPressAction: () => void remove(opened.row) },
            ]}
            onCancelPress={() => setOpened(null)}
          />
        )}
        {opened.form !== 'menu' && (
          <NameDialog
            {...{ word, note }}
            row={opened.form === 'rename' ? opened.row : null}
            onClose={() => setOpened(null)}
            onSubmit={(name) =>
              submit(() => (opened.form === 'rename' ? rename(opened.row, name) : create(name)))
            }
          />
        )}
      </>
    ),
  };
}

/**
 * Only 'create' comes without a row, so a check of `form` is what lets the code read `opened.row`.
 */
type Opened = { form: 'create' } | { form: 'menu' | 'rename'; row: LocationRow };

/**
 * Compares ids, not objects, so a row is still found after the list has been read again.
 */
const isSame = (row: LocationRow) => (other: LocationRow) => other.classificationId === row.classificationId;

/** The device keeps it as a text. */
const numberOf = ({ sequence }: LocationRow) => Math.trunc(Number(sequence));

type Word = 'Location' | 'Area' | 'Place';

/** Without a row, a new level is named. */
type NameDialogProps = {
  word: Word;
  note: TextKey;
  row: LocationRow | null;
  onClose: () => void;
  onSubmit: (name: string) => void;
};

/** Phones call every level a location when they rename it. */
const PhoneNameDialog = ({ word, note, row, ...handlers }: NameDialogProps) => (
  <NameForm
    title={translate(row ? 'RenameLocation' : `AddNew${word}`)}
    message={row ? undefined : translate(note)}
    label={translate(`${word}Name`)}
    value={row?.classificationName ?? ''}
    buttonText={translate(row ? 'Rename' : 'ADD').toUpperCase()}
    {...handlers}
  />
);

/**
 * The title is translated here, while the subtitle and the input label are handed over as text
 * keys.
 */
const TabletNameDialog = ({ word, note, row, onClose, onSubmit }: NameDialogProps) => (
  <CreateTabLocation
    title={translate(row ? `Rename${word}` : `CreateNew${word}`)}
    subTitle={note}
    inputLabel={`${word}Name`}
    isRename={row !== null}
    data={row}
    onPressCancel={onClose}
    onPressCreate={onSubmit}
  />
);

/**
 * `renamed` is what a rename sends beside the name. With `refusesEarly` a form that can't be sent stays open, or does
 * not open.
 */
const forms = {
  phone: {
    // Takes no word: phones label the two entries alike for every kind of level.
    menu: () => ({ rename: 'Rename', remove: 'Delete' }) as const,
    NameDialog: PhoneNameDialog,
    // Inside a parent, the sequence is the row's place in the list: the second row has index 1 and
    // sends 2. A row that isn't found gives -1 + 1 = 0, which is falsy, so the stored number is
    // sent instead. For locations of the unit the first test is already false, with the same
    // outcome.
    renamed: (row: LocationRow, rows: readonly LocationRow[], parentId?: number) => ({
      classificationSequence: (parentId !== undefined && rows.findIndex(isSame(row)) + 1) || numberOf(row),
      parentClassificationId: parentId,
    }),
    refusesEarly: true,
  },
  tablet: {
    menu: (word: Word) => ({ rename: `Rename${word}`, remove: `Delete${word}` }) as const,
    NameDialog: TabletNameDialog,
    renamed: (row: LocationRow) => ({ classificationSequence: numberOf(row) }),
    refusesEarly: false,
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

/**
 * `as const` keeps each `word` a literal type, so keys built from it, such as
 * `AreaHasBeenCreated`, can be checked as text keys. A new kind needs all four fields, and its
 * word needs a text for each key built that way.
 */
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
