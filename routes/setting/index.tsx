export { SettingIndexScreen as default } from '@/components/settings/SettingIndexScreen';
