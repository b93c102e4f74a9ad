import { logFailure } from '@/lib/log';
import { recordsOf } from '@/lib/values';

/** Leaves out a record that can't be converted: one odd one must not keep a whole map from showing. */
export const convertEach = <From, To>(
  records: readonly From[] | null | undefined,
  convert: (record: From) => To,
): To[] =>
  recordsOf(records).flatMap((record) => {
    try {
      return [convert(record)];
    } catch (error) {
      logFailure('A record of the map is left out:', error);
      return [];
    }
  });
