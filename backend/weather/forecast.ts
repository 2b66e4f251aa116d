/** Weather as it might be: the same for everybody who asks, another one every few hours, and fit for the season. */
export interface Weather {
  /** Degrees Celsius. */
  temperature: number;
  /** By the numbers of the World Meteorological Organization. */
  code: number;
}

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

/** @param time milliseconds since 1970 */
export function weatherAt(latitude: number, longitude: number, time: number): Weather {
  const hours = time / HOUR;
  const place = latitude * 7 + longitude * 3;
  const localHour = (hours + longitude / 15) % 24;
  const day = (time % (365.25 * DAY)) / DAY;
  const summer = -Math.cos(((day - 20) / 365.25) * 2 * Math.PI) * Math.sign(latitude || 1);
  const warmth = -Math.cos(((localHour - 3) / 24) * 2 * Math.PI);
  const temperature = 24 - Math.abs(latitude) * 0.28 + summer * 9 + warmth * 4 + waves(place, hours / 60) * 5;
  const wetness = (waves(place + 50, hours / 19) + waves(place + 90, hours / 7) * 0.6 + 1.2) / 2.4;
  return { temperature, code: codeOf(wetness, temperature, localHour) };
}

/** Between -1 and 1, without a pattern that people would notice. */
function waves(seed: number, x: number): number {
  return (Math.sin(x + seed) + Math.sin(x * 1.618 + seed * 2.3) * 0.7 + Math.sin(x * 2.718 + seed * 0.7) * 0.4) / 2.1;
}

/** The drier the weather, the earlier in its list. */
function codeOf(wetness: number, temperature: number, hour: number): number {
  const dry = [0, 0, 1, 1, 2, 2, 3, 3];
  const isEarly = hour > 4 && hour < 9;
  if (temperature < 0) return pick([...dry, isEarly ? 48 : 3, 77, 71, 73, 73, 75, 86], wetness);
  if (temperature < 2.5) return pick([...dry, isEarly ? 45 : 3, 56, 66, 71, 85, 67, 63], wetness);
  if (temperature > 20) return pick([...dry, 3, 80, 80, 81, 95, 82, 96], wetness);
  return pick([...dry, isEarly ? 45 : 3, 51, 53, 61, 80, 63, 65], wetness);
}

function pick(codes: number[], share: number): number {
  return codes[Math.min(codes.length - 1, Math.max(0, Math.floor(share * codes.length)))] ?? 0;
}
