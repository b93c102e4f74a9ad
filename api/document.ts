import { myServerUrlObj } from '@/config/servers';
import { cloudRequest } from './request';

const getDocument = (path: string, language: string, timeout?: number) =>
  cloudRequest<never, string>({
    url: `${myServerUrlObj.baseHttpUrl}${path}?lang=${language}`,
    method: 'get',
    responseType: 'text',
    showBusinessError: false,
    timeout,
  });

/** The user agreement as HTML text. */
export const getUseragreementApi = (language = 'zh_CN') =>
  getDocument('/about/useragreement', language, 50_000);

/** The privacy policy as HTML text. */
export const getPrivateApi = (language = 'zh_CN') => getDocument('/about/private', language);
