/*
 * Lists the people of the organisation and leads to adding, viewing and removing them. Two loads,
 * the organisation and its users, wait for the signed-in user's openid. Opening a row hands the
 * person over as a record in the route, so the next page needs no request to show him. Removing
 * goes through a question: `leaving` holds the person asked about, and an accepted removal takes
 * him out of the loaded list without asking for it again. The user's own row has no remove button.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { accountUserRemoveApi, getUserListApi, getUserorganApi, type OrgUser } from '@/api/account';
import { dataOf, isAccepted, listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { LongList } from '@/components/page/LongList';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { CardDialog } from '@/components/widgets/CardDialog';
import { InfoDialog } from '@/components/widgets/InfoDialog';
import { Chevron } from '@/components/widgets/ListRow';
import { OrgLogo } from '@/components/widgets/OrgLogo';
import { Pressable } from '@/components/widgets/Pressable';
import { ProfilePicture } from '@/components/widgets/ProfilePicture';
import { withQuery } from '@/lib/http';
import { writeRecordParam } from '@/lib/route-record';
import { textOf, wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useUserStore } from '@/stores';
import { isAccountOf } from './own-account';

/** The people of the user's organisation, who can be added, removed and looked at. */
export function UserlistPage() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // Needed twice: its openid starts the loads, and its names tell which row is the user's own.
  const user = useUserStore(({ userInfo }) => userInfo);
  const openid = user?.openid;
  // Without an openid no loader is given, so nothing is requested before the user is known. As a
  // dependency, it ties the loaded data to the account.
  const org = useLoad(openid ? () => dataOf(getUserorganApi()) : undefined, [openid]);
  // Date.now is passed, not called, so React calls it once for the first render. Calling it on
  // every render would change each picture's address and fetch the pictures again and again.
  const [openedAt] = useState(Date.now);
  const [isInfoShown, setInfoShown] = useState(false);
  // The pages opened from here can change the list, so it is loaded again on the way back;
  // somebody just added appears without a manual refresh.
  const users = useLoad(openid ? () => listOf(getUserListApi()) : undefined, [openid], {
    onReturn: true,
  });
  // The person being asked about, and at the same time whether the dialog is open: null means
  // closed.
  const [leaving, setLeaving] = useState<OrgUser | null>(null);
  // Stays there while the question fades away.
  const [leavingName] = useOpeningState(leaving !== null, () => leaving?.account);

  // Runs when the question is agreed to. `leaving` is the person of the render in which the button
  // was pressed, even if another one is asked about before the answer arrives.
  const confirmRemoval = async () => {
    // A refusal leaves the question open, so agreeing again repeats the request.
    if (!leaving || !(await isAccepted(accountUserRemoveApi({ id: leaving.id })))) {
      return;
    }
    // Goes through the load's own `change` with a function from the present list to the new one.
    // It works on the list as it is now, which may have been loaded again since the question was
    // opened.
    users.change((list) => list.filter(({ id }) => id !== leaving.id));
    // By now the question may be about another user.
    setLeaving((asked) => (asked === leaving ? null : asked));
  };

  return (
    <CommonPage backgroundColor={colors.ground}>
      <NavBar
        title={t('t_user_manage')}
        headerRight={
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={wordsOf(org.data?.name) || t('t_user_manage')}
            onPress={() => setInfoShown(true)}
            style={fading(designTokens.ICON_BUTTON_STYLE)}
          >
            <OrgLogo uri={org.data?.logoUrl} size={36} />
          </Pressable>
        }
      />
      <LongList
        data={users.data}
        keyExtractor={({ id }) => String(id)}
        ListHeaderComponent={
          <Pressable
            accessibilityRole="button"
            onPress={() => handOver('/userlist/addUser')}
            style={fading(styles.add)}
          >
            <Ionicons name="add" size={24} color={colors.tint} />
            <ThemedText style={styles.addText}>{t('t_add_user')}</ThemedText>
          </Pressable>
        }
        ListEmptyComponent={<StatePanel of={users} />}
        renderItem={({ item }) => (
          <UserRow
            openedAt={openedAt}
            user={item}
            onOpen={() =>
              handOver({
                pathname: '/userlist/userInfo',
                params: { userinfo: writeRecordParam(item) },
              })
            }
            onRemove={isAccountOf(user, item) ? undefined : () => setLeaving(item)}
          />
        )}
      />
      <InfoDialog
        visible={isInfoShown}
        orgInfo={org.data ?? {}}
        sentence={t('t_tx_info_user')}
        hint={t('t_you_can_check_user_online_offline_status_or_remove_user_at_any_time')}
        onClose={() => setInfoShown(false)}
      />
      <CardDialog
        visible={leaving !== null}
        title={t('t_remove_user')}
        onClose={() => setLeaving(null)}
        buttons={[
          { title: t('t_text_common_cancel'), onPress: () => setLeaving(null), quiet: true },
          { title: t('t_agree'), onPress: confirmRemoval },
        ]}
      >
        <ThemedText style={styles.leaving}>{leavingName}</ThemedText>
        <ThemedText style={styles.question}>
          {t('t_after_removed_from_all_items_the_user_cannot_view_the_device')}
        </ThemedText>
      </CardDialog>
    </CommonPage>
  );
}

/**
 * What a row needs to draw one person. Both actions come from the page, and a missing `onRemove`
 * hides the button.
 */
interface UserRowProps {
  user: OrgUser;
  /** A picture replaced at the same address is fetched anew by each opened page. */
  openedAt: number;
  /**
   * Called by the row's whole surface and by the button around the person, which do the same
   * thing.
   */
  onOpen: () => void;
  /** Nobody removes himself. */
  onRemove?: () => void;
}

/**
 * Draws a picture, account, online state and name, with the remove button and a chevron at the
 * end. The outer and the inner Pressable share `onOpen`: the outer one makes the gaps and the
 * chevron respond, and the inner one carries the button role for a screen reader.
 */
function UserRow({ user, openedAt, onOpen, onRemove }: UserRowProps) {
  const { t } = useAppTranslation();
  // Only the number 1 counts as online. With 0, the string '1' or no value at all, the person is
  // shown as offline.
  const isOnline = user.isonline === 1;
  // An empty picture is passed on as it is below. Adding the query to it would turn a missing
  // picture into an address to fetch.
  const picture = textOf(user.avatar);
  // Stays on one line.
  const state = `[${t(isOnline ? 't_online' : 't_offline')}]`.replaceAll(' ', '\u00A0');
  return (
    // The row only widens the touch area: a screen reader finds the person and the button.
    <Pressable accessible={false} tabIndex={-1} onPress={onOpen} style={styles.row}>
      <Pressable accessibilityRole="button" onPress={onOpen} style={fading(styles.person)}>
        <ProfilePicture uri={picture && withQuery(picture, { t: openedAt })} size={44} />
        <View style={styles.texts}>
          <ThemedText numberOfLines={2} style={styles.account}>
            {user.account}{' '}
            <ThemedText style={isOnline ? styles.online : styles.offline}>{state}</ThemedText>
          </ThemedText>
          <WholeWords beside={150} numberOfLines={2} style={designTokens.CAPTION_TEXT_STYLE}>
            {user.name}
          </WholeWords>
        </View>
      </Pressable>
      <View style={styles.end}>
        {onRemove && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`${t('t_remove')} ${user.account}`}
            hitSlop={6}
            onPress={onRemove}
            style={fading(styles.remove)}
          >
            <ThemedText style={designTokens.SMALL_BUTTON_TEXT_STYLE}>{t('t_remove')}</ThemedText>
          </Pressable>
        )}
        <Chevron />
      </View>
    </Pressable>
  );
}

/**
 * Shared by both states, so they differ in colour alone. `as const` keeps '400' as a literal type;
 * widened to string, it wouldn't be accepted as a fontWeight when spread into the styles.
 */
const stateText = { fontSize: 13, lineHeight: 22, fontWeight: '400' } as const;

/**
 * The row wraps: the person asks for 170 and grows, and `end` moves to a second line when both
 * don't fit. Its automatic left margin keeps it at the right edge on either line.
 */
const styles = StyleSheet.create({
  add: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  addText: { fontWeight: '600', color: colors.tint },
  row: {
    ...designTokens.CARD_VIEW_STYLE,
    paddingVertical: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 8,
  },
  // Wide enough for a phone number: on a narrow phone the button stands below.
  person: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 170,
    minHeight: 72,
    paddingVertical: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  texts: { flex: 1, gap: 2 },
  end: {
    marginLeft: 'auto',
    marginVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  account: designTokens.SECTION_TITLE_TEXT_STYLE,
  online: { ...stateText, color: '#3AD17B' },
  offline: { ...stateText, color: '#989898' },
  remove: { ...designTokens.SMALL_BUTTON_STYLE, backgroundColor: '#E8F0FF' },
  leaving: { ...designTokens.SECTION_TITLE_TEXT_STYLE, textAlign: 'center' },
  question: { lineHeight: 22, textAlign: 'center' },
});
