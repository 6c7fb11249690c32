import { render, screen } from '@testing-library/react-native';

import { today } from '#/foundation/day';

import { DateInput } from './DateInput';

jest.mock('@react-native-community/datetimepicker', () => ({ __esModule: true, default: 'DateTimePicker' }));

test("a host's new handlers are called, but don't reach the dialog, which would jump back", () => {
  const input = (onChange: () => void) => (
    <DateInput name="Day" mode="date" value={today()} onChange={onChange} onDismiss={() => {}} />
  );
  render(input(() => {}));
  const { onValueChange, onDismiss } = screen.root.props;
  const newer = jest.fn();
  screen.rerender(input(newer));

  expect(screen.root.props).toMatchObject({ onValueChange, onDismiss });
  onValueChange({}, new Date());
  expect(newer).toHaveBeenCalled();
});
