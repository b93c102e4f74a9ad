/*
 * Shows the home for one robot: a header, then either the robot's cards or a card that tells why
 * there is no connection, and a drawer for signing in. `useRobotSession` holds what decides
 * between them, and the callbacks of the header, the cards and the drawer lead back into it. Ways
 * to other pages go through `handOver`, and the drawer's log out through `useWayOut`.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { CommonPage } from '@/components/page/CommonPage';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import { covered } from '@/platform/covered';
import { ReloadControl } from '@/platform/reload-control';
import { useLocaleRobotStore, useLocaleUserStore } from '@/stores/locale';
import { ConnectionCard } from './ConnectionCard';
import { DeviceSummaryCard } from './DeviceSummaryCard';
import { HOME_DRAWER_MENU_ITEMS } from './drawer-menu';
import { HomeHeader } from './HomeHeader';
import { NetworkPromptEffect } from './NetworkPromptEffect';
import { RobotHeroCard } from './RobotHeroCard';
import { TaskProgressCard } from './TaskProgressCard';
import { UserDrawerSheet } from './UserDrawerSheet';
import { useRobotLanguage } from './use-robot-language';
import { useRobotSession } from './use-robot-session';
import { useWayOut } from './use-way-out';

/** Where work straight with one robot begins and ends, on the robot's own network. */
export function HomeScreen() {
  const session = useRobotSession();
  const leave = useWayOut();
  const [handOver] = useHandOver();
  // Selects the name alone, so that the whole screen is not drawn again with each live report.
  const robotName = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotName);
  const { isShown, loading } = session;
  useRobotLanguage(isShown);

  // The drawer lies outside the covered view. Inside, it would be hidden from a screen reader
  // along with the page below it. The pull spinner is tied to `isShown` because the connection
  // card shows `loading` itself.
  return (
    <View style={styles.screen}>
      <SwipeBack enabled={false} />
      <NetworkPromptEffect isShown={isShown} />
      <View {...covered(session.isDrawerOpen)} collapsable={false} style={styles.screen}>
        <CommonPage backgroundColor="#F3F7FB">
          <HomeHeader
            robotName={robotName || 'DuroRod'}
            onOpenDrawer={session.openDrawer}
            onOpenMessageAlert={() => {
              // Reads the token at the time of the press, so it is current without a subscription.
              // Whoever is signed out gets the drawer, not a page that needs the sign-in.
              if (useLocaleUserStore.getState().token) handOver('/pages-locale/message-alert');
              else session.openDrawer();
            }}
          />
          <ScrollView
            contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.cards]}
            refreshControl={
              <ReloadControl
                refreshing={isShown && loading}
                onReload={() => session.reload(false)}
              />
            }
          >
            {isShown ? (
              <RobotCards />
            ) : (
              <ConnectionCard
                loading={loading}
                reason={session.reason}
                onReload={() => session.reload(true)}
                onLogin={session.openDrawer}
              />
            )}
          </ScrollView>
        </CommonPage>
      </View>
      <UserDrawerSheet
        visible={session.isDrawerOpen}
        currentRobotIp={session.currentIp}
        menuItems={HOME_DRAWER_MENU_ITEMS}
        isRobotIpSubmitting={loading}
        isCredentialSubmitting={session.signingIn}
        onClose={session.dismissDrawer}
        onPressMenu={session.dismissDrawer}
        onSubmitCredentials={session.signIn}
        onLogout={leave}
        onScanQrConnect={session.connectByQrCode}
      />
    </View>
  );
}

/**
 * Mounted only while the session has a robot to show. The model is selected here and not in the
 * parent, so a change of it redraws these cards only.
 */
function RobotCards() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const robotModel = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel);
  const openRealtime = () => handOver('/pages-locale/realtime');
  return (
    <>
      <DeviceSummaryCard
        onOpenMap={() => handOver('/pages-locale/map-manage')}
        onEnterRealtime={openRealtime}
      />
      <RobotHeroCard robotModel={robotModel} />
      <ThemedText accessibilityRole="header" style={styles.title}>
        {t('t_clean_task')}
      </ThemedText>
      <TaskProgressCard
        onOpenTaskManage={() => handOver('/pages-locale/task-manage')}
        onEnterRealtime={openRealtime}
        onOpenSetting={() => handOver('/pages-locale/setting-page')}
      />
    </>
  );
}

/**
 * `flexGrow` lets the connection card use the full height when there is little to scroll. The
 * title's margin of -4 takes from the gap of 14, which leaves 10 between it and the task card.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  cards: { flexGrow: 1, paddingTop: 4, paddingBottom: 20, gap: 14 },
  title: { marginHorizontal: 16, marginBottom: -4, fontWeight: '700' },
});
