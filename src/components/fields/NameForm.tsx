import { ReactNode, useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, heightScale, textRegular, textSize } from '#/foundation/theme';

import { EntryFrame } from './EntryFrame';
import { TextField } from './TextField';

type NameFormProps = {
  title: string;
  /** What the new thing is good for. */
  message?: string;
  /** The field's label. */
  label: string;
  /** The current name. */
  value?: string;
  buttonText: string;
  /** Drops characters that a name can't hold. */
  clean?: (text: string) => string;
  autoFocus?: boolean;
  onClose: () => void;
  /** The name exactly as typed. The form stays until its parent unmounts it. */
  onSubmit: (name: string) => void;
  /** Below the field, such as the switch of a private list. */
  children?: ReactNode;
};

/** Asks for a new or changed name: in a sheet on phones, in a dialog on tablets. */
export function NameForm(props: NameFormProps) {
  const { title, message, label, buttonText, clean = (text) => text, onClose, onSubmit } = props;
  const [name, setName] = useState(props.value ?? '');

  const disabled = name.trim() === '';
  const submit = () => onSubmit(name);
  return (
    <EntryFrame {...{ title, buttonText, disabled, onClose }} onSubmit={submit}>
      {Boolean(message) && <Text style={styles.message}>{message}</Text>}
      <TextField
        label={label}
        value={name}
        onChangeText={(text) => setName(clean(text))}
        onSubmitEditing={disabled ? undefined : submit}
        returnKeyType="done"
        autoFocus={props.autoFocus ?? true}
        autoCorrect={false}
        changeColorOnFocus
        style={styles.field}
      />
      {props.children}
    </EntryFrame>
  );
}

const styles = StyleSheet.create({
  message: { ...textRegular(14, colors.grayScale3), lineHeight: textSize(20) },
  field: { marginTop: heightScale(isTablet ? 16 : 0) },
});
