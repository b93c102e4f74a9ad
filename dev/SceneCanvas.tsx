import { SceneCanvas as BrowserCanvas } from '@/src/skiav1/canvas/SceneCanvas.web';
import type { SceneCanvasProps } from '@/src/skiav1/canvas/types';
import { drawLikePhone } from './phone-drawing';

const asBrowser = new URLSearchParams(location.search).has('browser');
if (!asBrowser) drawLikePhone();

// By its whole name, or the bundler takes the browser's.
const { SceneCanvas: PhoneCanvas } =
  require('@/src/skiav1/canvas/SceneCanvas.tsx') as typeof import('@/src/skiav1/canvas/SceneCanvas');

/** Takes the place of the map's canvas. It is the one of phones, and with &browser that of browsers. */
export const SceneCanvas = (props: SceneCanvasProps) =>
  asBrowser ? <BrowserCanvas {...props} /> : <PhoneCanvas {...props} />;
