/*
 * Shows what a robot tells of itself over its own network: name, serial number, organisation,
 * totals, software and measures. `loadRobot` sends five requests at once, first takes the reported
 * hardware into the app's stores, and then builds one record from the answers and those stores.
 * `RobotInfo` turns that record into groups of rows, with the names kept in the store to fall back
 * on. Loading is thus more than reading: it can change which model the whole app works with.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { getHWConf, getRobotInfo } from '@/api-locale/robot';
import { getCleanTotalData } from '@/api-locale/task';
import { getVersionDetail, getVersionUnifyNumber } from '@/api-locale/version';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { SectionTitle } from '@/components/robot-settings/rows';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { Pressable } from '@/components/widgets/Pressable';
import { RobotImage } from '@/components/widgets/RobotImage';
import { getRobotDeviceInfo } from '@/config/robot-features';
import { getCurrentRobotModel, getRobotType } from '@/config/robots/models';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { copyText } from '@/platform/clipboard';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';
import { useLocaleRobotStore } from '@/stores/locale';
import { takeHardware } from '@/stores/locale/session';
import { type InfoRow, InfoRows } from './InfoRows';
import { namesOf, softwareRows, systemVersionOf } from './robot-record';

/** All that the robot tells of itself; a refused part is missing. */
async function loadRobot(signal: AbortSignal) {
  // A request that gets no answer rejects and fails the whole load, so the page offers a retry. A
  // refusal is an ordinary answer with another code; it passes here and merely leaves its own part
  // empty.
  const [hardware, version, systemVersion, totals, robot] = await Promise.all([
    getHWConf(),
    getVersionDetail(),
    getVersionUnifyNumber(),
    getCleanTotalData(),
    getRobotInfo(),
  ]);
  // Has to come before the record is built, because the model and the product code below are read
  // from what this call updates. After a refusal they stay as they were known. If the page was
  // closed meanwhile, the late answer must not change the model behind the user's back.
  if (hardware.code === 200 && !signal.aborted) takeHardware(hardware.data);
  return {
    model: getCurrentRobotModel(),
    // Of a model that this app doesn't know nobody knows the size.
    sheet: getRobotDeviceInfo(getRobotType(useLocaleRobotStore.getState().productCode)),
    version: version.code === 200 ? version.data : null,
    systemVersion: systemVersionOf(systemVersion.data),
    totals: totals.data,
    info: robot.code === 200 ? robot.data : null,
  };
}

/**
 * Derived from the loader, so a field added or changed there is checked in `RobotInfo` at once.
 */
type Robot = Awaited<ReturnType<typeof loadRobot>>;

/** The robot on whose own network the phone is. */
export function DeviceInfoScreen() {
  const { t } = useAppTranslation();
  const robot = useLoad(loadRobot, [], { log: 'Failed to get device information:' });
  // The panel and the content stand side by side, not as alternatives: whatever data the load
  // holds is drawn, whichever state the panel shows.
  return (
    <CommonPage backgroundColor={colors.ground}>
      <NavBar title={t('t_device_info')} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
      >
        <StatePanel of={robot} failedTitle={t('t_failed_to_get_device_info')} />
        {robot.data && <RobotInfo robot={robot.data} />}
      </ScrollView>
    </CommonPage>
  );
}

function RobotInfo({ robot }: { robot: Robot }) {
  const { model, sheet, version, systemVersion, totals, info } = robot;
  const { t } = useAppTranslation();
  // Name and batch are selected one by one, so the page is drawn again only if one of these two
  // texts changes, not with every change of the store.
  const robotName = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotName);
  const robotBatch = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotBatch);
  const { name, serial } = namesOf(info, { robotName, robotBatch });
  // For an unknown model there is no sheet; the empty object then leaves the three measures
  // undefined, and their rows show the dash.
  const { length, width, height } = sheet?.productDimension ?? {};
  // Worked out before the markup because an empty list drops the whole group, title included. The
  // totals below tell two cases apart: without a record their rows show the dash, while a record
  // without an area gives "0㎡".
  const software = softwareRows(version, systemVersion, serial);
  return (
    <>
      <Group
        title={t('t_device_info')}
        rows={[
          ['t_robot_org', info?.org?.orgName],
          ['t_belong_project', info?.project?.projectName],
        ]}
      >
        <Summary model={model} name={name} serial={serial} />
      </Group>
      <Group
        title={t('t_cumulative_data')}
        rows={[
          ['t_total_clean_area', totals && `${totals.totalArea || 0}㎡`],
          ['t_total_clean_hour', totals && `${totals.totalTime || 0}h`],
          ['t_total_clean_cycle', totals && `${totals.totalCount || 0}${t('t_cishu')}`],
        ]}
      />
      {software.length > 0 && <Group title={t('t_software_info')} rows={software} />}
      <Group
        title={t('t_hardware_info')}
        rows={[
          ['t_product_type', sheet?.productModel],
          ['t_length', length],
          ['t_width', width],
          ['t_height', height],
          ['t_machine_quality', sheet?.productWeight],
          ['t_work_environment_temperature', sheet?.workTemperature],
          ['t_charging_method', sheet && t(sheet.chargeMethod, { val: sheet.chargingTime })],
        ]}
      />
    </>
  );
}

interface GroupProps {
  title: string;
  rows: readonly InfoRow[];
  /** Stand before the rows. */
  children?: ReactNode;
}

/**
 * Children share the card with the rows, so the summary of the robot and its organisation look
 * like one block.
 */
const Group = ({ title, rows, children }: GroupProps) => (
  <>
    <SectionTitle title={title} />
    <View style={styles.card}>
      {children}
      <InfoRows rows={rows} />
    </View>
  </>
);

interface SummaryProps {
  model: string;
  name: string;
  serial: string;
}

function Summary({ model, name, serial }: SummaryProps) {
  const { t } = useAppTranslation();
  const spoken = useSpokenLabels();
  // With large letters the texts go below the picture, and the space they lose beside them falls
  // from 160 to 64. The difference of 96 is the tile's 84 and the gap of 12. The serial number
  // gives up another 30 for the copy button: a gap of 8, an icon of 18 and a padding of 2 on both
  // sides.
  const isLarge = useLargeLetters();
  /** The card's edges, and the picture unless it stands above. */
  const beside = isLarge ? 64 : 160;
  // Success is announced only if `copyText` says so; otherwise nothing is shown. It copies the
  // bare serial number and never the dash that stands for an empty one, as the button is disabled
  // then.
  const copy = async () => {
    if (await copyText(serial)) showAppSuccessToastV2(t('t_copy_success'));
  };
  return (
    <View style={styles.summary}>
      <View style={styles.tile}>
        <RobotImage robotModel={model} style={styles.picture} />
      </View>
      <View style={[styles.texts, isLarge && styles.below]}>
        <WholeWords beside={beside} numberOfLines={isLarge ? undefined : 2} type="defaultSemiBold">
          {name || '--'}
        </WholeWords>
        <ThemedText numberOfLines={1} style={designTokens.BODY_SECONDARY_TEXT_STYLE}>
          {model.toLowerCase()}
        </ThemedText>
        <View style={styles.serial}>
          <WholeWords
            beside={beside + 30}
            selectable
            adjustsFontSizeToFit
            numberOfLines={1}
            style={styles.digits}
          >
            {serial || '--'}
          </WholeWords>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={spoken('copy')}
            disabled={!serial}
            hitSlop={10}
            onPress={copy}
            style={fading(styles.copy, !serial && styles.disabled)}
          >
            <Ionicons name="copy-outline" size={18} color={colors.tint} />
          </Pressable>
        </View>
      </View>
    </View>
  );
}

/**
 * `below` works only together with `flexWrap` in `summary`: a basis of 100% no longer fits beside
 * the tile, so the texts move to a line of their own. It has to follow `texts` in the style list
 * to override the basis that `flex: 1` sets.
 */
const styles = StyleSheet.create({
  card: { ...designTokens.CARD_VIEW_STYLE, paddingVertical: 4 },
  summary: {
    paddingVertical: 12,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  tile: {
    width: 84,
    height: 84,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: colors.card,
  },
  picture: { width: 60, height: 60 },
  texts: { flex: 1, gap: 2 },
  // With large letters they have the whole width.
  below: { flexBasis: '100%' },
  serial: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  digits: {
    ...designTokens.BODY_SECONDARY_TEXT_STYLE,
    flexShrink: 1,
    fontVariant: ['tabular-nums'],
  },
  copy: { padding: 2 },
  disabled: { opacity: 0.5 },
});
