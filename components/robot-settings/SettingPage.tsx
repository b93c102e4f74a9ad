/*
 * Lays out settings cards in one look, either as a page with a navigation bar or as a window over
 * a page. Both scroll their children with the same content style on the same ground colour. Only
 * the page knows a load status and can show a panel in place of its cards.
 */
import type { ComponentProps, ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { ReturnKeys } from '@/components/form/ReturnKeys';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import type { LoadStatus } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { FullWindow } from '@/components/widgets/FullWindow';

interface SettingPageProps {
  title: string;
  headerRight?: ReactNode;
  /** The robot's values: until they are there, their state stands in place of the cards. */
  load?: LoadStatus;
  /** Cards of the settings kit. */
  children: ReactNode;
}

/**
 * Without `load` the children show at once. The caller creates their elements even while the panel
 * stands, so expressions in them must cope with values that aren't there yet.
 */
export const SettingPage = ({ title, headerRight, load, children }: SettingPageProps) => (
  <CommonPage backgroundColor={colors.ground}>
    <NavBar title={title} headerRight={headerRight} />
    <ScrollView contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}>
      {load && load.state !== 'ready' ? <StatePanel of={load} /> : children}
    </ScrollView>
  </CommonPage>
);

/**
 * `backgroundColor` is left out because the remaining props are spread after it and would override
 * the ground colour.
 */
interface SettingWindowProps extends Omit<ComponentProps<typeof FullWindow>, 'backgroundColor'> {
  /** Stands below what scrolls. */
  footer?: ReactNode;
}

/** The same over a page. */
export const SettingWindow = ({ footer, children, ...window }: SettingWindowProps) => (
  <FullWindow backgroundColor={colors.ground} {...window}>
    <ReturnKeys>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
      >
        {children}
      </ScrollView>
      {footer}
    </ReturnKeys>
  </FullWindow>
);
