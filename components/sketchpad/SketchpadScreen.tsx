/*
 * Shows a map's picture with a canvas to draw on, and sends the result to the robot as the map's
 * new picture. Strokes and the open line live in useSketch, the picture and its state on the robot
 * in useSketchMap, while tool, colour, size and view are kept here. The canvas reports finished
 * strokes and loaded pictures upwards, and gets both back as props. A stroke still under the
 * finger is known to the canvas alone, so actions that change the drawing or its settings first
 * have it flushed into the sketch. Leaving is guarded while a save runs or strokes are unsaved.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { saveMapRevision } from '@/api-locale/map';
import { endsSession } from '@/api-locale/request';
import { isRobotMapFree } from '@/components/map-edit/free-map';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { goBackOr } from '@/components/shell/open-fresh';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { confirmLeaving, useLeaveGuard } from '@/components/shell/use-leave-guard';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { logFailure } from '@/lib/log';
import { useSingleFlight } from '@/lib/use-single-flight';
import { normalizeRouteParam } from '@/lib/values';
import { type TextKey, useAppTranslation } from '@/locales';
import { buildFilePart } from '@/platform/file-part';
import { confirmAppAlert, showAppAlert } from '@/stores/feedback/alert';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import type { SketchpadCanvasHandle } from './canvas-types';
import { SketchpadCanvas } from './SketchpadCanvas';
import { SketchpadToolbar } from './SketchpadToolbar';
import {
  clampStrokeSize,
  SKETCHPAD_DEFAULT_COLOR,
  SKETCHPAD_DEFAULT_STROKE_SIZE,
  type SketchpadTool,
} from './sketch';
import { getSketchpadStatusText } from './tool-labels';
import { useSketch } from './use-sketch';
import { buildOriginalImagePath, messageOf, useSketchMap } from './use-sketch-map';

/** Draws on the picture of a map, and makes that the robot's. */
export function SketchpadScreen() {
  const { t } = useAppTranslation();
  // When empty, the page shows an alert, refuses to save, and leaves out the panel for loading and
  // failure.
  const mapId = normalizeRouteParam(useLocalSearchParams().mapId);
  // Shared with useSketch, which flushes the canvas through it, and with save, which takes the
  // snapshot from it.
  const canvas = useRef<SketchpadCanvasHandle>(null);
  const sketch = useSketch(canvas);
  const map = useSketchMap(mapId);
  // Anything but ready puts the state panel over the canvas. On failed the toolbar and the buttons
  // at the top go as well.
  const [opening, setOpening] = useState<'loading' | 'failed' | 'ready'>('loading');
  const [tool, setTool] = useState<SketchpadTool>('move');
  const [strokeColor, setStrokeColor] = useState(SKETCHPAD_DEFAULT_COLOR);
  const [strokeSize, setStrokeSize] = useState(SKETCHPAD_DEFAULT_STROKE_SIZE);
  // Only counted up, by Reset and by the switch to the original; the canvas gets it as a prop.
  const [viewResetToken, setViewResetToken] = useState(0);

  // Logs each failure, also those it does not show. An error without a code counts as 0 here, and
  // the last argument is the text for an error that has none to offer.
  const tell = (title: TextKey, error: unknown, otherwise: TextKey) => {
    logFailure('[sketchpad]', error);
    // The end of the session has an alert of its own.
    if (endsSession((error as { code?: number }).code ?? 0)) return;
    showAppAlert({ title, message: messageOf(error, t(otherwise)) });
  };

  const open = useEffectEvent(async () => {
    setOpening('loading');
    try {
      // A falsy result is neither success nor failure, so the state stays as it is. Who has left
      // before the map came gets no alert.
      if (await map.load()) setOpening('ready');
    } catch (error) {
      setOpening('failed');
      tell(
        't_sketchpad_initialization_failed_title',
        error,
        't_sketchpad_initialization_failed_message',
      );
    }
  });
  const { isReady, baseUrl } = map;
  // biome-ignore lint/correctness/useExhaustiveDependencies: anew for another map or robot
  useEffect(() => {
    // Waits for the robot to be ready, then loads again whenever its address or the map changes.
    if (isReady) open();
  }, [isReady, baseUrl, mapId]);
  useEffect(() => {
    if (mapId) return;
    showAppAlert({
      title: 't_sketchpad_missing_map_id_title',
      message: 't_sketchpad_enter_missing_map_id_message',
    });
  }, [mapId]);

  // The order matters: the robot must be free, the picture shown and the map unchanged before a
  // snapshot is taken, and only an accepted answer marks anything as saved. Whatever throws on the
  // way ends in one alert, with the strokes kept for another try.
  const [save, isSaving] = useSingleFlight(async () => {
    if (!mapId) {
      const message = 't_sketchpad_save_missing_map_id_message';
      showAppAlert({ title: 't_sketchpad_missing_map_id_title', message });
      return;
    }
    if (!canvas.current || !(await isRobotMapFree(mapId))) return;
    try {
      // Without the picture the snapshot would hold strokes on an empty ground and replace the
      // map's picture with that.
      if (!map.isShown) throw new Error(t('t_sketchpad_export_image_not_ready'));
      if (await map.hasChanged()) {
        // Somebody else's picture has none of these strokes. Marked this way they count as
        // unsaved: with one stroke drawn, Back asks again after the alert.
        sketch.markSaved();
        // Fetches the new picture before the alert, so the next save is made on top of it rather
        // than over it.
        await map.load();
        throw new Error(t('t_sketchpad_map_changed_message'));
      }
      // Remembers which strokes belong to this save. One that is added while the picture is on its
      // way is not among them and stays unsaved.
      const taken = sketch.takeForSave();
      const form = new FormData();
      form.append('file', await buildFilePart(await canvas.current.exportSnapshotFile()));
      const answer = await saveMapRevision(form, mapId);
      // A refusal arrives as an ordinary answer. Thrown with its code, it reaches tell, which
      // keeps quiet when the code means the end of the session.
      if (answer.code !== 200) {
        throw Object.assign(new Error(answer.message || ''), { code: answer.code });
      }
      sketch.markSaved(taken);
      // Takes our own save as the known state of the map, else the next save would find the map
      // changed and stop.
      map.markSaved();
      showAppSuccessToastV2(answer.message || t('t_sketchpad_save_success'));
    } catch (error) {
      tell('t_sketchpad_save_failed_title', error, 't_sketchpad_save_failed_message');
    }
  });

  // During a save the page stays without a question, as its outcome is still open. With unsaved
  // strokes the user decides.
  useLeaveGuard(isSaving || !sketch.isSaved, async () => {
    if (isSaving) return false;
    return confirmLeaving('t_sketchpad_exit_unsaved_message', 't_sketchpad_exit_unsaved_title');
  });

  const [showOrigin] = useSingleFlight(async () => {
    if (!map.path) return;
    const question = {
      title: 't_sketchpad_switch_original_title',
      message: 't_sketchpad_switch_original_message',
      danger: true,
    };
    if (!(await confirmAppAlert(question))) return;
    // A line still open becomes a stroke first, so it is not lost if the original fails to load.
    sketch.keepLine();
    setOpening('loading');
    try {
      // The callback waits until the original shows. Until then the strokes stay, and after a
      // failure they are still there on the former picture.
      await map.load(buildOriginalImagePath(map.path), () => {
        sketch.clear();
        sketch.markSaved();
        setViewResetToken((token) => token + 1);
        setOpening('ready');
      });
    } catch (error) {
      // If the former picture is back, work goes on with it; only without any picture does the
      // page count as failed.
      setOpening(map.hasPicture() ? 'ready' : 'failed');
      tell(
        't_sketchpad_switch_original_failed',
        error,
        't_sketchpad_switch_original_failed_message',
      );
    }
  });
  const clear = async () => {
    const question = {
      title: 't_sketchpad_clear_annotations_title',
      message: 't_sketchpad_clear_annotations_message',
      confirmLabel: 't_clear',
      danger: true,
    };
    if (!(await confirmAppAlert(question))) return;
    // Commits the stroke in hand so that it is cleared with the rest; otherwise it could land on
    // the emptied drawing.
    sketch.flush();
    sketch.clear();
  };

  const changeTool = (next: SketchpadTool) => {
    // Choosing the current tool again must not confirm an open line.
    if (next === tool) return;
    if (tool === 'line') sketch.keepLine();
    else sketch.flush();
    setTool(next);
  };
  const resize = (change: number) => {
    sketch.flush();
    // Works on the latest size, so two quick presses on plus add 4 and not 2, within the limits
    // the clamp sets.
    setStrokeSize((size) => clampStrokeSize(size + change));
  };

  // The canvas stays mounted while loading and after a failure, because a load only completes once
  // the canvas has reported the picture. Panel, hint and toolbar come after it and so lie on top.
  return (
    <CommonPage dismissKeyboardOnPress={false}>
      {/* Else a finger that draws leaves the page. */}
      <SwipeBack enabled={false} />
      <NavBar
        title={map.name || t('t_sketchpad_title')}
        titleLines={2}
        onBack={() => goBackOr({ pathname: '/pages-locale/map-page', params: { mapId } })}
        headerRight={
          <Pressable
            accessibilityRole="button"
            disabled={isSaving}
            hitSlop={6}
            onPress={save}
            style={fading(styles.save)}
          >
            <ThemedText isFramed style={[styles.saveText, isSaving && styles.savingText]}>
              {t(isSaving ? 't_sketchpad_saving_short' : 't_save')}
            </ThemedText>
          </Pressable>
        }
      />
      <View style={styles.section}>
        <SketchpadCanvas
          ref={canvas}
          imageUri={map.uri}
          tool={tool}
          strokeColor={strokeColor}
          strokeSize={strokeSize}
          strokes={sketch.strokes}
          editingLine={sketch.line}
          viewResetToken={viewResetToken}
          onCommitStroke={sketch.add}
          onChangeEditingLine={sketch.setLine}
          onImage={map.onImage}
        />
        {mapId !== '' && opening !== 'ready' && (
          <View style={styles.state}>
            <View style={card}>
              <StatePanel compact of={{ state: opening, reason: '', reload: open }} />
            </View>
          </View>
        )}
        {/* In a small window they would cover what can be done about it. */}
        {opening !== 'failed' && (
          <>
            <View style={styles.top}>
              <View style={styles.hint}>
                <ThemedText isFramed style={styles.hintText}>
                  {getSketchpadStatusText(t, tool, sketch.strokes.length, isSaving)}
                </ThemedText>
              </View>
              <View style={styles.actions}>
                <SmallButton title={t('t_original_map')} onPress={showOrigin} />
                <SmallButton
                  title={t('t_reset')}
                  onPress={() => {
                    // The stroke in hand is committed before the view changes under the finger.
                    sketch.flush();
                    setViewResetToken((token) => token + 1);
                  }}
                />
                <SmallButton title={t('t_clear')} isDanger onPress={clear} />
              </View>
            </View>
            <SketchpadToolbar
              tool={tool}
              strokeColor={strokeColor}
              strokeSize={strokeSize}
              canUndo={sketch.canUndo}
              canRedo={sketch.canRedo}
              showLineActions={tool === 'line' && sketch.line !== null}
              onChangeTool={changeTool}
              onChangeColor={(color) => {
                // Ends the stroke in hand first, so the new colour begins with the next one.
                sketch.flush();
                setStrokeColor(color);
              }}
              onDecreaseStrokeSize={() => resize(-2)}
              onIncreaseStrokeSize={() => resize(2)}
              onConfirmLine={sketch.keepLine}
              onDiscardLine={sketch.dropLine}
              onUndo={sketch.undo}
              onRedo={sketch.redo}
            />
          </>
        )}
      </View>
    </CommonPage>
  );
}

interface SmallButtonProps {
  title: string;
  isDanger?: boolean;
  onPress: () => void;
}

/**
 * Being dangerous only changes the colours; the question beforehand is up to the caller's onPress.
 */
const SmallButton = ({ title, isDanger = false, onPress }: SmallButtonProps) => (
  <Pressable
    accessibilityRole="button"
    hitSlop={4}
    onPress={onPress}
    style={({ pressed }) => [
      styles.smallButton,
      isDanger && styles.dangerButton,
      pressed && styles.pressed,
    ]}
  >
    <ThemedText isFramed style={[styles.smallText, isDanger && styles.dangerText]}>
      {title}
    </ThemedText>
  </Pressable>
);

/**
 * Stands above the styles because they spread it while the module loads. The panel's frame uses it
 * directly.
 */
const card = { borderRadius: 10, backgroundColor: 'rgba(255, 255, 255, 0.94)' };

/**
 * Containers with box-none let a finger between their buttons reach the canvas, and the hint takes
 * no touches at all, so one can draw beneath it.
 */
const styles = StyleSheet.create({
  save: { minHeight: 44, paddingRight: 4, justifyContent: 'center' },
  saveText: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.deepBlue },
  savingText: { color: '#9CA3AF' },
  section: { flex: 1, overflow: 'hidden', backgroundColor: '#F8FAFC' },
  state: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  top: {
    position: 'absolute',
    top: 14,
    left: 14,
    right: 14,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'space-between',
    pointerEvents: 'box-none',
  },
  hint: {
    ...card,
    flexShrink: 1,
    paddingHorizontal: 12,
    paddingVertical: 8,
    pointerEvents: 'none',
  },
  hintText: { fontSize: 13, lineHeight: 18, color: '#475569' },
  actions: { gap: 8, alignItems: 'flex-end', pointerEvents: 'box-none' },
  smallButton: { ...card, minHeight: 36, paddingHorizontal: 14, justifyContent: 'center' },
  smallText: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
  dangerButton: { backgroundColor: '#FEE2E2' },
  dangerText: { color: '#B91C1C' },
  pressed: { opacity: 0.7 },
});
