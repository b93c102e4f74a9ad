/*
 * Shows the sign-in form for a robot and checks the entries before handing them on. Each field's
 * value is worked out at render time: what the user typed wins, otherwise the known address or the
 * stored login is used. Submitting either sets a single fault, shown at its field, or calls
 * onSubmitCredentials. Scanning a code goes through the sheet at the end of the form and, when the
 * robot was reached, drops the typed address.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { MyInput } from '@/components/form/MyInput';
import { PasswordInput } from '@/components/form/PasswordInput';
import { ReturnKeys } from '@/components/form/ReturnKeys';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { type TextKey, useAppTranslation } from '@/locales';
import { type LocaleCredentials, readLocaleCredentials } from '@/stores/locale/credentials';
import { toPlainIpv4 } from '@/stores/locale/discovery';
import { RobotQrScanSheet } from './RobotQrScanSheet';
import type { ConnectRobot } from './use-robot-scan';

export interface RobotLoginFormProps {
  /** "" when no robot's address is known. */
  currentRobotIp: string;
  /**
   * Locks the address field alone; the account, the password and the login button follow
   * isCredentialSubmitting.
   */
  isRobotIpSubmitting: boolean;
  isCredentialSubmitting: boolean;
  /** Without an address the robot is to be found. */
  onSubmitCredentials: (account: string, password: string, ip?: string) => Promise<boolean>;
  onScanQrConnect: ConnectRobot;
}

/**
 * One fault is held at a time. A login fault marks both the account and the password, with its
 * text given to the password field.
 */
interface Fault {
  in: 'ip' | 'login';
  text: TextKey;
}

/**
 * A missing key means untouched, an empty string means the user cleared the field. The two must
 * not be mixed up, since only a missing key falls back to the stored value.
 */
type Typed = Partial<LocaleCredentials & { ip: string }>;

/** Signs in on a robot. What the user has not typed follows the robot's address and the last login. */
export function RobotLoginForm({
  currentRobotIp,
  isRobotIpSubmitting,
  isCredentialSubmitting,
  onSubmitCredentials,
  onScanQrConnect,
}: RobotLoginFormProps) {
  const { t } = useAppTranslation();
  // Stays null until the read has ended, and also tells the password field whether a password is
  // stored.
  const [stored, setStored] = useState<LocaleCredentials | null>(null);
  const [typed, setTyped] = useState<Typed>({});
  const [fault, setFault] = useState<Fault>();
  const [scanning, setScanning] = useState(false);
  // Defaults replace undefined only: after the user empties the account, typed.account is '' and
  // the stored one does not come back. The password field is given typed.password instead of this
  // password, so a stored one is submitted without being passed to the field as text.
  const {
    ip = currentRobotIp,
    account = stored?.account ?? '',
    password = stored?.password ?? '',
  } = typed;

  // The read may end after the form is gone; the flag then drops its result. A late result cannot
  // overwrite typing either, because typed values take precedence.
  useEffect(() => {
    let left = false;
    readLocaleCredentials().then((login) => {
      if (!left) setStored(login);
    });
    return () => {
      left = true;
    };
  }, []);

  // Clears the fault only if it belongs to this part, so typing an account leaves a fault of the
  // address standing.
  const forgive = (part: Fault['in']) => setFault((now) => (now?.in === part ? undefined : now));
  const type = (part: Fault['in'], text: Typed) => {
    setTyped((now) => ({ ...now, ...text }));
    forgive(part);
  };

  async function submit() {
    // Has three outcomes: '' for a blank field, null for text that is no IPv4 address, otherwise
    // the plain address. Blank passes the null check below and becomes undefined, which asks for
    // the robot to be found. The check comes last, so with a blank account and a malformed address
    // the account is reported first.
    const address = ip.trim() && toPlainIpv4(ip);
    if (!account.trim()) setFault({ in: 'login', text: 't_input_account' });
    else if (!password.trim()) setFault({ in: 'login', text: 't_input_pass_word' });
    else if (address === null) {
      setFault({ in: 'ip', text: 't_home_please_input_valid_ipv4_address_example' });
    } else {
      setFault(undefined);
      await onSubmitCredentials(account.trim(), password.trim(), address || undefined);
    }
  }

  /** The scanned robot is meant from now on, not the one whose address was typed before. */
  const connect: ConnectRobot = async (serial, options) => {
    const reached = await onScanQrConnect(serial, options);
    // Removing the key, instead of emptying it, lets the field follow currentRobotIp again. After
    // a failed scan the typed address stays.
    if (reached) setTyped(({ ip: _, ...login }) => login);
    return reached;
  };

  const login = { readOnly: isCredentialSubmitting, onFocus: () => forgive('login') };
  return (
    <View style={styles.card}>
      <View style={styles.heading}>
        <ThemedText style={styles.title}>{t('t_login')}</ThemedText>
        <Pressable
          accessibilityRole="button"
          onPress={() => setScanning(true)}
          style={fading(styles.scan)}
        >
          <Ionicons name="qr-code-outline" size={14} color={colors.tint} />
          <ThemedText style={styles.scanText}>{t('t_home_scan_qr_code')}</ThemedText>
        </Pressable>
      </View>
      <ReturnKeys>
        <MyInput
          placeholder="IP:00.00.00.00"
          keyboardType="figures"
          value={ip}
          onChangeText={(text) => type('ip', { ip: text })}
          onFocus={() => forgive('login')}
          readOnly={isRobotIpSubmitting}
          error={fault?.in === 'ip' && t(fault.text)}
        />
        <MyInput
          placeholder={t('t_account_blank')}
          keyboardType="username"
          autoComplete="off"
          {...login}
          value={account}
          onChangeText={(text) => type('login', { account: text })}
          error={fault?.in === 'login'}
        />
        <PasswordInput
          label=""
          placeholder={t('t_pwd_blank')}
          keyboardType="foreign-password"
          {...login}
          value={typed.password}
          isStored={stored !== null}
          onChangeText={(text) => type('login', { password: text })}
          error={fault?.in === 'login' && t(fault.text)}
        />
        <View style={styles.submit}>
          <FormButton title={t('t_login')} disabled={isCredentialSubmitting} onPress={submit} />
        </View>
      </ReturnKeys>
      <RobotQrScanSheet
        visible={scanning}
        onClose={() => setScanning(false)}
        onSubmitSn={connect}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16, gap: 12, borderRadius: 16, backgroundColor: '#F8FAFC' },
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  submit: { marginTop: 8 },
  title: designTokens.SECTION_TITLE_TEXT_STYLE,
  scan: {
    flexShrink: 1,
    minHeight: 32,
    paddingHorizontal: 12,
    paddingVertical: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    borderRadius: 16,
    backgroundColor: '#E8F0FE',
  },
  scanText: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: colors.tint },
});
