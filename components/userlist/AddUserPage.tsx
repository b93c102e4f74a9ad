/*
 * Collects an account, some projects and a role, and sends them as one request. The fields live in
 * the page's own state: the project field opens ProjectSelector, which hands back whole projects,
 * and the role options come from roleOptions for the signed-in user's own role. Pressing the
 * button runs `add`, which stops at the first missing field, then waits for the server, shows its
 * message and leaves for the list. A refused request leaves the page and its fields as they are.
 */
import { useState } from 'react';
import { addUser2ProjectApi, type UserProject } from '@/api/user';
import { FormButton } from '@/components/form/FormButton';
import { FormItem, FormValue } from '@/components/form/FormItem';
import { FormPage } from '@/components/form/FormPage';
import { MyInput } from '@/components/form/MyInput';
import { isAccepted } from '@/components/page/answers';
import { NavBar } from '@/components/page/NavBar';
import { goBackOr } from '@/components/shell/open-fresh';
import { useInFront } from '@/components/shell/use-in-front';
import { useLargeLetters } from '@/components/theme/letters';
import { BottomOptions } from '@/components/widgets/BottomOptions';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { useUserStore } from '@/stores';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { ProjectSelector } from './ProjectSelector';
import { isSuperAdministrator, type RoleOption, roleOptions } from './roles';

/** Adds somebody who has an account to projects of the organisation. */
export function AddUserPage() {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  const ownRole = useUserStore((state) => state.userInfo?.is_admin);
  const [text, setText] = useState('');
  // Whole projects are held rather than ids, as the field shows their names and the request sends
  // their ids.
  const [projects, setProjects] = useState<UserProject[]>([]);
  const [role, setRole] = useState<RoleOption | null>(null);
  const [choosing, setChoosing] = useState(false);

  const add = async () => {
    dismissKeyboard();
    const account = text.trim();
    // The first gap wins, so one toast appears at a time. An account of ' viewer ' is trimmed to
    // 'viewer' and passes, and with no project chosen the second key is shown. A role is demanded
    // from a super administrator alone; for others a missing one is sent as '0' below.
    const missing =
      (!account && 't_please_input_phonenum_or_username') ||
      (projects.length === 0 && 't_please_select_project_name') ||
      (isSuperAdministrator(ownRole) && !role && 't_please_select_role');
    if (missing) {
      showAppInfoToastV2(t(missing));
      return;
    }
    // The call is made once and its result kept, because both isAccepted and the message below
    // read it. Calling the API again for the message would add the user a second time.
    const request = addUser2ProjectApi({
      account,
      appRole: role?.value ?? '0',
      projectIds: projects.map(({ projectId }) => projectId),
    });
    if (!(await isAccepted(request))) return;
    showAppInfoToastV2((await request).message || t('t_operation_success'));
    // Asked after the answer rather than before the request, since the user can move elsewhere
    // while it runs.
    if (await inFront()) goBackOr('/userlist');
  };

  return (
    <FormPage header={<NavBar title={t('t_add_user')} />}>
      <MyInput
        label={t('t_user_name')}
        placeholder={t('t_phonenum_or_username')}
        value={text}
        onChangeText={setText}
        keyboardType="name"
        boxed
      />
      <FormItem label={t('t_project_name')}>
        <FormValue
          label={t('t_project_name')}
          value={projects.map(({ projectName }) => projectName).join('/')}
          placeholder={t('t_please_select_project_name')}
          numberOfLines={useLargeLetters() ? 3 : 1}
          onPress={() => setChoosing(true)}
        />
      </FormItem>
      <FormItem label={t('t_user_role')}>
        <BottomOptions
          label={t('t_user_role')}
          optionsList={roleOptions(ownRole, t)}
          modelValue={role}
          placeholder={t('t_please_select_role')}
          onGetData={setRole}
        />
      </FormItem>
      <FormButton title={t('t_add')} onPress={add} />
      <ProjectSelector
        visible={choosing}
        onClose={() => setChoosing(false)}
        onChoose={(chosen) => {
          // Replaces the earlier choice instead of adding to it: the selector keeps its ticks and
          // returns the full set, so an unticked project disappears here too.
          setProjects(chosen);
          setChoosing(false);
        }}
      />
    </FormPage>
  );
}
