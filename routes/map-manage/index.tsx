export { CloudMapList as default } from '@/components/map-manage/CloudMapList';
