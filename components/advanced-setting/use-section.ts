import { useEffect, useState } from 'react';
import { robotPort } from '@/api-locale/params';
import type { ParameterPort, RobotParamModule } from '@/components/robot-settings/port';
import { type Endings, robotEndings } from '@/components/robot-settings/use-changes';
import { useModules } from '@/components/robot-settings/use-modules';

export interface SectionProps {
  /** False where the window around it tells it. */
  showTitle?: boolean;
}

interface SectionOptions {
  port?: ParameterPort;
  /** What the user hears of a failed read; nothing when null. */
  endings?: Endings | null;
}

/** What one of the robot's modules holds, for a section that opens anew each time. */
export function useSection(
  moduleType: number,
  { port = robotPort, endings = robotEndings }: SectionOptions = {},
) {
  const modules = useModules(port, endings ?? undefined);
  const state = modules.state(moduleType);
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads once; all else reads by itself
  useEffect(() => {
    modules.read(moduleType);
  }, []);
  return {
    values: modules.values,
    /** The first read is on its way. */
    loading: state === 'unread' || state === 'loading',
    /** Before a good read nothing is sent that the user didn't set. */
    isRead: state === 'ready',
    read: () => modules.read(moduleType),
    put: modules.put,
  };
}

/** What the user has entered over the robot's values, and not saved yet. */
export function useEntries() {
  const [entries, setEntries] = useState<RobotParamModule>({});
  return {
    entries,
    enter: (keys: RobotParamModule) => setEntries((held) => ({ ...held, ...keys })),
    forget: () => setEntries({}),
  };
}
