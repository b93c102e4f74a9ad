/*
 * Gives each toast type its icon and colours in one table, read by the lookup function here and by
 * the centre cards of `toast-layer.ts`.
 */
import type Ionicons from '@expo/vector-icons/Ionicons';

export type ToastType = 'default' | 'success' | 'error' | 'warning' | 'info' | 'loading';

export interface ToastTone {
  iconName: keyof typeof Ionicons.glyphMap;
  /**
   * Must be a six-digit hex colour with its `#`, because `toast-layer.ts` cuts red, green and blue
   * out of it by position.
   */
  iconColor: string;
  borderColor: string;
  backgroundColor: string;
}

/**
 * The `Record` type demands an entry for every `ToastType`, so lookups need no fallback.
 */
export const TOAST_TONE_MAP: Record<ToastType, ToastTone> = {
  default: {
    iconName: 'notifications-outline',
    iconColor: '#374151',
    borderColor: '#E5E7EB',
    backgroundColor: '#FFFFFF',
  },
  success: {
    iconName: 'checkmark-circle',
    iconColor: '#16A34A',
    borderColor: '#BBF7D0',
    backgroundColor: '#F0FDF4',
  },
  error: {
    iconName: 'close-circle',
    iconColor: '#DC2626',
    borderColor: '#FECACA',
    backgroundColor: '#FEF2F2',
  },
  warning: {
    iconName: 'warning',
    iconColor: '#D97706',
    borderColor: '#FDE68A',
    backgroundColor: '#FFFBEB',
  },
  info: {
    iconName: 'information-circle',
    iconColor: '#2563EB',
    borderColor: '#BFDBFE',
    backgroundColor: '#EFF6FF',
  },
  loading: {
    iconName: 'time-outline',
    iconColor: '#6B7280',
    borderColor: '#E5E7EB',
    backgroundColor: '#F9FAFB',
  },
};

export const getToastTone = (type: ToastType) => TOAST_TONE_MAP[type];
