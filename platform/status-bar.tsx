import { StatusBar } from 'expo-status-bar';

export const AppStatusBar = () => <StatusBar style="auto" />;
