import { type ReactNode, useId } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Circle, Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { ProfilePicture } from './ProfilePicture';

interface ProfileHeaderProps {
  /** Address of the picture, or "". */
  avatar: string;
  username?: string;
  nickname?: string;
  /** Stands at the right end. */
  badge?: ReactNode;
}

/** In points, below the status bar. */
const HEIGHT = 191;
const PADDING = 20;

/** Who an account belongs to, over a picture that begins at the top edge of the window. */
export function ProfileHeader({ avatar, username, nickname = '', badge }: ProfileHeaderProps) {
  const { top } = useSafeAreaInsets();
  const minWidth = 90 * useFramedScale();
  return (
    <View style={[styles.band, { minHeight: HEIGHT + top, paddingTop: PADDING + top }]}>
      <Ground />
      <View style={styles.owner}>
        <ProfilePicture uri={avatar} size={64} />
        <View style={[styles.names, { minWidth }]}>
          <ThemedText accessibilityRole="header" numberOfLines={2} style={styles.username}>
            {username}
          </ThemedText>
          <WholeWords beside={120} numberOfLines={2} style={designTokens.BODY_SECONDARY_TEXT_STYLE}>
            {nickname}
          </WholeWords>
        </View>
        {badge}
      </View>
    </View>
  );
}

function Ground() {
  // A browser would look for it in another page that is hidden below this one.
  const gradient = useId();
  return (
    <Svg
      aria-hidden
      width="100%"
      height="100%"
      viewBox="0 0 390 191"
      preserveAspectRatio="xMidYMid slice"
      style={StyleSheet.absoluteFill}
    >
      <Defs>
        <LinearGradient id={gradient} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#D6E4FF" />
          <Stop offset="1" stopColor="#F3F7FF" />
        </LinearGradient>
      </Defs>
      <Rect width={390} height={191} fill={`url(#${gradient})`} />
      <Circle cx={340} cy={24} r={96} fill={colors.white} fillOpacity={0.35} />
      <Circle cx={250} cy={196} r={70} fill={colors.white} fillOpacity={0.3} />
    </Svg>
  );
}

const styles = StyleSheet.create({
  band: { paddingBottom: PADDING, justifyContent: 'center' },
  owner: {
    ...designTokens.COLUMN_VIEW_STYLE,
    paddingHorizontal: 16,
    flexDirection: 'row',
    // On a narrow phone and with larger letters the badge goes below.
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
  },
  names: { flexGrow: 1, flexShrink: 1, flexBasis: 0, gap: 4 },
  username: { fontSize: 20, lineHeight: 28, fontWeight: '700' },
});
