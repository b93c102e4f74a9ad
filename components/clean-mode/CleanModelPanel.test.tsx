/*
 * Checks the panel on its own: which tab it shows as the gear in use changes, what it reports on a
 * press, and what stands there when no mode has levels. By default the labels aren't translated,
 * so tabs and buttons are found by their text keys.
 */
import { fireEvent, render, screen, within } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { getTaskModeOptions } from '@/config/robot-features';
import { CleanModelPanel } from './CleanModelPanel';

type Props = Partial<ComponentProps<typeof CleanModelPanel>>;

const modeOptions = getTaskModeOptions('Z7Ozi');
const onSelectGear = jest.fn();
const onSelectMode = jest.fn();
/**
 * Gives defaults that each test overrides; rerendering with it keeps the panel's own state.
 */
const panel = (props: Props) => (
  <CleanModelPanel
    currentGearModeId=""
    modeOptions={modeOptions}
    onSelectGear={onSelectGear}
    onSelectMode={onSelectMode}
    {...props}
  />
);
const press = (role: 'tab' | 'button', name: string) =>
  fireEvent.press(screen.getByRole(role, { name }));
/**
 * Gives the labels of what is selected. It finds them by their "t_" prefix, so it works only while
 * labels are untranslated.
 */
const selected = (role: 'tab' | 'button') =>
  screen
    .queryAllByRole(role, { selected: true })
    .map((view) => within(view).getByText(/^t_/).props.children);
const shownTab = () => selected('tab');

beforeEach(() => jest.clearAllMocks());

test('follows the gear in use, but not one that only comes back', () => {
  render(panel({ currentGearModeId: '3-2' }));
  const give = (currentGearModeId: string) => screen.rerender(panel({ currentGearModeId }));
  press('tab', 't_vacuuming');
  // The gear goes and the same one returns, so the tab that the user opened stays. No button is
  // selected, as gear 3-2 isn't on that tab.
  give('');
  give('3-2');
  expect([shownTab(), selected('button')]).toEqual([['t_vacuuming'], []]);
  give('5-2');
  expect([shownTab(), selected('button')]).toEqual([['t_scrub_and_vacuum'], ['t_strong']]);
  // Neither id belongs to a tab, so the last tab stays and nothing on it is selected.
  for (const withoutTab of ['1-1', 'x-2']) give(withoutTab);
  expect([shownTab(), selected('button')]).toEqual([['t_scrub_and_vacuum'], []]);
});

test('tells what is pressed; a locked mode leaves the level to choose', () => {
  render(panel({ translateLabel: (label) => label.slice(2) }));
  press('tab', 'thrust_dust');
  expect(onSelectMode).toHaveBeenLastCalledWith(expect.objectContaining({ value: 4 }));
  // Locked, the tab no longer reports, so the count stays at one. The level is still reported,
  // with mode 4 that was opened before.
  screen.rerender(panel({ disableModeSwitch: true }));
  press('tab', 't_vacuuming');
  press('button', 't_strong');
  expect(onSelectMode).toHaveBeenCalledTimes(1);
  expect(onSelectGear.mock.calls).toMatchObject([[{ value: 4 }, { value: 2 }]]);
});

test('without a mode that has levels there is nothing to choose', () => {
  render(panel({ modeOptions: modeOptions.filter(({ children }) => children.length === 0) }));
  screen.getByText('No data now');
  expect(screen.queryByRole('tab')).toBeNull();
});
