import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CommonPage } from '@/components/page/CommonPage';
import { designTokens } from '@/components/theme/tokens';
import { ReturnKeys } from './ReturnKeys';

interface FormPageProps {
  /** Stays above the scrolling form. */
  header?: ReactNode;
  children: ReactNode;
}

/** The page of an account form: it scrolls, and its controls act at once while the keyboard is up. */
export const FormPage = ({ header, children }: FormPageProps) => (
  <CommonPage>
    {header}
    <KeyboardAvoidingView
      behavior="padding"
      // It knows its place in the page alone, which begins below the phone's status bar.
      keyboardVerticalOffset={useSafeAreaInsets().top}
      style={styles.fill}
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[designTokens.PAGE_CONTENT_STYLE, styles.form]}
      >
        <ReturnKeys>{children}</ReturnKeys>
      </ScrollView>
    </KeyboardAvoidingView>
  </CommonPage>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  form: { gap: 24 },
});
