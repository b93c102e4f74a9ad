/*
 * Lists the saved accounts of the current server, switches between them and, in a managing mode,
 * removes them. A tap runs `switchTo`, which puts up the loading overlay, lets `changeSession` log
 * the current user out and the chosen one in, and opens the route that this returns. Removing an
 * account rewrites the saved list, and removing the current one also logs out. The shown list is a
 * filtered copy of the storage, read on focus and replaced after a removal.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { Realtime_WS } from '@/api/realtime';
import { FormHeading } from '@/components/form/FormHeading';
import { BarButton } from '@/components/page/BarButton';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { openFresh } from '@/components/shell/open-fresh';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { ProfilePicture } from '@/components/widgets/ProfilePicture';
import { type TransportError, withQuery } from '@/lib/http';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { useAppStore, useUserStore } from '@/stores';
import { hideLoading, showLoading } from '@/stores/feedback/loading';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import { getRequestErrorMessage } from '@/stores/request-feedback';
import { getUserList, removeUserFromList, type SavedAccount } from '@/stores/saved-accounts';
import { writeStorageItem } from '@/stores/storage';

/** The accounts that this phone remembers for the current server: one tap signs in with another. */
export function ChangeUserPage() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const isLarge = useLargeLetters();
  const serverCode = useAppStore((state) => state.serverCode);
  // Undefined between the logout and the next login. No row counts as current then, and
  // `switchingTo` is what keeps the rows disabled.
  const currentUser = useUserStore((state) => state.userInfo?.username);
  const [accounts, setAccounts] = useState<SavedAccount[]>([]);
  const [managing, setManaging] = useState(false);
  // The account being signed in, or null. While it is set, the rows, the manage button and the add
  // button are disabled. The row to show the spinner is found by object identity, not by name.
  const [switchingTo, setSwitchingTo] = useState<SavedAccount | null>(null);
  /** A picture replaced at the same address is fetched anew by each opened page. */
  const [openedAt] = useState(Date.now);

  // Both the first reading and the list left after a removal pass through here, so accounts of
  // other servers remain stored but are not shown.
  const showList = useCallback(
    (list: SavedAccount[]) =>
      setAccounts(list.filter((account) => account.serverCode === serverCode)),
    [serverCode],
  );
  // An account that was just added is saved only after its sign-in.
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads again for another user
  const readList = useCallback(() => void getUserList().then(showList), [showList, currentUser]);
  // Runs on each focus, and again while the page is in focus whenever `readList` changes, that is,
  // for another server or another user.
  useFocusEffect(readList);

  // The overlay goes up before the session changes and comes down before the next screen opens. A
  // failed login is caught inside `changeSession` and still gives a destination, so it does not
  // leave the overlay standing.
  const [switchTo] = useSingleFlight(async (account: SavedAccount) => {
    setSwitchingTo(account);
    // Nobody is signed in meanwhile: no other screen may show.
    showLoading();
    const destination = await changeSession(account);
    hideLoading();
    setSwitchingTo(null);
    openFresh(destination);
  });

  const clear = async (account: SavedAccount) => {
    // The list is updated first, for any account. Only for the current user does the session end
    // too, with the overlay up until the login screen can open.
    showList(await removeUserFromList(account));
    if (account.username !== currentUser) return;
    showLoading();
    await useUserStore.getState().logout();
    hideLoading();
    openFresh('/login');
  };

  return (
    <CommonPage>
      <NavBar
        headerRight={
          <BarButton
            title={t(managing ? 't_text_common_cancel' : 't_manage')}
            disabled={switchingTo !== null}
            onPress={() => setManaging(!managing)}
          />
        }
      />
      <ScrollView contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}>
        <FormHeading
          title={t(managing ? 't_clear_login_record' : 't_change_account_to_login')}
          reminder={t(
            managing ? 't_only_clear_login_record_on_the_device' : 't_touch_account_to_login',
          )}
        />
        {accounts.map((account) => {
          const isCurrent = account.username === currentUser;
          const isSwitching = account === switchingTo;
          // `openedAt` stays the same as long as the page is mounted, so a new render keeps the
          // address and does not load the picture again. With a time of 1000, `a.png?v=2` becomes
          // `a.png?v=2&t=1000`. An account without a picture skips this step.
          const identity = {
            name: account.username,
            picture: account.avatar && withQuery(account.avatar, { t: openedAt }),
            isCurrent,
          };
          // When managing, the row is a plain view and only its clear button reacts; otherwise the
          // whole row is the button.
          return managing ? (
            <View key={account.username} style={[styles.row, isLarge && styles.wrapping]}>
              <Identity {...identity} />
              <Pressable
                accessibilityRole="button"
                accessibilityLabel={`${t('t_clear')} ${account.username}`}
                onPress={() => clear(account)}
                style={fading(styles.clear, isLarge && styles.ownLine)}
              >
                <ThemedText style={styles.clearText}>{t('t_clear')}</ThemedText>
              </Pressable>
            </View>
          ) : (
            <Pressable
              key={account.username}
              accessibilityRole="button"
              aria-busy={isSwitching}
              disabled={isCurrent || switchingTo !== null}
              onPress={() => switchTo(account)}
              style={({ pressed }) => [styles.row, pressed && styles.pressed]}
            >
              <Identity {...identity} />
              {isSwitching && <ActivityIndicator color={colors.tint} />}
            </Pressable>
          );
        })}
        {!managing && (
          <Pressable
            accessibilityRole="button"
            disabled={switchingTo !== null}
            onPress={() => handOver('/change-user/addUser')}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            <View style={styles.add}>
              <Ionicons name="add" size={26} color={colors.tint} />
            </View>
            <ThemedText style={styles.name}>{t('t_add_account')}</ThemedText>
          </Pressable>
        )}
      </ScrollView>
    </CommonPage>
  );
}

interface IdentityProps {
  name: string;
  picture: string;
  isCurrent: boolean;
}

/**
 * Gives a fragment, not a view, so that the picture and the name become direct children of the row
 * and take part in its flex layout, in both modes.
 */
function Identity({ name, picture, isCurrent }: IdentityProps) {
  const { t } = useAppTranslation();
  return (
    <>
      <ProfilePicture uri={picture} size={48} />
      <View style={styles.nameAndBadge}>
        <ThemedText style={styles.name}>{name}</ThemedText>
        {isCurrent && <ThemedText style={styles.badge}>{t('t_current_use')}</ThemedText>}
      </View>
    </>
  );
}

/** Signs the current user out and the account in; gives where to go on. */
async function changeSession(account: SavedAccount) {
  // Taken before `logout` runs, so that the check below sees the session as it was at the tap.
  const { login, logout, token } = useUserStore.getState();
  // Only who is signed in may change to an account of this phone without its password.
  if (!token) return '/login';
  const { username, password } = account;
  // From here on the former user is signed out. Whatever fails below therefore leads to the login
  // screen, not back to him.
  await logout();
  // Someone who has logged out stays on the list without a password, so a tap can only bring him
  // to the login screen with his name filled in.
  if (!password) {
    // The login screen begins with the last one.
    await writeStorageItem('username', username);
    return '/login';
  }
  try {
    // There are three outcomes: a user opens the tabs, exactly `false` means a refusal and removes
    // the account, and another empty result or an error keeps it. The strict comparison below
    // matters, since a looser one would forget accounts when there was merely no answer.
    const user = await login({ username, password });
    if (user) {
      Realtime_WS.emit('devicesoffline');
      return '/(tabs)';
    }
    // The server does not take this password any more.
    if (user === false) await removeUserFromList(account);
  } catch (error) {
    // The client's alert closes with this page.
    showAppErrorToastV2(getRequestErrorMessage(error as TransportError));
  }
  return '/login';
}

/**
 * `wrapping` and `ownLine` belong together: the full-width button moves below the name only if the
 * row may wrap. The `add` circle is 48 wide like the pictures, so its text lines up with the
 * names.
 */
const styles = StyleSheet.create({
  row: {
    ...designTokens.CARD_VIEW_STYLE,
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    backgroundColor: colors.card,
  },
  // With large letters the button stands below the name.
  wrapping: { flexWrap: 'wrap' },
  ownLine: { width: '100%' },
  nameAndBadge: { flex: 1, alignItems: 'flex-start', gap: 2 },
  name: { ...designTokens.SECTION_TITLE_TEXT_STYLE, maxWidth: '100%' },
  badge: {
    ...designTokens.BADGE_TEXT_STYLE,
    backgroundColor: '#E8F0FF',
    color: colors.tint,
  },
  clear: {
    minWidth: 64,
    minHeight: 44,
    alignItems: 'flex-end',
    justifyContent: 'center',
  },
  clearText: { fontSize: 15, lineHeight: 20, color: designTokens.TEXT_COLOR_DANGER },
  add: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: '#E8F0FF',
  },
  pressed: { backgroundColor: colors.pressedCard },
});
