/*
 * Lets the user tick what goes along with a map, then sends the import to the robot that
 * useFirstRobotId names. The two optional parts share one condition: either of them makes a robot
 * choice necessary, shows the field for it and holds back the import until it is made. A confirmed
 * import runs through checks, request, toast and finally closing, and it stops at the first step
 * that fails. The choice of robot lives in the parent, while the ticks live here.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { type CloudMapRecord, getImportlistApi, mapImportApi } from '@/api/map';
import type { BackupMapRobot } from '@/api/robot';
import { isAccepted, listOf } from '@/components/page/answers';
import { IconButton } from '@/components/page/IconButton';
import { TitleRow } from '@/components/page/TitleRow';
import { useAppCover } from '@/components/page/use-app-cover';
import { addressee, isStillOwn } from '@/components/robot/command';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { useInFront } from '@/components/shell/use-in-front';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { Pressable } from '@/components/widgets/Pressable';
import { TickRow } from '@/components/widgets/TickRow';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { showAppSuccessToastV2, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { ChooseRobotDialog } from './ChooseRobotDialog';

interface ImportMapDialogProps {
  /** Without one, nothing is asked for or sent. */
  map?: CloudMapRecord | null;
  visible: boolean;
  onClose: () => void;
  /** Whose copy of the map the user has chosen. */
  robot?: BackupMapRobot;
  onChooseRobot: (robot: BackupMapRobot) => void;
}

/** Asks what to import of a map, and imports it to the robot of its screen, which closes then. */
export function ImportMapDialog({
  map,
  visible,
  onClose,
  robot,
  onChooseRobot,
}: ImportMapDialogProps) {
  const { t } = useAppTranslation();
  const robotId = useFirstRobotId();
  const inFront = useInFront();
  const [withNav, setWithNav] = useState(false);
  const [withPlan, setWithPlan] = useState(false);
  const [isChoosing, setChoosing] = useState(false);
  // Ticking either box is enough: with the nav map off and the plan on this is true, and with both
  // off the robot field disappears and is not checked.
  const needsRobot = withNav || withPlan;

  // Single flight, because a second tap on the checkmark during a running import must not send the
  // map twice.
  const [importMap, isImporting] = useSingleFlight(async () => {
    if (needsRobot && !robot) return void showAppWarningToastV2(t('t_please_select_device'));
    // The robot is checked right before sending. If there is no map or isStillOwn refuses, the
    // import ends without a message and the dialog stays open.
    if (!map || !isStillOwn(addressee('cloud', robotId))) return;
    const options = { mapId: map.id, robotId, withPlan, withNav };
    // The catch belongs to the request itself, so what follows sees one promise that either has an
    // answer or has failed for good.
    const request = mapImportApi(options).catch(async (error) => {
      // Without an answer the robot may have it all the same.
      const maps = await listOf(getImportlistApi({ id: robotId }));
      // If the fresh list has this map with is_add set, the import counts as done and a success
      // answer is made up. Otherwise the first error is thrown on, so that the user hears of the
      // import's failure. If reading the list fails, that error takes its place.
      if (!maps.some(({ id, is_add }) => id === map.id && is_add)) throw error;
      return { code: 200, message: '', data: null };
    });
    if (!(await isAccepted(request, 't_import_failed'))) return;
    // Awaiting the request again sends nothing: it is the same promise, already settled, and gives
    // the same answer. Its message goes first, with the translated text as the fallback.
    showAppSuccessToastV2((await request).message || t('t_operation_success'));
    // The awaits above take time, and the user may have moved on. Without this check router.back()
    // could close a screen other than the one that started the import.
    if (!(await inFront())) return;
    onClose();
    router.back();
  });
  // Follows the running flag of the single flight, so it ends with the import whether that
  // succeeds, fails or returns early.
  useAppCover(isImporting);

  // The row for the original map is ticked and has no onTick: it is part of each import and cannot
  // be switched off here.
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={
        <TitleRow
          title={t('t_import_map')}
          titleStyle={styles.title}
          left={
            <IconButton
              icon="close"
              hitSlop={4}
              label={t('t_text_common_cancel')}
              onPress={onClose}
            />
          }
          right={
            <IconButton
              icon="checkmark"
              hitSlop={4}
              label={t('t_text_common_confirm')}
              onPress={importMap}
            />
          }
        />
      }
    >
      <ScrollView alwaysBounceVertical={false}>
        <ThemedText style={styles.label}>
          {t('t_data_type')}
          {t('t_multiple_choice')}
        </ThemedText>
        <TickRow label={t('t_origin_map')} isTicked />
        <TickRow label={t('t_nav_map')} isTicked={withNav} onTick={setWithNav} />
        <TickRow label={t('t_task_plan')} isTicked={withPlan} onTick={setWithPlan} />
        {needsRobot && (
          <>
            <ThemedText style={styles.label}>{t('t_select_device')}</ThemedText>
            <Pressable
              accessibilityRole="button"
              onPress={() => map && setChoosing(true)}
              style={fading(styles.row, styles.robot)}
            >
              <ThemedText style={[styles.text, !robot && styles.none]}>
                {robot?.robotName ?? t('t_no_select_device')}
              </ThemedText>
              <Ionicons name="close" size={16} color={designTokens.TEXT_COLOR_MUTED} />
            </Pressable>
          </>
        )}
        <View style={styles.line} />
      </ScrollView>
      {/* An iPhone shows a second window only inside the first. */}
      <ChooseRobotDialog
        mapId={map?.id ?? ''}
        visible={isChoosing}
        onClose={() => setChoosing(false)}
        onChooseItem={onChooseRobot}
      />
    </BottomSheetModal>
  );
}

/**
 * The title's bottom margin is set to zero after the spread. Put before it, the shared sheet style
 * could bring its own margin back.
 */
const styles = StyleSheet.create({
  title: { ...designTokens.SHEET_TITLE_STYLE, marginBottom: 0 },
  label: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, paddingTop: 12, paddingBottom: 4 },
  row: {
    minHeight: 48,
    paddingVertical: 8,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
  },
  text: { flex: 1, lineHeight: 22 },
  robot: { paddingHorizontal: 12, borderRadius: 8, backgroundColor: colors.card },
  none: { color: designTokens.TEXT_COLOR_MUTED },
  line: { height: StyleSheet.hairlineWidth, marginTop: 12, backgroundColor: colors.border },
});
