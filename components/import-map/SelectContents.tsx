/*
 * Shows a field with the current robot and opens an options dialog to pick another. The robots and
 * the choice come from the parent, and this component holds only the handle through which it opens
 * the dialog. A press also serves as the retry after a failed load.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { BackupMapRobot } from '@/api/robot';
import type { Load } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { OptionsDialog, type OptionsDialogHandle } from '@/components/widgets/OptionsDialog';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

interface SelectContentsProps {
  /**
   * The whole load is passed, not just its data, because the press handler needs its state and its
   * reload.
   */
  robots: Load<BackupMapRobot[]>;
  chosen?: BackupMapRobot;
  onChoose: (robot: BackupMapRobot) => void;
}

/** Picks the robot whose plans show; stands in the top left corner of the map. */
export function SelectContents({ robots, chosen, onChoose }: SelectContentsProps) {
  const { t } = useAppTranslation();
  // The dialog is opened by a call on this handle, not by a prop. It is null until the dialog is
  // mounted, hence the optional call.
  const dialog = useRef<OptionsDialogHandle>(null);
  return (
    <>
      <Pressable
        accessibilityRole="button"
        onPress={() => {
          // Only a failed load is asked for again; in other states the press just opens the
          // dialog. It opens at once in both cases, without waiting, and takes its options from
          // robots.data as that changes.
          if (robots.state === 'failed') robots.reload();
          dialog.current?.open();
        }}
        style={({ pressed }) => [styles.field, pressed && styles.pressed]}
      >
        <ThemedText isFramed numberOfLines={2} style={[styles.text, !chosen && styles.placeholder]}>
          {chosen?.robotName ?? t('t_select_device')}
        </ThemedText>
        <Ionicons name="chevron-down" size={16} color={designTokens.TEXT_COLOR_SECONDARY} />
      </Pressable>
      <OptionsDialog
        ref={dialog}
        optionsList={robots.data}
        optionsKey={{ label: 'robotName', value: 'robotId' }}
        onChoose={onChoose}
      />
    </>
  );
}

/**
 * The field lies over the map, so its width is bounded: at least 160, at most 70% of the parent.
 * In a parent 400 wide that is 280, and a longer name takes a second line.
 */
const styles = StyleSheet.create({
  field: {
    position: 'absolute',
    top: 16,
    left: 16,
    minWidth: 160,
    maxWidth: '70%',
    minHeight: 44,
    paddingHorizontal: 12,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: colors.border,
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  pressed: { backgroundColor: '#F3F4F6' },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  placeholder: { fontWeight: '400', color: designTokens.TEXT_COLOR_MUTED },
});
