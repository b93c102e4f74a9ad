/*
 * Shows the robot's two passwords masked and lets the user reveal, change or reset them. They
 * travel as base64 but are held decoded in the loaded data, which local edits patch after a
 * change. A row's menu first records which password is meant, and both of its actions then work on
 * that record. Each change runs under the key of its password, so the rows can tell whose change
 * is pending.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Fragment, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  getRobotSecureConfigApi,
  resetRobotSecureConfigScreenApi,
  resetRobotSecureConfigSecureApi,
  type SecureConfig,
  updateSecureConfigApi,
} from '@/api/robot';
import { MyInput } from '@/components/form/MyInput';
import { dataOf } from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { CardDivider, SettingCard } from '@/components/robot-settings/cards';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { useChanges } from '@/components/robot-settings/use-changes';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { CardDialog } from '@/components/widgets/CardDialog';
import { ListRow, RowSpinner } from '@/components/widgets/ListRow';
import { OptionsDialog, type OptionsDialogHandle } from '@/components/widgets/OptionsDialog';
import { Pressable } from '@/components/widgets/Pressable';
import { base64ToString, stringToBase64 } from '@/lib/base64';
import { logFailure } from '@/lib/log';
import type { Order } from '@/lib/order';
import { type TextKey, useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { RESET } from './use-robot-module';
import { forShownRobot, type ShownRobot } from './use-shown-robot';

/**
 * The field names of the server's configuration, which also index the loaded data and name the
 * running changes.
 */
type PasswordKey = keyof SecureConfig;

/**
 * Ties everything that differs between the passwords to one record, so the dialog and the handlers
 * need no cases of their own. The reset must be the call that belongs to the key.
 */
interface Password {
  key: PasswordKey;
  label: TextKey;
  maxLength: number;
  reset: typeof resetRobotSecureConfigScreenApi;
}

const LOCK_SCREEN: Password = {
  key: 'screenLockPassword',
  label: 't_lock_screen_pwd',
  maxLength: 4,
  reset: resetRobotSecureConfigScreenApi,
};
const SECURITY: Password = {
  key: 'securePassword',
  label: 't_security_pwd',
  maxLength: 6,
  reset: resetRobotSecureConfigSecureApi,
};

/**
 * The order of the rows. The model 'R9Arov' shows only the security password, yet the check for
 * running changes goes through both.
 */
const PASSWORDS = [LOCK_SCREEN, SECURITY];

type Passwords = Record<PasswordKey, string>;

/**
 * A missing value gives an empty text. One that cannot be decoded is logged and becomes empty too,
 * so it does not keep the other password from being shown.
 */
function decode(base64: string | undefined): string {
  try {
    return base64 ? base64ToString(base64) : '';
  } catch (error) {
    logFailure('[settings] unreadable password:', error);
    return '';
  }
}

/**
 * Decodes once, at loading, so the rest of the page handles plain text. A failed request is not
 * caught here and reaches the loader, unlike a failed decoding.
 */
async function readPasswords(robotId: string): Promise<Passwords> {
  const config = await dataOf(getRobotSecureConfigApi(robotId));
  return {
    screenLockPassword: decode(config?.screenLockPassword),
    securePassword: decode(config?.securePassword),
  };
}

/** The robot's own two passwords, which its users can look up, change and reset. */
function DevicePasswordPage({ robot }: { robot: ShownRobot }) {
  const { t } = useAppTranslation();
  const { change, isPending } = useChanges('cloud');
  const loaded = useLoad(robot.id ? () => readPasswords(robot.id) : null, [robot.id], {
    log: '[settings] passwords',
  });
  // Changes only the copy held on this page and sends nothing. The other password is kept by the
  // spread.
  const put = (key: PasswordKey, text: string) =>
    loaded.change((held) => ({ ...held, [key]: text }));
  const menu = useRef<OptionsDialogHandle>(null);
  // The password whose menu was opened last. The initial value gives the dialog a title and a
  // length before any menu has been opened.
  const [chosen, setChosen] = useState(SECURITY);
  const [entering, setEntering] = useState(false);

  /** The former one may no longer open the robot, even if nobody tells the new one. */
  const forget = (key: PasswordKey) => put(key, '');

  // Receives the plain text from the dialog, which waits for the returned promise.
  const confirm = async (text: string) => {
    if (!robot.id) return;
    const { key } = chosen;
    const body = { robotId: robot.id, screenLockPassword: '', securePassword: '' };
    // The computed key comes after the spread, so the encoded text replaces the empty field of the
    // chosen password. With the security password chosen, only securePassword carries the new
    // text.
    const send = (order: Order) =>
      updateSecureConfigApi({ ...body, [key]: stringToBase64(text) }, order);
    // Clears before reading, so the former password is not on display while the answer is awaited,
    // nor if the reading fails. It is handed to the change and not called directly here.
    const readAgain = () => {
      forget(key);
      return loaded.reload();
    };
    const isDone = await change(key, send, undefined, readAgain);
    // The plain text goes into the held data, not the base64 that was sent, because the rows draw
    // these values as they are. This shows the new password without another request.
    if (isDone) put(key, text);
    // Closes the dialog once the change has resolved, whether it was done or not.
    setEntering(false);
  };
  const reset = async () => {
    const message = 't_are_you_sure_to_restore_the_factory_default_pwd';
    // This reset hides the surrounding function of the same name, so the call below is the request
    // that belongs to the chosen password and not a recursion.
    const { key, reset } = chosen;
    // Both checks come before the change, so a refusal leaves the shown password and the robot
    // untouched.
    if (!robot.id || !(await confirmAppAlert({ title: 't_reset_pwd', message }))) return;
    const send = (order: Order) => reset({ robotId: robot.id }, order);
    // The answer's default is not taken over from this call, so the old value is emptied first and
    // the reading below brings the current one.
    if (await change(key, send, RESET, () => forget(key))) forget(key);
    // Runs after a failed reset as well, so the row ends up with what the server reports. During
    // this reading all rows show a spinner and their menus are locked.
    await loaded.reload();
  };

  return (
    <>
      <SettingPage title={t('t_device_pwd')} load={robot.id ? loaded : undefined}>
        <SettingCard>
          {(robot.model === 'R9Arov' ? [SECURITY] : PASSWORDS).map((row, index) => (
            <Fragment key={row.key}>
              {index > 0 && <CardDivider />}
              <PasswordRow
                label={t(row.label)}
                value={loaded.data?.[row.key] ?? ''}
                pending={loaded.reloading || isPending(row.key)}
                disabled={loaded.reloading || PASSWORDS.some(({ key }) => isPending(key))}
                onMenu={() => {
                  // Set before the menu opens, because its actions and the dialog's title and
                  // length all depend on it.
                  setChosen(row);
                  menu.current?.open();
                }}
              />
            </Fragment>
          ))}
        </SettingCard>
      </SettingPage>
      <OptionsDialog
        ref={menu}
        optionsList={[
          { label: t('t_update_pwd_two'), run: () => setEntering(true) },
          { label: t('t_reset_pwd'), run: reset },
        ]}
        onChoose={({ run }) => run()}
      />
      <ChangeConfig
        visible={entering}
        title={t(chosen.label)}
        maxLength={chosen.maxLength}
        onCancel={() => setEntering(false)}
        onConfirm={confirm}
      />
    </>
  );
}

/**
 * Pending replaces the value by a spinner, while disabled locks the menu button alone. The eye can
 * be switched in either case.
 */
interface PasswordRowProps {
  label: string;
  value: string;
  pending: boolean;
  /** Another change runs, which may bring this one's value, too. */
  disabled: boolean;
  onMenu: () => void;
}

function PasswordRow({ label, value, pending, disabled, onMenu }: PasswordRowProps) {
  const { t } = useAppTranslation();
  const spoken = useSpokenLabels();
  // Each row has its own switch and starts masked. A value of four characters is drawn as four
  // asterisks until the user reveals it, and an empty one as nothing.
  const [shown, setShown] = useState(false);
  return (
    <ListRow
      label={label}
      style={styles.row}
      right={
        <View style={styles.end}>
          {pending ? (
            <RowSpinner />
          ) : (
            <ThemedText style={styles.value}>{shown ? value : '*'.repeat(value.length)}</ThemedText>
          )}
          <Pressable
            accessibilityRole="switch"
            accessibilityLabel={`${spoken('showPassword')} ${label}`}
            aria-checked={shown}
            onPress={() => setShown(!shown)}
            style={fading(styles.button)}
          >
            <Ionicons
              name={shown ? 'eye-off-outline' : 'eye-outline'}
              size={20}
              color={designTokens.TEXT_COLOR_SECONDARY}
            />
          </Pressable>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`${t('t_more_function')} ${label}`}
            disabled={disabled}
            onPress={onMenu}
            style={fading(styles.button)}
          >
            <Ionicons
              name="ellipsis-vertical"
              size={18}
              color={designTokens.TEXT_COLOR_SECONDARY}
            />
          </Pressable>
        </View>
      }
    />
  );
}

/**
 * The length limit comes from the chosen password: 4 characters for the lock screen, 6 for the
 * security password.
 */
interface ChangeConfigProps {
  visible: boolean;
  title: string;
  maxLength: number;
  onCancel: () => void;
  /** The button is busy until this has ended. */
  onConfirm: (text: string) => unknown;
}

/** Asks for a number that nobody may read along. */
function ChangeConfig({ visible, title, maxLength, onCancel, onConfirm }: ChangeConfigProps) {
  const { t } = useAppTranslation();
  // Bound to the dialog's visibility, with an empty start value for which the confirm button is
  // disabled.
  const [text, setText] = useOpeningState(visible, () => '');
  return (
    <CardDialog
      visible={visible}
      title={title}
      onClose={onCancel}
      buttons={[
        { title: t('t_text_common_cancel'), onPress: onCancel, quiet: true },
        {
          title: t('t_text_common_confirm'),
          disabled: !text,
          // Passes the text on unencoded; the page's handler turns it into base64. Returning the
          // handler's promise is what lets the button know when it has ended.
          onPress: () => onConfirm(text),
        },
      ]}
    >
      <MyInput
        boxed
        placeholder={title}
        value={text}
        onChangeText={setText}
        keyboardType="foreign-pin"
        maxLength={maxLength}
        secureTextEntry
        autoFocus
      />
    </CardDialog>
  );
}

/**
 * The two icons have different sizes, so both buttons get the same fixed box to line up and to
 * stay easy to hit.
 */
const styles = StyleSheet.create({
  row: { paddingRight: 4, paddingVertical: 8 },
  end: { flexDirection: 'row', alignItems: 'center' },
  value: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, marginHorizontal: 8 },
  button: { width: 40, height: 44, alignItems: 'center', justifyContent: 'center' },
});

/**
 * The wrapper passes in the shown robot; the page still guards against an empty id before it loads
 * or sends.
 */
export const DevicePasswordScreen = forShownRobot(DevicePasswordPage);
