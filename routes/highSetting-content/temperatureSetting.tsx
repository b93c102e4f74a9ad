import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function TemperatureSettingScreen() {
  return <PlaceholderScreen title="t_temperature_set" />;
}
