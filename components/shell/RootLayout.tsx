/*
 * Takes the app from the splash screen through the welcome to its screens, inside the root view
 * that hears touches. `Phases` holds the state: the result of `prepareApp`, the confirmed
 * agreement, and whether the app runs. Once prepared and confirmed, a timer lets the welcome
 * finish, then the first routes are set and the screens mount. Session check, live channels and
 * the stack therefore start together, after the welcome.
 */
import { router, Stack, useNavigation } from 'expo-router';
import type { NavigationProp, ParamListBase } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { AppOverlayHost, UnderOverlay } from '@/components/feedback/AppOverlayHost';
import '@/components/theme/icons';
import { WelcomeDialog } from '@/components/welcome/WelcomeDialog';
import { WelcomeScreen } from '@/components/welcome/WelcomeScreen';
import { hearTouch, hearTouchEnd } from '@/components/widgets/press-rule';
import { pushBackHandler } from '@/platform/back';
import { setForegroundPresentation } from '@/platform/notifications';
import { QuitBoundary } from '@/platform/quit';
import { hideSplash, holdSplash, welcomeMs } from '@/platform/splash';
import { AppStatusBar } from '@/platform/status-bar';
import { touchListeners } from '@/platform/touches';
import { hideAppAlert } from '@/stores/feedback/alert';
import { AuthGuard, GuardedScreen } from './AuthGuard';
import { BusBox } from './BusBox';
import { openFirst } from './first-route';
import { type PreparedApp, prepareApp } from './prepare-app';
import { useAlertOfScreen } from './use-alert-of-screen';

// Called as the module loads, before the first render; `Phases` hides the splash once the
// preparation is done.
holdSplash();
setForegroundPresentation({
  shouldShowBanner: true,
  shouldShowList: true,
  shouldPlaySound: false,
  shouldSetBadge: false,
});

export const RootLayout = () => (
  <QuitBoundary>
    <GestureHandlerRootView
      style={styles.fill}
      {...touchListeners({ begin: hearTouch, end: hearTouchEnd })}
    >
      <Phases />
      <AppStatusBar />
    </GestureHandlerRootView>
  </QuitBoundary>
);

/** The splash screen until the app is prepared, then the welcome, then the app itself. */
function Phases() {
  const [prepared, setPrepared] = useState<PreparedApp | null>(null);
  const [confirmed, setConfirmed] = useState(false);
  const [running, setRunning] = useState(false);
  const navigation = useNavigation<NavigationProp<ParamListBase>>();

  useEffect(() => {
    prepareApp().then((app) => {
      // Set together with the prepared app, so the dialog is not told that the app is ready while
      // an agreement confirmed earlier still counts as open.
      setConfirmed(app.agreementConfirmed);
      setPrepared(app);
    });
  }, []);

  const ready = prepared !== null;
  useEffect(() => {
    if (ready) hideSplash();
  }, [ready]);

  const run = useEffectEvent(() => {
    // Has to come before `setRunning`: the stack then mounts on routes that are already put right,
    // and does not first open on the page that was asked for.
    openFirst(navigation, Boolean(prepared?.session));
    setRunning(true);
  });
  useEffect(() => {
    if (!ready || !confirmed) return;
    // `ready` and `confirmed` may come in either order of time; the timer starts with the later
    // one, and the cleanup drops it if the layout goes away first.
    const timer = setTimeout(() => run(), welcomeMs());
    return () => clearTimeout(timer);
  }, [ready, confirmed]);

  useAlertOfScreen();
  // None belongs to the welcome. Before the effects of the first screen, which may raise its own.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the change closes it
  useLayoutEffect(hideAppAlert, [running]);

  // The overlay host is absent between `ready` and `running`, so an alert raised during the
  // welcome is not drawn by it, and the effect above closes that alert as the host returns.
  return (
    <>
      {ready && !running && <WelcomeScreen />}
      {running && (
        <UnderOverlay>
          <AuthGuard initialUserInfo={prepared?.session ?? null}>
            <BusBox>
              <Screens />
            </BusBox>
          </AuthGuard>
        </UnderOverlay>
      )}
      {(!ready || running) && <AppOverlayHost />}
      <WelcomeDialog ready={ready} confirmed={confirmed} onConfirmed={() => setConfirmed(true)} />
    </>
  );
}

function Screens() {
  useEffect(
    () =>
      pushBackHandler('route', () => {
        // False leaves the press unclaimed when nothing lies below the current screen.
        if (!router.canGoBack()) return false;
        router.back();
        return true;
      }),
    [],
  );
  // `screenLayout` wraps every screen of this stack in the guard, which can thus withhold a page
  // before its own code renders.
  return (
    <Stack
      screenOptions={{ headerShown: false }}
      screenLayout={(screen) => <GuardedScreen {...screen} />}
    >
      <Stack.Screen name="modal" options={{ presentation: 'modal', title: 'Modal' }} />
    </Stack>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
