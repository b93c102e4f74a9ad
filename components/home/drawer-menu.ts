import type Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import type { TextKey } from '@/locales';

export interface HomeDrawerMenuItem {
  id: string;
  iconName: ComponentProps<typeof Ionicons>['name'];
  labelKey: TextKey;
  descriptionKey: TextKey;
}

/** None yet: all that the drawer offers it shows by itself. */
export const HOME_DRAWER_MENU_ITEMS: readonly HomeDrawerMenuItem[] = [];
