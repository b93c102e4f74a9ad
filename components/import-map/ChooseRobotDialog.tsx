/*
 * Lists the robots that getBakMapRobotApi returns for one map in a bottom sheet and hands the
 * tapped one to the caller. The sheet keeps no choice of its own: visibility and the result both
 * belong to the parent, which is told through two callbacks. Loading hangs on visibility, and the
 * same load result feeds both the state panel and the rows.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { type BackupMapRobot, getBakMapRobotApi } from '@/api/robot';
import { listOf } from '@/components/page/answers';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { Pressable } from '@/components/widgets/Pressable';
import { RobotImage } from '@/components/widgets/RobotImage';
import { SheetTitle } from '@/components/widgets/SheetHead';
import { useAppTranslation } from '@/locales';

interface ChooseRobotDialogProps {
  mapId: string;
  visible: boolean;
  /**
   * Called when the sheet is dismissed and also right after a choice, so it must not be taken as a
   * sign that nothing was chosen.
   */
  onClose: () => void;
  onChooseItem: (robot: BackupMapRobot) => void;
}

/** The robots that hold a copy of the map, asked for each time that it opens. */
export function ChooseRobotDialog({
  mapId,
  visible,
  onClose,
  onChooseItem,
}: ChooseRobotDialogProps) {
  const { t } = useAppTranslation();
  // While the sheet is hidden the loader is undefined, so a parent can keep this component mounted
  // without a request being built for it.
  const robots = useLoad(
    visible ? () => listOf(getBakMapRobotApi({ parentMapId: mapId })) : undefined,
    [mapId],
  );
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      containerStyle={styles.card}
      contentStyle={styles.content}
    >
      <SheetTitle title={t('t_select_device')} />
      <ScrollView contentContainerStyle={styles.list}>
        <StatePanel of={robots} compact />
        {robots.data?.map((robot) => (
          <Pressable
            key={robot.robotId}
            accessibilityRole="button"
            onPress={() => {
              // The choice is reported before the close, so the parent already has the robot when
              // it hides the sheet. A parent that cleared its choice in onClose would lose it
              // here.
              onChooseItem(robot);
              onClose();
            }}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            <RobotImage style={styles.picture} />
            <View style={styles.texts}>
              <ThemedText style={styles.name}>{robot.robotName}</ThemedText>
              <ThemedText isFramed style={styles.serial}>
                SN:{robot.robotBatch}
              </ThemedText>
            </View>
          </Pressable>
        ))}
      </ScrollView>
    </BottomSheetModal>
  );
}

/**
 * The card has a fixed height, and the content flexes inside it, so a long list scrolls instead of
 * making the sheet grow.
 */
const styles = StyleSheet.create({
  card: { height: 420, paddingBottom: 12 },
  content: { flex: 1 },
  list: { flexGrow: 1, gap: 8 },
  row: {
    padding: 12,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 12,
    backgroundColor: colors.card,
  },
  pressed: { backgroundColor: colors.pressedCard },
  picture: { width: 44, height: 44 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  serial: { fontSize: 13, lineHeight: 18, color: designTokens.TEXT_COLOR_SECONDARY },
});
