import type { Part } from './part';

interface Network {
  wifiName: string;
  /** dBm. */
  intensity: number;
  channel: number;
  mac: string;
  password: string;
}

interface Networks {
  wlan: {
    on: boolean;
    /** The access point's address. */
    joined: string;
    /** Seconds until the robot is on it. */
    joining: number;
    /** What the robot remembers, by access point. */
    passwords: Map<string, string>;
  };
  /** Of the robot's router and of its 5G module. */
  apn: Record<'router' | 'cellular', Record<string, unknown>>;
  /** How the robot calls elevators and doors by telephone. */
  telCalls: Record<string, string>[];
}

declare module './part' {
  interface World extends Networks {}
}

export const NETWORKS: readonly Network[] = [
  { wifiName: 'Station staff', intensity: -48, channel: 6, mac: 'A0:01', password: 'platform-9' },
  {
    wifiName: 'Ticket hall and waiting rooms, second floor',
    intensity: -63,
    channel: 11,
    mac: 'A0:02',
    password: 'waiting-room',
  },
  { wifiName: 'Guests', intensity: -80, channel: 1, mac: 'A0:03', password: '' },
];

const apn = () => ({
  apnEnabled: false,
  apnName: '',
  apnUsername: '',
  apnPassword: '',
  apnAuthType: null,
});

export const networks: Part<Networks> = {
  begin: () => ({
    wlan: {
      on: true,
      joined: 'A0:01',
      joining: 0,
      passwords: new Map([['A0:01', 'platform-9']]),
    },
    apn: { router: apn(), cellular: apn() },
    telCalls: [],
  }),
  pass({ wlan }, seconds) {
    wlan.joining = Math.max(0, wlan.joining - seconds);
  },
};

export const isOnWlan = ({ wlan }: Networks) => wlan.on && wlan.joined !== '' && wlan.joining === 0;
