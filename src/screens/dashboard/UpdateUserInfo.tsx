/*
 * Shows the contact details as a dialog form and sends them back once the user presses update.
 * `entries` holds everything the user can edit: it is filled from the record at the first render,
 * changed by the text fields and the pickers, and turned into the request by `detailsOf`. A
 * changed email address may first need a confirmation. The picker, the confirmation and the loader
 * are rendered after the dialog, each depending on its own piece of state. Every way out ends in
 * `onClose`, which tells the owner how it went.
 */
import { useRef, useState } from 'react';
import { StyleSheet, Text, TextInput, TextInputProps } from 'react-native';

import type { ContactDetails, Region } from '#/api/contactDetails';
import type { Id } from '#/api/endpoint';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { Dialog } from '#/components/layers/Dialog';
import { TextField } from '#/components/fields/TextField';
import { Loader } from '#/components/layers/Loader';
import { OptionPicker } from '#/components/pickers/OptionPicker';
import { useBusy } from '#/components/useBusy';
import { isTablet } from '#/foundation/device';
import { colors, textRegular, textSize } from '#/foundation/theme';
import { contactInfoUpdate } from '#/store/dashboardActions';
import { useLoginInfo } from '#/store/signedIn';
import { useAppDispatch } from '#/store/store';
import { TextKey, translate } from '#/texts';

import { detailsOf, dropRefused, entriesOf, findRegion, isEmail, TextFieldName } from './contactForm';
import { EmailVerfication } from './EmailVerfication';

/**
 * `name` is the key into both `entries` and `inputs`, so a field needs no further wiring.
 */
type Field = {
  name: TextFieldName;
  label: TextKey;
  maxLength: number;
  /**
   * Needs the g flag: it ends up in `replace`, which would otherwise drop only the first refused
   * character.
   */
  refused?: RegExp;
  keyboardType?: TextInputProps['keyboardType'];
  contextMenuHidden?: true;
  /** Where the return key leads. */
  next?: TextFieldName;
};

/**
 * The order is the order on screen, and the `next` chain has to follow it: email, phone, line1,
 * line2, city. The phone's pattern also refuses spaces, so a pasted "(555) 123-4567" becomes
 * "(555)123-4567".
 */
const fields: readonly Field[] = [
  { name: 'email', label: 'emailAddress', maxLength: 200, next: 'phone' },
  {
    name: 'phone',
    label: 'phoneNumber',
    maxLength: 20,
    refused: /[^\d+()-]/g,
    keyboardType: 'phone-pad',
    contextMenuHidden: true,
    next: 'line1',
  },
  { name: 'line1', label: 'unitAddress_1', maxLength: 500, next: 'line2' },
  { name: 'line2', label: 'unitAddress_2', maxLength: 500, next: 'city' },
  { name: 'city', label: 'unitCity', maxLength: 200, contextMenuHidden: true },
];
/**
 * Kept out of `fields` because it is rendered below the country and state pickers. Only digits can
 * be typed, but letters in a loaded code stay until the user removes them.
 */
const postalCode: Field = {
  name: 'postalCode',
  label: 'UnitPostalCode',
  maxLength: 10,
  refused: /\D/g,
  keyboardType: 'number-pad',
  contextMenuHidden: true,
};

/** How the form has ended. */
export type Review = 'dismissed' | 'updated' | 'failed';

type UpdateUserInfoProps = {
  unitId: Id;
  data: ContactDetails;
  /** Without any, country and state are not shown. */
  countries: readonly Region[];
  /**
   * The form has no closed state of its own, so the owner must stop rendering it.
   */
  onClose: (review: Review) => void;
};

/** The user's and the unit's contact details, to be reviewed. */
export function UpdateUserInfo({ unitId, data, countries, onClose }: UpdateUserInfoProps) {
  const dispatch = useAppDispatch();
  const info = useLoginInfo();
  // The initializer runs at the first render only; a later change of `data` or `countries` does
  // not reach what is being edited.
  const [entries, setEntries] = useState(() => entriesOf(data, countries));
  const [picking, setPicking] = useState<'country' | 'state' | null>(null);
  const [confirming, setConfirming] = useState(false);
  const { busy, run } = useBusy();
  // Filled by each field's `reference`, so that the return key can move the focus to the next
  // input.
  const inputs = useRef<Partial<Record<TextFieldName, TextInput | null>>>({});

  // Has the same fallback as `entriesOf`, so a missing address that was left empty does not count
  // as changed.
  const loadedEmail = data.email ?? '';
  const verifies = info?.organizationRuleset?.enableEmailVerification === true;

  const send = () =>
    run(async () => {
      // Without countries both region entries are null. The last argument makes `detailsOf` keep
      // the stored ids then, which would otherwise be overwritten with null.
      const body = detailsOf(entries, data, unitId, countries.length > 0);
      const answer = await dispatch(contactInfoUpdate(unitId, body));
      onClose(answer.ok ? 'updated' : 'failed');
    });
  // The comparison is exact, so even a change of case asks for confirmation. With an unchanged
  // address, or when the ruleset does not require verification, the details are sent at once.
  const update = () => (verifies && entries.email !== loadedEmail ? setConfirming(true) : void send());
  const dismiss = () => onClose('dismissed');

  // What remains in `input` (`maxLength`, `keyboardType`, `contextMenuHidden`) is passed on as it
  // is. For fields other than the email the last spread gets false, which adds nothing.
  const textField = ({ name, label, refused, next, ...input }: Field) => (
    <TextField
      key={name}
      label={translate(label)}
      value={entries[name]}
      onChangeText={(text) =>
        setEntries({ ...entries, [name]: refused ? dropRefused(entries[name], text, refused) : text })
      }
      reference={(field) => void (inputs.current[name] = field)}
      returnKeyType="next"
      shouldNotDismissKeyboard={next !== undefined}
      onSubmitEditing={() => next && inputs.current[next]?.focus()}
      changeColorOnFocus
      {...input}
      {...(name === 'email' && {
        showStar: true,
        labelNote: data.isUserEmailVerified ? undefined : translate('unverified'),
        borderColor: isEmail(entries.email) ? undefined : colors.error,
        autoCapitalize: 'none',
        autoCorrect: false,
      })}
    />
  );

  // The states on offer follow the country that is currently chosen, not the one that was loaded.
  const regions = { country: countries, state: entries.country?.states ?? [] };
  const placeholder = `${translate('Select')}...`;
  const picker = (kind: 'country' | 'state', label: TextKey) => {
    const chosen = entries[kind];
    return (
      <MaterialTouchable
        label={translate(label)}
        value={chosen ? regionText(chosen, kind) : placeholder}
        onPressInput={() => setPicking(kind)}
        inputFocus={picking === kind}
        isDisabled={kind === 'state' && entries.country === null}
        changeColorOnFocus
        showDropDown
      />
    );
  };

  // Update stays disabled until the email passes `isEmail`; no other entry blocks it. In the
  // picker the first region is preselected when nothing was chosen, but `entries` changes only
  // with `onDone`.
  return (
    <>
      <Dialog
        title={translate(isTablet ? 'updateUserAndUnitInformation' : 'updateUserAndUnitInfo')}
        onClose={dismiss}
        width={380}
        buttons={[
          { text: translate('Cancel'), outlined: true, onPress: dismiss },
          { text: translate('update'), disabled: !isEmail(entries.email), onPress: update },
        ]}
      >
        <Text style={styles.message}>{translate('enterContactInfoMsg')}</Text>
        {fields.map(textField)}
        {countries.length > 0 && picker('country', 'unitCountry')}
        {countries.length > 0 && picker('state', 'unitState')}
        {textField(postalCode)}
      </Dialog>
      {picking && (
        <OptionPicker
          name={translate(picking === 'country' ? 'unitCountry' : 'unitState')}
          options={regions[picking].map((region) => ({
            value: region.regionId,
            label: regionText(region, picking),
          }))}
          selected={(entries[picking] ?? regions[picking][0])?.regionId ?? null}
          onDone={(regionId) => {
            // A state belongs to its country, so another country clears it. Choosing the same
            // country again finds the same object in `countries`, and the state is kept.
            const region = findRegion(regions[picking], regionId);
            if (picking === 'state') setEntries({ ...entries, state: region });
            else if (region !== entries.country) setEntries({ ...entries, country: region, state: null });
            setPicking(null);
          }}
          onClose={() => setPicking(null)}
        />
      )}
      {confirming && (
        <EmailVerfication
          label={translate('emailAddressUpdate')}
          message={translate('updateEmailAlertLabel')}
          onPressNo={() => {
            // Declining restores only the email; the other edits stay in the form.
            setConfirming(false);
            setEntries({ ...entries, email: loadedEmail });
          }}
          onClickUpdate={() => void send()}
        />
      )}
      {busy && <Loader />}
    </>
  );
}

/**
 * A state reads like "Maine (ME)", a country is its name alone. Missing parts become empty text
 * instead of "undefined".
 */
const regionText = ({ regionName, regionCode }: Region, kind: 'country' | 'state') =>
  kind === 'state' ? `${regionName ?? ''} (${regionCode ?? ''})` : (regionName ?? '');

const styles = StyleSheet.create({
  message: { ...textRegular(14, colors.grayScale3), lineHeight: textSize(20) },
});
