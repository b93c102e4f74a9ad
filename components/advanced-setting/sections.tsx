/*
 * Lists the sections of the advanced settings as data: each entry ties an address key to a title,
 * an icon and the component that draws it. The nesting gives the groups and their order. An entry
 * with a condition is offered only while that condition holds.
 */
import type Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps, ComponentType } from 'react';
import type { TextKey } from '@/locales';
import { ApnSection, fittedHardware } from './ApnSection';
import { BatterySection } from './BatterySection';
import { GatewaySection } from './GatewaySection';
import { NetworkSection } from './NetworkSection';
import { SelfCleaningSection } from './SelfCleaningSection';
import { TemperatureSection } from './TemperatureSection';
import type { SectionProps } from './use-section';
import { VoiceControlSection } from './VoiceControlSection';

export interface AdvancedSettingItem {
  /** What the address calls it. */
  key: string;
  /**
   * A key into the translations, not the text itself.
   */
  title: TextKey;
  icon: ComponentProps<typeof Ionicons>['name'];
  Section: ComponentType<SectionProps>;
  /** Always, when absent. */
  isOffered?: () => boolean;
}

/**
 * The keys are part of the page's address, so renaming one breaks links that use it.
 */
export const ADVANCED_SETTING_GROUPS: readonly (readonly AdvancedSettingItem[])[] = [
  [
    { key: 'battery', title: 't_battery', icon: 'battery-half-outline', Section: BatterySection },
    {
      key: 'temperature',
      title: 't_temperature_set',
      icon: 'thermometer-outline',
      Section: TemperatureSection,
    },
    {
      key: 'self-cleaning',
      title: 't_self_cleaning',
      icon: 'water-outline',
      Section: SelfCleaningSection,
    },
    {
      key: 'voice-control',
      title: 't_voice_control',
      icon: 'volume-high-outline',
      Section: VoiceControlSection,
    },
  ],
  [
    { key: 'network', title: 't_network_set', icon: 'wifi-outline', Section: NetworkSection },
    {
      key: 'apn',
      title: 't_apn_settings',
      icon: 'cellular-outline',
      Section: ApnSection,
      // A function, because the hardware can become known after this list was built; a value
      // computed here would stay as it was at loading.
      isOffered: () => fittedHardware().length > 0,
    },
    { key: 'gateway', title: 't_telephone_gateway', icon: 'call-outline', Section: GatewaySection },
  ],
];
