/*
 * Lays out the building blocks of the settings pages in their normal, disabled, pending and
 * long-text forms. Three pieces of state tie them together: one value behind the toggles, one
 * maximum for five of the sliders, and one flag that takes those sliders away. What the sliders
 * report is also logged to a global list.
 */
import { useCallback, useState } from 'react';
import {
  CardActionButton,
  CardActionRow,
  CardDisclosureRow,
  CardDivider,
  CardSliderRow,
  CardToggleRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import {
  SectionTitle,
  SettingActionButton,
  SettingDisclosureRow,
  SettingDivider,
  SettingGroup,
  SettingLoadingView,
  SettingRow,
  SettingToggleRow,
} from '@/components/robot-settings/rows';
import { SettingPage } from '@/components/robot-settings/SettingPage';

/** What the sliders have reported, for a browser run: "Suction 12", or "Suction 12 end". */
const reports: string[] = [];
// The list is only appended to, so the reference published here stays current.
Object.assign(globalThis, { reports });

function Slider({
  label,
  min,
  max,
  step,
}: {
  label: string;
  min: number;
  max: number;
  step: number;
}) {
  // Starts at the minimum and doesn't follow a changed range: with 35 set, lowering the maximum
  // from 40 to 20 leaves 35 here until the slider reports another value.
  const [value, setValue] = useState(min);
  // Stays the same function while the label does, so moving the slider doesn't give the row new
  // callbacks.
  const change = useCallback(
    (next: number) => {
      reports.push(`${label} ${next}`);
      setValue(next);
    },
    [label],
  );
  // Only logs; the value on show comes from the change callback alone.
  const end = useCallback((last: number) => reports.push(`${label} ${last} end`), [label]);
  return (
    <CardSliderRow
      label={label}
      value={value}
      min={min}
      max={max}
      step={step}
      onValueChange={change}
      onSlideEnd={end}
    />
  );
}

const nothing = () => {};
/**
 * Serves as label, title, description and value, to show how each of them copes with a long text.
 */
const LONG = 'Автоматическая подзарядка при низком уровне заряда аккумулятора';

/** The pieces of the settings pages, by themselves. */
export function SettingsWorkshop() {
  // Shared by the toggles, so flipping one shows the disabled and the pending one in the other
  // position too.
  const [on, setOn] = useState(true);
  // The restore button lowers this to 20 while the sliders are mounted. Nothing raises it again.
  const [max, setMax] = useState(40);
  // The first Delete button unmounts the five sliders while the page stays. Speed stands outside
  // the condition and remains.
  const [isThere, setIsThere] = useState(true);
  return (
    <SettingPage title="Settings">
      <SettingCard>
        {isThere &&
          ['Pressure', 'Carpet', 'Suction', 'Brush', 'Water'].map((label) => (
            <Slider key={label} label={label} min={0} max={max} step={1} />
          ))}
        <Slider label="Speed" min={0.3} max={0.8} step={0.1} />
        <CardDivider />
        <CardToggleRow label="Recharge" value={on} onValueChange={setOn} />
        <CardDivider />
        <CardToggleRow label={LONG} value={on} onValueChange={setOn} disabled />
        <CardDivider />
        <CardDisclosureRow label="Without a value" onPress={nothing} />
        <CardActionRow>
          <CardActionButton ghost label="Восстановить по умолчанию" onPress={() => setMax(20)} />
          <CardActionButton label="Save" onPress={nothing} />
          <CardActionButton label="Save" pending onPress={nothing} />
        </CardActionRow>
      </SettingCard>
      <SectionTitle title="Written at once" />
      <SettingGroup>
        <SettingToggleRow title={LONG} description={LONG} value={on} onChange={setOn} />
        <SettingDivider />
        <SettingToggleRow title="Pending" pending value={on} onChange={setOn} />
        <SettingDivider />
        <SettingDisclosureRow title="Distance" value="0.8 m" onPress={nothing} />
        <SettingDivider />
        <SettingDisclosureRow title="Distance" onPress={nothing} />
        <SettingDivider />
        <SettingDisclosureRow title="Distance" pending value="0.8 m" onPress={nothing} />
        <SettingDivider />
        <SettingDisclosureRow title={LONG} value={LONG} onPress={nothing} />
        <SettingDivider />
        <SettingRow title="Plain" description={LONG} />
        <CardActionRow>
          <SettingActionButton danger label="Delete" onPress={() => setIsThere(false)} />
          <SettingActionButton danger pending label="Delete" onPress={nothing} />
          <SettingActionButton disabled label="Save" onPress={nothing} />
        </CardActionRow>
      </SettingGroup>
      <SettingGroup>
        <SettingLoadingView text="Loading..." />
      </SettingGroup>
    </SettingPage>
  );
}
