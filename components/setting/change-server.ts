import { openFresh } from '@/components/shell/open-fresh';
import { SERVER_KEY } from '@/components/shell/prepare-app';
import { changeIp, getServerIpByCode } from '@/config/servers';
import { logFailure } from '@/lib/log';
import { plainStorage } from '@/platform/plain-storage';
import { useAppStore, useUserStore } from '@/stores';
import { hideLoading, showLoading } from '@/stores/feedback/loading';

/** The session ends with the server that it belongs to: the new one must never see its token. */
export async function changeServer(code: string) {
  showLoading();
  await useUserStore.getState().logout();
  hideLoading();

  const address = getServerIpByCode(code);
  if (address) changeIp(address);
  useAppStore.getState().setServerCode(code);
  plainStorage.setItem(SERVER_KEY, code).catch((error) => logFailure('[server]', error));
  openFresh('/login');
}
