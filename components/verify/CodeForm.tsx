/*
 * Collects a phone number or a mailbox together with a verification code, and keeps these inputs
 * in local state. Each render derives one target from them, which goes to sendCode when the code
 * field asks for a code, and to the owner's onConfirm when the button is pressed. Both paths check
 * for a missing address first, so an empty one ends in a toast and no request. What a right code
 * leads to is left to the owner.
 */
import { useState } from 'react';
import type { CodePurpose, Target } from '@/api/account';
import { CodeInput } from '@/components/form/CodeInput';
import { FormButton } from '@/components/form/FormButton';
import { FormHeading } from '@/components/form/FormHeading';
import { FormPage } from '@/components/form/FormPage';
import { MyInput } from '@/components/form/MyInput';
import { PhoneInput } from '@/components/form/PhoneInput';
import { emptyPhone } from '@/components/form/phone-value';
import { NavBar } from '@/components/page/NavBar';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import { missingAddress, sendCode } from './code-requests';

export type AddressKind = 'phone' | 'email';

interface CodeFormProps {
  address: AddressKind;
  purpose: CodePurpose;
  title: string;
  reminder?: string;
  /** Text of the button. */
  action: string;
  disabled?: boolean;
  /** Its work can't be undone. */
  danger?: boolean;
  /** The button's work, once an address and a code are there. It reports its own refusals. */
  onConfirm: (target: Target, code: string) => Promise<unknown>;
}

/** The page of a form that proves, with a code sent there, whose a phone or a mailbox is. */
export const CodePage = (form: CodeFormProps) => (
  <FormPage header={<NavBar />}>
    <CodeForm {...form} />
  </FormPage>
);

/** The form alone, for a `FormPage` that holds more. */
export function CodeForm({
  address,
  purpose,
  title,
  reminder,
  action,
  disabled,
  danger,
  onConfirm,
}: CodeFormProps) {
  const { t } = useAppTranslation();
  const [phone, setPhone] = useState(emptyPhone);
  const [mailbox, setMailbox] = useState('');
  const [code, setCode] = useState('');
  const byPhone = address === 'phone';
  // Holds a single key, because missingAddress and sendCode tell the two kinds apart by whether
  // 'phone' is in the object. An untouched e-mail form gives { mailbox: '' }, which asks for the
  // e-mail address.
  const target = byPhone ? { phone: phone.phone } : { mailbox };

  const confirm = async () => {
    dismissKeyboard();
    // The address comes before the code: with both empty, the toast asks for the address alone.
    // With an address present, missingAddress gives undefined, and the code decides: '' yields its
    // text key, '1234' yields false and lets the work start.
    const missing = missingAddress(target) ?? (!code && 't_please_input_verification_code');
    if (missing) {
      showAppErrorToastV2(t(missing));
      return;
    }
    // The await brings a rejected promise into the catch. A result that merely resolves, even to
    // false, is dropped without a toast.
    try {
      await onConfirm(target, code);
    } catch (error) {
      logFailure('code form', error);
      showAppErrorToastV2(t('t_failed_to_get_data'));
    }
  };

  return (
    <>
      <FormHeading title={title} reminder={reminder} />
      {byPhone ? (
        <PhoneInput value={phone} onChange={setPhone} />
      ) : (
        <MyInput
          label={t('t_email')}
          placeholder={t('t_please_input_email')}
          value={mailbox}
          onChangeText={setMailbox}
          keyboardType="email-address"
          maxLength={100}
          inlineLabel
        />
      )}
      <CodeInput value={code} onChangeText={setCode} getCode={() => sendCode(target, purpose)} />
      <FormButton title={action} onPress={confirm} disabled={disabled} danger={danger} />
    </>
  );
}
