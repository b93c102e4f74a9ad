/*
 * Shows the controls of the sketchpad: colours and stroke size in one row, tools with undo and
 * redo in another, and two buttons above them for a line that is still open. It keeps no state of
 * its own. What is chosen or disabled follows from the props, and a press only calls a handler;
 * the change becomes visible when the owner passes new props. Small button components for lines
 * and icons, and a set of drawn tool symbols, serve the two rows.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path, type SvgProps } from 'react-native-svg';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import {
  SKETCHPAD_COLOR_PALETTE,
  SKETCHPAD_MAX_STROKE_SIZE,
  SKETCHPAD_MIN_STROKE_SIZE,
  SKETCHPAD_TOOLS,
  type SketchpadTool,
} from './sketch';
import { TOOL_LABELS } from './tool-labels';

/**
 * The owner must keep the values in step with each other: the toolbar neither clamps the size nor
 * checks that there is something to undo.
 */
interface SketchpadToolbarProps {
  tool: SketchpadTool;
  strokeColor: string;
  strokeSize: number;
  canUndo: boolean;
  canRedo: boolean;
  /**
   * The screen sets it only with the line tool chosen and a line open, so Keep and Discard have
   * something to act on.
   */
  showLineActions: boolean;
  onChangeTool: (tool: SketchpadTool) => void;
  onChangeColor: (color: string) => void;
  /**
   * Says only the direction; how far a press goes and where it stops is up to the owner.
   */
  onDecreaseStrokeSize: () => void;
  onIncreaseStrokeSize: () => void;
  onConfirmLine: () => void;
  onDiscardLine: () => void;
  onUndo: () => void;
  onRedo: () => void;
}

/** Floats over the lower edge of the canvas. */
export const SketchpadToolbar = memo(function SketchpadToolbar({
  tool,
  strokeColor,
  strokeSize,
  canUndo,
  canRedo,
  showLineActions,
  ...on
}: SketchpadToolbarProps) {
  const { t } = useAppTranslation();
  // The swatches carry no text, so their names are for screen readers alone.
  const spoken = useSpokenLabels();
  // Holds for brush, eraser and line. With move, colours and size are disabled, but the chosen
  // colour keeps its ring, so one sees what the brush will use.
  const draws = tool !== 'move';
  return (
    <View style={styles.bar}>
      {showLineActions && (
        <View style={styles.lineActions}>
          <LineButton title={t('t_sketchpad_discard_line')} onPress={on.onDiscardLine} />
          <LineButton title={t('t_sketchpad_confirm_line')} isMain onPress={on.onConfirmLine} />
        </View>
      )}
      <View style={styles.pill}>
        {SKETCHPAD_COLOR_PALETTE.map((color) => (
          <Pressable
            key={color}
            accessibilityRole="radio"
            accessibilityLabel={spoken(COLOR_NAMES[color])}
            aria-checked={color === strokeColor}
            disabled={!draws}
            hitSlop={4}
            onPress={() => on.onChangeColor(color)}
            style={[styles.ring, color === strokeColor && styles.chosenRing]}
          >
            <View style={[styles.swatch, { backgroundColor: color }]} />
          </Pressable>
        ))}
        <View style={styles.divider} />
        <IconButton
          icon="remove-outline"
          label="-"
          size={18}
          disabled={!draws || strokeSize <= SKETCHPAD_MIN_STROKE_SIZE}
          onPress={on.onDecreaseStrokeSize}
        />
        <ThemedText style={styles.size}>{strokeSize}px</ThemedText>
        <IconButton
          icon="add-outline"
          label="+"
          size={18}
          disabled={!draws || strokeSize >= SKETCHPAD_MAX_STROKE_SIZE}
          onPress={on.onIncreaseStrokeSize}
        />
      </View>
      <View style={styles.pill}>
        {SKETCHPAD_TOOLS.map((each) => (
          <Pressable
            key={each}
            accessibilityRole="radio"
            accessibilityLabel={t(TOOL_LABELS[each])}
            aria-checked={each === tool}
            onPress={() => on.onChangeTool(each)}
            style={({ pressed }) => [
              styles.tool,
              each === tool && styles.chosenTool,
              pressed && styles.pressed,
            ]}
          >
            <ToolIcon tool={each} color={each === tool ? colors.white : colors.ink} />
          </Pressable>
        ))}
        <View style={styles.divider} />
        <IconButton
          icon="return-up-back-outline"
          label={t('t_withdraw')}
          size={24}
          color={colors.grey}
          disabled={!canUndo}
          onPress={on.onUndo}
        />
        <IconButton
          icon="return-up-forward-outline"
          label={t('t_sketchpad_redo')}
          size={24}
          color={colors.grey}
          disabled={!canRedo}
          onPress={on.onRedo}
        />
      </View>
    </View>
  );
});

/**
 * Needs an entry for each colour of the palette, written the same way: '#FFFFFF' is found,
 * '#ffffff' would not be. It may stand below the toolbar because it is read only when that
 * renders.
 */
const COLOR_NAMES = { '#000000': 'black', '#FFFFFF': 'white' } as const;

interface LineButtonProps {
  title: string;
  /**
   * Changes the looks only, to mark the button that keeps the line.
   */
  isMain?: boolean;
  onPress: () => void;
}

const LineButton = ({ title, isMain = false, onPress }: LineButtonProps) => (
  <Pressable
    accessibilityRole="button"
    hitSlop={4}
    onPress={onPress}
    style={({ pressed }) => [
      styles.lineButton,
      isMain && styles.mainLineButton,
      pressed && styles.pressed,
    ]}
  >
    <ThemedText style={[styles.lineText, isMain && styles.mainLineText]}>{title}</ThemedText>
  </Pressable>
);

/**
 * The label is all a screen reader gets, since the icon has no text; for the size buttons it is
 * just "-" or "+".
 */
interface IconButtonProps {
  icon: ComponentProps<typeof Ionicons>['name'];
  label: string;
  size: number;
  /**
   * Holds while the button is enabled; a disabled one has a fixed pale grey instead.
   */
  color?: string;
  disabled: boolean;
  onPress: () => void;
}

/**
 * A disabled button stays in its place, paler and deaf to presses, so the row does not shift when
 * undo or redo becomes possible.
 */
const IconButton = ({
  icon,
  label,
  size,
  color = colors.ink,
  disabled,
  onPress,
}: IconButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [
      styles.iconButton,
      disabled && styles.disabled,
      pressed && styles.pressed,
    ]}
  >
    <Ionicons name={icon} size={size} color={disabled ? '#C5CBD5' : color} />
  </Pressable>
);

/**
 * Outlines on a grid of 24 by 24, one for each tool; the Record type makes a new tool without a
 * symbol a type error. In move, "M12 3v18" goes down the middle from (12, 3) to (12, 21), "M3
 * 12h18" crosses it, and the short strokes after them are the arrow heads.
 */
const ICONS: Record<SketchpadTool, string> = {
  move: 'M12 3v18M3 12h18M12 3l-2.5 2.5M12 3l2.5 2.5M12 21l-2.5-2.5M12 21l2.5-2.5M3 12l2.5-2.5M3 12l2.5 2.5M21 12l-2.5-2.5M21 12l-2.5 2.5',
  brush:
    'M19.5 4.5L10 14M8.5 13.5c-2.6 0-3.6 1.8-3.7 3.4c-.1 1.5-.8 2.3-1.8 2.6c2.6 1.4 8 .9 8-3.2c0-1.600-1-2.800-2.500-2.800',
  eraser:
    'M8 19.500h12M13.500 5L4.800 13.700a1.700 1.700 0 0 0 0 2.400l3.400 3.400h3.600l7.400-7.400a1.700 1.700 0 0 0 0-2.400L15.900 5a1.700 1.700 0 0 0-2.400 0M9 9.500l6 6',
  line: 'M6.500 17.500l11-11M5 17a2 2 0 1 0 0 4a2 2 0 1 0 0-4M19 3a2 2 0 1 0 0 4a2 2 0 1 0 0-4',
};

/**
 * Scales the grid of 24 to 22, so a stroke width of 1.8 comes out at about 1.65. Further props are
 * spread last and win over these sizes. With no fill, closed shapes such as the ends of the line
 * symbol stay hollow.
 */
const ToolIcon = ({ tool, color, ...svg }: SvgProps & { tool: SketchpadTool; color: string }) => (
  <Svg viewBox="0 0 24 24" width={22} height={22} {...svg}>
    <Path
      d={ICONS[tool]}
      fill="none"
      stroke={color}
      strokeWidth={1.8}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);

/**
 * The bar spans the canvas but lets touches beside its rows through to it. Each ring has its
 * border even when not chosen, only transparent, so choosing a colour moves nothing: 22 for the
 * swatch, 3 of padding and 2 of border on each side make 32 either way.
 */
const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 16,
    right: 16,
    bottom: 18,
    gap: 8,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  lineActions: { flexDirection: 'row', flexWrap: 'wrap', alignSelf: 'flex-end', gap: 8 },
  lineButton: {
    minHeight: 36,
    paddingHorizontal: 14,
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: colors.border,
  },
  mainLineButton: { backgroundColor: '#DBEAFE' },
  lineText: { fontSize: 14, lineHeight: 20, color: '#374151' },
  mainLineText: { fontWeight: '600', color: colors.deepBlue },
  pill: {
    minHeight: 48,
    paddingHorizontal: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    borderRadius: 24,
    backgroundColor: colors.white,
    shadowColor: colors.ink,
    shadowOffset: { width: 0, height: 2 },
    shadowOpacity: 0.14,
    shadowRadius: 8,
    elevation: 4,
  },
  ring: { padding: 3, borderWidth: 2, borderRadius: 18, borderColor: 'transparent' },
  chosenRing: { borderColor: '#2F80FF' },
  swatch: { width: 22, height: 22, borderRadius: 11, borderWidth: 1, borderColor: '#D1D5DB' },
  divider: { width: 1, height: 22, marginHorizontal: 4, backgroundColor: colors.border },
  size: { minWidth: 42, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  tool: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 20 },
  chosenTool: { backgroundColor: '#2F80FF' },
  iconButton: { width: 38, height: 40, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.45 },
  pressed: { opacity: 0.7 },
});
