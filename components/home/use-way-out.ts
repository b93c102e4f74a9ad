import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import { openFresh } from '@/components/shell/open-fresh';
import { useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { useLocaleUserStore } from '@/stores/locale';

/** Every way out of the local mode asks first, then signs out of the robot and leads to the cloud. */
export function useWayOut(): () => void {
  const [leaving, setLeaving] = useState(false);

  async function leave() {
    if (await confirmAppAlert({ title: 't_logout', danger: true })) setLeaving(true);
  }
  usePreventRemove(!leaving, leave);

  useEffect(() => {
    if (!leaving) return;
    openFresh(useUserStore.getState().token ? '/(tabs)' : '/login');
    // With the screen: until then, it would see the sign-out and ask for another sign-in.
    return () => void useLocaleUserStore.getState().logout();
  }, [leaving]);

  return leave;
}
