/*
 * Draws the strip on top of the products' table in one of two forms: the column titles, or a bar
 * with the actions for the selected rows. The titles take their widths from the same `cellStyle`
 * as the cells below, which keeps the two in line. No state is held here; each press goes straight
 * to a callback of the caller.
 */
import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { CheckBox } from '#/components/controls/CheckBox';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { colors, textBold } from '#/foundation/theme';
import { translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

import { shared } from '../styles';
import type { ShownColumn } from './columns';
import { cellStyle } from './TableRow';

type TableHeadProps = { columns: readonly ShownColumn[]; hasGrips: boolean; choiceBox: ReactNode };

/**
 * Spacer, choice box and titles follow the order of grip, check box and cells in `TableRow`; a
 * change of order has to be made in both. A `choiceBox` of false renders nothing and takes no
 * room.
 */
export const TableHead = ({ columns, hasGrips, choiceBox }: TableHeadProps) => (
  <View style={shared.tableHead}>
    {hasGrips && <View style={styles.grip} />}
    {choiceBox}
    {columns.map((column) => (
      <Text
        key={column.key}
        numberOfLines={2}
        style={[shared.columnTitle, cellStyle(column), { textAlign: column.align }]}
      >
        {translate(column.title).toLocaleUpperCase()}
      </Text>
    ))}
  </View>
);

/**
 * There is no plain `true`: the box is either empty, and a press selects, or mixed, and a press
 * clears. The label follows from that.
 */
type ChoiceBoxProps = { checked: false | 'mixed'; disabled?: boolean; onPress: () => void };

/** Chooses all rows; with some chosen, it clears the choice. */
export const ChoiceBox = (props: ChoiceBoxProps) => (
  <CheckBox label={translate(props.checked ? 'ClearAll' : 'SelectAll')} {...props}>
    {null}
  </CheckBox>
);

type SelectionBarProps = {
  /**
   * Only displayed. The bar has no form for zero, so the caller leaves it out when nothing is
   * selected.
   */
  count: number;
  onClear: () => void;
  /** Without it all rows are chosen already. */
  onSelectAll?: () => void;
  onMove: () => void;
  onDelete: () => void;
};

/** As high as the head whose place it takes, so that no row moves under the finger. */
export const SelectionBar = ({ count, onClear, onSelectAll, onMove, onDelete }: SelectionBarProps) => (
  <View style={[shared.tableHead, styles.bar]}>
    <View style={styles.grip} />
    <ChoiceBox checked="mixed" onPress={onClear} />
    <Text
      style={styles.text}
    >{`${itemsInsideLine(count)} ${translate('Selected').toLocaleLowerCase()}`}</Text>
    {onSelectAll && (
      <>
        <View style={styles.divider} />
        <TextLink text={translate('SelectAll')} onPress={onSelectAll} />
      </>
    )}
    <View style={styles.gap} />
    <Action picture="Move" text={translate('Move')} onPress={onMove} />
    <View style={styles.divider} />
    <Action picture="Trash" text={translate('Delete')} onPress={onDelete} />
  </View>
);

/**
 * One text serves as the visible label and as the button's name, so the two can't differ.
 */
const Action = ({
  picture,
  text,
  onPress,
}: {
  picture: 'Move' | 'Trash';
  text: string;
  onPress: () => void;
}) => (
  <IconButton picture={picture} name={text} size={18} onPress={onPress} style={styles.action}>
    <Text style={styles.text}>{text}</Text>
  </IconButton>
);

/**
 * `grip` has to stay as wide as the grip in `TableRow`, or the titles shift against their cells.
 * `gap` takes all the free width and so pushes Move and Delete to the far end.
 */
const styles = StyleSheet.create({
  grip: { width: TOUCH_TARGET },
  bar: { backgroundColor: colors.highlight },
  text: { paddingHorizontal: 8, ...textBold(14) },
  divider: { width: 1, height: 24, marginLeft: 8, backgroundColor: colors.disabledGray },
  gap: { flex: 1 },
  action: { paddingHorizontal: 16 },
});
