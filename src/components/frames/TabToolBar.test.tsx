import { useEffect } from 'react';
import { Provider } from 'react-redux';
import { act, create, ReactTestRenderer } from 'react-test-renderer';

import { store } from '#/store/store';

import { Dictation } from '../search/Dictation';
import { TabToolBar } from './TabToolBar';
import { useSearchText } from '../search/useSearchText';

jest.mock('../search/Dictation', () => ({ Dictation: jest.fn() }));
jest.mock('../layers/PopOver', () => ({ PopOver: ({ children }: { children: unknown }) => children }));
jest.useFakeTimers();

test('dictation listens once, though the search opens beneath it', () => {
  const listen = jest.fn();
  jest.mocked(Dictation).mockImplementation(function Listening() {
    useEffect(() => void listen(), []);
    return <></>;
  });
  const Bar = () => <TabToolBar search={useSearchText(() => {})} showSearchOptions />;
  let bar: ReactTestRenderer | undefined;
  act(() => {
    bar = create(
      <Provider store={store}>
        <Bar />
      </Provider>,
    );
  });
  act(() => bar?.root.findByProps({ picture: 'Mic' }).props.onPress());
  act(() => jest.runOnlyPendingTimers());
  expect(bar?.root.findAllByProps({ role: 'searchbox' })).not.toHaveLength(0);
  expect(listen).toHaveBeenCalledTimes(1);
});
