import { getLiveOverlayStore, type LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';

/** What a recording's screen finds when it opens; it then goes on with a record of its own. */
export function watchRecording(scope: LiveOverlayScope) {
  const handed = jest.fn();
  getLiveOverlayStore(scope).subscribe(({ mapRecordingStatusSnapshot }) => {
    if (mapRecordingStatusSnapshot) handed(mapRecordingStatusSnapshot);
  });
  return () => handed.mock.calls[0]?.[0];
}
