/*
 * Puts a text field where the camera's picture would be: what is typed there goes to `onRead` as
 * if it had been scanned. Permission and failure come from `standIns.camera`, which the permission
 * functions and the component share.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import type { Permission } from './permission';
import type { QrCameraProps } from './qr-camera';
import { standIns } from './stand-ins';

const state = standIns.camera;

/**
 * A copy, so an answer already given doesn't change when the permission is granted later.
 */
export const getCameraPermission = async (): Promise<Permission> => ({ ...state });

export async function requestCameraPermission(): Promise<Permission> {
  // Grants without a dialog unless `canAskAgain` is false. The result stays in the shared state,
  // so later calls of `getCameraPermission` agree with it.
  state.granted ||= state.canAskAgain;
  return getCameraPermission();
}

/** In place of the picture: a field for what the code says. */
export function QrCamera({ onRead, onFailure }: QrCameraProps) {
  const [text, setText] = useState('');
  const { fails } = state;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a camera fails once, when it starts
  useEffect(() => {
    // Told from an effect and not while rendering, so the parent may set its own state in reply.
    if (fails) onFailure('The stand-in fails');
  }, []);

  const read = () => {
    // One press reads once, and only while there is an `onRead`. The field is emptied either way,
    // so a code has to be typed again to be read twice.
    onRead?.(text);
    setText('');
  };

  return (
    <View style={styles.picture}>
      <TextInput
        accessibilityLabel="Text of the code"
        placeholder="Text of the code"
        placeholderTextColor="#94A3B8"
        value={text}
        onChangeText={setText}
        style={styles.field}
      />
      <Pressable accessibilityRole="button" onPress={read} style={styles.button}>
        <Text style={styles.label}>Read</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  picture: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    backgroundColor: '#1E293B',
  },
  field: {
    width: 200,
    height: 40,
    paddingHorizontal: 10,
    borderRadius: 6,
    backgroundColor: '#FFF',
  },
  button: {
    paddingHorizontal: 20,
    paddingVertical: 10,
    borderRadius: 6,
    backgroundColor: '#475569',
  },
  label: { color: '#FFF' },
});
