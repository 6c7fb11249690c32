import { StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import { IconButton } from '#/components/controls/IconButton';
import { colors, textBold, widthScale } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { FiscalDateView } from '../home/FiscalDateView';

type TabRightHeaderProps = {
  label: string;
  showBack?: boolean;
  onPressBack?: () => void;
  /** Shows the week, which leaves less room for the title. */
  isFiscalEnable?: boolean;
  fiscalDateValue?: string;
  isGridView: boolean;
  /** Cards can't be chosen now. */
  isDisabled?: boolean;
  onPressIcon: (view: 'gridView' | 'tableView') => void;
  headerContainer?: StyleProp<ViewStyle>;
};

/** The title bar of the tablet inventory's right pane. */
export function TabRightHeader({ label, isFiscalEnable, isGridView, ...props }: TabRightHeaderProps) {
  const isCut = isFiscalEnable && label.length > roomBesideWeek;
  const tint = (isShown: boolean) => (isShown ? colors.blueShade : colors.black);
  return (
    <View style={[styles.bar, props.headerContainer]}>
      {props.showBack && <IconButton picture="Back" name={a11yLabel('back')} onPress={props.onPressBack} />}
      <Text role="heading" aria-label={label} style={styles.title}>
        {isCut ? `${label.slice(0, roomBesideWeek)}...` : label}
      </Text>
      {isFiscalEnable && (
        <FiscalDateView
          isConnected
          disable
          showFiscal={false}
          fiscalDateValue={props.fiscalDateValue}
          style={styles.week}
        />
      )}
      <IconButton
        picture="Grid"
        name={a11yLabel('cardView')}
        color={props.isDisabled ? colors.disabledGray : tint(isGridView)}
        disabled={props.isDisabled}
        onPress={() => props.onPressIcon('gridView')}
      />
      <IconButton
        picture="Table"
        name={a11yLabel('tableView')}
        color={tint(!isGridView)}
        onPress={() => props.onPressIcon('tableView')}
      />
    </View>
  );
}

const roomBesideWeek = 13;

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    paddingVertical: 6,
    paddingHorizontal: widthScale(8),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
  title: {
    flex: 1,
    minWidth: widthScale(100),
    paddingVertical: 8,
    paddingLeft: widthScale(8),
    ...textBold(18),
  },
  week: { marginRight: widthScale(8) },
});
