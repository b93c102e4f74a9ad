import { useNavigation } from 'expo-router';
import { useRoute } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import { useRobotStore } from '@/stores';

/** What open pages are about, by the keys of their routes. */
const robotIds = new Map<string, string>();

/**
 * The robot that a page is about: the same as the page below, from which it was opened, else the first
 * current one that it knew; "" until there is one. The store has none while the robot is offline, and
 * another one after a change. `named` goes before them all.
 */
export function useFirstRobotId(named = ''): string {
  const current = useRobotStore(({ robotInfo }) => robotInfo?.id ?? '');
  const navigation = useNavigation();
  const { key } = useRoute();
  const [first, setFirst] = useState(() => {
    const routes = navigation.getState()?.routes ?? [];
    const below = routes[routes.findIndex((route) => route.key === key) - 1];
    return (below && robotIds.get(below.key)) || current;
  });
  if (!first && current) setFirst(current);
  const id = named || first;
  usePageRobotId(id);
  return id;
}

/** For a page that gets its robot in another way: pages that are opened from it are about the same one. */
export function usePageRobotId(robotId: string) {
  const { key } = useRoute();
  useEffect(() => {
    robotIds.set(key, robotId);
    return () => void robotIds.delete(key);
  }, [key, robotId]);
}
