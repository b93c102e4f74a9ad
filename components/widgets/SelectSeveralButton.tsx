import Svg, { Path } from 'react-native-svg';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useSpokenLabels } from '@/locales/spoken-labels';

interface SelectSeveralButtonProps {
  /** The user chooses several rows: now it chooses all. */
  isSelecting: boolean;
  /** All are chosen. */
  isLit: boolean;
  onPress: () => void;
}

/** Begins the choice of several rows, and then chooses all. Stands in a `NavBar`. */
export function SelectSeveralButton({ isSelecting, isLit, onPress }: SelectSeveralButtonProps) {
  const spoken = useSpokenLabels();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken(isSelecting ? 'selectAll' : 'selectSeveral')}
      onPress={onPress}
      style={fading(designTokens.ICON_BUTTON_STYLE)}
    >
      <ListIcon color={isSelecting && isLit ? colors.tint : designTokens.TEXT_COLOR_PRIMARY} />
    </Pressable>
  );
}

const ListIcon = ({ color }: { color: string }) => (
  <Svg viewBox="0 0 24 24" width={24} height={24}>
    <Path
      d="M3 6.2l1.6 1.6L7.6 4.6M3 12.7l1.6 1.6 3-3.2M3 19.2l1.6 1.6 3-3.2M11 6.2h10M11 12.7h10M11 19.2h10"
      fill="none"
      stroke={color}
      strokeWidth={1.8}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);
