import { logFailure } from '@/lib/log';

/** Leaves out a record that can't be converted: one odd one must not keep a whole map from showing. */
export const convertEach = <From, To>(
  records: readonly From[],
  convert: (record: From) => To,
): To[] =>
  records.flatMap((record) => {
    try {
      return [convert(record)];
    } catch (error) {
      logFailure('A record of the map is left out:', error);
      return [];
    }
  });
