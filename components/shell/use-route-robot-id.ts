import { useLocalSearchParams } from 'expo-router';
import { normalizeRouteParam } from '@/lib/values';
import { useFirstRobotId } from './use-first-robot-id';

/** The robot that the address names, else the first current one; "" until there is one. */
export const useRouteRobotId = () =>
  useFirstRobotId(normalizeRouteParam(useLocalSearchParams().id));
