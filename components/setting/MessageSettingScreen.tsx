/*
 * Loads the user's push-notice flags and shows a switch for each, which moves on screen before the
 * server has confirmed it. The load and the turns of the switches draw their numbers from one
 * shared counter, and the pure functions from `notices` merge the answers by those numbers, so
 * answers may come in any order. `rows` ties a switch to the `msgType` that its update request
 * carries.
 */
import { useRef, useState } from 'react';
import { getUserMsgCnfApi, updateUserMsgCnfApi } from '@/api/user';
import { dataOf } from '@/components/page/answers';
import { ListPage } from '@/components/page/ListPage';
import { useLoad } from '@/components/page/use-load';
import { SwitchRow } from '@/components/widgets/ListRow';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { answerTurn, BEGINNING, shownNotices, turnNotice, untold } from './notices';

const rows = [
  { notice: 'exceptionAlert', label: 't_error_alarm', msgType: '3' },
  { notice: 'operationLog', label: 't_operate_log', msgType: '2' },
] as const;

type Row = (typeof rows)[number];

/** Which notices the server pushes to the user. */
export function MessageSettingScreen() {
  const { t } = useAppTranslation();
  const [notices, setNotices] = useState(untold);
  const lastTurn = useRef(BEGINNING);
  const shown = shownNotices(notices);

  const load = useLoad(
    async () => {
      // Newer than the turns before it, whose answers the request waits for.
      const id = ++lastTurn.current;
      const told = await dataOf(getUserMsgCnfApi());
      if (!told) throw new Error('no data');
      setNotices((held) => answerTurn(held, id, told));
      return told;
    },
    [],
    { log: 'Failed to get message settings:' },
  );

  const turn = async ({ notice, msgType }: Row, turnedOn: boolean) => {
    // Taken before the request starts, so the numbers follow the order of the taps. If the load
    // took 1 and this turn takes 2, the load's answer can no longer replace what turn 2 was told.
    const id = ++lastTurn.current;
    setNotices((held) => turnNotice(held, id, notice, turnedOn));
    const told = await changeNotice({ msgType, turnedOn });
    // Runs after a failure too: with `told` undefined the turn just leaves `open`, and the switch
    // falls back to what is known.
    setNotices((held) => answerTurn(held, id, told));
  };

  return (
    <ListPage title={t('t_message_setting')} hint={t('t_all_push_notice_type')} load={load}>
      {rows.map((row) => (
        <SwitchRow
          key={row.notice}
          label={t(row.label)}
          on={shown[row.notice]}
          onTurn={(on) => turn(row, on)}
        />
      ))}
    </ListPage>
  );
}

/** What the server has after the change; nothing when it did not take it. */
async function changeNotice(change: Parameters<typeof updateUserMsgCnfApi>[0]) {
  try {
    const { code, data } = await updateUserMsgCnfApi(change);
    // A refusal needs no second look, while a 200 without data is thrown into the catch to be
    // settled by asking again.
    if (code !== 200) return;
    if (!data) throw new Error('no data');
    return data;
  } catch (error) {
    logFailure('Failed to change message settings:', error);
    // It may have done it all the same.
    const answer = await getUserMsgCnfApi().catch(() => undefined);
    return answer?.data ?? undefined;
  }
}
