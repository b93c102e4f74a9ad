/*
 * Tests the Wi-Fi, telephone gateway and APN sections through the rendered app against a simulated
 * robot. Most tests start from the robot's home and push the section over it, then compare the
 * screen with the requests in `sim.received` and the robot's state in `sim.world`. Delayed,
 * refused and lost replies are queued just before the step that meets them. Several tests change
 * `sim.world` or the known hardware before opening a page, since the page reads them on opening.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { RobotHardwareConfig } from '@/config/robots/hardware';
import { getRobotConfigManage } from '@/config/robots/models';
import { fill, openApp, press, turnSwitch } from '@/jest/open-app';
import { pressBack } from '@/platform/back';
import { launchSimulators } from '@/simulator/in-test';
import { hardware } from '@/simulator/world/hardware';
import { useLocaleRobotStore } from '@/stores/locale';
import { takeHardware } from '@/stores/locale/session';

const sim = launchSimulators();
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * Gives whole requests, not only their bodies. The method matters because the same path often
 * serves reading and writing.
 */
const sent = (path: string, method = 'POST') =>
  sim.received.find(path).filter((request) => request.method === method);

/** From the robot's home, which hears of the robot and knows its serial number. */
async function open(section: string) {
  await openApp(sim, '/pages-locale/home', { onRobot: true });
  // The section is pushed only after the base info has come, so it never opens on a robot that is
  // still unknown.
  await waitFor(() => expect(useLocaleRobotStore.getState().baseInfo.robotBatch).toBeTruthy());
  router.push({ pathname: '/pages-locale/advanced-setting', params: { section } });
}
/**
 * Counts all matches, as a text may stand in more than one window at a time.
 */
const isGone = (text: string) => waitFor(() => expect(screen.queryAllByText(text).length).toBe(0));

describe('the Wi-Fi of the robot', () => {
  test('a wrong password is told over the sheet, and back closes one window after another', async () => {
    await open('network');
    await press('WiFi network');
    await press('Ticket hall and waiting rooms, second floor');
    await fill('Password', 'wrong');
    await press('Connect');
    await screen.findAllByText('The password is wrong');
    // From the topmost window down: message, password sheet, list, section. Each text must still
    // be there before its own press, which shows that the press before closed one window and not
    // two.
    for (const text of ['The password is wrong', 'Connect', 'WiFi', 'WLAN']) {
      expect(screen.queryAllByText(text).length).toBeGreaterThan(0);
      pressBack();
      await isGone(text);
    }
  });

  test('a joined network shows as connected as soon as the robot is on it', async () => {
    await open('network');
    await screen.findByText('Station staff');
    await press('WiFi network');
    await press('Ticket hall and waiting rooms, second floor');
    await fill('Password', 'waiting-room');
    // The robot tells its new connection before the list does.
    sim.answer({ path: '/wifi/wifiList', delay: 300 });
    // Submitting from the keyboard has to do the same as pressing Connect.
    fireEvent(screen.getByLabelText('Password'), 'submitEditing');
    await isGone('Connect');
    screen.getByText('Ticket hall and waiting rooms, second floor');
    // The user gave only the password; channel and mac come from the chosen entry of the list.
    expect(sent('/wifi/connectWifi').map(({ json }) => json)).toEqual([
      {
        wifiName: 'Ticket hall and waiting rooms, second floor',
        wifiPassword: 'waiting-room',
        channel: 11,
        mac: 'A0:02',
      },
    ]);
    // Needs more than the default time: the robot joins some time after it was told to, and the
    // list itself is delayed.
    await screen.findByRole('button', { selected: true }, { timeout: 10_000 });
    await press('Cancel');
    // With the list closed this is the section's own line, which is read again when the robot
    // tells of another connection.
    await screen.findByText('Ticket hall and waiting rooms, second floor');
  });

  test('a network is joined by texts, whatever the robot lists', async () => {
    // Types that the list should not have: a number as name and password, a text as channel, no
    // mac. They are sent as '7', '1234', 3 and an empty text.
    const data = [{ wifiName: 7, wifiPassword: 1234, channel: '3', mac: null }];
    sim.answer({ path: '/wifi/wifiList', code: 200, data });
    await open('network');
    await press('WiFi network');
    await press('7');
    // No password is typed; the one in the list entry is used.
    await press('Connect');
    await waitFor(() =>
      expect(sent('/wifi/connectWifi').map(({ json }) => json)).toEqual([
        { wifiName: '7', wifiPassword: '1234', channel: 3, mac: '' },
      ]),
    );
  });

  test('a list that is asked for again shows once it has come', async () => {
    await open('network');
    await press('WiFi network');
    await screen.findByText('Guests');
    sim.received.clear();
    sim.answer({ path: '/wifi/wifiList', delay: 200 });
    await press('Refresh');
    // The second press comes while the first answer is still delayed. Both requests go out, and
    // the old list stays hidden until an answer has come.
    await press('Refresh');
    await waitFor(() => expect(sim.received.find('/wifi/wifiList')).toHaveLength(2));
    expect(screen.queryByText('Guests')).toBeNull();
    await screen.findByText('Guests');
  });

  test('a late answer brings back no former network', async () => {
    await open('network');
    await press('WiFi network');
    const path = '/wifi/wifiStatus';
    const data = { wifiStatus: 1, connectedStatus: 1, wifiName: 'Former' };
    // Closing the list asks for the status again; this answer names the former network and comes
    // 150 ms late.
    sim.answer({ path, code: 200, data, delay: 150, times: 1 });
    sim.received.clear();
    await press('Cancel');
    // The late request must have reached the robot before the connection changes, or the two reads
    // would not overlap.
    await sim.received.until((request) => request.path === path);
    // A changed `connectedStatus` changes the text from `useWlanConnection`, which makes `useWlan`
    // read the status once more.
    const moved = { wifiStatusVo: { connectedStatus: 2 } };
    act(() => useLocaleRobotStore.getState().updateRobotRealtime(moved as never));
    // Outlasts the 150 ms, so the late answer has arrived by the time the screen is checked.
    await new Promise((passed) => setTimeout(passed, 300));
    // Shows that a newer read did take place; otherwise the missing name would prove nothing.
    expect(sim.received.find(path).length).toBeGreaterThan(1);
    expect(screen.queryByText('Former')).toBeNull();
    screen.getByText('Station staff');
  });

  test('a refused switch stays, an accepted one hides the network', async () => {
    await open('network');
    await screen.findByText('Station staff');
    sim.answer({ path: '/wifi/controlWifi', code: 400, message: 'No', times: 1 });
    await turnSwitch('WLAN', false);
    await screen.findByText('No');
    await press('Confirm');
    await screen.findByText('Station staff');
    sim.answer({ path: '/robot/param', method: 'PUT', code: 400, message: 'Nor this', times: 1 });
    const hotspot = () => screen.getByRole('switch', { name: 'Robot hotspot' }).props.value;
    // The starting value is taken from the screen, so the test works from either position.
    const before = hotspot();
    await turnSwitch('Robot hotspot', !before);
    await screen.findByText('Nor this');
    await press('Confirm');
    expect(hotspot()).toBe(before);
    await turnSwitch('Robot hotspot', !before);
    await waitFor(() => expect(hotspot()).toBe(!before));
    // The refused write stands in the list as well, so the last one is compared.
    expect(sent('/robot/param', 'PUT').at(-1)?.json).toEqual({
      moduleType: 101,
      hostWifiEnabled: !before,
    });
    // The phone may have been on it.
    sim.answer({ path: '/robot/param', method: 'PUT', drop: 'answer', times: 1 });
    // The write is carried out, but its answer and the read after it are lost. The switch has no
    // certain value until a press on its row reads it again.
    sim.answer({ path: '/robot/param', method: 'GET', drop: true, times: 1 });
    await turnSwitch('Robot hotspot', before);
    await press('Confirm');
    await press(/^Robot hotspot/);
    await waitFor(() => expect(hotspot()).toBe(before));
    await turnSwitch('WLAN', false);
    await isGone('Station staff');
  });

  test('a robot without a router has no hotspot of its own to switch', async () => {
    // Another simulated robot has to be in place before the app opens and reads its hardware.
    sim.reset('plain');
    await openApp(sim, '/pages-locale/home', { onRobot: true });
    // As long as the robot's network parts are unknown, `hasHostWifi` answers true. The section
    // may therefore open only after the hardware has been taken in.
    await waitFor(() => expect(getRobotConfigManage()?.shouldShow('hasLineLaser')).toBe(false));
    router.push('/pages-locale/advanced-setting?section=network');
    await screen.findByText('Station staff');
    expect(screen.queryByText('Robot hotspot')).toBeNull();
    // Where no hotspot is offered, its setting is not even read.
    expect(sim.received.find('/robot/param')).toEqual([]);
  });
});

test('a telephone line is saved only whole, and never before it was read', async () => {
  sim.answer({ path: '/telCall/telCallConfig', method: 'GET', status: 500, times: 1 });
  await open('gateway');
  await screen.findByRole('button', { name: 'Reload' });
  expect(screen.queryByRole('button', { name: 'Save settings' })).toBeNull();

  await open('gateway');
  await fill('Gateway serial number', ' G-1 ');
  await fill('Area code', '057');
  // Too short for a phone number, so Save must send nothing.
  await fill('Phone number', '12');
  await press('Save settings');
  expect(sent('/telCall/telCallConfig')).toEqual([]);
  // Brackets and spaces are dropped: this is stored as 057112345678. The spaces around the serial
  // number above go as well.
  await fill('Phone number', '(0571) 1234 5678');
  // The second save changes what the first has stored.
  sim.answer({ path: '/telCall/telCallConfig', method: 'POST', drop: 'answer', times: 1 });
  fireEvent(screen.getByLabelText('Phone number'), 'submitEditing');
  await press('Confirm');
  // Delete becomes usable although the answer was lost, because the robot did store the line.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Delete' })).toBeEnabled());
  await fill('Area code', '0571');
  await press('Save settings');
  await waitFor(() => expect(sent('/telCall/telCallConfig')).toHaveLength(2));
  // Two saves leave one entry, with the new area code: the second changed the first and added
  // none.
  await waitFor(() =>
    expect(sim.world.telCalls).toMatchObject([
      { deviceSn: 'G-1', regionCode: '0571', phoneNum: '057112345678' },
    ]),
  );
  await waitFor(() => expect(screen.getByRole('button', { name: 'Delete' })).toBeEnabled());
  await press('Delete');
  await press('Confirm');
  await waitFor(() => expect(sim.world.telCalls).toEqual([]));
});

test('a robot that reaches mobile networks has an access point for each part', async () => {
  const menu = () => openApp(sim, '/pages-locale/advanced-setting', { onRobot: true });
  // Without known hardware no part can be fitted, so the menu leaves the APN entry out.
  takeHardware(null);
  await menu();
  // Waits for the drawn menu; on an empty screen the missing entry would prove nothing.
  await screen.findByRole('button', { name: 'Network' });
  expect(screen.queryByRole('button', { name: 'APN settings' })).toBeNull();

  takeHardware(hardware(sim.world.robots[0]!) as RobotHardwareConfig);
  // A password stored as a number has to go back as text, '1234', when the user leaves it alone.
  sim.world.apn.router.apnPassword = 1234;
  await menu();
  await press('APN settings');
  await press('Off');
  await press('On', 'radio');
  // Switched on but without a name, the form is not sent.
  await press('Save');
  expect(sent('/wifi/apnConf')).toEqual([]);
  await fill('APN name', 'iot');
  await fill('Username', 'u');
  // What the list shows as chosen is sent, also when nobody has opened it.
  const conf = { apnEnabled: true, apnName: 'iot', apnUsername: 'u' };
  await press('Save');
  await waitFor(() =>
    expect(sim.world.apn.router).toEqual({ ...conf, apnPassword: '1234', apnAuthType: 0 }),
  );
  await waitFor(() => expect(screen.getByRole('button', { name: 'Save' })).toBeEnabled());
  // Unlike the serial number of the gateway, a password keeps its outer spaces.
  await fill('Password', ' p ');
  await press('NONE');
  await press('CHAP', 'radio');
  await press('Save');
  await waitFor(() =>
    expect(sim.world.apn.router).toEqual({ ...conf, apnPassword: ' p ', apnAuthType: 2 }),
  );
  // Only the first read of the other part fails; no form and no Save may show then.
  sim.answer({ path: '/network/cellular/apn', method: 'GET', status: 500, times: 1 });
  await press('Router');
  await press(/5G/, 'radio');
  await screen.findByRole('button', { name: 'Reload' });
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  // Choosing the same part again reads it again, this time with success.
  await press(/5G/);
  await press(/5G/, 'radio');
  await screen.findByRole('button', { name: 'Off' });
  fireEvent.press(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(sent('/network/cellular/apn', 'PUT')).toHaveLength(1));
  // Saving one part leaves the other's access point as it was.
  expect(sim.world.apn.router.apnName).toBe('iot');
});
