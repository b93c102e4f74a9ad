import { type ReactNode, useState } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

interface RemotePictureProps {
  /** Its address. */
  uri?: string;
  /** Stands in for a missing picture, and until it is there: it may be partly clear. */
  placeholder: ReactNode;
  /** The whole picture shows inside this size. */
  style: StyleProp<ViewStyle>;
}

/** A picture from a server. */
export function RemotePicture({ uri, placeholder, style }: RemotePictureProps) {
  const [loaded, setLoaded] = useState<string>();
  return (
    <View aria-hidden style={[styles.frame, style]}>
      {(!uri || loaded !== uri) && placeholder}
      {!!uri && (
        <Image
          source={{ uri }}
          resizeMode="contain"
          // Else Android holds the whole of a photo that shows small.
          resizeMethod="resize"
          onLoad={() => setLoaded(uri)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
