/** By number, as the service counts them. */
const codes = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];

/** When a list empties itself every week. */
export interface WeeklyReset {
  /** Any day; only hours and minutes count. */
  readonly time: Date;
  /** Codes, such as "MO". */
  readonly weekdays: readonly string[];
}

/**
 * "second minute hour * * weekdays", in universal time. Where it is another day there than here, the weekdays follow: half
 * past midnight on Mondays is still Sunday.
 */
export function createCronExpressionString({ time, weekdays }: WeeklyReset): string {
  const days = weekdays.map((code) => codes.indexOf(code)).filter((day) => day >= 0);
  const shifted = days.map((day) => (day + time.getUTCDay() - time.getDay() + 7) % 7);
  return `0 ${time.getUTCMinutes()} ${time.getUTCHours()} * * ${shifted.join(',') || '*'}`;
}

/** Reads it back, also without seconds. "*" names no day. */
export function decodeCronExpression(text: string): WeeklyReset {
  const fields = text.split(' ');
  const [minute, hour, , , days = ''] = fields.length === 6 ? fields.slice(1) : fields;
  const time = new Date();
  time.setUTCHours(Number(hour), Number(minute), 0, 0);
  const numbers = days === '*' ? [] : days.split(',').map(Number);
  const weekdays = numbers.filter((day) => day in codes).map((day) => codes[(day + time.getDay() - time.getUTCDay() + 7) % 7]);
  return { time, weekdays };
}
