import { getQuery } from './verbs';

/** Versions of a robot's software. */
export interface PartialVersion {
  /** "" when the server knows nothing of its software. */
  robotId?: string;
  /** Its own front end. */
  onboardVersion?: string;
  backendVersion?: string;
  /** Navigation. */
  autorsVersion?: string;
  /** The controller. */
  plcCurrentVersion?: string;
}

/** Whatever comes of it, the user hears nothing. */
export const getVersionPartialApi = (params: { robotId: string }) =>
  getQuery<PartialVersion>('/version/partial', params, {
    noNetworkAlert: true,
    showBusinessError: false,
  });
