/*
 * Shows the form that rejects a line, part of a line or a whole delivery, and sends it. Entries,
 * notes and the open picker are React state, while the photographs live in a list registered for
 * the camera as long as the form is mounted. Edits pass through change or the reason picker, and
 * canSubmit decides from the entries whether the button works. submit then checks the size of the
 * photographs and calls rejectReceipt where there is no itemData, otherwise onItemReject.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { Keyboard, ScrollView, StyleSheet, Text, View } from 'react-native';

import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { FormButtons } from '#/components/fields/FormButtons';
import { FormFrame } from '#/components/fields/FormFrame';
import { OptionPicker } from '#/components/pickers/OptionPicker';
import { TextField } from '#/components/fields/TextField';
import { dialogTexts } from '#/components/layers/Dialog';
import type { ReceiptRejectionParams, StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { toast } from '#/foundation/messages';
import { capOf } from '#/foundation/quantity';
import { colors, normalize, textRegular } from '#/foundation/theme';
import type { UnitKind } from '#/ordering/productRow';
import { titled, translate } from '#/texts';

import { findReceipt, Receipt } from '../editor/receipt';
import { ReceiptLoader } from '../editor/ReceiptLoader';
import { EntryFields } from './EntryFields';
import { createPhotoList, registerPhotoList, validateImages } from './photoList';
import { PhotoSection } from './PhotoSection';
import { canSubmit, Entry, firstEntries, firstNotes, withReason } from './rejection';
import { onItemReject, rejectReceipt } from './requests';

/** The route on phones. */
export function ReceiptRejectionScreen() {
  const { params } = useRoute<RouteProp<StackParams, 'receiptRejection'>>();
  const goBack = useGoBack();
  // Looked up once, so the screen keeps the same receipt object for its whole life, whatever a
  // later lookup would give.
  const [receipt] = useState(() => findReceipt(params.receiptId));
  if (!receipt) return null;
  return (
    <>
      <ReceiptRejection {...params} receipt={receipt} cross={goBack} />
      <ReceiptLoader receipt={receipt} />
    </>
  );
}

/**
 * Without itemData the form is about the whole delivery.
 */
type ReceiptRejectionProps = ReceiptRejectionParams & { receipt: Receipt; cross: () => void };

/**
 * The keys are the rejection modes. The literal types let translate check the text keys.
 */
const titles = {
  ITEM_REJECTION: 'itemRejection',
  PARTIAL_REJECTION: 'partialRejection',
  REJECT_ALL: 'rejectAll',
} as const;
const longestNotes = 100;

/** Rejects a line, a part of it, or the whole delivery. It stays until the service has taken the rejection. */
export function ReceiptRejection({ receipt, from, itemData, reasonsToShow, cross }: ReceiptRejectionProps) {
  // The starting values are read on the first render only, so a later change of itemData does not
  // overwrite what the user has entered.
  const [entries, setEntries] = useState(() => firstEntries(itemData, reasonsToShow));
  const [notes, setNotes] = useState(() => firstNotes(itemData));
  const [pickerType, setPickerType] = useState<UnitKind | null>(null);
  // Created once and never replaced: its changes go through its own atom, so no setter is needed.
  const [photos] = useState(() => createPhotoList(itemData?.rejectionImages ?? []));
  // The cleanup unregisters the list and releases its new photographs, so they must not be used
  // after the form has unmounted.
  useEffect(() => registerPhotoList(photos), [photos]);
  const scrolling = useTopAfterKeyboard();

  // Works on the latest entries and not on those of the render, so two changes in a row both
  // count. The entry of the other unit stays the same object.
  const change = (unit: UnitKind, changed: (entry: Entry) => Entry) =>
    setEntries((now) => now.map((entry) => (entry.unit === unit ? changed(entry) : entry)));

  async function submit() {
    const { images, rejectionImagesToBeDeleted } = photos.state.get();
    // Checked before anything is sent. The form stays as it is, so the user can remove a
    // photograph and try again.
    if (!validateImages(images)) return toast.error(translate('fileValidationError'));
    const result = { entries, notes, images, rejectionImagesToBeDeleted };
    // A whole delivery has no entries to take back, so the result is not awaited.
    if (!itemData) return void rejectReceipt(receipt, result);
    // The form closes through cross as soon as the rejection is saved, before the lines are read
    // again.
    const current = await onItemReject(receipt, from, itemData, result, cross);
    // Entries come back only when they no longer fit the line. Showing them gives the user the
    // present quantities to correct.
    if (current) setEntries(current);
  }

  // Derived from the entries on each render, so the picker sees the current reason. With
  // pickerType null nothing is found and the picker stays closed.
  const picked = entries.find(({ unit }) => unit === pickerType);
  const notesTitle = titled('NOTES');
  return (
    <FormFrame title={translate(titles[from])} onClose={cross} place="right" width={440}>
      <FieldScrollView
        {...scrolling}
        insetBottom={false}
        style={styles.page}
        contentContainerStyle={styles.body}
      >
        <Introduction from={from} name={itemData?.productName ?? ''} />
        {entries.map((entry) => (
          <EntryFields
            key={entry.unit}
            {...{ entry, from, change }}
            cap={capOf(itemData ?? {})}
            isPicking={entry === picked}
            onPick={setPickerType}
          />
        ))}
        <PhotoSection photos={photos} unitId={receipt.unitId} />
        <View style={styles.notes}>
          <Text style={[dialogTexts.message, dialogTexts.bold]}>{notesTitle}</Text>
          <TextField
            aria-label={notesTitle}
            placeholder={translate('typeNotesHere')}
            value={notes}
            onChangeText={setNotes}
            onSubmitEditing={Keyboard.dismiss}
            maxLength={longestNotes}
            multiline
            blurOnSubmit
            returnKeyType="done"
            height={normalize(96)}
            changeColorOnFocus
          />
          <Text style={styles.length}>{`${notes.length}/${longestNotes}`}</Text>
        </View>
      </FieldScrollView>
      <FormButtons
        isBar
        atEnd
        buttons={[
          { text: translate('Cancel'), outlined: true, onPress: cross },
          {
            text: translate(from === 'REJECT_ALL' ? 'rejectAll' : 'reject'),
            disabled: !canSubmit(entries, from),
            onPress: () => void submit(),
          },
        ]}
      />
      {picked && (
        <OptionPicker
          name={translate('SelectReason')}
          options={reasonsToShow.map(({ rejectionReasonName }, value) => ({
            value,
            label: rejectionReasonName,
          }))}
          selected={picked.reason ? reasonsToShow.indexOf(picked.reason) : 0}
          onClose={() => setPickerType(null)}
          onDone={(index) => {
            // The option's value is its position in reasonsToShow. A position without a reason
            // changes nothing, but still closes the picker.
            const reason = reasonsToShow[index];
            // In a partial rejection only the picked unit gets the reason, otherwise each entry
            // does.
            if (reason) setEntries(withReason(entries, from, picked.unit, reason));
            setPickerType(null);
          }}
        />
      )}
    </FormFrame>
  );
}

function Introduction({ from, name }: Pick<ReceiptRejectionParams, 'from'> & { name: string }) {
  // The spaces around the name belong to the bold text and keep it apart from the words on both
  // sides.
  if (from === 'PARTIAL_REJECTION')
    return (
      <Text style={dialogTexts.message}>
        {translate('selectTheQtyOf')}
        <Text style={dialogTexts.bold}>{` ${name} `}</Text>
        {translate('youWantToReject')}
      </Text>
    );
  const isAll = from === 'REJECT_ALL';
  return (
    <View style={styles.notes}>
      <Text style={dialogTexts.message}>
        {translate(isAll ? 'rejectAllDeliveryTitle' : 'itemRejectMessage')}
      </Text>
      <Text style={dialogTexts.message}>
        {translate(isAll ? 'rejectMessage' : 'pleaseSelectReasonForRejection')}
      </Text>
    </View>
  );
}

/** Scrolls back to the top when the keyboard hides, unless it was the user's own scrolling that hid it. */
function useTopAfterKeyboard() {
  const ref = useRef<ScrollView>(null);
  // A ref, because the listeners are added once and must read the present value; state would be
  // frozen at its first value there.
  const wasDragged = useRef(false);
  useEffect(() => {
    const listeners = [
      Keyboard.addListener('keyboardDidShow', () => {
        // Each opening of the keyboard starts afresh, so an earlier drag does not prevent the
        // scroll to the top.
        wasDragged.current = false;
      }),
      Keyboard.addListener('keyboardDidHide', () => {
        if (!wasDragged.current) ref.current?.scrollTo({ y: 0 });
      }),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, []);
  function onScrollBeginDrag() {
    wasDragged.current = true;
  }
  // Spread onto the scroll view, so these names must stay those of its props.
  return { ref, onScrollBeginDrag };
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  body: { gap: 16, padding: 16 },
  notes: { gap: 6 },
  length: { textAlign: 'right', ...textRegular(12, colors.grayScale3) },
});
