/*
 * Keeps what the user enters in one draft, begun from `value` at each opening, with the problems
 * found next to the fields. The inputs write to it through `change`; leaving a field and pressing
 * the button write problems through `check`. Only `save` hands anything out, after both texts have
 * passed the checks of `map-info`. An empty `mapId` changes just the title and the text of the
 * button; it goes to `onSave` as it came.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { FormItem, FormValue } from '@/components/form/FormItem';
import { MyInput } from '@/components/form/MyInput';
import { ReturnKeys } from '@/components/form/ReturnKeys';
import { PageFoot } from '@/components/page/PageFoot';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { designTokens } from '@/components/theme/tokens';
import { ChoiceSheet } from '@/components/widgets/ChoiceSheet';
import { FullWindow } from '@/components/widgets/FullWindow';
import { type TextKey, useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { cleanFloor, floorProblem, type MapInfoValue, NAME_LENGTH, nameProblem } from './map-info';

interface MapInfoViewProps {
  visible: boolean;
  /** What the form starts from at each opening. Without a `mapId` it is about a new map. */
  value?: MapInfoValue;
  /** The most characters of a floor, a minus sign included. */
  floorLength: number;
  onClose: () => void;
  /** Takes the checked value; the button is busy until this has ended. The owner closes the form. */
  onSave: (value: MapInfoValue) => Promise<unknown>;
}

/**
 * Problems are kept as text keys and translated when drawn. An undefined entry means that nothing
 * is wrong with that field, or that it has not been checked yet.
 */
interface Draft extends MapInfoValue {
  problems: { name?: TextKey; floor?: TextKey };
}

const NEW_MAP: MapInfoValue = { mapId: '', mapName: '', floorNum: '', identifyTriangle: false };

/** Asks for a map's type, name and floor, in a window of its own. */
export function MapInfoView({
  visible,
  value = NEW_MAP,
  floorLength,
  onClose,
  onSave,
}: MapInfoViewProps) {
  const { t } = useAppTranslation();
  // Not inside of the window, which forgets what it holds while another screen covers it.
  const [draft, setDraft] = useOpeningState<Draft>(visible, () => ({ ...value, problems: {} }));
  // Begins as false at each opening, so a form that was closed with the sheet up does not come
  // back with it.
  const [choosing, setChoosing] = useOpeningState(visible, () => false);
  const { mapId, mapName, floorNum, identifyTriangle, problems } = draft;
  // Merges into the latest draft, so two changes in a row don't undo each other. It leaves the
  // problems alone: an error stays while the user types, until the field is left or the form is
  // saved.
  const change = (fields: Partial<MapInfoValue>) => setDraft((last) => ({ ...last, ...fields }));
  // Overwrites just the keys it is given. After `{ name: undefined }` an earlier problem of the
  // name is gone, while that of the floor stays.
  const check = (found: Draft['problems']) =>
    setDraft((last) => ({ ...last, problems: { ...last.problems, ...found } }));

  // Checks both fields again, as one that was never entered has had no blur and so shows no
  // problem yet.
  async function save() {
    const found = { name: nameProblem(mapName), floor: floorProblem(floorNum) };
    check(found);
    if (found.name || found.floor) return;
    // The name is trimmed only on its way out, so the input never changes under the user's
    // fingers: " A " stays in the field and leaves as "A". Waiting for `onSave` is what lets the
    // button know when saving has ended.
    await onSave({ mapId, mapName: mapName.trim(), floorNum, identifyTriangle });
  }

  return (
    <FullWindow
      visible={visible}
      title={t(mapId ? 't_edit_map' : 't_create_map')}
      backIcon="close"
      onClose={onClose}
    >
      <ReturnKeys>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[designTokens.PAGE_CONTENT_STYLE, styles.form]}
        >
          <FormItem label={t('t_map_type')} required>
            <FormValue
              label={t('t_map_type')}
              value={typeName(identifyTriangle, t)}
              onPress={() => {
                // With `keyboardShouldPersistTaps="handled"` a tap that a child takes leaves the
                // keyboard up, so it has to be put away by hand before the sheet appears.
                dismissKeyboard();
                setChoosing(true);
              }}
            />
          </FormItem>
          <MyInput
            boxed
            required
            label={t('t_map_name')}
            placeholder={t('t_please_input_map_name')}
            value={mapName}
            onChangeText={(text) => change({ mapName: text })}
            onBlur={() => check({ name: nameProblem(mapName) })}
            maxLength={NAME_LENGTH}
            keyboardType="name"
            error={problems.name && t(problems.name)}
            hint={t('t_format_map_name')}
          />
          <MyInput
            boxed
            required
            label={t('t_belong_floor')}
            placeholder={t('t_please_input_which_floor')}
            value={floorNum}
            onChangeText={(text) => change({ floorNum: cleanFloor(text) })}
            onBlur={() => check({ floor: floorProblem(floorNum) })}
            maxLength={floorLength}
            keyboardType="figures"
            error={problems.floor && t(problems.floor)}
          />
        </ScrollView>
        <PageFoot>
          <FormButton title={t(mapId ? 't_save' : 't_next')} onPress={save} />
        </PageFoot>
      </ReturnKeys>
      <ChoiceSheet
        visible={choosing}
        title={t('t_map_type')}
        choices={[true, false].map((type) => ({ value: type, label: typeName(type, t) }))}
        chosen={identifyTriangle}
        onChoose={(type) => change({ identifyTriangle: type })}
        onClose={() => setChoosing(false)}
      />
    </FullWindow>
  );
}

/**
 * The form's value and the choices of the sheet both get their words here, so they can't differ.
 * Being a `const` below the component is fine, since it is first called when the form is drawn.
 */
const typeName = (withStation: boolean, t: (key: TextKey) => string) =>
  t(withStation ? 't_create_map_with_pile' : 't_create_map_no_pile');

const styles = StyleSheet.create({
  form: { gap: 24 },
});
