/*
 * Checks what `MyInput` lets the user do when it is read-only, and how it handles focus and an
 * error text.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { TextInput } from 'react-native';
import { MyInput } from './MyInput';

// The wait before the focus is a timer, which the second test moves on by hand.
beforeEach(() => jest.useFakeTimers());

const field = { label: 'Name', value: 'Hall', onChangeText: () => {} };

test('a read-only field shows its text and offers no way to change it', async () => {
  render(<MyInput {...field} />);
  // Lets pending promises settle, with the state updates they cause, before the queries.
  await act(async () => {});
  screen.getByRole('button');
  screen.rerender(<MyInput {...field} readOnly />);
  expect(screen.getByLabelText('Name').props).toMatchObject({ readOnly: true, value: 'Hall' });
  expect(screen.queryByRole('button')).toBeNull();
});

test('the focus is taken once the window is there, and reported; an error stands below', () => {
  // The spy sits on the prototype because the instance that the ref will hold does not exist
  // before the render.
  const focus = jest.spyOn(TextInput.prototype, 'focus');
  const onFocus = jest.fn();
  render(<MyInput {...field} autoFocus onFocus={onFocus} error="Too short" />);
  expect(focus).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(300));
  expect(focus).toHaveBeenCalledTimes(1);
  fireEvent(screen.getByLabelText('Name'), 'focus');
  expect(onFocus).toHaveBeenCalledTimes(1);
  screen.getByText('Too short');
});
