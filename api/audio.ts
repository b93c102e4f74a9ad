import type { Order } from '@/lib/order';
import { afterWrites, writing } from '@/lib/writes';
import { cloudRequest } from './request';
import { getQuery } from './verbs';

/** One voice prompt. */
export interface AudioCatalogEntry {
  audioFileName: string;
  description?: string;
}

/** By the server's language codes: traditional Chinese is "zh_HK". */
export type AudioCatalog = Readonly<Record<string, AudioCatalogEntry[]>>;

/** An archive over a slow link takes its time. */
const UPLOAD_MS = 5 * 60_000;

const promptsOf = (robotId: string) => `voice prompts of ${robotId}`;

export const getAudioCatalogApi = (params: { robotId: string }) =>
  afterWrites(promptsOf(params.robotId), () => getQuery<AudioCatalog>('/audio/catalog', params));

/** Puts the robot's own prompts back, in all languages. */
export const recoverAudioApi = (params: { robotId: string }, order: Order) =>
  writing(promptsOf(params.robotId), getQuery('/audio/recoverAll', params, order));

/** The form's parts: the same `robotId`, `audioLanguage`, `file` (a WAV file, or a ZIP archive of them). */
export const updateAudioApi = (data: FormData, robotId: string, order: Order) =>
  writing(
    promptsOf(robotId),
    cloudRequest({
      url: '/audio/update',
      method: 'post',
      data,
      headers: { 'Content-Type': 'multipart/form-data' },
      timeout: UPLOAD_MS,
      ...order,
    }),
  );
