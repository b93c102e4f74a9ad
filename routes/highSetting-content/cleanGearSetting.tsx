import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function CleanGearSettingScreen() {
  return <PlaceholderScreen title="t_clean_gear_setting" />;
}
