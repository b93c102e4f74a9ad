/** What a job covered, as the map and the figures of a report show it. */
export interface TaskJobReport<MapInfo> {
  /** m², as the next two. */
  covered: number;
  uncovered: number;
  plannedArea: number;
  /** Picture of what was covered: an address, a path, or "". */
  jobImgUrl: string;
  /** Where the picture's lower left corner lies on the map, metres. */
  originX: number;
  originY: number;
  mapInfo: MapInfo | null;
}

type Areas = Pick<TaskJobReport<unknown>, 'covered' | 'uncovered' | 'plannedArea'>;

export interface JobAreaMetrics extends Areas {
  percentCoverArea: number;
  percentUncoverArea: number;
}

/** With their shares of the planned area: of more than that, above 100 and below 0. */
export function withShares({ covered, uncovered, plannedArea }: Areas): JobAreaMetrics {
  const share = plannedArea > 0 ? (covered / plannedArea) * 100 : 0;
  return {
    covered,
    uncovered,
    plannedArea,
    percentCoverArea: share,
    percentUncoverArea: plannedArea > 0 ? 100 - share : 0,
  };
}

export const hasArea = ({ covered, uncovered, plannedArea }: Areas) =>
  covered > 0 || uncovered > 0 || plannedArea > 0;
