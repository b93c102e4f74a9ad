/*
 * Sets the robot's volume with a slider and a switch that share one number, where 0 means off. The
 * page reads the module and hands the reported volume to VolumeCard, which then keeps its own.
 * Moves, releases and the switch all end in write, which sends one request at a time and skips
 * volumes that were overtaken meanwhile. If the last one fails, the slider returns to the volume
 * accepted before.
 */
import { useEffect, useRef, useState } from 'react';
import {
  CardDivider,
  CardSliderRow,
  CardToggleRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import type { ParameterPort } from '@/components/robot-settings/port';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { toSafeNumber } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useRobotActions, useRobotModule } from './use-robot-module';
import { forShownRobot, type ShownRobot } from './use-shown-robot';

/** What a robot speaks with that doesn't tell. */
const USUAL_VOLUME = 60;
/** A finger that rests so long is heard before it lifts. */
const REST_MS = 500;

/** How loud the robot speaks: each change is heard at once. */
export const SpeechVolumeScreen = forShownRobot(({ robot }) => {
  const { t } = useAppTranslation();
  const { port, load, values, readAnew } = useRobotModule(
    robot,
    ROBOT_MODULES_CONFIG.AUDIO_CONTROL,
  );
  return (
    <>
      <SwipeBack enabled={false} />
      <SettingPage title={t('t_voice_volume')} load={load}>
        <VolumeCard
          robot={robot}
          port={port}
          reported={toSafeNumber(values.audioVolume ?? USUAL_VOLUME)}
          readAnew={readAnew}
        />
      </SettingPage>
    </>
  );
});

interface VolumeCardProps {
  robot: ShownRobot;
  port: ParameterPort;
  /**
   * Just the starting value: the card doesn't follow it once mounted.
   */
  reported: number;
  readAnew: () => void;
}

function VolumeCard({ robot, port, reported, readAnew }: VolumeCardProps) {
  const { t } = useAppTranslation();
  const { change } = useRobotActions(robot);
  const [volume, setVolume] = useState(reported);
  // One object for the card's whole life, changed in place. The running loop in write thus sees
  // the newest state, and changing it draws nothing.
  const [hand] = useState({
    accepted: reported,
    /** The last volume that could be heard. */
    audible: reported,
    /** Still to be sent; undefined while there is none. */
    next: undefined as number | undefined,
    sending: false,
    moving: false,
    gone: false,
  });
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    // Set back here because React may run the cleanup and then this effect again for the same
    // card.
    hand.gone = false;
    return () => {
      hand.gone = true;
      clearTimeout(rest.current);
    };
  }, [hand]);

  const show = (value: number) => {
    // Silence isn't remembered, so the switch can return to the volume before it.
    if (value !== 0) hand.audible = value;
    setVolume(value);
  };
  /** One request at a time, and the newest volume last. */
  const write = async (value: number) => {
    clearTimeout(rest.current);
    if (hand.gone) return;
    // Left for the running loop, if there is one. When 50 and then 60 come while 40 is being sent,
    // 60 goes next and 50 never does.
    hand.next = value;
    if (hand.sending) return;
    hand.sending = true;
    while (hand.next !== undefined) {
      const audioVolume = hand.next;
      // Emptied before the request, so that whatever stands here afterwards is newer.
      hand.next = undefined;
      const keys = { enableAudio: audioVolume !== 0, audioVolume };
      const send = (order: Order) => port.write(ROBOT_MODULES_CONFIG.AUDIO_CONTROL, keys, order);
      // After a failure the slider goes back, but not if a newer volume waits or a finger still
      // holds it.
      if (await change('volume', send, undefined, readAnew)) hand.accepted = audioVolume;
      else if (hand.next === undefined && !hand.moving) show(hand.accepted);
    }
    hand.sending = false;
  };

  // Each move starts the wait afresh, so a steady drag sends nothing until it rests or ends.
  const move = (value: number) => {
    hand.moving = true;
    show(value);
    clearTimeout(rest.current);
    rest.current = setTimeout(() => write(value), REST_MS);
  };
  const release = (value: number) => {
    hand.moving = false;
    write(value);
  };
  const turn = () => {
    // If the robot was silent from the start there is no volume to return to, and 60 is taken.
    const value = volume === 0 ? hand.audible || USUAL_VOLUME : 0;
    show(value);
    write(value);
  };

  return (
    <SettingCard>
      <CardSliderRow
        label={t('t_volume')}
        value={volume}
        min={0}
        max={100}
        step={1}
        onValueChange={move}
        onSlideEnd={release}
      />
      <CardDivider />
      <CardToggleRow label={t('t_voice_volume')} value={volume !== 0} onValueChange={turn} />
    </SettingCard>
  );
}
