/*
 * Holds the last known state of the base station in two groups of fields, each with the time of
 * its latest report. Reports come in as patches through the two update methods, which merge them
 * into their own group and leave the other alone.
 */
import { create } from 'zustand';

/**
 * Each key must be present but may hold undefined, whereas `Partial` would let the key itself be
 * missing.
 */
type Unset<T> = { [Field in keyof T]: T[Field] | undefined };

/**
 * Start state, target of `reset` and source of the types in one. `reset` hands out these same
 * objects again, so updates must build new ones and never change them in place.
 */
const emptyStation = {
  status: {
    bluetoothConnect: false,
    addWater: false,
    sewageDischarge: false,
    businessStatus: 0,
    running: false,
  },
  businessStatus: {
    bluetoothConnect: false,
    sewageDischarge: false,
    sewageFull: false,
    addWater: false,
    sewageEmpty: false,
    tankExistence: false,
    bluetoothStatus: 0,
    addWaterPump: false,
    addWaterValue: false,
    mainValve: false,
  },
  /** Times in ms of the last reports. */
  meta: { lastStatusAt: null as number | null, lastBusinessStatusAt: null as number | null },
};

/** What the robot's last report did not tell is undefined. */
export type BaseStationStatus = Unset<(typeof emptyStation)['status']>;
export type BaseStationBusinessStatus = Unset<(typeof emptyStation)['businessStatus']>;

interface BaseStationState {
  status: BaseStationStatus;
  businessStatus: BaseStationBusinessStatus;
  meta: (typeof emptyStation)['meta'];
  updateStatus(patch: Partial<BaseStationStatus>, at?: number | null): void;
  updateBusinessStatus(patch: Partial<BaseStationBusinessStatus>, at?: number | null): void;
  reset(): void;
}

/** The station where the robot gets water and leaves its sewage. */
export const useBaseStation = create<BaseStationState>((set) => ({
  ...emptyStation,
  // A key missing from `patch` keeps its value, but one present as undefined overwrites it. An
  // `at` of null or undefined becomes the current time; 0 is kept.
  updateStatus: (patch, at) =>
    set(({ status, meta }) => ({
      status: { ...status, ...patch },
      meta: { ...meta, lastStatusAt: at ?? Date.now() },
    })),
  updateBusinessStatus: (patch, at) =>
    set(({ businessStatus, meta }) => ({
      businessStatus: { ...businessStatus, ...patch },
      meta: { ...meta, lastBusinessStatusAt: at ?? Date.now() },
    })),
  reset: () => set(emptyStation),
}));
