/*
 * Lists the message categories that have a log in the app, each with its newest message and a dot
 * if something is unread. `getCategories` fetches them and attaches the route of their log,
 * `useLoad` holds the result, and a press on a row hands over to that route. The button in the
 * header marks everything as read on the server and then loads the list again, so the dots follow
 * the server's answer and are not cleared locally.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { clearNoticeApi, getMessageNewlistApi, type MessageCategory } from '@/api/message';
import { isAccepted, listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { IconButton } from '@/components/page/IconButton';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { RemotePicture } from '@/components/widgets/RemotePicture';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { useUserStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';

/** The logs that the app shows, by the type of their category. */
const LOGS = new Map([
  [2, '/alarm-operation-list/operation-log'],
  [3, '/alarm-operation-list/abnormity-warning'],
] as const);

async function getCategories() {
  const timestamp = String(Date.now());
  const categories = await listOf(getMessageNewlistApi({ timestamp }));
  // Filters and extends in one step: a category without a route yields an empty array and
  // vanishes, and the others keep the server's order. The cast only satisfies the type of the
  // map's keys; any other type simply finds nothing.
  return categories.flatMap((category) => {
    const log = LOGS.get(category.type as 2 | 3);
    return log ? [{ ...category, log }] : [];
  });
}

/** The newest alarm and the newest operation, which lead to the others. */
export function MessageScreen() {
  const { t } = useAppTranslation();
  const openid = useUserStore(({ userInfo }) => userInfo?.openid);
  // Without an `openid` there is no loader, so nothing is requested until a user is known. A
  // different `openid` starts a new load, and so does coming back to the screen, where a log may
  // have been read in between.
  const categories = useLoad(openid ? getCategories : undefined, [openid], { onReturn: true });
  const [handOver] = useHandOver();
  // Each step depends on the one before: a cancelled question sends no request, and a refused
  // request causes no reload. The reload is awaited so that `clearing` keeps the button busy until
  // the new list is there.
  const [clear, clearing] = useSingleFlight(async () => {
    const title = 't_sure_to_clear_all_unread_message';
    if ((await confirmAppAlert({ title })) && (await isAccepted(clearNoticeApi()))) {
      await categories.reload();
    }
  });

  // `log` is taken out of each category for the press handler, and the remaining fields go to the
  // row as its props.
  return (
    <CommonPage>
      <NavBar
        title={t('t_message')}
        // A tab has nowhere to go back to.
        headerLeft={<View />}
        headerRight={
          <IconButton
            icon="checkmark-done"
            label={t('t_sure_to_clear_all_unread_message')}
            size={24}
            hitSlop={4}
            busy={clearing}
            onPress={clear}
          />
        }
      />
      <ScrollView
        contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.rows]}
        refreshControl={
          <ReloadControl refreshing={categories.reloading} onReload={categories.reload} />
        }
      >
        <StatePanel of={categories} />
        {categories.data?.map(({ log, ...category }) => (
          <CategoryRow key={category.id} {...category} onPress={() => handOver(log)} />
        ))}
      </ScrollView>
    </CommonPage>
  );
}

interface CategoryRowProps extends MessageCategory {
  onPress: () => void;
}

/**
 * A category without a count is taken as read, and one without an icon or message leaves that part
 * out. With large letters the message may take 4 lines instead of 2, since fewer words fit on
 * each.
 */
function CategoryRow({ icon, title, msg, unreads = 0, onPress }: CategoryRowProps) {
  const lines = useLargeLetters() ? 4 : 2;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View>
        {!!icon && <RemotePicture uri={icon} placeholder={null} style={styles.icon} />}
        {unreads > 0 && <View testID="unread" style={styles.dot} />}
      </View>
      <View style={styles.texts}>
        <ThemedText style={styles.title}>{title}</ThemedText>
        {!!msg && (
          <ThemedText numberOfLines={lines} style={designTokens.CAPTION_TEXT_STYLE}>
            {msg}
          </ThemedText>
        )}
      </View>
      <Chevron />
    </Pressable>
  );
}

/**
 * `flexGrow` makes the content at least as tall as the scroll view, even with few rows. The dot is
 * positioned absolutely over the icon's corner, so the texts don't move when it disappears.
 */
const styles = StyleSheet.create({
  rows: { flexGrow: 1, paddingTop: 8, paddingHorizontal: 16, gap: 12 },
  row: {
    ...designTokens.CARD_VIEW_STYLE,
    minHeight: 80,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    backgroundColor: colors.card,
  },
  pressed: { backgroundColor: colors.pressedCard },
  icon: { width: 48, height: 48, borderRadius: 8 },
  dot: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: '#FF3B30',
  },
  texts: { flex: 1, gap: 2 },
  title: { lineHeight: 22, fontWeight: '600' },
});
