import { useUserStore } from '@/stores';
import { HomeScreen } from './HomeScreen';
import { UserHome } from './UserHome';

const VIEW_ONLY = '0';

/** The first tab, by the user's role. */
export function Home() {
  // Some servers send it as a number.
  const role = useUserStore((state) => String(state.userInfo?.is_admin));
  const openid = useUserStore((state) => state.userInfo?.openid);
  // What one user has searched for, or may not see, is nothing to the next one.
  return role === VIEW_ONLY ? <UserHome key={openid} /> : <HomeScreen />;
}
