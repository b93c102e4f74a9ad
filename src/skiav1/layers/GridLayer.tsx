/*
 * Draws a square grid over the whole canvas with a runtime shader, its lines placed at multiples
 * of the spacing from the given centre. The zoom reaches the shader through derived values, so a
 * new scale changes uniforms and needs no React render. Nothing is drawn without a compiled
 * shader, without a size or when the grid is switched off.
 */
import { Fill, Shader, Skia } from '@shopify/react-native-skia';
import { useMemo } from 'react';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { DEFAULT_GRID_SPACING } from '../constants';

/** Below this view scale the lines would lie too close. */
const MIN_GRID_SCALE = 1.2;
const GRID_ALPHA = 0.1;

/**
 * Each position is taken back to scene units and measured to the nearest line on both axes: with
 * spacing 10, a local 12 gives mod(17, 10) - 5 = 2. The line width is divided by the scale, which
 * keeps it the same on the screen at any zoom.
 */
const SOURCE = `
uniform float2 center;
uniform float scale;
uniform float spacing;
uniform float visibleFlag;
uniform float alpha;

half4 main(float2 position) {
  float s = max(scale, 0.0001);
  float2 local = (position - center) / s;
  float pixel = 1.0 / s;
  float halfWidth = 0.5 * pixel;
  float2 distance = abs(mod(local + spacing * 0.5, spacing) - spacing * 0.5);
  float2 cover = 1.0 - smoothstep(halfWidth, halfWidth + 0.35 * pixel, distance);
  float mask = max(cover.x, cover.y) * visibleFlag;
  return half4(0.0, 0.0, 0.0, alpha * mask);
}`;

interface Props {
  /** The view's. */
  scale: SharedValue<number>;
  /** Screen points. */
  width: number;
  height: number;
  centerX?: number;
  centerY?: number;
  /** Scene units. */
  gridSpacing?: number;
  visible?: boolean;
}

/** A measure of the map: its lines stand still on the screen, and their distance follows the zoom. */
export function GridLayer({
  scale,
  width,
  height,
  centerX = width / 2,
  centerY = height / 2,
  gridSpacing = DEFAULT_GRID_SPACING,
  visible = true,
}: Props) {
  const shader = useMemo(() => {
    try {
      return Skia.RuntimeEffect.Make(SOURCE);
    } catch {
      return null;
    }
  }, []);
  const uniforms = useDerivedValue(() => ({
    center: [centerX, centerY],
    scale: scale.get(),
    spacing: gridSpacing,
    visibleFlag: visible && scale.get() >= MIN_GRID_SCALE ? 1 : 0,
    alpha: GRID_ALPHA,
  }));
  const opacity = useDerivedValue(() => uniforms.get().visibleFlag);
  // Stands below the hooks, because they have to run in the same order on each render.
  if (!shader || !visible || width === 0 || height === 0) return null;
  return (
    <Fill opacity={opacity}>
      <Shader source={shader} uniforms={uniforms} />
    </Fill>
  );
}
