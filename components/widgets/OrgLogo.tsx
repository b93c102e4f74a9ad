/*
 * Shows a logo as a rounded square and hands `RemotePicture` a building icon as the placeholder.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { RemotePicture } from './RemotePicture';

interface OrgLogoProps {
  /** Address of the logo; a building stands in for a missing one. */
  uri?: string;
  size: number;
}

/**
 * The icon takes half of `size`, the corners a quarter but at most 16: a size of 40 gives 20 and
 * 10, one of 159 gives 79.5 and 16.
 */
export const OrgLogo = ({ uri, size }: OrgLogoProps) => (
  <RemotePicture
    uri={uri}
    placeholder={
      <View style={styles.ground}>
        <Ionicons name="business" size={size * 0.5} color="#8CB5FF" />
      </View>
    }
    style={{ width: size, height: size, borderRadius: Math.min(size / 4, 16) }}
  />
);

const styles = StyleSheet.create({
  ground: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#E8F0FF',
  },
});
