import type { Part } from './part';

interface Vendors {
  /** Whose elevators a robot calls: the vendor's id, by the robot's. */
  vendorOf: Map<string, number>;
  /** Of the robot on its own network: "Etc/GMT-8" is eight hours ahead. */
  timeZone: string;
}

declare module './part' {
  interface World extends Vendors {}
}

/** Vendors of elevators. */
export const VENDORS = [
  { manufacturerId: 1, manufacturerName: 'Lift & Co' },
  { manufacturerId: 2, manufacturerName: 'Up Elevators' },
  { manufacturerId: 3, manufacturerName: 'Skyward Vertical Transport Systems' },
];

export const vendors: Part<Vendors> = {
  begin: () => ({ vendorOf: new Map([['101', 1]]), timeZone: 'Etc/GMT-8' }),
};
