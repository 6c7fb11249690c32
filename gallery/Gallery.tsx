import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';

import { Button } from '#/components/controls/Button';
import { navigation, StackParams } from '#/components/navigation';
import { OverlayHost } from '#/components/layers/Overlay';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, textBold, textRegular } from '#/foundation/theme';
import { store } from '#/store/store';
import { setI18nConfig } from '#/texts';

import { MessageHost } from '#/app/MessageHost';
import { pageOf, pages } from './pages';
import { fillStore } from './samples';
import { Page, State, Tell } from './show';

// For development and tests only: shared components, each by itself, at /gallery in the browser.
//   /gallery/Counter      in all its states
//   ?language=fr-CA       in other texts
//   ?text=200             with larger text

const address = new URL(globalThis.location.href);
const [, , name = ''] = address.pathname.split('/');

// Where components lead to; the gallery itself is in the place of the homes.
const routes = ['DrawerNavigator', 'BudgetHeader', 'SwitchUnit', 'ScHome', 'TabScHome'] as const;
const Stack = createNativeStackNavigator<StackParams>();

export function Gallery() {
  return (
    <SafeAreaProvider>
      <Provider store={store}>
        <OverlayHost>
          <NavigationContainer ref={navigation} documentTitle={{ formatter: () => name || 'Gallery' }}>
            <Stack.Navigator
              initialRouteName="DrawerNavigator"
              screenOptions={{
                headerShown: false,
                contentStyle: { backgroundColor: colors.screenBackground },
              }}
              screenLayout={({ children, route }) =>
                route.name === 'DrawerNavigator' ? children : <Elsewhere route={route.name} />
              }
            >
              {routes.map((route) => (
                <Stack.Screen key={route} name={route} component={name ? Shown : Index} />
              ))}
            </Stack.Navigator>
          </NavigationContainer>
          <MessageHost />
        </OverlayHost>
      </Provider>
    </SafeAreaProvider>
  );
}

function Index() {
  return (
    <ScrollView contentContainerStyle={styles.index}>
      <Text role="heading" style={styles.title}>
        Gallery
      </Text>
      {Object.keys(pages).map((piece) => (
        <Text key={piece} style={styles.link} {...{ href: `/gallery/${piece}${address.search}` }}>
          {piece}
        </Text>
      ))}
    </ScrollView>
  );
}

function Shown() {
  const [page, setPage] = useState<Page | null>(null);
  const load = pageOf(name);
  useEffect(() => {
    setI18nConfig({ languageTag: address.searchParams.get('language') ?? 'en-US', isRTL: false });
    fillStore();
    void load?.().then((file) => setPage(file.default));
  }, [load]);

  if (!load) return <Text style={styles.title}>{`There is no component "${name}".`}</Text>;
  if (!page) return null;
  const [First] = Object.values(page.states);
  if (page.full && First) return <First tell={() => {}} />;
  return (
    <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled" tabIndex={0}>
      <Text role="heading" style={styles.title}>
        {name}
      </Text>
      {Object.entries(page.states).map(([words, state]) => (
        <Region key={words} words={words} state={state} page={page} />
      ))}
    </ScrollView>
  );
}

function Region({
  words,
  state: Piece,
  page: { wide = false, height },
}: {
  words: string;
  state: State;
  page: Page;
}) {
  const [told, setTold] = useState('');
  const tell: Tell = (message, ...values) => setTold([message, ...values.flatMap(inWords)].join(' '));
  const region = useRef<View>(null);
  useEffect(() => {
    if (words === 'focused' && region.current instanceof HTMLElement)
      region.current.querySelector('input')?.focus({ preventScroll: true });
  }, [words]);
  return (
    <View
      ref={region}
      role="region"
      aria-label={words}
      style={[styles.region, (wide || !isTablet) && styles.wide]}
    >
      <Text style={styles.words}>{words}</Text>
      <View style={height !== undefined && { height }}>
        <Piece tell={tell} />
      </View>
      <Text style={styles.told}>{told}</Text>
    </View>
  );
}

// Press events and the like say nothing.
const inWords = (value: unknown) =>
  typeof value === 'object' && value !== null && 'nativeEvent' in value
    ? []
    : [JSON.stringify(value) ?? 'nothing'];

/** Any route of the app, to see what becomes of a component whose screen is no longer in front. */
const Elsewhere = ({ route }: { route: string }) => (
  <View style={styles.page}>
    <Text role="heading" style={styles.title}>
      {route}
    </Text>
    <Button buttonText="Go back" onButtonPress={() => navigation.goBack()} />
  </View>
);

const styles = StyleSheet.create({
  index: { padding: 24, gap: 4 },
  page: { padding: 16, gap: 16, flexDirection: 'row', flexWrap: 'wrap' },
  title: { width: '100%', ...textBold(22) },
  link: { paddingVertical: 12, ...textRegular(16, colors.blueShade) },
  region: { width: '48%', gap: 8, paddingVertical: 8 },
  wide: { width: '100%' },
  words: { color: colors.grayScale3, fontFamily: FONT_FAMILY.LatoBold, fontSize: 13 },
  told: { minHeight: 18, color: '#00695C', fontFamily: 'monospace', fontSize: 13 },
});
