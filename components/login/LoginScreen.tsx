/*
 * Signs a user in by password or by a code sent to a phone. The chosen mode decides which fields
 * show and which credentials logIn sends; the values of both forms live in the screen, so
 * switching loses nothing typed. After a successful sign-in the app opens afresh at its tabs, and
 * a password account is saved on the device. The other links lead to the language, a forgotten
 * password, registration, the server and the page for scanning.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { Href } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CODE_PURPOSE } from '@/api/account';
import { AgreementBox } from '@/components/form/AgreementBox';
import { CodeInput } from '@/components/form/CodeInput';
import { FormButton } from '@/components/form/FormButton';
import { FormPage } from '@/components/form/FormPage';
import { fieldStyles } from '@/components/form/field-styles';
import { MyInput } from '@/components/form/MyInput';
import { PasswordInput } from '@/components/form/PasswordInput';
import { PhoneInput } from '@/components/form/PhoneInput';
import { emptyPhone } from '@/components/form/phone-value';
import { openFresh } from '@/components/shell/open-fresh';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { sendCode } from '@/components/verify/code-requests';
import { useSignIn } from '@/components/verify/sign-in';
import { Pressable } from '@/components/widgets/Pressable';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import { getServerLabelByCode, serverList } from '@/config/servers';
import { stringToBase64 } from '@/lib/base64';
import { languageTypeObj, resolveI18nText, useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { useAppStore } from '@/stores';
import { saveSignedIn } from '@/stores/saved-accounts';
import { readStorageItem } from '@/stores/storage';

const BY_PASSWORD = '0';
const BY_CODE = '1';

export function LoginScreen() {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // Selecting single fields renders the screen again when one of these two changes, not on each
  // change of the store. A language missing from the table of names is shown by its bare code.
  const language = useAppStore((state) => state.language);
  // Used for the footer's server link, which appears when there is more than one server to choose
  // from. A code without a label is shown as it is.
  const serverCode = useAppStore((state) => state.serverCode);
  const [mode, setMode] = useState(BY_PASSWORD);
  const [account, setAccount] = useAccount();
  const [password, setPassword] = useState('');
  const [phone, setPhone] = useState(emptyPhone);
  const [code, setCode] = useState('');
  const [isAgreed, setIsAgreed] = useState(false);
  // The tests of this screen hold two rules for this hook: a second call during a running sign-in
  // sends no further request, and leaving for another page keeps the late answer from signing the
  // user in.
  const signIn = useSignIn();

  // Does not look at isAgreed itself: the disabled state of the button enforces the agreement, so
  // a new caller would have to check it.
  const logIn = async () => {
    dismissKeyboard();
    // The password is sent and saved in the same Base64 form; 'demo' becomes 'ZGVtbw=='.
    const named = { username: account, password: stringToBase64(password) };
    const isByCode = mode === BY_CODE;
    const user = await signIn(isByCode ? { phone: phone.phone, verifycode: code } : named);
    // Without a user the screen stays as it is, with the typed values ready for another try.
    if (!user) return;
    openFresh('/(tabs)');
    // Saving is not awaited and comes after the move, so storage does not hold up the first page.
    // The user from the answer is passed along because the typed account may be a phone number:
    // '+8613800000001' is saved under 'demo'. A sign-in by code has no password to save.
    if (!isByCode) saveSignedIn(user, named);
  };

  // The different keys make React replace the whole group of fields when the mode changes instead
  // of reusing the View. The text survives because it is held in this component's state, not in
  // the inputs.
  return (
    <FormPage>
      <Pressable
        accessibilityRole="link"
        onPress={() => handOver('/language-management')}
        style={fading(fieldStyles.action, styles.language)}
      >
        <ThemedText type="defaultSemiBold">{languageTypeObj[language] ?? language}</ThemedText>
      </Pressable>

      <SegmentedButtons
        list={[
          { value: BY_PASSWORD, label: t('t_pwd_login') },
          { value: BY_CODE, label: t('t_verification_code_login') },
        ]}
        value={mode}
        onValueChange={setMode}
        style={styles.modes}
      />

      {mode === BY_PASSWORD ? (
        <View key={mode} style={styles.fields}>
          <MyInput
            label={t('t_account_blank')}
            placeholder={t('t_input_account')}
            value={account}
            onChangeText={setAccount}
            keyboardType="username"
            inlineLabel
          />
          <PasswordInput value={password} onChangeText={setPassword} />
          <Pressable
            accessibilityRole="link"
            onPress={() => handOver('/login/verificationMode')}
            style={fading(fieldStyles.action, styles.forgotten)}
          >
            <ThemedText style={[styles.smallText, fieldStyles.link]}>
              {t('t_forget_pwd')}
            </ThemedText>
          </Pressable>
        </View>
      ) : (
        <View key={mode} style={styles.fields}>
          <PhoneInput value={phone} onChange={setPhone} />
          <CodeInput
            value={code}
            onChangeText={setCode}
            getCode={() => sendCode({ phone: phone.phone }, CODE_PURPOSE.SIGN_IN)}
          />
        </View>
      )}

      <AgreementBox isAgreed={isAgreed} setIsAgreed={setIsAgreed} />
      <FormButton title={t('t_login')} onPress={logIn} disabled={!isAgreed} />

      <View style={styles.footer}>
        <View style={styles.register}>
          <View style={styles.rule} />
          <ThemedText style={styles.smallText}>{t('t_register')}</ThemedText>
          <View style={styles.rule} />
        </View>
        <View style={styles.registerButtons}>
          <RegisterButton type="phone" icon="phone-portrait-outline" label={t('t_phone_num')} />
          <RegisterButton type="email" icon="mail-outline" label={t('t_email')} />
        </View>
        <View style={styles.links}>
          {serverList.length > 1 && (
            <FooterLink
              label={resolveI18nText(getServerLabelByCode(serverCode) ?? serverCode, t)}
              href="/setting/serverSetting"
            />
          )}
          <FooterLink label={t('t_home_scan_qr_code')} href="/pages-locale/home" />
        </View>
      </View>
    </FormPage>
  );
}

/**
 * The link may shrink and its text is centred, so a long translated label can break into lines;
 * the row around it wraps too.
 */
function FooterLink({ label, href }: { label: string; href: Href }) {
  const [handOver] = useHandOver();
  return (
    <Pressable
      accessibilityRole="link"
      onPress={() => handOver(href)}
      style={fading(styles.footerLink)}
    >
      <ThemedText style={[styles.smallText, fieldStyles.link, styles.underlined]}>
        {label}
      </ThemedText>
    </Pressable>
  );
}

/** Begins with the account of the last sign-in, unless the user was quicker to type. */
function useAccount() {
  const [account, setAccount] = useState('');
  // A ref, because the storage callback is created on the first render and would see a state value
  // of that time. Nothing shown depends on it, so it needs no render.
  const typed = useRef(false);
  useEffect(() => {
    // Read once after mounting. An empty or missing name leaves the field alone.
    readStorageItem('username').then((stored) => {
      if (stored && !typed.current) setAccount(stored);
    });
  }, []);
  // Marks the field as the user's own even when the text is now empty, so a late read cannot bring
  // the old name back after it was cleared.
  const type = (text: string) => {
    typed.current = true;
    setAccount(text);
  };
  // As a tuple, the text and the setter keep their own types; a plain array would give each
  // element the union of both.
  return [account, type] as const;
}

/**
 * The type travels as a route parameter, from which RegisterPage chooses its second page.
 */
interface RegisterButtonProps {
  type: 'phone' | 'email';
  icon: 'phone-portrait-outline' | 'mail-outline';
  label: string;
}

/**
 * Shows an icon alone, so the accessibility label has to name it, for example "Register: Email".
 * The tests find the button by that name.
 */
function RegisterButton({ type, icon, label }: RegisterButtonProps) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${t('t_register')}: ${label}`}
      onPress={() => handOver({ pathname: '/login/register', params: { type } })}
      style={fading(styles.registerButton)}
    >
      <Ionicons name={icon} size={22} color={designTokens.TEXT_COLOR_SECONDARY} />
    </Pressable>
  );
}

/**
 * The fields lie 24 apart; the margin of -20 pulls the link for a forgotten password up to 4 below
 * its input. The automatic top margin moves the footer to the bottom when the page has room to
 * spare.
 */
const styles = StyleSheet.create({
  language: { alignSelf: 'flex-end' },
  modes: { marginTop: 16 },
  fields: { marginTop: 12, gap: 24 },
  forgotten: { alignSelf: 'flex-end', marginTop: -20 },
  smallText: { fontSize: 14, lineHeight: 20, color: designTokens.TEXT_COLOR_SECONDARY },
  footer: { marginTop: 'auto', paddingTop: 16, alignItems: 'center', gap: 16 },
  register: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 12 },
  rule: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: '#D1D5DB' },
  registerButtons: { flexDirection: 'row', gap: 32 },
  registerButton: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 24,
  },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 28 },
  footerLink: { flexShrink: 1, minWidth: 44, minHeight: 44, justifyContent: 'center' },
  underlined: { textAlign: 'center', textDecorationLine: 'underline' },
});
