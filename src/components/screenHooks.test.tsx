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

describe('after an absence', () => {
  const second = 1000;
  let clock = { wall: 0, steady: 0 };
  let tell = (_state: AppStateStatus) => {};
  beforeEach(() => {
    jest.spyOn(Date, 'now').mockImplementation(() => clock.wall);
    jest.spyOn(performance, 'now').mockImplementation(() => clock.steady);
    jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
      tell = listener as typeof tell;
      return { remove: () => {} } as ReturnType<typeof AppState.addEventListener>;
    });
  });
  afterEach(() => jest.restoreAllMocks());

  async function leaveFor(wall: number, steady = wall, meanwhile = async () => {}) {
    await step(() => tell('inactive'));
    await step(() => tell('background'));
    clock = { wall: clock.wall + wall * second, steady: clock.steady + steady * second };
    await meanwhile();
    await step(() => tell('active'));
  }
  const open = (succeeds = () => true) =>
    openScreen((heard) =>
      useCatchUp(
        () => heard.push('caught up') > 0 && succeeds(),
        () => heard.push('connected'),
      ),
    );

  test('a screen catches up when it was longer than a minute, whatever the clocks say', async () => {
    await connect(true);
    const heard = await open();
    await leaveFor(50);
    await leaveFor(50);
    expect(heard).toEqual([]);
    await leaveFor(61);
    await leaveFor(8 * 3600, 1); // the device slept
    await leaveFor(-3600, 61); // the clock was set back
    expect(heard).toHaveLength(3);
    await push('ScHome');
    await leaveFor(61);
    expect(heard).toHaveLength(4);
  });

  test('what has failed is tried again, but not for ever', async () => {
    await connect(true);
    const succeeds = jest.fn().mockReturnValue(false).mockReturnValueOnce(false).mockReturnValueOnce(true);
    const heard = await open(succeeds);
    jest.useFakeTimers({ doNotFake: ['Date', 'performance'] });
    for (const calls of [2, 5]) {
      await leaveFor(61);
      for (let tries = 0; tries < 9; tries++) await step(() => jest.advanceTimersByTime(60_000));
      expect(heard).toHaveLength(calls);
    }
    jest.useRealTimers();
  });

  test('a phone that was put away before the next try makes it when it is taken up', async () => {
    await connect(true);
    const heard = await open(jest.fn().mockReturnValue(true).mockReturnValueOnce(false));
    jest.useFakeTimers({ doNotFake: ['Date', 'performance'] });
    await leaveFor(61);
    for (const calls of [2, 2]) {
      await leaveFor(10, 10, () => step(() => jest.advanceTimersByTime(10_000)));
      expect(heard).toHaveLength(calls);
    }
    jest.useRealTimers();
  });

  test('with the connection it catches up once, and again only if that has failed', async () => {
    await connect(true);
    let succeeds = false;
    const heard = await open(() => succeeds);
    await leaveFor(61, 61, () => connect(false));
    expect(heard).toEqual([]);
    await connect(true);
    await leaveFor(10);
    expect(heard).toEqual(['caught up']);
    succeeds = true;
    for (const isConnected of [false, true, false, true]) await connect(isConnected);
    expect(heard).toEqual(['caught up', 'caught up', 'connected']);

    await connect(false);
    await leaveFor(10, 10, () => connect(true));
    await leaveFor(61, 61, async () => {
      await connect(false);
      await connect(true);
    });
    expect(heard.slice(3)).toEqual(['connected', 'caught up']);
  });
});
