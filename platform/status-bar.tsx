/*
 * Draws Expo's status bar, whose text colour follows the light or dark scheme.
 */
import { StatusBar } from 'expo-status-bar';
import type { ReactNode } from 'react';

export const AppStatusBar = (): ReactNode => <StatusBar style="auto" />;
