/*
 * Draws the correction of one map: the map itself, the progress or the comparison on top of it,
 * and one button at the foot. The state lives in useRetouch, whose status picks the title, the
 * button and what lies on the map. The mode supplies the map, the source of its image and the base
 * address. The map's id is settled before Correction mounts, so the hooks there can count on one.
 */
import { useMemo, useReducer, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { mapImageOrigin, mapImageUri } from '@/components/map-scene/map-image';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { PageFoot } from '@/components/page/PageFoot';
import { StatePanel } from '@/components/page/StatePanel';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';
import { labelText } from '@/locales/spoken-labels';
import type { OverlayRaster } from '@/src/skiav1/view/BaseMap';
import { addressOf } from '@/stores/retouch-store';
import type { RetouchedMap, RetouchMode } from './mode';
import { PreviewTabs } from './PreviewTabs';
import { ProgressCard } from './ProgressCard';
import { type RetouchResult, useRetouch } from './use-retouch';

/** The robot cleans up the image of a map; the user compares, and keeps or rejects the result. */
export function MapRetouch({ mode }: { mode: RetouchMode }) {
  // The count itself is not read. Raising it renders the component again, and with it mode.useMap,
  // which may know a map by then.
  const [, lookAgain] = useReducer((count: number) => count + 1, 0);
  const map = mode.useMap();
  if (!map.id) return <NoMap onReload={lookAgain} />;
  // The key gives another map a fresh Correction, so the opening time and the chosen tab of the
  // one before do not carry over.
  return <Correction key={map.id} mode={mode} map={map} />;
}

/**
 * The action is the name of the function in useRetouch's result that the button calls: while the
 * status is editing, a press runs retouch.cancel.
 */
const BUTTONS = {
  idle: { action: 'start', label: 't_start_map_correction', fill: colors.deepBlue },
  editing: { action: 'cancel', label: 't_cancel_map_correction', fill: '#EF4444' },
  completed: { action: 'save', label: 't_save_map_correction', fill: '#10B981' },
} as const;

function Correction({ mode, map }: { mode: RetouchMode; map: RetouchedMap }) {
  const { t } = useAppTranslation();
  const retouch = useRetouch(mode, map.id);
  const { status, result, isBusy, otherMap, leave } = retouch;

  // The address stays when the image changes.
  const [openedAt] = useState(Date.now);
  // The version is the time of mounting and stays the same through the progress reports, so the
  // image keeps one address until the screen is opened anew.
  const scene = useMapScene({
    source: mode.maps,
    mapId: map.id,
    followsFocus: true,
    load: { image: map.image && { ...map.image, version: openedAt } },
  });

  // Holds the result whose original is being looked at, not a mere flag. When a new result
  // arrives, the two no longer match and its overlay shows without a reset.
  const [compared, showOriginalOf] = useState<RetouchResult | null>(null);
  const isOriginal = compared === result;
  // Keeps one object while the result and the tab stay the same, so a render for another reason
  // hands the map no new overlay.
  const overlay = useMemo(
    () => (result && !isOriginal ? overlayOf(result, mode) : null),
    [result, isOriginal, mode],
  );

  const { action, label, fill } = BUTTONS[status];
  return (
    <CommonPage dismissKeyboardOnPress={false}>
      {/* Else a finger that moves the map leaves the page. */}
      <SwipeBack enabled={false} />
      <NavBar
        title={t(status === 'completed' ? 't_map_retouch_preview_title' : 't_map_update')}
        onBack={leave}
      />
      <View style={styles.fill}>
        <MapPanel
          scene={scene}
          mapName={map.name || t('t_map_update')}
          isLoading={status !== 'editing' && (scene.isLoading || map.isLoading)}
          overlayRaster={overlay}
        >
          {status === 'editing' && <ProgressCard mode={mode} />}
          {result && (
            <PreviewTabs
              isOriginal={isOriginal}
              onChange={(original) => showOriginalOf(original ? result : null)}
            />
          )}
        </MapPanel>
      </View>
      <PageFoot>
        {otherMap === undefined ? (
          <FormButton
            key={status}
            title={t(label)}
            fill={fill}
            disabled={isBusy}
            onPress={retouch[action]}
          />
        ) : (
          <ThemedText style={styles.other}>
            {otherMap && labelText('otherCorrection', otherMap)}
          </ThemedText>
        )}
      </PageFoot>
    </CommonPage>
  );
}

/** Shines through, so that both can be compared. */
const overlayOf = ({ image, version }: RetouchResult, mode: RetouchMode): OverlayRaster => ({
  imageSource: {
    uri: mapImageUri({ address: addressOf(image), version }, mode.maps.baseAddress()),
  },
  origin: image.origin && mapImageOrigin(image),
  opacity: 0.55,
  highlightOutline: true,
});

/**
 * Stands in while there is no map to correct. The reload resolves at once, since the new attempt
 * is simply the next render of MapRetouch.
 */
function NoMap({ onReload }: { onReload(): void }) {
  const { t } = useAppTranslation();
  return (
    <CommonPage>
      <NavBar title={t('t_map_update')} />
      <StatePanel
        of={{ state: 'failed', reload: async () => onReload() }}
        failedTitle={t('t_common_initialize_failed')}
      />
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  other: { minHeight: 44, fontSize: 15, lineHeight: 22, textAlign: 'center' },
});
