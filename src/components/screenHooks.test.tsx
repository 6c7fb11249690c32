import { NavigationContainer, StackActions } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { AppState, AppStateStatus } from 'react-native';
import { Provider } from 'react-redux';
import { act, create } from 'react-test-renderer';

import { refetchTabDataAfterChange } from '#/store/dashboardActions';
import { store } from '#/store/store';

import { navigation } from './navigation';
import { useCatchUp } from './useCatchUp';
import { useOnAccountsChanged } from './useOnAccountsChanged';
import { useOnReconnect } from './useOnReconnect';
import { useOnReturn } from './useOnReturn';

const Stack = createNativeStackNavigator();
const Other = () => null;

const step = (work: () => unknown) => act(async () => void work());
const push = (name: string) => step(() => navigation.dispatch(StackActions.push(name)));
const connect = (payload: boolean) => step(() => store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload }));

let unmount = () => {};
afterEach(() => step(unmount));

function useAll(heard: string[]) {
  useOnReturn((from) => heard.push(`back from ${from}`));
  useOnReconnect(() => heard.push('connected'));
  useOnAccountsChanged(() => heard.push('accounts'));
}

/** Opens a screen that uses the hooks, and returns what they have told it. */
async function openScreen(useHooks: (heard: string[]) => void = useAll): Promise<string[]> {
  const heard: string[] = [];
  function Screen() {
    useHooks(heard);
    return null;
  }
  await step(() => {
    ({ unmount } = create(
      <Provider store={store}>
        <NavigationContainer ref={navigation}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="OgItems" component={Screen} />
            <Stack.Screen name="ScHome" component={Other} />
            <Stack.Screen name="Checkout" component={Other} />
          </Stack.Navigator>
        </NavigationContainer>
      </Provider>,
    ));
  });
  return heard;
}

test('a return is told once, with the route that the screen had opened', async () => {
  const heard = await openScreen();
  await push('ScHome');
  await push('Checkout');
  expect(heard).toEqual([]);
  await step(() => navigation.dispatch(StackActions.popToTop()));
  await step(() => navigation.setParams({} as never));
  expect(heard).toEqual(['back from ScHome']);
});

test('only the screen in front hears of a regained connection', async () => {
  await connect(false);
  const heard = await openScreen();
  await connect(true);
  await push('ScHome');
  await connect(false);
  await connect(true);
  expect(heard).toEqual(['connected']);
});

test('a change of accounts from before the opening is told, and so is the next one', async () => {
  store.dispatch(refetchTabDataAfterChange(true));
  const heard = await openScreen();
  await step(() => store.dispatch(refetchTabDataAfterChange(true)));
  expect(heard).toEqual(['accounts', 'accounts']);
});

test('a screen catches up after more than a minute away and with the connection, also from below another', async () => {
  let now = 0;
  let tell = (_state: AppStateStatus) => {};
  jest.spyOn(Date, 'now').mockImplementation(() => now);
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
    tell = listener as typeof tell;
    return { remove: () => {} } as ReturnType<typeof AppState.addEventListener>;
  });
  async function leaveFor(seconds: number) {
    await step(() => tell('inactive'));
    now += seconds * 500;
    await step(() => tell('background'));
    now += seconds * 500;
    await step(() => tell('active'));
  }

  await connect(true);
  const heard = await openScreen((all) => useCatchUp(() => all.push('caught up')));
  await push('ScHome');
  for (const [act, calls] of [
    [() => leaveFor(50), 0],
    [() => leaveFor(50), 0],
    [() => leaveFor(61), 1],
    [() => connect(false), 1],
    [() => connect(true), 2],
  ] as const) {
    await act();
    expect(heard).toHaveLength(calls);
  }
  jest.restoreAllMocks();
});
