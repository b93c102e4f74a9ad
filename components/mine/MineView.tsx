/*
 * Shows the signed-in user's picture and names above a menu of account pages, with buttons to
 * change the account or sign out. The user comes from the user store, so the header and the menu
 * follow its changes. Most rows are plain links; signing out is the one action here that runs in
 * several steps, whose order matters.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { CommonPage } from '@/components/page/CommonPage';
import { openFresh } from '@/components/shell/open-fresh';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { ListRow, MenuRow } from '@/components/widgets/ListRow';
import { useOwnPicture } from '@/components/widgets/own-picture';
import { ProfileHeader } from '@/components/widgets/ProfileHeader';
import { useAppTranslation } from '@/locales';
import { appVersion } from '@/platform/app-version';
import { useAppStore, useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { hideLoading, showLoading } from '@/stores/feedback/loading';
import { forgetPassword } from '@/stores/saved-accounts';

/** Role codes of those who look after an organisation's people; servers send numbers or texts. */
const ADMINISTRATORS = ['1', '2'];

/** The tab "Me": who is signed in, and the ways to all that concerns the account. */
export function MineView() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // May be null, as it is after signing out, hence the optional access wherever it is read.
  const user = useUserStore((state) => state.userInfo);
  const avatar = useOwnPicture();

  // Asks, forgets the saved password, logs out and then opens the login screen. The steps are
  // awaited one after another, so the login screen opens only when the account is gone from the
  // store.
  const signOut = async () => {
    // Returns before anything has changed, so a refusal leaves the user signed in and no loading
    // sign on the screen.
    if (!(await confirmAppAlert({ title: 't_sure_exit_current_account' }))) return;
    showLoading();
    // Whoever has this phone next finds the name alone.
    if (user) await forgetPassword(user, useAppStore.getState().serverCode);
    // Comes after the password is forgotten, because that step needs the user and the server code
    // of the account being left.
    await useUserStore.getState().logout();
    hideLoading();
    // The login screen must have nothing to go back to; otherwise a back gesture would return to
    // pages of the account just left.
    openFresh('/login');
  };

  // `String` makes the role comparable whichever way it was sent: 1 and '1' both match, while a
  // missing role becomes 'undefined' and matches nothing. The row for managing users is then left
  // out entirely, not just disabled.
  return (
    <CommonPage edges={['bottom']}>
      <ScrollView>
        <ProfileHeader avatar={avatar} username={user?.username} nickname={user?.nike} />
        <View style={designTokens.COLUMN_VIEW_STYLE}>
          <View style={styles.rows}>
            <MenuRow
              style={styles.row}
              icon="shield-checkmark-outline"
              label={t('t_account_safe')}
              href="/user-safety"
            />
            {ADMINISTRATORS.includes(String(user?.is_admin)) && (
              <MenuRow
                style={styles.row}
                icon="people-outline"
                label={t('t_user_manage')}
                href="/userlist"
              />
            )}
            <MenuRow
              style={styles.row}
              icon="lock-closed-outline"
              label={t('t_privacy')}
              href="/privacy"
            />
            <ListRow
              style={styles.row}
              icon="rocket-outline"
              label={t('t_current_version')}
              right={
                <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>
                  V{appVersion || '--'}
                </ThemedText>
              }
            />
            <MenuRow
              style={styles.row}
              icon="settings-outline"
              label={t('t_setting')}
              href="/setting"
            />
          </View>
          <View style={styles.buttons}>
            <FormButton
              quiet
              title={t('t_change_account')}
              onPress={async () => handOver('/change-user')}
            />
            <FormButton quiet title={t('t_exit')} onPress={signOut} />
          </View>
        </View>
      </ScrollView>
    </CommonPage>
  );
}

/**
 * Each row needs its own background, or the border colour behind the group would fill it instead
 * of showing only in the 1-pixel gaps. `overflow` clips the first and last row to the rounded
 * corners.
 */
const styles = StyleSheet.create({
  // Shows between the rows as their dividers.
  rows: {
    margin: 16,
    gap: 1,
    overflow: 'hidden',
    borderRadius: 12,
    backgroundColor: colors.border,
  },
  row: { backgroundColor: colors.card },
  buttons: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24, gap: 12 },
});
