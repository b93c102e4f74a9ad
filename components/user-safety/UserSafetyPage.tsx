/*
 * Shows the user's own data and lets picture and nickname be changed on the spot, while phone,
 * e-mail and password have pages of their own. A picture goes from the options dialog through
 * `usePictureSource` to `upload`, a nickname from its dialog to `rename`. Both note who is signed
 * in before they send anything and hand that to `updateSignedIn` with the change. The rows read
 * the user store, so they show the new values without being told.
 */
import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { updateUserinfoApi, updateUserPicApi } from '@/api/account';
import { dataOf, isAccepted, needsNoWord, Refusal, tellFailure } from '@/components/page/answers';
import { ListPage } from '@/components/page/ListPage';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { ListRow, MenuRow, ValueRow } from '@/components/widgets/ListRow';
import { NameDialog } from '@/components/widgets/NameDialog';
import { OptionsDialog, type OptionsDialogHandle } from '@/components/widgets/OptionsDialog';
import { replaceOwnPicture, useOwnPicture } from '@/components/widgets/own-picture';
import { ProfilePicture } from '@/components/widgets/ProfilePicture';
import { logFailure } from '@/lib/log';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { buildFilePart, type LocalFile } from '@/platform/file-part';
import { useUserStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { updateUserInList } from '@/stores/saved-accounts';
import { type SignedIn, updateSignedIn, whoIsSignedIn } from '@/stores/user-store';
import { usePictureSource } from './use-picture-source';

/** The signed-in user's own data; picture and nickname are changed in place. */
export function UserSafetyPage() {
  const { t } = useAppTranslation();
  const user = useUserStore((state) => state.userInfo);
  const avatar = useOwnPicture();
  const sources = useRef<OptionsDialogHandle>(null);
  const [nickname, setNickname] = useState('');
  /** The dialog's present opening. */
  const [naming, setNaming] = useState<object | null>(null);

  // `uploading` shows the picture's row as pending until all of this has ended. Failures are dealt
  // with in `uploadAvatar`.
  const [upload, uploading] = useSingleFlight(async (picture: LocalFile) => {
    const who = whoIsSignedIn();
    if (who) await uploadAvatar(who, picture);
  });
  const { fromCamera, fromAlbum } = usePictureSource(upload);

  const rename = async () => {
    const who = whoIsSignedIn();
    if (!who) return;
    const { openid, token } = who.user;
    // ' Ann ' is sent and stored as 'Ann', while the field keeps what was typed.
    const nike = nickname.trim();
    // After a refusal the dialog stays open with its text, so the user can try again.
    if (!(await isAccepted(updateUserinfoApi({ openid, token, nike })))) return;
    updateSignedIn(who, { nike });
    // `naming` is the opening in which Confirm was pressed. If the user has cancelled and opened
    // the dialog again while the server was answering, `open` is another object and the new dialog
    // stays.
    setNaming((open) => (open === naming ? null : open));
  };

  return (
    <ListPage title={t('t_account_safe')}>
      <ValueRow
        label={t('t_avatar')}
        value={<ProfilePicture uri={avatar} size={40} />}
        pending={uploading}
        onPress={() => sources.current?.open()}
      />
      <ListRow
        label={t('t_user_name')}
        right={
          <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>{user?.username}</ThemedText>
        }
      />
      <ValueRow
        label={t('t_nick_name')}
        value={user?.nike}
        onPress={() => {
          // Starts from the present nickname, so that text from a cancelled attempt doesn't come
          // back.
          setNickname(user?.nike ?? '');
          // Each `{}` is a new object, unequal to those before it, which is how `rename` tells one
          // opening from the next.
          setNaming({});
        }}
      />
      <MenuRow
        label={t('t_phone_num')}
        value={<Address text={user?.phone} />}
        href="/user-safety/changePhone"
      />
      <MenuRow
        label={t('t_email')}
        value={<Address text={user?.mailbox} />}
        href="/user-safety/changeEmail"
      />
      <MenuRow
        label={t('t_pwd_setting')}
        value={t('t_update_pwd')}
        href="/user-safety/changePassword"
      />
      <MenuRow label={t('t_unregister_ivra_bot_account')} href="/write-off" />
      <OptionsDialog
        ref={sources}
        optionsList={[
          { label: t('t_camera'), open: fromCamera },
          { label: t('t_select_from_album'), open: fromAlbum },
        ]}
        onChoose={({ open }) => open()}
      />
      <NameDialog
        visible={naming !== null}
        title={t('t_update_nick_name')}
        placeholder={t('t_nick_name')}
        value={nickname}
        onChangeText={setNickname}
        onCancel={() => setNaming(null)}
        onConfirm={rename}
      />
    </ListPage>
  );
}

/** Rather breaks the label than itself. */
const Address = ({ text = '' }: { text?: string }) => (
  <WholeWords beside={94} style={[styles.address, useLargeLetters() && styles.ownLine]}>
    {text}
  </WholeWords>
);

/**
 * Sends the picture and then brings the phone up to date: first the user's record, then the
 * picture shown, then the saved account. It catches failures itself, also that of reading the
 * file, so the caller needs no handling of its own.
 */
async function uploadAvatar(who: SignedIn, picture: LocalFile) {
  const { openid, token, username } = who.user;
  const form = new FormData();
  try {
    form.append('image', await buildFilePart(picture));
    form.append('openid', openid);
    form.append('token', token);
    const avatar = (await dataOf(updateUserPicApi(form)))?.avatar;
    // Without an address for the new picture there is nothing to store, and the old one stays.
    if (!avatar) return;
    updateSignedIn(who, { avatar });
    replaceOwnPicture();
    // The server code goes along because the same username can be saved for another server, whose
    // account must keep its picture.
    if (username) await updateUserInList(username, who.serverCode, { avatar });
  } catch (error) {
    logFailure('[profile-picture] upload:', error);
    // A refusal is told in its own way. Other failures get a general message, except those that
    // need no word.
    if (error instanceof Refusal) tellFailure(error);
    else if (!needsNoWord(error)) showAppAlert({ message: 't_failed_to_get_data' });
  }
}

/**
 * `WholeWords` reads the font size of 14 from `address`; without it, it would reckon with 16. On a
 * window of 390 points an address has 390 - 94 = 296: one of 28 letters is about 0.6 * 14 * 28 =
 * 235 wide and may grow 1.26 times. `ownLine` comes later in the list and so lifts the limit of
 * 65% when letters are large.
 */
const styles = StyleSheet.create({
  address: {
    ...designTokens.BODY_SECONDARY_TEXT_STYLE,
    flexShrink: 0,
    maxWidth: '65%',
    textAlign: 'right',
  },
  ownLine: { minWidth: 0, flexShrink: 1, maxWidth: '100%' },
});
