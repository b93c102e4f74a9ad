import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { CommonPage } from '@/components/page/CommonPage';
import { IconButton } from '@/components/page/IconButton';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useAppTranslation } from '@/locales';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { LeaveQuestion } from './LeaveQuestion';
import type { EditLock } from './use-edit-lock';

interface MapEditPageProps extends Omit<ComponentProps<typeof MapPanel>, 'isLoading'> {
  title: string;
  /** In the place of the usual one, with title and check mark. */
  bar?: ReactNode;
  lock: EditLock;
  /** The check mark, which saves everything; without it each item is saved by itself. */
  onSave?(): void;
  /** False dims the check mark, while an item is still in hand. */
  canSave?: boolean;
  hasEdits: ComponentProps<typeof LeaveQuestion>['hasEdits'];
  /** In the place of the usual question. */
  askToLeave?(): Promise<boolean>;
  /** Below the map. */
  tools: ReactNode;
}

/** The frame of a map editor: title, map and tools. Children lie over the map. */
export function MapEditPage({
  title,
  bar,
  lock,
  onSave,
  canSave = true,
  hasEdits,
  askToLeave,
  tools,
  ...panel
}: MapEditPageProps) {
  const { t } = useAppTranslation();
  return (
    <CommonPage dismissKeyboardOnPress={false}>
      {/* Else a finger that moves an item leaves the page. */}
      <SwipeBack enabled={false} />
      <LeaveQuestion isSaving={lock.isRunning} hasEdits={hasEdits} ask={askToLeave} />
      {bar ?? (
        <NavBar
          title={title}
          headerRight={
            onSave && (
              <CheckMark
                disabled={lock.isLocked || !canSave}
                onPress={() => sceneManager.afterDrag(() => lock.whenReady(onSave))}
              />
            )
          }
        />
      )}
      {panel.scene.hasMap ? (
        <MapPanel isLoading={lock.isLoading} loadingText={t('t_loading')} {...panel} />
      ) : (
        // Only a link leads here without one.
        <StatePanel
          of={{ state: 'failed' }}
          failedTitle={t('t_record_plan_map_load_failed')}
          compact
        />
      )}
      {tools}
    </CommonPage>
  );
}

/** Saves, at the right end of an editor's bar. */
function CheckMark({ disabled, onPress }: { disabled: boolean; onPress(): void }) {
  const { t } = useAppTranslation();
  return (
    <IconButton
      icon="checkmark-outline"
      label={t('t_save')}
      accessibilityState={{ disabled }}
      disabled={disabled}
      hitSlop={8}
      onPress={onPress}
      style={disabled && styles.disabled}
    />
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.35 } });
