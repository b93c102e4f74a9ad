import { create } from 'zustand';

/**
 * Parts that a self-check has switched on, each as its robot's serial number and its name. The robot
 * reports most of them late, and some never.
 */
export const useSwitchedParts = create(() => ({ on: [] as readonly string[] }));

export const isPartOn = (part: string) => useSwitchedParts.getState().on.includes(part);

export function setPartOn(part: string, isOn: boolean) {
  const others = useSwitchedParts.getState().on.filter((other) => other !== part);
  useSwitchedParts.setState({ on: isOn ? [...others, part] : others });
}
