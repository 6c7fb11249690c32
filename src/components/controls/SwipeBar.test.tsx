import { fireEvent, render, screen } from '@testing-library/react-native';

import { SwipeBar } from './SwipeBar';

test('a bar that is disabled under the finger goes back at once', () => {
  const draw = (disabled: boolean) => (
    <SwipeBar label="Swipe" behind="Hold" distance={300} disabled={disabled} onRelease={() => {}} />
  );
  const place = () => /"translateX":(\d+)/.exec(JSON.stringify(screen.toJSON()))![1];
  render(draw(false));
  fireEvent(screen.root.children.at(-1) as typeof screen.root, 'responderMove', {
    touchHistory: { touchBank: [{ startPageX: 0, currentPageX: 150 }], mostRecentTimeStamp: 1 },
  });
  screen.rerender(draw(false));
  expect(place()).toBe('150');
  screen.rerender(draw(true));
  screen.rerender(draw(false));
  expect(place()).toBe('0');
});
