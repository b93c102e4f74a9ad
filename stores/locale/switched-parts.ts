import { create } from 'zustand';

/**
 * Parts that a self-check has switched on and of which the robot reports nothing, each as its robot's
 * serial number and its name.
 */
export const useSwitchedParts = create(() => ({ on: [] as readonly string[] }));

export const isPartOn = (part: string) => useSwitchedParts.getState().on.includes(part);

export function setPartOn(part: string, isOn: boolean) {
  const others = useSwitchedParts.getState().on.filter((other) => other !== part);
  useSwitchedParts.setState({ on: isOn ? [...others, part] : others });
}
