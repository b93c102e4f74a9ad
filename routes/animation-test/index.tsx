/*
 * Wraps the drag test in a full-height view and sets the header's texts.
 */
import { Stack } from 'expo-router';
import { View } from 'react-native';
import App from './WithTiming';

export default function MapScreen() {
  return (
    <View style={{ flex: 1 }}>
      <Stack.Screen options={{ title: '地图管理', headerBackTitle: '返回' }} />
      <App />
    </View>
  );
}
