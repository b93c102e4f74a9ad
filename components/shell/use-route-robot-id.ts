import { useLocalSearchParams } from 'expo-router';
import { normalizeRouteParam } from '@/lib/values';
import { useFirstRobotId, usePageRobotId } from './use-first-robot-id';

/** The robot that the address names, else the first current one; "" until there is one. */
export function useRouteRobotId(): string {
  const current = useFirstRobotId();
  const id = normalizeRouteParam(useLocalSearchParams().id) || current;
  usePageRobotId(id);
  return id;
}
