import { View } from 'react-native';
import { designTokens } from '@/components/theme/tokens';
import { SearchBar } from '@/components/widgets/SearchBar';
import { useAppTranslation } from '@/locales';
import { FilterRow } from './FilterRow';
import type { DeviceList } from './use-device-list';

interface DeviceFinderProps {
  list: DeviceList;
  /** The user has emptied the search field. */
  onClear?: () => void;
}

/** Stands above a device list: search and filters. */
export function DeviceFinder({ list, onClear }: DeviceFinderProps) {
  const { t } = useAppTranslation();
  return (
    <View style={designTokens.COLUMN_VIEW_STYLE}>
      <SearchBar placeholder={t('t_device_type_name')} onSubmit={list.find} onClear={onClear} />
      <FilterRow of={list} />
    </View>
  );
}
