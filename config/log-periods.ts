/** Periods by which the logs of a robot can be narrowed, as the backends count them; 0 is none. */
export const LOG_PERIODS = [
  { value: 1, label: 't_three_hours' },
  { value: 2, label: 't_one_day' },
  { value: 3, label: 't_one_week' },
] as const;
