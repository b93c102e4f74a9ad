/*
 * Shows a robot that the fleet server knows: picture, name, serial number, totals, software and
 * hardware. The route parameter gives the id and serial number, and from these three independent
 * loads start: status and versions by id, hardware by serial number. The status leads the page: if
 * it fails or is empty, a panel takes the place of the names and totals, and its retry also
 * repeats the other loads that failed. An administrator can rename the robot, which changes the
 * loaded status in place and then tells the rest of the app, this page included, to read it again.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useLocalSearchParams } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  type CloudRobotInfo,
  deviceUpdatenameApi,
  getDeviceInfoApi,
  getDeviceUseStatusApi,
} from '@/api/device';
import { getVersionPartialApi, type PartialVersion } from '@/api/version';
import { dataOf, needsNoWord, reasonOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { IconButton } from '@/components/page/IconButton';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import type { DeviceInfoRouteItem } from '@/components/shell/route-items';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { NameDialog } from '@/components/widgets/NameDialog';
import { RemotePicture } from '@/components/widgets/RemotePicture';
import { logFailure } from '@/lib/log';
import { readRecordParam } from '@/lib/route-record';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { labelText } from '@/locales/spoken-labels';
import { useUserStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { onRobotRename, tellRobotRename } from '@/stores/robot-renames';
import { type InfoRow, InfoRows } from './InfoRows';
import { hasOnboardVersion } from './onboard-version';
import { QRDialog } from './QRDialog';

/** Whether a serial number has no room beside the picture. */
function useColumn() {
  // The limit grows with the system's font size. At scale 1 a width of 390 is above 340 and keeps
  // two columns; at scale 1.5 the limit is 510, and the same phone gets one.
  const { width, fontScale } = useWindowDimensions();
  return width < 340 * fontScale;
}

/** A robot of the organisation, as the fleet server knows it. */
export function DeviceInfoScreen() {
  const { t } = useAppTranslation();
  const { item } = useLocalSearchParams<{ item?: string }>();
  // Read once, when the page mounts; later changes of the parameter have no effect. Without a
  // readable record both values are undefined, and the loads below then get no request to make.
  const [{ deviceId, deviceSN: serial }] = useState(
    () => readRecordParam<DeviceInfoRouteItem>(item) ?? {},
  );
  const [id, deviceSN] = [wordsOf(deviceId), wordsOf(serial)];
  const status = useLoad(id ? () => dataOf(getDeviceUseStatusApi({ robotId: id })) : undefined, [
    id,
  ]);
  // Also after a new name without an answer, or from an earlier visit.
  useEffect(() => onRobotRename(status.reload), [status.reload]);
  // This request takes the serial number under the name `id`, unlike the other two, which take the
  // robot's id. A device known by one of the two alone therefore still gets part of the page.
  const hardware = useLoad(deviceSN ? () => dataOf(getDeviceInfoApi({ id: deviceSN })) : null, [
    deviceSN,
  ]);
  const version = useLoad(id ? () => dataOf(getVersionPartialApi({ robotId: id })) : null, [id]);
  /** What fails together is loaded again together. */
  const reload = async () => {
    // The status is always asked again, the others only if they failed. If status and hardware
    // failed but the versions came, two requests go out and the versions stay on the screen.
    const others = [hardware, version].filter(({ state }) => state === 'failed');
    await Promise.all([status, ...others].map((part) => part.reload()));
  };
  // `Number` lets both the text '1' and the number 1 pass. A missing user gives NaN, which equals
  // nothing, so the pencil stays hidden.
  const isAdmin = useUserStore(({ userInfo }) => Number(userInfo?.is_admin) === 1);

  const isColumn = useColumn();
  const [showsCode, setShowsCode] = useState(false);
  /** What the user types as the new name; nothing while the dialog is closed. */
  const [draft, setDraft] = useState<string>();
  // Shown from the loaded status and not from the route, so a new name appears here as soon as
  // `rename` changes that record.
  const name = wordsOf(status.data?.name);
  const sn = wordsOf(status.data?.sn);

  // Sends the name exactly as typed, spaces included. After a refusal the draft isn't touched, so
  // the dialog stays open with the text and the user can correct it or confirm again.
  async function rename(typed: string) {
    try {
      await dataOf(deviceUpdatenameApi({ id, name: typed }));
      // Shows the new name without waiting for another load. If there is no loaded record, it
      // stays as it is.
      status.change((device) => device && { ...device, name: typed });
      // Closes the dialog only if it still holds the name that was sent. Someone who sent "Lobby"
      // and typed on to "Lobby 2" before the answer came keeps the dialog and the longer text.
      setDraft((held) => (held === typed ? undefined : held));
    } catch (error) {
      // The failure is logged in every case, but an alert appears only for errors that need words.
      // It gives the reason found in the error, or a general text if there is none.
      logFailure('Failed to rename the device:', error);
      if (!needsNoWord(error))
        showAppAlert({ message: reasonOf(error) || labelText('changeFailed') });
    } finally {
      // Also runs after a failure, because a lost answer doesn't tell whether the server took the
      // name. This page listens through `onRobotRename`, so its status is loaded again and settles
      // the matter.
      tellRobotRename();
    }
  }

  return (
    <CommonPage>
      <NavBar
        title={t('t_device_info')}
        headerRight={
          <IconButton
            icon="qr-code-outline"
            label={t('t_device_sn')}
            hitSlop={4}
            onPress={() => setShowsCode(true)}
          />
        }
      />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={designTokens.PAGE_CONTENT_STYLE}
      >
        {status.state === 'failed' || status.state === 'empty' ? (
          <StatePanel of={{ ...status, reload }} />
        ) : (
          <>
            <View style={[styles.band, isColumn && styles.column]}>
              <View style={[styles.card, styles.picture, isColumn && styles.wholeLine]}>
                <ThemedText isFramed style={styles.title}>
                  {t('t_device_version')}
                </ThemedText>
                <RemotePicture
                  uri={status.data?.avatar}
                  style={styles.image}
                  placeholder={
                    <Ionicons
                      name="hardware-chip-outline"
                      size={60}
                      color={colors.tabIconDefault}
                    />
                  }
                />
              </View>
              <View style={[styles.names, isColumn && styles.wholeLine]}>
                <NameCard
                  title={t('t_device_name')}
                  value={name}
                  action={
                    isAdmin &&
                    status.state !== 'loading' && (
                      <IconButton
                        icon="pencil"
                        label={t('t_update_device_name')}
                        size={20}
                        hitSlop={4}
                        onPress={() => setDraft(name)}
                        style={styles.action}
                      />
                    )
                  }
                />
                <NameCard title={t('t_device_sn')} value={sn} isNumber />
              </View>
            </View>

            <View style={styles.card}>
              <Section
                title={t('t_cumulative_data')}
                rows={totalRows(status.data?.total, t('t_cishu'))}
                busy={id !== '' && status.state === 'loading'}
              />
            </View>
          </>
        )}
        <View style={[styles.card, styles.bordered]}>
          {!!version.data?.robotId && (
            <Section title={t('t_software_info')} rows={softwareRows(version.data, deviceSN)} />
          )}
          <Section
            title={t('t_hardware_info')}
            rows={hardwareRows(hardware.data?.hardware)}
            busy={hardware.state === 'loading'}
            onReload={
              hardware.state === 'failed' && status.state !== 'failed' ? hardware.reload : undefined
            }
          />
        </View>
      </ScrollView>

      <QRDialog visible={showsCode} sn={sn || deviceSN} onClose={() => setShowsCode(false)} />
      <NameDialog
        visible={draft !== undefined}
        title={t('t_update_device_name')}
        placeholder={t('t_please_input_device_name')}
        value={draft ?? ''}
        onChangeText={setDraft}
        onCancel={() => setDraft(undefined)}
        onConfirm={() => rename(draft ?? '')}
      />
    </CommonPage>
  );
}

/**
 * A missing total, or a whole missing record, counts as 0, so undefined gives "0㎡", "0h" and 0
 * times. That is why the page hides these rows while the status loads and leaves them out when it
 * failed.
 */
const totalRows = (total: CloudRobotInfo['total'], times: string): InfoRow[] => [
  ['t_total_clean', `${total?.area || 0}㎡`],
  ['t_used_time', `${total?.hour || 0}h`],
  ['t_clean_time', `${total?.count || 0}${times}`],
];

/**
 * The onboard version comes first, and only for serial numbers that `hasOnboardVersion` accepts:
 * 230103DRR04AA0003 gets three rows, 230103DRR05AA0003 gets four. The serial number is the one
 * from the route, so the choice doesn't wait for the status.
 */
function softwareRows(version: PartialVersion, serial: string): InfoRow[] {
  const rows: InfoRow[] = [
    ['t_back_end_system', version.backendVersion],
    ['t_navigation_system', version.autorsVersion],
    ['t_lower_position_machine', version.plcCurrentVersion],
  ];
  return hasOnboardVersion(serial) ? [['t_airborne_web', version.onboardVersion], ...rows] : rows;
}

/**
 * Without a record the five rows are still there, each with an undefined value that `InfoRows`
 * replaces. The section so keeps its height while loading and after a failure.
 */
const hardwareRows = (hardware?: Record<string, unknown> | null): InfoRow[] => [
  ['t_product_type', hardware?.model],
  ['t_product_size', hardware?.size],
  ['t_machine_quality', hardware?.weight],
  ['t_work_environment_temperature', hardware?.worktemp],
  ['t_charging_method', hardware?.charge],
];

interface SectionProps {
  title: string;
  rows: readonly InfoRow[];
  /** The values are on their way. */
  busy?: boolean;
  /** They couldn't be read. */
  onReload?: () => void;
}

/**
 * While busy the rows are drawn with opacity 0 instead of being left out, so the card doesn't jump
 * when the values arrive; the spinner lies over them. The reload button exists only if a handler
 * is given. For the hardware the page withholds it while the status has failed too, since the
 * panel's own retry then covers both.
 */
const Section = ({ title, rows, busy = false, onReload }: SectionProps) => (
  <View aria-busy={busy}>
    <View style={styles.heading}>
      <ThemedText accessibilityRole="header" style={styles.title}>
        {title}
      </ThemedText>
      {onReload && (
        <IconButton
          icon="refresh"
          label={labelText('reload')}
          size={20}
          color={colors.tint}
          hitSlop={4}
          onPress={onReload}
          style={styles.action}
        />
      )}
    </View>
    <View style={busy && styles.unseen}>
      <InfoRows rows={rows} missing="——" />
    </View>
    {busy && <ActivityIndicator size="small" color={colors.tint} style={StyleSheet.absoluteFill} />}
  </View>
);

interface NameCardProps {
  title: string;
  value: string;
  /** One word, which shrinks rather than breaks. */
  isNumber?: boolean;
  /**
   * May also be `false`, which React draws as nothing; the page passes that to users who can't
   * rename and while the status loads.
   */
  action?: ReactNode;
}

function NameCard({ title, value, isNumber = false, action }: NameCardProps) {
  // Undefined means no limit: in one column the card has the whole width and may grow, while
  // beside the picture a name is cut after two lines. A number ignores this, stays on one line and
  // shrinks to fit.
  const lines = useColumn() ? undefined : 2;
  return (
    <View style={[styles.card, styles.name]}>
      <ThemedText isFramed style={styles.title}>
        {title}
      </ThemedText>
      <View style={styles.nameRow}>
        <WholeWords
          beside={90}
          numberOfLines={isNumber ? 1 : lines}
          adjustsFontSizeToFit={isNumber}
          style={[styles.value, isNumber && styles.number]}
        >
          {value}
        </WholeWords>
        {action}
      </View>
    </View>
  );
}

/**
 * Several measures depend on each other. Picture and names take 45% and 52% of the band, and the
 * remaining 3% is the gap between them. The buttons are 32 high with margins of -4 above and
 * below, so they count as 24, the least height of a name's row, and a card with a pencil is no
 * taller than one without.
 */
const styles = StyleSheet.create({
  card: { ...designTokens.CARD_VIEW_STYLE, paddingBottom: 4, backgroundColor: colors.card },
  bordered: {
    gap: 16,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    backgroundColor: colors.background,
  },
  title: designTokens.SECTION_TITLE_TEXT_STYLE,
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  // Taller where long words or a large system font need it.
  band: { minHeight: 180, flexDirection: 'row', justifyContent: 'space-between' },
  column: { flexDirection: 'column', gap: 8 },
  wholeLine: { width: '100%' },
  picture: { width: '45%', paddingBottom: 14 },
  image: { width: 94, height: 98, margin: 'auto' },
  names: { width: '52%', gap: 8 },
  name: { flexGrow: 1, paddingBottom: 14, justifyContent: 'center', gap: 2 },
  nameRow: { minHeight: 24, flexDirection: 'row', alignItems: 'center' },
  // A long word breaks, and leaves the pencil its place.
  value: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, flex: 1, minWidth: 0 },
  number: { fontSize: 12 },
  action: { width: 32, height: 32, marginVertical: -4, marginRight: -6 },
  unseen: { opacity: 0 },
});
