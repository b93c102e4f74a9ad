/*
 * Runs the user pages in the whole app against a simulated server. A test opens a route as some
 * account, presses what a user would press, and then checks the screen, the requests received and
 * the simulator's own data. `sim.answer` replaces or delays an answer to bring about refusals and
 * late arrivals, and `sim.world` is edited directly where the server's data should change behind
 * the app's back. The helpers below look into that shared simulator, so their results depend on
 * when they are called.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { fill, openApp, pathname, press } from '@/jest/open-app';
import { writeRecordParam } from '@/lib/route-record';
import { launchSimulators } from '@/simulator/in-test';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * Gives the requests received for a path up to now. Tests compare its length before and after a
 * step, or its JSON bodies with the expected ones.
 */
const sent = (path: string) => sim.received.find(path);
/**
 * Reads the simulator's own record, so an expectation on it proves that the change reached the
 * server and not just the screen.
 */
const person = (username: string) => sim.world.users.find((user) => user.username === username);
const at = (path: string) => waitFor(() => expect(pathname()).toBe(path));
/**
 * Uses queryAll, which gives an empty list where getAll would throw, and waits because rows go
 * after an answer.
 */
const isGone = (name: string) =>
  waitFor(() => expect(screen.queryAllByRole('button', { name }).length).toBe(0));

describe('the people of an organisation', () => {
  test('a removed one stays away when an older list comes late, and shows again once added', async () => {
    // One online state for each of four users: the number 1 is online, while 0, a missing value
    // and the string '1' must all read as offline. That makes the three that are counted below.
    const states = [{ isonline: 1 }, { isonline: 0 }, {}, { isonline: '1' }];
    const data = listNow().map((user, index) => ({ ...user, ...states[index] }));
    sim.answer({ path: '/account/userlist', times: 1, code: 200, data });
    await openApp(sim, '/userlist', { account: 'demo' });
    await screen.findByText(/demo.*\[Online\]/);
    expect(screen.getAllByText(/\[Offline\]$/)).toHaveLength(3);

    // The chevron has no press handler of its own, so the event climbs to the row around it. This
    // covers the row's wide touch area; the last chevron belongs to the last person.
    fireEvent.press(screen.UNSAFE_getAllByProps({ name: 'chevron-forward' }).at(-1)!);
    await at('/userlist/userInfo');
    act(() => router.back());
    await at('/userlist');

    await press('Add new users');
    await at('/userlist/addUser');
    // The body is built now, while the viewer is still a member, and arrives 400 ms after the
    // request made on returning. The removal below is meant to overtake it.
    sim.answer({ path: '/account/userlist', delay: 400, times: 1, code: 200, data: listNow() });
    await press('Back');
    await press('Remove viewer');
    await press('I agree');
    await isGone('Remove viewer');
    // Counted after the removal, to show later that the list wasn't requested again. The wait of
    // 600 ms outlasts the delay of 400 ms, so the older list has had its time to arrive.
    const asked = sent('/account/userlist').length;
    await new Promise((resolve) => setTimeout(resolve, 600));
    expect(screen.queryAllByRole('button', { name: 'Remove viewer' }).length).toBe(0);
    expect(sent('/account/userlist')).toHaveLength(asked);
    expect(person('viewer')?.projectIds).toEqual([]);

    // Gives the viewer a project on the server without using the form. Coming back from the add
    // page must then load a list that has him again, so a removal doesn't hide him for good.
    person('viewer')?.projectIds.push('1');
    await press('Add new users');
    await at('/userlist/addUser');
    await press('Back');
    await screen.findByRole('button', { name: 'Remove viewer' });
  });

  test('a removal names who goes, and is for others; a refused one asks on, and a late answer closes no other question', async () => {
    await openApp(sim, '/userlist', { account: 'demo' });
    await press('Remove viewer');
    // In the row, too.
    expect(screen.getAllByText('viewer')).toHaveLength(2);
    expect(screen.queryAllByRole('button', { name: 'Remove demo' }).length).toBe(0);
    // Refuses once. The question must stay open, as 'I agree' is pressed again below without
    // opening it anew.
    sim.answer({ path: '/account/userremove', code: 400, message: 'No', times: 1 });
    await press('I agree');
    await screen.findByText('No');
    // Delays the second answer by 300 ms, which leaves time to cancel and to ask about the
    // operator before it arrives.
    sim.answer({ path: '/account/userremove', delay: 300, times: 1 });
    await press('I agree');
    await press('Cancel');
    await press('Remove operator');
    // The viewer's row going shows that the late answer has been handled. Had it also closed the
    // operator's question, the next press would find no 'I agree'.
    await isGone('Remove viewer');
    await press('I agree');
    await isGone('Remove operator');
  });
});

/** What the server would say now. */
const listNow = () =>
  sim.world.users.map(({ id, username, nike }) => ({ id, account: username, name: nike }));

describe('somebody new', () => {
  test('joins the ticked projects in their own order', async () => {
    // The selector offers projects that the person isn't in, and the final check expects exactly
    // the two ticked here, so he starts with none.
    if (person('viewer')) person('viewer')!.projectIds = [];
    await openApp(sim, '/userlist/addUser', { account: 'demo' });
    // With every field empty, the account is the first gap and its message the one shown.
    await press('Add');
    await screen.findByText('Please enter phone number or username.');
    // The spaces must be gone from the request, which is checked to carry 'viewer'.
    await fill('Username', ' viewer ');
    await press('Please select project name');
    // Ticked in reverse on purpose: the field must still read 'Station/Shopping centre' and the
    // request carry '1' before '2', as offered.
    await press('Shopping centre', 'checkbox');
    await press('Station', 'checkbox');
    await press('Confirm');
    await screen.findByText('Station/Shopping centre');
    // Account and projects are filled in by now, so the missing role alone must hold the request
    // back.
    await press('Add');
    expect(sent('/user/addUser2Project')).toEqual([]);
    await press('Please choose user role');
    await press('Project Manager');
    await screen.findByRole('button', { name: 'Project Manager' });
    await press('Add');
    await waitFor(() =>
      expect(person('viewer')).toMatchObject({ projectIds: ['1', '2'], role: '2' }),
    );
    expect(sent('/user/addUser2Project').map(({ json }) => json)).toEqual([
      { account: 'viewer', appRole: '2', projectIds: ['1', '2'] },
    ]);
  });

  // A project manager isn't required to choose, so cancelling the options leaves no role and the
  // request falls back to '0'. The role of project manager isn't offered to him either.
  test('gets the least role from a project manager who names none', async () => {
    await openApp(sim, '/userlist/addUser', { account: 'manager' });
    await press('Please choose user role');
    await screen.findByText('Regular User\u200b(View Only)');
    expect(screen.queryAllByText('Project Manager').length).toBe(0);
    await press('Cancel');
    await fill('Username', 'operator');
    await press('Please select project name');
    await press('Museum', 'checkbox');
    await press('Confirm');
    await press('Add');
    await waitFor(() => expect(person('operator')?.role).toBe('0'));
  });
});

describe('one person', () => {
  // Opens the page with a record in the route, as the list does. The role shown comes from that
  // record, so `appRole` sets the starting badge whatever the simulator holds.
  const open = (appRole: string) =>
    openApp(
      sim,
      `/userlist/userInfo?userinfo=${writeRecordParam({ id: '4', account: 'viewer', name: 'V', appRole })}`,
      { account: 'demo' },
    );

  test('gets another role, and the same one without a request', async () => {
    await open('0');
    await press(/^Regular User/);
    // Two buttons match: the badge with the present role, and the option for the same role in the
    // dialog.
    const options = await screen.findAllByRole('button', { name: /^Regular User.*View Only/ });
    expect(options).toHaveLength(2);
    sim.answer({ path: '/user/updateUserAppRole', code: 400, message: 'No', times: 1 });
    await press('Project Manager');
    await screen.findByText('No');
    // Forgets the refused request, so that the check at the end counts the accepted one alone.
    sim.received.clear();
    // Finding the badge under its old name shows that the refusal didn't change the role on
    // screen.
    await press(/^Regular User/);
    await press('Project Manager');
    await waitFor(() => expect(person('viewer')?.role).toBe('2'));
    expect(sent('/user/updateUserAppRole').map(({ json }) => json)).toEqual([
      { account: 'viewer', appRole: '2', userId: '4' },
    ]);
  });

  test('is shown to himself without what would lock him out', async () => {
    const self = writeRecordParam({ id: '1', account: 'manager', appRole: '2' });
    await openApp(sim, `/userlist/userInfo?userinfo=${self}`, { account: 'manager' });
    await screen.findByText('Station');
    screen.getByText('Project Manager');
    // Collects the label of every button, so an extra one of any kind fails the comparison. A role
    // badge that could be pressed or a button to leave a project would both show up here.
    const buttons = screen.getAllByRole('button').map(({ props }) => props.accessibilityLabel);
    expect(buttons).toEqual(['Add a project']);
  });

  test('joins and leaves projects; ticks outlive a closing, but not their offer', async () => {
    await open('3');
    await screen.findByText('Station');
    await press('Add a project');
    await press('Museum', 'checkbox');
    await press('Shopping centre', 'checkbox');
    // The page and the sheet both have a 'Back' button; the last one belongs to the sheet. Closing
    // it this way confirms nothing.
    fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1)!);
    // The project vanishes on the server while the sheet is closed. Opening it again reloads the
    // offer, which must drop the tick for Museum and keep the one for Shopping centre, so '2'
    // alone is sent.
    sim.world.projects = sim.world.projects.filter(({ name }) => name !== 'Museum');
    await press('Add a project');
    await waitFor(() =>
      expect(screen.queryAllByRole('checkbox', { name: 'Museum' }).length).toBe(0),
    );
    await press('Confirm');
    await screen.findByRole('button', { name: 'Delete project Shopping centre' });
    expect(sent('/user/addProject2User').map(({ json }) => json)).toEqual([
      { projectIds: ['2'], userId: '4' },
    ]);

    // The count before the refused removal. One more request afterwards shows that a refusal, too,
    // brings a fresh list.
    const asked = sent('/user/queryUserProjects').length;
    sim.answer({ path: '/user/removeUserFromProject', code: 400, message: 'No', times: 1 });
    await press('Delete project Station');
    await press('Confirm');
    await screen.findByText('No');
    await waitFor(() => expect(sent('/user/queryUserProjects')).toHaveLength(asked + 1));
  });
});
