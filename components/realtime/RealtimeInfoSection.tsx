import { colors } from '@/components/theme/colors';
import { getRobotStateColor } from '@/config/robot-states';
import { useAppTranslation } from '@/locales';
import { buildRealtimeDeviceMetrics, buildRealtimeTaskMetrics } from './metrics';
import type { RealtimeMode } from './mode';
import { RealtimeInfoCarousel } from './RealtimeInfoCarousel';

interface RealtimeInfoSectionProps {
  mode: RealtimeMode;
  /** Of a robot that is only watched. */
  watchedId?: string;
}

/** How the robot is, and beside that what it is working on. */
export function RealtimeInfoSection({ mode, watchedId }: RealtimeInfoSectionProps) {
  const { t } = useAppTranslation();
  const { state, stateTitle, levels, task, progress } = mode.useReport(watchedId);
  return (
    <RealtimeInfoCarousel
      slides={[
        {
          title: stateTitle,
          color: getRobotStateColor(state),
          metrics: buildRealtimeDeviceMetrics(levels),
        },
        {
          title: task ? task.title : t('t_no_cleaning_task_currently'),
          color: colors.grey,
          badge: task?.isReclean ? t('t_re_cleaning') : undefined,
          // There is no room for the time that it takes.
          metrics: buildRealtimeTaskMetrics(progress).slice(0, 2),
        },
      ]}
    />
  );
}
