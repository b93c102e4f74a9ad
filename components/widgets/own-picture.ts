import { create } from 'zustand';
import { withQuery } from '@/lib/http';
import { textOf } from '@/lib/values';
import { useUserStore } from '@/stores';

/** When the picture was last replaced: its address may stay the same. */
const useReplacement = create(() => ({ at: Date.now() }));

export const replaceOwnPicture = () => useReplacement.setState({ at: Date.now() });

/** Address of the signed-in user's picture, or "". */
export function useOwnPicture(): string {
  const address = useUserStore((state) => textOf(state.userInfo?.avatar).trim());
  const { at } = useReplacement();
  return address && withQuery(address, { t: at });
}
