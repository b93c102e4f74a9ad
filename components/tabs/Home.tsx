import { useUserStore } from '@/stores';
import { HomeScreen } from './HomeScreen';
import { UserHome } from './UserHome';

const VIEW_ONLY = '0';

/** The first tab, by the user's role. */
export function Home() {
  const role = useUserStore((state) => state.userInfo?.is_admin);
  return role === VIEW_ONLY ? <UserHome /> : <HomeScreen />;
}
