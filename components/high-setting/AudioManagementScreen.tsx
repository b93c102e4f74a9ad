/*
 * Shows the robot's voice files for one language at a time and lets the user replace one, replace
 * all by an archive, or restore the defaults. The whole catalog is loaded once per robot, and the
 * chosen language only selects a list in it. Each of these actions runs as the change 'prompts'
 * and reloads the catalog after success. Both menus are opened through refs, while the archive
 * dialog follows the state of the page.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Fragment, useRef, useState } from 'react';
import { Linking, StyleSheet } from 'react-native';
import {
  type AudioCatalogEntry,
  getAudioCatalogApi,
  recoverAudioApi,
  updateAudioApi,
} from '@/api/audio';
import { dataOf } from '@/components/page/answers';
import { IconButton } from '@/components/page/IconButton';
import { StatePanel } from '@/components/page/StatePanel';
import { useAppCover } from '@/components/page/use-app-cover';
import { useLoad } from '@/components/page/use-load';
import { CardDivider, SettingCard } from '@/components/robot-settings/cards';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { useChanges } from '@/components/robot-settings/use-changes';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { CardDialog } from '@/components/widgets/CardDialog';
import { ListRow } from '@/components/widgets/ListRow';
import { OptionsDialog, type OptionsDialogHandle } from '@/components/widgets/OptionsDialog';
import { Pressable } from '@/components/widgets/Pressable';
import { myServerUrlObj } from '@/config/servers';
import { logFailure } from '@/lib/log';
import type { Order } from '@/lib/order';
import { recordsOf } from '@/lib/values';
import { languageTypeList, languageTypeObj, useAppTranslation } from '@/locales';
import { pickDocument } from '@/platform/document-picker';
import { buildFilePart, type LocalFile } from '@/platform/file-part';
import { useAppStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { RESET } from './use-robot-module';
import { forShownRobot, type ShownRobot } from './use-shown-robot';

/** One kind of file has several names: without them a phone or a browser may not offer the user's. */
const WAV = ['audio/wav', 'audio/x-wav', 'audio/wave'];
/**
 * Handed to the document picker like the list above, here for replacing all files at once.
 */
const ZIP = ['application/zip', 'application/x-zip-compressed'];

/** The fleet server's code of a language. */
const serverCodeOf = (language: string) => (language === 'zh_TW' ? 'zh_HK' : language);

/**
 * Asynchronous because the file part has to be awaited. The language is expected as the server's
 * code, so callers pass it on from the page's state, where it is already converted.
 */
async function buildAudioFormData(file: LocalFile, robotId: string, language: string) {
  const form = new FormData();
  form.append('robotId', robotId);
  form.append('audioLanguage', language);
  form.append('file', await buildFilePart(file));
  return form;
}

/** What the robot says, in each language: files that users can replace by their own. */
function AudioManagementPage({ robot: { id: robotId } }: { robot: ShownRobot }) {
  const { t } = useAppTranslation();
  // Read from the store once, when the page mounts, so a later change of the app's language does
  // not switch the list. An app set to 'zh_TW' starts with 'zh_HK'; another code is taken as it
  // is.
  const [language, setLanguage] = useState(() => serverCodeOf(useAppStore.getState().language));
  const { change, isPending } = useChanges('cloud');
  // The language is missing from the dependencies on purpose of the data's shape: the answer holds
  // the lists of all its languages, so switching needs no request.
  const catalog = useLoad(
    robotId ? () => dataOf(getAudioCatalogApi({ robotId })) : null,
    [robotId],
    { log: '[settings] voice prompts' },
  );
  // The key must be a server code. With the app's own 'zh_TW' the lookup would miss the list that
  // the rest of the page files under 'zh_HK'.
  const entries = recordsOf(catalog.data?.[language]);
  const menu = useRef<OptionsDialogHandle>(null);
  const languages = useRef<OptionsDialogHandle>(null);
  const [replacing, setReplacing] = useState(false);
  // Uploads and the restore share the key 'prompts', so this one check covers them all. An action
  // added under another key would need its own check here.
  useAppCover(isPending('prompts'));
  /** Meanwhile the app is free. */
  const reload = () => void catalog.reload();

  // Tells its callers whether to go on: false without a robot or a file, otherwise what the change
  // resolves to. The callers reload only on a truthy result.
  const upload = async (types: string[]) => {
    if (!robotId) return false;
    // A failing picker is logged, answered with a toast and turned into null, so it ends the same
    // way as a choice without a file.
    const file = await pickDocument(types).catch((error) => {
      logFailure('[settings] no file:', error);
      showAppWarningToastV2(t('t_common_try_again_later'));
      return null;
    });
    // No change has begun up to here, so leaving the picker without a file sends nothing.
    if (!file) return false;
    // The form is built inside the sending function, so a file part that cannot be built rejects
    // the same promise as a failed request would.
    const send = async (order: Order) =>
      updateAudioApi(await buildAudioFormData(file, robotId, language), robotId, order);
    // The key must match the one given to isPending above, or the cover would not follow the
    // upload.
    return change('prompts', send, { tone: 'success', text: 't_upload_success' }, reload);
  };
  // The file name serves only as the title of the question. The request itself carries the robot,
  // the language and the picked file, with no separate field for the replaced name.
  const replaceOne = async ({ audioFileName }: AudioCatalogEntry) => {
    const question = {
      title: audioFileName,
      message: 't_only_wav_format_audio_files_are_supported',
      confirmLabel: 't_upload',
    };
    // The order matters: the picker opens only after the user has agreed, and the reload comes
    // only after an upload that succeeded. A refusal at either step leaves the list as it is.
    if ((await confirmAppAlert(question)) && (await upload(WAV))) reload();
  };
  const replaceAll = async () => {
    // The dialog stays open when no file was picked or the upload did not succeed, so the user can
    // press the button again.
    if (!(await upload(ZIP))) return;
    // Closed before the reload, which is not awaited, so the dialog does not wait for the new
    // list.
    setReplacing(false);
    reload();
  };
  // Names the robot but no language, so it is not limited to the list on display.
  const restore = async () => {
    const message = 't_confirm_if_you_want_to_restore_default_audio';
    // The id is checked first, so without a robot the user is not even asked.
    if (!robotId || !(await confirmAppAlert({ message }))) return;
    const send = (order: Order) => recoverAudioApi({ robotId }, order);
    // RESET takes the place of the success text that an upload passes in the same position.
    if (await change('prompts', send, RESET, reload)) reload();
  };

  return (
    <>
      <SettingPage
        title={t('t_audio_management')}
        load={robotId ? catalog : undefined}
        headerRight={
          <IconButton
            icon="ellipsis-vertical"
            label={t('t_more_function')}
            onPress={() => menu.current?.open()}
          />
        }
      >
        <Pressable
          accessibilityRole="button"
          onPress={() => languages.current?.open()}
          style={fading(styles.language)}
        >
          <ThemedText style={styles.languageName}>
            {languageTypeObj[language] ?? language}
          </ThemedText>
          <Ionicons name="caret-down" size={14} color={designTokens.TEXT_COLOR_PRIMARY} />
        </Pressable>
        {entries.length === 0 ? (
          <StatePanel of={{ ...catalog, state: 'empty' }} />
        ) : (
          <SettingCard>
            {entries.map((entry, index) => (
              <Fragment key={entry.audioFileName}>
                {index > 0 && <CardDivider />}
                <PromptRow {...entry} onReplace={() => replaceOne(entry)} />
              </Fragment>
            ))}
          </SettingCard>
        )}
      </SettingPage>
      <OptionsDialog
        ref={menu}
        optionsList={[
          { label: t('t_restore_default'), run: restore },
          { label: t('t_replace'), run: () => setReplacing(true) },
        ]}
        onChoose={({ run }) => run()}
      />
      <OptionsDialog
        ref={languages}
        optionsList={languageTypeList}
        optionsKey={{ label: 'text', value: 'code' }}
        onChoose={({ code }) => setLanguage(serverCodeOf(code))}
      />
      <ReplaceDialog
        visible={replacing}
        onClose={() => setReplacing(false)}
        onConfirm={replaceAll}
      />
    </>
  );
}

/**
 * One file of the list. The button's label includes the file name, because otherwise a screen
 * reader would announce the same words in every row.
 */
const PromptRow = ({
  audioFileName,
  description,
  onReplace,
}: AudioCatalogEntry & { onReplace: () => void }) => {
  const { t } = useAppTranslation();
  return (
    <ListRow
      label={audioFileName}
      description={description}
      style={styles.row}
      right={
        <IconButton
          icon="refresh"
          label={`${t('t_upload')} ${audioFileName}`}
          color={colors.tint}
          onPress={onReplace}
        />
      }
    />
  );
};

/**
 * The page owns the visibility. A press on upload does not close the dialog by itself; the page's
 * handler does that once the upload has succeeded.
 */
interface ReplaceDialogProps {
  visible: boolean;
  onClose: () => void;
  /** The button is busy until this has ended. */
  onConfirm: () => unknown;
}

/** Asks for an archive with all prompts of a language. */
function ReplaceDialog({ visible, onClose, onConfirm }: ReplaceDialogProps) {
  const { t } = useAppTranslation();
  // The address is put together at the press from the configured server, so it follows the server
  // in use. If it cannot be opened, the rejection is swallowed and the dialog stays.
  const openTemplate = () => {
    Linking.openURL(`${myServerUrlObj.baseHost}/resource/file/template/audio.zip`).catch(() => {});
  };
  return (
    <CardDialog
      visible={visible}
      title={t('t_replace')}
      onClose={onClose}
      buttons={[
        { title: t('t_text_common_cancel'), onPress: onClose, quiet: true },
        { title: t('t_upload'), onPress: onConfirm },
      ]}
    >
      <ThemedText style={styles.hint}>{t('t_zip_archives_can_be_uploaded')}</ThemedText>
      <ThemedText accessibilityRole="link" onPress={openTemplate} style={styles.link}>
        {t('t_download_template')}
      </ThemedText>
    </CardDialog>
  );
}

/**
 * The language button sits at the right end above the card, and its minimum height keeps it easy
 * to hit although its text is only 22 high.
 */
const styles = StyleSheet.create({
  language: {
    alignSelf: 'flex-end',
    minHeight: 40,
    paddingHorizontal: 4,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  languageName: { lineHeight: 22, fontWeight: '700' },
  row: { paddingRight: 8, paddingVertical: 8, gap: 8 },
  hint: { lineHeight: 22, textAlign: 'center' },
  link: { paddingVertical: 8, lineHeight: 22, textAlign: 'center', color: colors.tint },
});

/**
 * The wrapper supplies the robot, so the page can rely on the prop. The robot's id may still be
 * empty, which is why the page checks it before each request.
 */
export const AudioManagementScreen = forShownRobot(AudioManagementPage);
