/*
 * Keeps how worn each robot's parts are, as a fixed table of parts plus a set of the resets made
 * in this world. The robot's model decides which entries of the table it has; listing them gives
 * the table's hours, or 0 for a part that was replaced. No step here adds hours as time passes, so
 * the figures change only through a replacement.
 */
import type { Part } from './part';
import type { Robot } from './robots';

interface Consumables {
  /** A robot's id and the usage time that was reset since the world began. */
  replaced: Set<string>;
}

/**
 * Merges the field into World for the type checker only; the set itself comes from `begin` when a
 * world is opened.
 */
declare module './part' {
  interface World extends Consumables {}
}

export const consumables: Part<Consumables> = { begin: () => ({ replaced: new Set() }) };

interface WearPart {
  name: string;
  /** Hours: how long it lasts, and how long it has worked until it is replaced. */
  life: number;
  /**
   * The squeegee blade starts with 300 of 300 hours, so every robot has one worn-out part from the
   * beginning.
   */
  worked: number;
  job: string;
}

/** By the usage time that robots keep of them. */
const PARTS = {
  rollerBrushUsageTime: {
    name: 'Roller brush',
    life: 300,
    worked: 262,
    job: 'It takes up dust and dirt from the floor.',
  },
  dustBagUsageTime: {
    name: 'Dust bag',
    life: 120,
    worked: 91,
    job: 'It holds what the robot has vacuumed.',
  },
  dustBagUsageTime1: {
    name: 'Second dust bag',
    life: 120,
    worked: 40,
    job: 'It holds what the robot has vacuumed.',
  },
  hepausageTime: {
    name: 'HEPA filter',
    life: 500,
    worked: 38,
    job: 'It keeps fine dust from getting back into the air.',
  },
  hepausageTime1: {
    name: 'Second HEPA filter',
    life: 500,
    worked: 210,
    job: 'It keeps fine dust from getting back into the air.',
  },
  absorbentTapeUsageTime: {
    name: 'Squeegee blade',
    life: 300,
    worked: 300,
    job: 'It gathers the dirty water behind the brushes.',
  },
  dustPushClothUsageTime: {
    name: 'Dust mop cloth',
    life: 60,
    worked: 12,
    job: 'It wipes dry floors.',
  },
  suctionMotorUsageTime: {
    name: 'Suction motor',
    life: 2000,
    worked: 640,
    job: 'It draws in air, dust and dirty water.',
  },
  frontRollerBrushUsageTime: {
    name: 'Front roller brush',
    life: 300,
    worked: 120,
    job: 'It scrubs the floor.',
  },
  backRollerBrushUsageTime: {
    name: 'Rear roller brush',
    life: 300,
    worked: 118,
    job: 'It scrubs the floor.',
  },
  sideRollerBrushUsageTime: {
    name: 'Side brush',
    life: 200,
    worked: 74,
    job: 'It sweeps along walls and out of corners.',
  },
  frontSuctionMotorUsageTime: {
    name: 'Front suction motor',
    life: 2000,
    worked: 512,
    job: 'It draws in dust.',
  },
  backSuctionMotorUsageTime: {
    name: 'Rear suction motor',
    life: 2000,
    worked: 498,
    job: 'It draws in dirty water.',
  },
} satisfies Record<string, WearPart>;

/**
 * A new entry in PARTS widens this type by itself, but no robot shows the part until `built` lists
 * it.
 */
type Usage = keyof typeof PARTS;

export const isUsage = (name: string): name is Usage => name in PARTS;

/**
 * A number means a part only together with the model: 6 is the suction motor on a Q7 and the front
 * roller brush on the others.
 */
const COMMON: [type: number, usage: Usage][] = [
  [0, 'rollerBrushUsageTime'],
  [1, 'dustBagUsageTime'],
  [2, 'hepausageTime'],
  [3, 'absorbentTapeUsageTime'],
  [4, 'dustPushClothUsageTime'],
];

/** What a robot is built of: the fleet server's number for each part, and its usage time. */
const built = ({ model }: Robot): typeof COMMON =>
  model === 'Q7'
    ? [...COMMON, [6, 'suctionMotorUsageTime']]
    : [
        ...COMMON,
        [6, 'frontRollerBrushUsageTime'],
        [7, 'backRollerBrushUsageTime'],
        [8, 'sideRollerBrushUsageTime'],
        [9, 'hepausageTime1'],
        [11, 'frontSuctionMotorUsageTime'],
        [12, 'backSuctionMotorUsageTime'],
        [13, 'dustBagUsageTime1'],
      ];

/**
 * A Q7 gives 6 parts, the other models 12. Once "101 rollerBrushUsageTime" is in the set, robot
 * 101 shows 0 hours instead of 262, while robot 102 still shows 262.
 */
export const partsOf = (robot: Robot, { replaced }: Consumables) =>
  built(robot).map(([type, usage]) => {
    // PARTS is shared by all robots and worlds, so the result is a copy and the table stays as it
    // is.
    const part: WearPart = PARTS[usage];
    return { ...part, type, worked: replaced.has(`${robot.id} ${usage}`) ? 0 : part.worked };
  });

/**
 * The key must be spelt exactly as in `partsOf`, or the reset has no effect. Replacing the same
 * part twice changes nothing more.
 */
export const replacePart = (robot: Robot, usage: Usage, { replaced }: Consumables) =>
  replaced.add(`${robot.id} ${usage}`);
