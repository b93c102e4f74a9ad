export { LocaleMapList as default } from '@/components/map-manage/LocaleMapList';
