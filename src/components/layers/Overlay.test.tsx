import { NavigationContext } from '@react-navigation/native';
import { ContextType } from 'react';
import { act, create } from 'react-test-renderer';

import { Overlay, OverlayHost } from './Overlay';
import { leaveScreen } from './overlayFocus';

jest.mock('./overlayFocus');
jest.useFakeTimers();

type Moment = 'in front' | 'behind' | 'closed';

function Screen({ moment }: { moment: Moment }) {
  const navigation = { isFocused: () => moment === 'in front', addListener: () => () => {} };
  return (
    <OverlayHost>
      <NavigationContext value={navigation as unknown as ContextType<typeof NavigationContext>}>
        {moment !== 'closed' && <Overlay>{null}</Overlay>}
      </NavigationContext>
    </OverlayHost>
  );
}

test.each<{ moments: Moment[]; takes: number; givesBack: number }>([
  { moments: ['in front'], takes: 1, givesBack: 1 },
  { moments: ['behind'], takes: 0, givesBack: 0 },
  { moments: ['in front', 'behind'], takes: 1, givesBack: 0 },
  { moments: ['behind', 'in front'], takes: 1, givesBack: 1 },
  { moments: ['in front', 'behind', 'in front'], takes: 1, givesBack: 1 },
])('a layer moves the focus only while its screen is in front: $moments', ({ moments, takes, givesBack }) => {
  const focus = jest.fn();
  jest.mocked(leaveScreen).mockReset().mockReturnValue({ focus });
  let screen: ReturnType<typeof create> | undefined;
  act(() => {
    screen = create(<Screen moment="closed" />);
  });
  for (const moment of [...moments, 'closed' as const]) act(() => screen?.update(<Screen moment={moment} />));
  expect(leaveScreen).toHaveBeenCalledTimes(takes);
  expect(focus).toHaveBeenCalledTimes(givesBack);
});

test('after a loader and the dialog that it led to, the focus is back where it was before both', () => {
  const focus = jest.fn();
  jest.mocked(leaveScreen).mockReset().mockReturnValueOnce({ focus }).mockReturnValue(null);
  const layers = (...shown: ('loader' | 'panel')[]) => (
    <OverlayHost>
      {shown.map((layer) => (
        <Overlay key={layer} layer={layer}>
          {null}
        </Overlay>
      ))}
    </OverlayHost>
  );
  let screen: ReturnType<typeof create> | undefined;
  act(() => {
    screen = create(layers());
  });
  const show = (next: ReturnType<typeof layers>) => act(() => screen?.update(next));
  show(layers('loader'));
  show(layers('loader', 'panel'));
  show(layers('panel'));
  expect(focus).not.toHaveBeenCalled();
  show(layers());
  expect(focus).toHaveBeenCalledTimes(1);
});
