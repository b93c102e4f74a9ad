export { SettingIndexScreen as default } from '@/components/setting/SettingIndexScreen';
