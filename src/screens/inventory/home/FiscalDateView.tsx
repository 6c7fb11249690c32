import { useState } from 'react';
import { StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import type { FiscalWeek } from '#/api/inventory';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { IconButton } from '#/components/controls/IconButton';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';
import type { fiscalLines } from '#/offline/weekLabel';
import { translate } from '#/texts';

type FiscalDateViewProps = {
  /** A phone takes `fiscalLines`, a tablet `getFiscalLabel`; without a label only the caption is rendered. */
  fiscalDateValue?: ReturnType<typeof fiscalLines> | string | null;
  /** Whether the screen's list of weeks is open. */
  showFiscal: boolean;
  onPress?: () => void;
  isConnected: boolean;

  // Phones
  fiscalDatesData?: readonly FiscalWeek[];
  autoSyncEnabled?: boolean;

  // Tablets
  disable?: boolean;
  showDropDown?: boolean;
  style?: StyleProp<ViewStyle>;

  // The app does not use this.
  fiscalContainerStyle?: StyleProp<ViewStyle>;
};

/** The fiscal week that is being counted; a press asks the screen for its list of weeks. */
export const FiscalDateView = (props: FiscalDateViewProps) =>
  isTablet ? <WeekField {...props} /> : <WeekPanel {...props} />;

function WeekPanel({
  showFiscal,
  fiscalDatesData = [],
  autoSyncEnabled = true,
  ...props
}: FiscalDateViewProps) {
  // The arrow flips on a press, even where the screen opens no list because there is only one week.
  const [open, setOpen] = useState(showFiscal);
  const [before, setBefore] = useState(showFiscal);
  if (showFiscal !== before) {
    setBefore(showFiscal);
    setOpen(showFiscal);
  }
  function turn() {
    if (!fiscalDatesData.length || !props.isConnected) return;
    setOpen(!open);
    if (!open) props.onPress?.();
  }

  const { fiscalDateValue: label } = props;
  return (
    <View style={[styles.panel, props.fiscalContainerStyle]}>
      <View style={styles.top}>
        <DecorativeImage source={images.calender} style={styles.calendar} />
        <Text style={styles.caption}>{translate('FiscalWeek')}</Text>
        <IconButton
          picture={open ? 'UpArrow' : 'DownArrow'}
          name={`${translate('Select')} ${translate('FiscalWeek')}`}
          size={16}
          disabled={!autoSyncEnabled}
          onPress={turn}
        />
      </View>
      {label && typeof label === 'object' && (
        <View style={styles.label}>
          <Text style={styles.upper}>{label.uperLabel}</Text>
          <Text style={styles.lower}>{label.lowerLabel}</Text>
        </View>
      )}
    </View>
  );
}

function WeekField({ fiscalDateValue, disable, showDropDown, ...props }: FiscalDateViewProps) {
  return (
    <View style={[styles.row, props.style]}>
      <Text style={styles.tabletCaption}>{translate('FiscalWeek').toUpperCase()}</Text>
      <MaterialTouchable
        label={`${translate('Select')} ${translate('FiscalWeek')}`}
        value={typeof fiscalDateValue === 'string' && fiscalDateValue ? fiscalDateValue : '  '}
        numberOfLines={2}
        inputFocus={props.showFiscal}
        changeColorOnFocus
        isDisabled={disable}
        showDropDown={showDropDown}
        onPressInput={() => props.isConnected && props.onPress?.()}
        style={{ width: widthScale(showDropDown ? 490 : 270), maxWidth: '100%' }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    paddingLeft: 16,
    borderWidth: 1,
    borderColor: '#DFE2E2',
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  top: { flexDirection: 'row', alignItems: 'center' },
  calendar: { width: normalize(18), height: normalize(18), resizeMode: 'contain' },
  caption: { flex: 1, marginLeft: 8, ...textRegular(14, '#445354') },
  label: { paddingRight: 16, paddingBottom: 12, gap: 2 },
  upper: textBold(15, '#092425'),
  lower: textRegular(12, '#445354'),
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: widthScale(8) },
  tabletCaption: textBold(12, colors.black),
});
