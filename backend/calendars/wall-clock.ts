/** A moment as those who use the system read it on their clocks, wherever this program runs. It is written like universal time. */
export type WallClock = Date;

const berlin = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Berlin', dateStyle: 'short', timeStyle: 'medium' });
/** Most moments that are asked for are hours, which many records share. */
const known = new Map<string, number>();

export function wallClockOf(moment: string): WallClock {
  let time = known.get(moment);
  if (time === undefined) {
    if (known.size > 50_000) known.clear();
    known.set(moment, (time = Date.parse(`${berlin.format(new Date(moment)).replace(' ', 'T')}Z`)));
  }
  return new Date(time);
}
