/*
 * Signs in once on mounting and shows the remote control in its cloud scope, with the toggle
 * button above the panel. The sign-in isn't awaited, so the tool is already mounted while it runs.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { RemoteControlTool } from '@/components/remote-control/RemoteControlTool';
import { useUserStore } from '@/stores';

/** Steers the first robot over the simulated fleet server. */
export function RemoteControl() {
  useEffect(() => {
    useUserStore.getState().login({ username: 'demo', password: btoa('demo') });
  }, []);
  return (
    <RemoteControlTool scope="cloud">
      {({ remoteToggleButton, remotePanel }) => (
        <View style={styles.page}>
          {remoteToggleButton}
          {remotePanel}
        </View>
      )}
    </RemoteControlTool>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', padding: 24 } });
