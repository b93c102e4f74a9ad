/*
 * Lays out a titled page of rows in one card that scrolls under its bar. If a load is given, its
 * state decides whether the card or a panel about the state is seen, and pulling down and the
 * panel's button both call the same `reload`.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { RowCard } from '@/components/widgets/ListRow';
import { ReloadControl } from '@/platform/reload-control';
import { CommonPage } from './CommonPage';
import { NavBar } from './NavBar';
import { StatePanel } from './StatePanel';
import type { LoadStatus } from './use-load';

interface ListPageProps {
  title: string;
  headerRight?: ReactNode;
  /** What the rows are about. */
  hint?: string;
  /** What the rows show: until it is there, its state stands in their place. */
  load?: LoadStatus;
  /** Rows of `components/widgets/ListRow`. */
  children: ReactNode;
}

/**
 * Without `load` the children show at once and there is nothing to pull. With it they wait for
 * "ready"; "empty" also gives the panel, with its default title. An empty hint is left out
 * altogether, since a bare string outside a text element is an error in React Native.
 */
export const ListPage = ({ title, headerRight, hint, load, children }: ListPageProps) => (
  <CommonPage backgroundColor={colors.ground}>
    <NavBar title={title} headerRight={headerRight} />
    <ScrollView
      contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
      refreshControl={load && <ReloadControl refreshing={load.reloading} onReload={load.reload} />}
    >
      {!!hint && <ThemedText style={styles.hint}>{hint}</ThemedText>}
      {load && load.state !== 'ready' ? <StatePanel of={load} /> : <RowCard>{children}</RowCard>}
    </ScrollView>
  </CommonPage>
);

const styles = StyleSheet.create({
  hint: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, marginBottom: -4, paddingHorizontal: 4 },
});
