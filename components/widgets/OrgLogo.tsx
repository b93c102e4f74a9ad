import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';

interface OrgLogoProps {
  /** Address of the logo; a building stands in for a missing one, and until the logo is there. */
  uri?: string;
  size: number;
}

export function OrgLogo({ uri, size }: OrgLogoProps) {
  const [loaded, setLoaded] = useState<string>();
  // Logos may be partly clear: nothing may shine through.
  const hasLogo = !!uri && loaded === uri;
  return (
    <View
      aria-hidden
      style={[
        styles.frame,
        { width: size, height: size, borderRadius: Math.min(size / 4, 16) },
        hasLogo && styles.clear,
      ]}
    >
      {!hasLogo && <Ionicons name="business" size={size * 0.5} color="#8CB5FF" />}
      {!!uri && (
        <Image
          source={{ uri }}
          resizeMode="contain"
          onLoad={() => setLoaded(uri)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: '#E8F0FF',
  },
  clear: { backgroundColor: 'transparent' },
});
