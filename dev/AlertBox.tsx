/*
 * Draws the alert that the store holds as current, or nothing when there is none. The box keeps no
 * state of its own: it resolves the texts in the app's language and passes each press, with its
 * alert, to the alert store's module.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Pressable } from '@/components/widgets/Pressable';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { pressAlertAction, useAppAlertStore } from '@/stores/feedback/alert';

/** The app's alerts in a plain form. */
export function AlertBox() {
  const { t } = useAppTranslation();
  const alert = useAppAlertStore((state) => state.currentAlert);
  // Comes after both hooks, so that they run in the same order with and without an alert.
  if (!alert) return null;
  return (
    <View role="alertdialog" style={styles.box}>
      <Text style={styles.title}>{resolveI18nText(alert.title, t)}</Text>
      <Text>{resolveI18nText(alert.message, t)}</Text>
      <View style={styles.row}>
        {alert.actions?.map((action) => (
          <Pressable
            key={action.key}
            role="button"
            always={action.key === 'cancel'}
            onPress={() => pressAlertAction(alert, action)}
          >
            <Text style={styles.action}>{resolveI18nText(action.label, t)}</Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

/**
 * The absolute position takes the box out of the layout, so an alert doesn't push its neighbours
 * aside.
 */
const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    top: 300,
    alignSelf: 'center',
    width: 280,
    gap: 12,
    padding: 20,
    borderRadius: 12,
    backgroundColor: '#FFFFFF',
    boxShadow: '0 4px 24px rgba(0, 0, 0, 0.25)',
  },
  title: { fontSize: 16, fontWeight: '600' },
  row: { flexDirection: 'row', justifyContent: 'flex-end', gap: 24 },
  action: { paddingVertical: 12, color: '#3978F6' },
});
