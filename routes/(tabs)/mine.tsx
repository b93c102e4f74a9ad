export { MineView as default } from '@/components/mine/MineView';
