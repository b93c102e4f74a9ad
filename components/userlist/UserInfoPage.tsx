/*
 * Shows a person who arrives as a record in the route, and changes his role and projects. The
 * record seeds local state and supplies the user id, with which the projects are loaded from the
 * server. An accepted role change is written into that state, while joining or leaving a project
 * reloads the list instead. For the user's own account the role badge and the project rows lose
 * their actions, though projects can still be added.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { OrgUser } from '@/api/account';
import {
  addProject2UserApi,
  queryUserProjectsApi,
  removeUserProjectApi,
  type UserProject,
  userUpdateUserAppRoleApi,
} from '@/api/user';
import { dataOf, isAccepted, Refusal, tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { IconButton } from '@/components/page/IconButton';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { BusyContent } from '@/components/widgets/BusyContent';
import { OptionsDialog, type OptionsDialogHandle } from '@/components/widgets/OptionsDialog';
import { Pressable } from '@/components/widgets/Pressable';
import { ProfileHeader } from '@/components/widgets/ProfileHeader';
import { readRecordParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { recordsOf, textOf, wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { isAccountOf } from './own-account';
import { ProjectSelector } from './ProjectSelector';
import { type RoleOption, roleLabel, roleOptions } from './roles';

const REMOVAL_COLOR = '#ED7D31';

/** One person of the organisation: his role, and the projects that he belongs to. */
export function UserInfoPage() {
  const { t } = useAppTranslation();
  const { userinfo } = useLocalSearchParams<{ userinfo?: string }>();
  // The initializer runs on the first render, so a later change of the route parameter doesn't
  // replace the held user. An unreadable record gives blank fields, and so no project request.
  const [user, setUser] = useState(
    () => readRecordParam<OrgUser>(userinfo) ?? ({ id: '', account: '' } as Partial<OrgUser>),
  );
  const { account = '', appRole } = user;
  // Used as a string from here on. When it is empty, the projects aren't loaded, and the state
  // panel below is left out as well.
  const userId = wordsOf(user.id);
  const self = useUserStore((state) => state.userInfo);
  const isSelf = isAccountOf(self, user);
  const roles = useRef<OptionsDialogHandle>(null);
  /** The sheet's present opening. */
  const [choosing, setChoosing] = useState<object | null>(null);
  const projects = useLoad(
    userId
      ? async () => recordsOf((await dataOf(queryUserProjectsApi({ userId })))?.projects)
      : null,
    [userId],
  );

  // Single flight spans the whole request, and its busy flag disables the badge meanwhile.
  const [changeRole, changingRole] = useSingleFlight(async ({ value }: RoleOption) => {
    // Choosing the role he already has ends here, without a request.
    if (value === appRole) return;
    const request = userUpdateUserAppRoleApi({ account, appRole: value, userId });
    // The badge follows the server: after a refusal the old role stays. The update starts from the
    // state held at that moment, not from the `user` of the render in which the request began.
    if (await isAccepted(request)) setUser((held) => ({ ...held, appRole: value }));
  });

  // Runs as the selector's onChoose, so the check mark there is busy until this promise settles.
  const addProjects = async (chosen: UserProject[]) => {
    const projectIds = chosen.map(({ projectId }) => projectId);
    // A refusal returns before the sheet is closed, so the ticks are still there for another
    // attempt.
    if (!(await isAccepted(addProject2UserApi({ projectIds, userId })))) return;
    // Each opening is a new object, and `choosing` is the one from which the request was sent. If
    // the sheet was closed and opened again in the meantime, `open` is another object and the new
    // opening stays.
    setChoosing((open) => (open === choosing ? null : open));
    // Not awaited: the addition has already succeeded, so the check mark needn't stay busy for the
    // reload.
    projects.reload();
  };

  // Asks first, then removes one project. The row's button is busy for all of it, the open
  // question included.
  const leave = async ({ projectId, projectName }: UserProject) => {
    const message =
      (wordsOf(projectName) || '-') +
      t('t_after_deleted_the_user_cannot_view_the_devices_under_this_item');
    if (!(await confirmAppAlert({ title: 't_delete_project', message }))) return;
    // A Refusal is an answer from the server, which may mean that the list is out of date, so it
    // is reported and the list still reloaded. After another failure, the reload is skipped.
    try {
      await dataOf(removeUserProjectApi({ projectIds: [projectId], userId }));
    } catch (error) {
      tellFailure(error);
      if (!(error instanceof Refusal)) return;
    }
    // Awaited, unlike after adding, so that the row's button stays busy until the reload has ended
    // and the row can't be pressed again in between.
    await projects.reload();
  };

  return (
    <CommonPage edges={['bottom']}>
      <ProfileHeader
        avatar={textOf(user.avatar)}
        username={account}
        nickname={user.name}
        badge={
          <RoleBadge
            role={appRole}
            busy={changingRole}
            onPress={isSelf ? undefined : () => roles.current?.open()}
          />
        }
      />
      <View style={[designTokens.COLUMN_VIEW_STYLE, styles.bar]}>
        <Ionicons name="folder-open-outline" size={22} color={designTokens.TEXT_COLOR_PRIMARY} />
        <ThemedText accessibilityRole="header" style={styles.title}>
          {t('t_belong_project')}
        </ThemedText>
        <IconButton
          icon="add-circle-outline"
          label={t('t_add_project')}
          size={26}
          color={colors.blue}
          onPress={() => setChoosing({})}
        />
      </View>
      <ScrollView contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.projects]}>
        {userId !== '' && <StatePanel of={projects} />}
        {projects.data?.map((project) => (
          <ProjectRow
            key={project.projectId}
            name={project.projectName}
            onLeave={isSelf ? undefined : () => leave(project)}
          />
        ))}
      </ScrollView>
      <OptionsDialog
        ref={roles}
        optionsList={roleOptions(self?.is_admin, t)}
        onChoose={changeRole}
      />
      <ProjectSelector
        visible={choosing !== null}
        userId={userId}
        onClose={() => setChoosing(null)}
        onChoose={addProjects}
      />
    </CommonPage>
  );
}

interface ProjectRowProps {
  name: string;
  /** The button is busy until this has ended. Nobody takes himself out of a project. */
  onLeave?: () => Promise<unknown>;
}

/**
 * Every row has its own single flight, so a removal under way marks its own button and leaves the
 * other rows usable. Without `onLeave` there is no button at all.
 */
function ProjectRow({ name, onLeave }: ProjectRowProps) {
  const { t } = useAppTranslation();
  const [leave, leaving] = useSingleFlight(async () => onLeave?.());
  return (
    <View style={styles.project}>
      <Ionicons name="briefcase-outline" size={20} color={designTokens.TEXT_COLOR_SECONDARY} />
      <WholeWords beside={112} style={styles.name}>
        {name}
      </WholeWords>
      {onLeave && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${t('t_delete_project')} ${name}`}
          aria-busy={leaving}
          onPress={leave}
          style={fading(designTokens.ICON_BUTTON_STYLE)}
        >
          <BusyContent busy={leaving} color={REMOVAL_COLOR}>
            <Ionicons name="trash-outline" size={20} color={REMOVAL_COLOR} />
          </BusyContent>
        </Pressable>
      )}
    </View>
  );
}

interface RoleBadgeProps {
  role?: string;
  busy: boolean;
  /** Nobody changes his own role. */
  onPress?: () => void;
}

/**
 * Draws the role as a button with a chevron, or as a plain label when there is no `onPress`.
 */
function RoleBadge({ role, busy, onPress }: RoleBadgeProps) {
  const { t } = useAppTranslation();
  const label = roleLabel(role, t).replace('\u200b', '\n');
  // Codes '0' and '3' are blue; everything else, a missing role included, is orange.
  const color = role === '0' || role === '3' ? colors.blue : '#ED7D31';
  // Two more hex digits add the opacity: '#ED7D31' becomes '#ED7D3133', and 0x33 of 0xFF is 20 %.
  // This needs `color` to be a six-digit hex string; a named colour or an rgb() value would give
  // an invalid one.
  const ground = [styles.badge, { backgroundColor: `${color}33` }];
  const text = (
    <ThemedText isFramed style={[styles.role, { color }]}>
      {label}
    </ThemedText>
  );
  // A View rather than a disabled button, so a screen reader announces no action. plainBadge comes
  // after `ground` to override its right padding of 8 with 12, equal to the left, as there is no
  // chevron.
  if (!onPress) return <View style={[ground, styles.plainBadge]}>{text}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      aria-busy={busy}
      disabled={busy}
      hitSlop={6}
      onPress={onPress}
      style={fading(ground)}
    >
      <BusyContent busy={busy} color={color} style={styles.badgeContent}>
        {text}
        <Ionicons name="chevron-forward" size={14} color={color} />
      </BusyContent>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  badge: {
    maxWidth: 160,
    minHeight: 32,
    paddingVertical: 6,
    paddingLeft: 12,
    paddingRight: 8,
    justifyContent: 'center',
    borderRadius: 16,
  },
  plainBadge: { paddingRight: 12 },
  badgeContent: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  role: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
  bar: {
    minHeight: 56,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  title: { flex: 1, lineHeight: 22, fontWeight: '600' },
  projects: { flexGrow: 1, paddingHorizontal: 16, paddingBottom: 24 },
  project: {
    minHeight: 52,
    marginRight: -8,
    paddingVertical: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
  name: { flex: 1, lineHeight: 22 },
});
