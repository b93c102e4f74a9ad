import type { JobRasterImage, RasterOverlayItem } from '../graphics/types';

/** `index` is the job's place in its list: it stands in for a missing id and a missing `zIndex`. */
export const createJobRasterOverlayItem = (
  job: JobRasterImage,
  index: number,
): RasterOverlayItem => ({
  id: job.id ?? `job-raster-overlay-${index}`,
  imageSource: { uri: job.jobImgUrl },
  origin: { x: job.originX, y: job.originY },
  width: job.width,
  height: job.height,
  filterMode: job.filterMode,
  zIndex: job.zIndex ?? index,
  visible: job.visible ?? true,
});
