/*
 * Shows a full-window list of projects to tick and passes the ticked ones to the caller. The
 * component stays mounted while hidden, so it counts its openings: the first one starts the load
 * and later ones reload it. Ticks are kept as ids beside the offer they were last checked against,
 * and a new offer drops the ids that it no longer contains. Closing is left to the caller, who
 * owns `visible`.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useEffectEvent, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet } from 'react-native';
import { getUserNotBelongProjectsApi, type UserProject } from '@/api/user';
import { listOf } from '@/components/page/answers';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { FullWindow } from '@/components/widgets/FullWindow';
import { Pressable } from '@/components/widgets/Pressable';
import { TickRow } from '@/components/widgets/TickRow';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';

interface ProjectSelectorProps {
  visible: boolean;
  /** Whose missing projects are offered; absent for somebody who is only being added. */
  userId?: string;
  onClose: () => void;
  /** Receives the ticked projects; the check mark is busy until this has ended. */
  onChoose: (projects: UserProject[]) => unknown;
}

/** Offers projects that a user doesn't belong to yet. Its ticks outlive a closing. */
export function ProjectSelector({ visible, userId, onClose, onChoose }: ProjectSelectorProps) {
  const { t } = useAppTranslation();
  // Remembers the last `visible` and how often it turned true. Opening, closing and opening again
  // takes `openings` from 0 to 1, 1 and 2.
  const [seen, setSeen] = useState({ visible: false, openings: 0 });
  // Sets state while rendering, which React allows for a component's own state. The comparison is
  // what ends it: without it, every render would cause another.
  if (visible !== seen.visible) setSeen({ visible, openings: seen.openings + Number(visible) });

  // Nothing is requested until the first opening, so a page that merely contains the selector
  // causes no traffic.
  const projects = useLoad(
    seen.openings > 0 ? () => listOf(getUserNotBelongProjectsApi({ userId })) : null,
    [userId],
  );
  // An effect event sees the latest `reload` without being a dependency, so the effect below runs
  // for a new opening and not for a new function.
  const reload = useEffectEvent(projects.reload);
  useEffect(() => {
    // The first opening is already served by useLoad, so reloading starts with the second.
    if (seen.openings > 1) reload();
  }, [seen.openings]);

  const offered = projects.data;
  const [ticks, setTicks] = useState({ offered, ids: [] as UserProject['projectId'][] });
  // With ticks '1' and '2' and a new offer that lacks '1', '2' remains. Storing the new offer
  // along with the ids makes the comparison false on the next render. While there is no data, the
  // ticks are left alone.
  if (offered && offered !== ticks.offered) {
    const isOffered = (id: unknown) => offered.some(({ projectId }) => projectId === id);
    setTicks({ offered, ids: ticks.ids.filter(isOffered) });
  }
  const isTicked = ({ projectId }: UserProject) => ticks.ids.includes(projectId);
  const tick = ({ projectId }: UserProject, on: boolean) => {
    // The id is taken out before it is added, so ticking twice can't put it in the list twice.
    const others = ticks.ids.filter((id) => id !== projectId);
    setTicks({ ...ticks, ids: on ? [...others, projectId] : others });
  };

  // Filtering the offer gives the projects in its order, whatever the order of ticking: '2' ticked
  // before '1' still gives '1', '2'. Returning the caller's promise keeps `choosing` true until
  // his request has ended.
  const [choose, choosing] = useSingleFlight(async () =>
    onChoose((offered ?? []).filter(isTicked)),
  );

  return (
    <FullWindow
      visible={visible}
      title={t('t_add_project')}
      onClose={onClose}
      headerRight={
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('t_text_common_confirm')}
          aria-busy={choosing}
          disabled={choosing}
          onPress={choose}
          style={fading(designTokens.ICON_BUTTON_STYLE)}
        >
          {choosing ? (
            <ActivityIndicator size="small" color={colors.tint} />
          ) : (
            <Ionicons name="checkmark" size={26} color={colors.tint} />
          )}
        </Pressable>
      }
    >
      <ScrollView contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.rows]}>
        <StatePanel of={projects} />
        {offered?.map((project) => (
          <TickRow
            key={project.projectId}
            label={project.projectName}
            isTicked={isTicked(project)}
            onTick={(on) => tick(project, on)}
          />
        ))}
      </ScrollView>
    </FullWindow>
  );
}

const styles = StyleSheet.create({
  rows: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 25 },
});
