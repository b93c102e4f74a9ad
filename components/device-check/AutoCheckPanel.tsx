/*
 * Starts the robot's self-check and shows a verdict beside each part, with a second view narrowed
 * to the faults. One state holds the whole course: none, awaited, or a finished map from item to
 * result. The foot button and the rows are both derived from it, and a failed request takes it
 * back to none. It lives in the panel, so leaving the tab discards it.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { startChecking } from '@/api-locale/device-check';
import { FormButton } from '@/components/form/FormButton';
import { dataOf, tellFailure } from '@/components/page/answers';
import { PageFoot } from '@/components/page/PageFoot';
import { addressee, command } from '@/components/robot/command';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { RowSpinner } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { type AutoCheckItem, type CheckResult, readReport } from './auto-items';
import { CheckCards, CheckRow } from './CheckCards';

/**
 * Keyed by the item object itself, not by its name. The cards must therefore hold the same objects
 * from one render to the next, or finished results would no longer be found.
 */
type Results = ReadonlyMap<AutoCheckItem, CheckResult>;

/** The robot tests itself, and the user sees what it found. */
export function AutoCheckPanel({ cards }: { cards: AutoCheckItem[][] }) {
  const { t } = useAppTranslation();
  const [results, setResults] = useState<Results | 'none' | 'awaited'>('none');
  // Can only be set while there are faults to show, and the main button then widens the list
  // instead of checking. A new check thus starts from the full list.
  const [isNarrowed, setNarrowed] = useState(false);
  const isDone = typeof results !== 'string';

  async function check() {
    // Replaces earlier results at once, so old verdicts can't be taken for new ones while the
    // robot is busy.
    setResults('awaited');
    try {
      const found = readReport(await dataOf(command(addressee('locale'), 'set', startChecking)));
      setResults(new Map(cards.flat().map((item) => [item, item.judge(found)])));
    } catch (error) {
      setResults('none');
      tellFailure(error, 't_action_failed');
    }
  }

  // Keeps the grouping of the cards; a group without faults becomes an empty list. Before a check
  // is done every group is empty, so the count is 0 and the faults button stays away.
  const faults = cards.map((items) => items.filter((item) => isDone && !results.get(item)?.isGood));
  const count = faults.flat().length;
  return (
    <>
      <CheckCards
        cards={isNarrowed ? faults : cards}
        row={(item) => (
          <CheckRow item={item}>
            {results === 'awaited' ? (
              <RowSpinner />
            ) : (
              <Result of={isDone ? results.get(item) : undefined} />
            )}
          </CheckRow>
        )}
      />
      <PageFoot>
        <FormButton
          title={t(
            isNarrowed
              ? 't_device_check_show_all'
              : isDone
                ? 't_device_check_recheck'
                : 't_device_check_start',
          )}
          onPress={isNarrowed ? async () => setNarrowed(false) : check}
        />
        {count > 0 && !isNarrowed && (
          <Pressable
            accessibilityRole="button"
            onPress={() => setNarrowed(true)}
            style={fading(styles.faults)}
          >
            <ThemedText isFramed style={styles.bad}>
              {`${t('t_exceptions')}: ${count}`}
            </ThemedText>
          </Pressable>
        )}
      </PageFoot>
    </>
  );
}

function Result({ of: result }: { of?: CheckResult }) {
  const { t } = useAppTranslation();
  if (!result)
    return <ThemedText style={styles.value}>{t('t_device_check_not_checked')}</ThemedText>;
  // The text may be a key or a finished reading; where it resolves to nothing, the row says that
  // no value was returned.
  const text = resolveI18nText(result.text, t) || t('t_device_check_not_returned');
  // A code of '03' is put in brackets after the text, and an empty code adds no brackets.
  return (
    <ThemedText style={[styles.value, result.isGood ? styles.good : styles.bad]}>
      {result.code ? `${text} (${result.code})` : text}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  faults: {
    minHeight: 44,
    paddingHorizontal: 16,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: '#FEE2E2',
  },
  value: {
    ...designTokens.BODY_SECONDARY_TEXT_STYLE,
    color: designTokens.TEXT_COLOR_HINT,
    textAlign: 'right',
  },
  good: { color: designTokens.TEXT_COLOR_SUCCESS },
  bad: { color: designTokens.TEXT_COLOR_DANGER },
});
