import { useEffect, useState } from 'react';
import { robotPort } from '@/api-locale/params';
import type { ParameterPort, RobotParamModule } from '@/components/robot-settings/port';
import { type Endings, robotEndings } from '@/components/robot-settings/use-changes';
import { useModules } from '@/components/robot-settings/use-modules';
import type { Order } from '@/lib/order';

export interface SectionProps {
  /** False where the window around it tells it. */
  showTitle?: boolean;
}

interface SectionOptions {
  port?: ParameterPort;
  endings?: Endings;
}

/** What one of the robot's modules holds, for a section that opens anew each time. */
export function useSection(
  moduleType: number,
  { port = robotPort, endings = robotEndings }: SectionOptions = {},
) {
  const modules = useModules(port, endings);
  const state = modules.state(moduleType);
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads once; all else reads by itself
  useEffect(() => {
    modules.read(moduleType);
  }, []);
  return {
    values: modules.values,
    /** The first read is on its way. */
    loading: state === 'unread' || state === 'loading',
    /** Before a good read the section has no values to show or to send. */
    isRead: state === 'ready',
    read: () => modules.read(moduleType),
    readAgain: () => modules.readAgain(moduleType),
    put: modules.put,
  };
}

/** The same for a form: what the user has entered lies over the robot's values until it is saved. */
export function useSectionForm(moduleType: number, options?: SectionOptions) {
  const { values, put, read, readAgain, ...section } = useSection(moduleType, options);
  const [entries, setEntries] = useState<RobotParamModule>({});
  return {
    ...section,
    read,
    readAgain,
    put,
    values: { ...values, ...entries },
    /** The same without what was entered. */
    readAnew: async () => {
      await readAgain();
      setEntries({});
    },
    enter: (keys: RobotParamModule) => setEntries((held) => ({ ...held, ...keys })),
    /** For a change that ends once the form shows what the robot then holds. */
    send: (keys: RobotParamModule) => async (order: Order) => {
      const answer = await robotPort.write(moduleType, keys, order);
      if (answer.code === 200) {
        put(keys);
        await read();
        setEntries({});
      }
      return answer;
    },
  };
}
