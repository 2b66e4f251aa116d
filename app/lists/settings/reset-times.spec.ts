/*
 * Sends weekly resets into a cron expression and back, expecting the same local hours, minutes and
 * weekdays, and then reads an expression of five fields that names no day.
 */
import { createCronExpressionString, decodeCronExpression } from './reset-times';

/** As the wall clock shows it, on a day in summer. */
const at = (hours: number, minutes: number) => new Date(2026, 5, 10, hours, minutes);

describe('a weekly reset', () => {
  beforeEach(() => vi.useFakeTimers({ now: at(12, 0) }));
  afterEach(() => vi.useRealTimers());

  // The times close to midnight are those whose weekday may differ in universal time, depending on
  // the zone of the machine.
  it.each([at(0, 30), at(7, 5), at(23, 45)])('is read back as it was chosen: %s', (time) => {
    const weekdays = ['MO', 'SU', 'SA'];
    expect(decodeCronExpression(createCronExpressionString({ time, weekdays }))).toMatchObject({ weekdays });
    const read = decodeCronExpression(createCronExpressionString({ time, weekdays })).time;
    expect([read.getHours(), read.getMinutes()]).toEqual([time.getHours(), time.getMinutes()]);
  });

  it('may lack its seconds and its days', () => {
    expect(decodeCronExpression('30 6 * * *').weekdays).toEqual([]);
    expect(decodeCronExpression('30 6 * * *').time.getUTCHours()).toBe(6);
  });
});
