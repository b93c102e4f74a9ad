/*
 * Sets the robot's volume, its sound and three spoken or sounded prompts, and sends each change at
 * once. What the user sees is a layer of dragged values over the values held from the robot; the
 * layer goes away when its write has ended. Writes form a queue, in which a volume that has been
 * overtaken by a newer release is skipped. The voicePort adds the profile name to the values read,
 * which decides under which key the working reminder is stored.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Fragment, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { robotPort } from '@/api-locale/params';
import { getProfileName } from '@/api-locale/system';
import type { ParameterPort, RobotParamModule } from '@/components/robot-settings/port';
import {
  SectionTitle,
  SettingBlock,
  SettingDivider,
  SettingGroup,
  SettingToggleRow,
} from '@/components/robot-settings/rows';
import { type ChangeToast, useChanges } from '@/components/robot-settings/use-changes';
import { ValueSlider } from '@/components/robot-settings/ValueSlider';
import { clampNumber } from '@/components/robot-settings/values';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { ROBOT_MODULE_TYPES } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { useSingleFlight } from '@/lib/use-single-flight';
import { numberOr } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { SectionState } from './SectionState';
import { type SectionProps, useSection } from './use-section';

const MODULE = ROBOT_MODULE_TYPES.AUDIO_CONTROL;

/** Which build runs on the robot decides what its working reminder is called: mostly the same. */
const voicePort: ParameterPort = {
  ...robotPort,
  // Both requests run side by side. The profile is optional, so its failure is turned into
  // undefined; without that, Promise.all would reject and the volume would be lost with it.
  async read(moduleType, signal) {
    const [answer, profile] = await Promise.all([
      robotPort.read(moduleType, signal),
      getProfileName({ signal, silent: true }).catch(() => undefined),
    ]);
    const isKnown = profile?.code === 200 && typeof profile.data === 'string';
    // Without data the answer is passed on as it came. Adding the name would create a data object
    // where the robot has given none.
    if (!answer.data || !isKnown) return answer;
    return { ...answer, data: { ...answer.data, profileName: profile.data } };
  },
};

const SAVED: ChangeToast = { tone: 'success', text: 't_save_success' };
/**
 * The names under which changes are run here, with both possible reminder keys. A new switch has
 * to be added, or isWriting would not notice its writes.
 */
const KEYS = [
  'audioVolume',
  'enableAudio',
  'enableByPassVoice',
  'enableWorkingBeep',
  'enableWorkingRemind',
  'enableGuidancePrompt',
];

/** How loud the robot is, and what it says: each change is sent at once. */
export function VoiceControlSection({ showTitle = true }: SectionProps) {
  const { t } = useAppTranslation();
  const { values, loading, isRead, read, readAgain, put } = useSection(MODULE, { port: voicePort });
  const { change, isPending } = useChanges('locale');
  const isWriting = KEYS.some(isPending);
  /** What a drag shows over the robot's own values. */
  const [dragged, setDragged] = useState<RobotParamModule>({});

  // The last volume known from the robot, kept within the slider: a missing one gives 10, and 130
  // gives 100.
  const confirmed = clampNumber(numberOr(values.audioVolume, 10), 0, 100);
  const volume = numberOr(dragged.audioVolume, confirmed);
  // Only an explicit false counts as muted, so a missing value is audible. A dragged false wins
  // over the held value, because ?? passes over undefined and null only.
  const isAudible = (dragged.enableAudio ?? values.enableAudio) !== false;
  // Any other profile name, and also an unknown one, leads to enableWorkingRemind.
  const reminder = values.profileName === 'ploma' ? 'enableWorkingBeep' : 'enableWorkingRemind';
  const SWITCHES = [
    { key: 'enableByPassVoice', title: 't_obstacle_avoidance_prompts' },
    { key: reminder, title: 't_working_reminder_sound' },
    { key: 'enableGuidancePrompt', title: 't_guide_tip' },
  ] as const;

  // One object for the whole life of the section, changed in place without a render. Queued writes
  // can therefore see the newest release, which a value captured by their closure would not show.
  const hand = useRef({ lastWrite: Promise.resolve(true), released: 0 }).current;
  /** One after the other: the robot keeps the newest. */
  const write = (key: string, keys: RobotParamModule, toast?: ChangeToast) => {
    // Runs when its turn comes, not when it is queued. With 30 on its way and 60 and 80 released
    // meanwhile, 60 is skipped because released is 80 by then, and 80 is sent. A skipped volume
    // reports true, but is not put.
    const send = async () => {
      // The thumb may have been moved since.
      if (key === 'audioVolume' && keys.audioVolume !== hand.released) return true;
      const request = async (order: Order) => {
        const answer = await robotPort.write(MODULE, keys, order);
        // Several may have been on their way.
        if (key === 'audioVolume' && answer.code !== 200) await read();
        return answer;
      };
      const isAccepted = await change(key, request, toast, readAgain);
      if (isAccepted) put(keys);
      return isAccepted;
    };
    // Each write starts after the one before it has ended. A refusal must come back as false and
    // not as a rejection, since then(send) would pass over all later writes after a rejected link.
    hand.lastWrite = hand.lastWrite.then(send);
    return hand.lastWrite;
  };
  // A volume of 0 is shown as sound off, and anything above it as sound on, in line with what
  // release sends.
  const show = (audioVolume: number) => setDragged({ audioVolume, enableAudio: audioVolume > 0 });
  // Letting go at the confirmed volume needs no write, but only if nothing is being written. With
  // 40 confirmed and 70 on its way, going back to 40 must be sent, or the robot would stay at 70.
  const release = async (audioVolume: number) => {
    hand.released = audioVolume;
    // Its sound may be off.
    if (!isWriting && audioVolume === confirmed) return setDragged({});
    show(audioVolume);
    const keys = { audioVolume, enableAudio: audioVolume > 0 };
    await write('audioVolume', keys);
    // Drops the layer whether or not the write was accepted, so a refused volume falls back to the
    // confirmed one. If the thumb has moved on to another volume, that newer drag stays.
    setDragged((held) => (held.audioVolume === audioVolume ? {} : held));
  };
  // From the press on, also while a volume is on its way.
  const [turnSound, isTurning] = useSingleFlight(async () => {
    // Goes through the same queue, so it follows a volume already on its way and isn't overridden
    // by the enableAudio sent with that volume.
    await write('enableAudio', { enableAudio: !isAudible }, SAVED);
    // What a drag has told of the sound is older.
    setDragged(({ enableAudio, ...held }) => held);
  });

  return (
    <>
      {showTitle && <SectionTitle title={t('t_voice_control')} />}
      <SettingGroup>
        {!isRead ? (
          <SectionState loading={loading} read={read} />
        ) : (
          <>
            <SettingBlock
              title={t('t_volume')}
              right={
                <Pressable
                  accessibilityRole="switch"
                  accessibilityLabel={t('t_voice_control')}
                  aria-checked={isAudible}
                  aria-busy={isTurning}
                  disabled={isTurning}
                  onPress={turnSound}
                  style={fading(styles.sound)}
                >
                  <BusyContent busy={isTurning}>
                    <Ionicons
                      name={isAudible ? 'volume-high-outline' : 'volume-mute-outline'}
                      size={22}
                      color={isAudible ? colors.deepBlue : '#9CA3AF'}
                    />
                  </BusyContent>
                </Pressable>
              }
            >
              <View style={styles.line}>
                <ValueSlider
                  label={t('t_volume')}
                  value={volume}
                  min={0}
                  max={100}
                  step={1}
                  onChange={show}
                  onEnd={release}
                />
                <ThemedText style={styles.value}>{isAudible ? volume : 0}</ThemedText>
              </View>
            </SettingBlock>
            {SWITCHES.map(({ key, title }) => (
              <Fragment key={title}>
                <SettingDivider />
                <SettingToggleRow
                  title={t(title)}
                  value={values[key] === true}
                  pending={isPending(key)}
                  disabled={isWriting}
                  onChange={(on) => write(key, { [key]: on }, SAVED)}
                />
              </Fragment>
            ))}
          </>
        )}
      </SettingGroup>
    </>
  );
}

const styles = StyleSheet.create({
  // The icon ends where the switches do.
  sound: { ...designTokens.ICON_BUTTON_STYLE, marginRight: -9 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  value: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, minWidth: 32, textAlign: 'right' },
});
