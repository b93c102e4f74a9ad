import Ionicons from '@expo/vector-icons/Ionicons';
import { Image, StyleSheet, View } from 'react-native';

interface ProfilePictureProps {
  /** Address of the picture; the default one shows for "", and until the picture is there. */
  uri: string;
  size: number;
}

export const ProfilePicture = ({ uri, size }: ProfilePictureProps) => (
  <View aria-hidden style={[styles.frame, { width: size, height: size, borderRadius: size / 2 }]}>
    <Ionicons name="person" size={size * 0.56} color="#8CB5FF" />
    {uri !== '' && <Image source={{ uri }} style={StyleSheet.absoluteFill} />}
  </View>
);

const styles = StyleSheet.create({
  frame: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: '#E8F0FF',
  },
});
