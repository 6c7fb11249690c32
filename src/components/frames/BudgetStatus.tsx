/*
 * Shows a unit's budgets: what is left, what was spent, and of how much. The phone screen takes
 * its list from the route params and the tablet overlay takes it from props, but both render the
 * same cards, so a change to a card shows in both. The clip is a button that leaves the reaction
 * to a press to its parent. No component here fetches or changes a budget.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { StoreBudgetWorkflow } from '#/api/accounts';
import { dayOf } from '#/foundation/day';
import { images } from '#/foundation/images';
import {
  colors,
  FONT_FAMILY,
  heightScale,
  normalize,
  textBold,
  textRegular,
  widthScale,
} from '#/foundation/theme';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { Card } from '../controls/Card';
import { DecorativeImage } from '../controls/DecorativeImage';
import { Header } from './Header';
import { HEADER_HEIGHT } from './HeaderBar';
import { TOUCH_TARGET } from '../controls/IconButton';
import type { StackParams } from '../navigation';
import { Overlay } from '../layers/Overlay';
import { TitleRow } from '../layers/TitleRow';
import { useGoBack } from '../useGoBack';

type Budget = StoreBudgetWorkflow;
type BudgetsProps = { budgetResponse: readonly Budget[] };

/** The phone's screen of the unit's budgets. */
export function BudgetHeader() {
  // The button that navigates here puts the budgets into the params, so the screen shows the list
  // as it was at that moment. Without params the list is empty and the note stands alone.
  const { params } = useRoute<RouteProp<StackParams, 'BudgetHeader'>>();
  return (
    <View style={styles.page}>
      <Header headerText={translate('budgetStatus')} showBack goBack={useGoBack()} />
      <ScrollView tabIndex={0} contentContainerStyle={styles.list}>
        <BudgetCards budgetResponse={params?.budgetResponse ?? []} />
      </ScrollView>
    </View>
  );
}

/** The unit's budgets, below the tablet's header. */
export function TabBudgetHeader({ budgetResponse, onCross }: BudgetsProps & { onCross: () => void }) {
  const title = translate('budgetStatus');
  // HEADER_HEIGHT leaves out the device's own bar, so this inset is added to it; otherwise the box
  // would start too high on devices with a status bar or notch.
  const { top } = useSafeAreaInsets();
  return (
    <Overlay
      name={title}
      shade="transparent"
      onClose={onCross}
      style={[styles.corner, { paddingTop: top + HEADER_HEIGHT }]}
    >
      <View style={styles.box}>
        <TitleRow title={title} onClose={onCross} />
        <ScrollView tabIndex={0} contentContainerStyle={styles.cards} alwaysBounceVertical={false}>
          <BudgetCards budgetResponse={budgetResponse} />
        </ScrollView>
      </View>
    </Overlay>
  );
}

/** The first budget in the tablet's header: what is left, and of what. */
export function BudgetClip({ budget, onPress }: { budget: Budget; onPress: () => void }) {
  // Empty text replaces null, because the name is measured and cut below and the label would
  // otherwise read out "null". A name of 18 characters is shown whole; one of 19 becomes its first
  // 15 and three dots. The label keeps the full name.
  const name = budget.workflowName ?? '';
  const left = budget.remainingBalancetext ?? '';
  return (
    <Pressable
      role="button"
      aria-label={`${a11yLabel('budget')}, ${left}, ${name}`}
      onPress={onPress}
      style={styles.clip}
    >
      <View style={styles.clipTexts}>
        <Text numberOfLines={1} style={styles.clipBalance}>
          {left}
        </Text>
        <Text numberOfLines={1} style={styles.clipName}>
          {name.length > 18 ? `${name.slice(0, 15)}...` : name}
        </Text>
      </View>
      <DecorativeImage source={images.Budget} style={styles.clipPicture} />
    </Pressable>
  );
}

/**
 * Cards are keyed by position, which is enough as long as they hold no state of their own.
 */
function BudgetCards({ budgetResponse }: BudgetsProps) {
  return (
    <>
      <Text style={styles.note}>{translate('remaingBudgetValueIncludeItemInCart')}</Text>
      {budgetResponse.map((budget, index) => (
        <BudgetCard key={index} budget={budget} />
      ))}
    </>
  );
}

/**
 * Balance and bar are judged apart: a remainingBalance below 0 colours the text, while the bar
 * goes by budgetSpent and budgetValue.
 */
function BudgetCard({ budget }: { budget: Budget }) {
  const { budgetSpent: spent, budgetValue: value } = budget;
  // An unknown value counts as Infinity, so no positive sum exceeds it. Spending exactly the value
  // is still within it: 100 of 100 stays green, 120 of 100 takes the error colour.
  const isOver = spent !== null && (spent < 0 || spent > (value ?? Infinity));
  const color = isOver ? colors.error : '#5D9D52';
  return (
    <Card mainViewStyle={styles.card}>
      <View style={styles.nameRow}>
        <DecorativeImage source={images.CircleCheck} style={styles.check} />
        <Text style={styles.name}>{budget.workflowName}</Text>
      </View>
      <Text style={[styles.balance, (budget.remainingBalance ?? 0) < 0 && styles.overdrawn]}>
        {budget.remainingBalancetext}
      </Text>
      <Text style={styles.text}>
        {translate('remainingBalanceFor')} {inEnglish(budget.startDate, 'MMM D')} -{' '}
        {inEnglish(budget.endDate, 'MMM D, YYYY')}
      </Text>
      <View style={styles.track}>
        <View style={[styles.fill, { width: `${percentSpent(budget)}%`, backgroundColor: color }]} />
      </View>
      <Text style={styles.text}>
        {translate('spent')} <Text style={styles.bold}>{currencyFormat(spent)}</Text>{' '}
        {translate('Of').toLowerCase()} {currencyFormat(value)}
      </Text>
    </Card>
  );
}

/** From 0 to 100. Anything spent of an empty budget is all of it. */
function percentSpent({ budgetSpent, budgetValue }: Budget): number {
  // Tested before the value is looked at, so 0 spent of a budget of 0 gives 0 and not 100, and a
  // negative sum can't become a negative width.
  if (budgetSpent == null || budgetValue == null || budgetSpent <= 0) return 0;
  // Dividing only by a value above 0 keeps Infinity and NaN out of the width. 30 of 120 gives 25,
  // 150 of 100 is cut to 100, and 5 of 0 gives 100.
  return budgetValue > 0 ? Math.min((budgetSpent / budgetValue) * 100, 100) : 100;
}

/** The days of a budget read the same in every language. */
const inEnglish = (date: string | null, pattern: string) => dayOf(date)?.locale('en').format(pattern) ?? date;

const slate = '#2C3A3A';

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  list: { padding: widthScale(12), gap: heightScale(12), paddingBottom: heightScale(80) },
  corner: { alignItems: 'flex-end', justifyContent: 'flex-start', paddingRight: widthScale(104) },
  box: {
    width: widthScale(320),
    maxWidth: '100%',
    maxHeight: heightScale(552),
    borderRadius: normalize(10),
    backgroundColor: 'rgba(250,250,250,0.98)',
    boxShadow: '0 8px 24px rgba(0, 24, 106, 0.25)',
  },
  cards: { padding: widthScale(12), gap: heightScale(10) },
  note: textBold(12, slate),
  card: { gap: heightScale(6) },
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  check: { width: normalize(16), height: normalize(16), resizeMode: 'contain', tintColor: colors.black },
  name: { flex: 1, ...textBold(14, slate) },
  balance: textBold(22, slate),
  overdrawn: { color: colors.errorText },
  text: textRegular(12, colors.grayScale3),
  bold: { color: slate, fontFamily: FONT_FAMILY.LatoBold },
  track: { height: 8, borderRadius: 4, backgroundColor: colors.grayScale1, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 4 },
  clip: {
    minHeight: TOUCH_TARGET,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginRight: 4,
    paddingHorizontal: 12,
    borderRadius: normalize(8),
    backgroundColor: '#F3F4F4',
  },
  clipTexts: { flexShrink: 1, alignItems: 'flex-end' },
  clipBalance: textBold(12, slate),
  clipName: textRegular(11, colors.grayScale3),
  clipPicture: { width: normalize(20), height: normalize(20), resizeMode: 'contain', tintColor: slate },
});
