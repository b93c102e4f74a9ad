import { Card } from '@/components/recording/Cards';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import type { RecordMapMode } from './mode';

interface RecordingCardsProps {
  mode: RecordMapMode;
  isRecording: boolean;
  /** The robot has found no charging pile. */
  hasNoPile: boolean;
  /** An extension is recorded; the robot has closed its loop. */
  isMerging: boolean;
  isMerged: boolean;
}

/** Over the map: how often it has been reported, and how it stands with an extension. */
export function RecordingCards({
  mode,
  isRecording,
  hasNoPile,
  isMerging,
  isMerged,
}: RecordingCardsProps) {
  const { t } = useAppTranslation();
  const pushCount = mode.usePushCount(isRecording);
  return (
    <>
      {hasNoPile ? (
        <Card fill={designTokens.TEXT_COLOR_DANGER} align="stretch" isNews>
          {t('t_no_charging_pile_is_detected_please_move_the_robot_to_the_charging_pile')}
        </Card>
      ) : (
        <Card>{`${t('t_push_time')}：${pushCount}`}</Card>
      )}
      {isMerging && (
        <Card align="center" isNews>
          {t(isMerged ? 't_map_is_merged' : 't_map_is_merging')}
        </Card>
      )}
    </>
  );
}
