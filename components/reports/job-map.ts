import type { CleanReportJob } from '@/api/task';
import type { CleanReport, ReportQueueJob } from '@/api-locale/task';
import { type MapImage, mapImageUri } from '@/components/map-scene/map-image';
import { cloudMaps, type MapSource, robotMaps } from '@/components/map-scene/map-sources';
import type { WantedImage } from '@/components/map-scene/use-map-image';
import * as cloudReport from './cloud-report';
import type { JobAreaMetrics, TaskJobReport } from './job-report';
import * as robotReport from './robot-report';

/** A job as `ReportMap` takes it. */
export interface JobMap {
  source: MapSource;
  mapId: string;
  load: { image: WantedImage; zones?: true };
  /** Of what the job covered. */
  picture: Pick<TaskJobReport<unknown>, 'jobImgUrl' | 'originX' | 'originY'> | null;
  areas: JobAreaMetrics;
}

/** Loaded from its address as it is: a signed one would break. */
const imageAt = (address: string | undefined, x: unknown, y: unknown): MapImage | null =>
  address ? { address, origin: [x, y], version: null } : null;

/** Paths in reports are those of the robot. */
const cloudReportMaps: MapSource = { ...cloudMaps, baseAddress: robotMaps.baseAddress };

export function cloudJobMap(job: CleanReportJob): JobMap {
  const report = cloudReport.resolveTaskJobReport(job);
  const { avatar, original } = report?.mapInfo ?? {};
  return {
    source: cloudReportMaps,
    mapId: job.id || 'job',
    load: { image: imageAt(avatar, original?.x, original?.y) },
    picture: report,
    areas: cloudReport.buildJobAreaMetrics(job),
  };
}

/** The robot is asked for the map's image where the job doesn't name it. */
export function robotJobMap(job: ReportQueueJob, { reportId, map }: CleanReport): JobMap {
  const report = robotReport.resolveTaskJobReport(job);
  const { mapUrl, originX, originY } = report?.mapInfo ?? {};
  const mapId = job.mapId || map?.mapId;
  return {
    source: robotMaps,
    mapId: mapId || reportId,
    load: {
      image: imageAt(mapUrl, originX, originY) ?? (mapId ? 'fresh' : null),
      zones: mapId ? true : undefined,
    },
    picture: report,
    areas: robotReport.buildJobAreaMetrics(job),
  };
}

/** Where the picture of what a job covered is; "" without one. */
export const pictureUri = ({ source, picture }: JobMap) =>
  mapImageUri({ address: picture?.jobImgUrl, version: null }, source.baseAddress());
