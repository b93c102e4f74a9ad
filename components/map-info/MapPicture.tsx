/*
 * Draws a square picture of a map, with an icon of half its size as the placeholder: 21 in the
 * default 42.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet } from 'react-native';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { RemotePicture } from '@/components/widgets/RemotePicture';

/** A map in a list. */
export const MapPicture = ({ uri, size = 42 }: { uri: string; size?: number }) => (
  <RemotePicture
    uri={uri}
    placeholder={
      <Ionicons name="map-outline" size={size / 2} color={designTokens.TEXT_COLOR_MUTED} />
    }
    style={[styles.picture, { width: size, height: size }]}
  />
);

/**
 * Width and height are not here, as they depend on `size`.
 */
const styles = StyleSheet.create({ picture: { borderRadius: 6, backgroundColor: colors.border } });
