import { daysFromToday, weekdayName } from '../date-time/spoken-date-words';
import { type WeatherCode, getWeatherCode } from './weather-codes';
import { type WeatherDay, WeatherDaytimeOptions } from './weather-data';

export interface HourlyWeather {
  time: Date;
  /** Degrees Celsius. */
  temperature: number;
  /** By the numbers of the World Meteorological Organization. */
  code: number;
}

/** A day that lacks more hours than a change of the clocks takes isn't complete. */
const FEWEST_HOURS = 22;
/** Rain, snow, fog and thunder count for more than the clouds of the same day. */
const FIRST_SIGNIFICANT_CODE = 20;

/** Sums up the complete days of an hourly forecast. */
export function getParsedWeatherData(hours: readonly HourlyWeather[]): WeatherDay[] {
  const days = new Map<number, HourlyWeather[]>();
  for (const hour of hours) {
    // The end of a long forecast may still be without values.
    if (!Number.isFinite(hour.temperature)) continue;
    const date = midnightOf(hour.time).getTime();
    const known = days.get(date);
    const rounded = { ...hour, temperature: roundDegrees(hour.temperature) };
    if (known) known.push(rounded);
    else days.set(date, [rounded]);
  }
  return [...days].filter(([, { length }]) => length >= FEWEST_HOURS).map(([date, day]) => toWeatherDay(new Date(date), day));
}

/** "Heute", "Morgen" or the weekday. */
export function getDayName(date: Date): string {
  return ['Heute', 'Morgen'][daysFromToday(date)] ?? weekdayName(date.getDay());
}

/** What the weather is like on the whole. */
export function dominantWeatherCode(codes: readonly number[]): number {
  const significant = mostFrequent(codes.filter((code) => code >= FIRST_SIGNIFICANT_CODE));
  // Two hours of rain make a rainy day, one doesn't.
  if (significant.count >= 2) return significant.code;
  const minor = mostFrequent(codes.filter((code) => code < FIRST_SIGNIFICANT_CODE));
  return minor.count > significant.count ? minor.code : significant.code;
}

/** Among equally frequent codes the higher one: it is the worse weather. */
function mostFrequent(codes: readonly number[]): { code: number; count: number } {
  return [...new Set(codes)]
    .map((code) => ({ code, count: codes.filter((other) => other === code).length }))
    .reduce((most, next) => (next.count > most.count || (next.count === most.count && next.code > most.code) ? next : most), {
      code: 0,
      count: 0,
    });
}

function toWeatherDay(date: Date, hours: readonly HourlyWeather[]): WeatherDay {
  const ranges = WeatherDaytimeOptions.map((dayTime) => {
    const inRange = hours.filter(({ time }) => dayTime.hours.includes(time.getHours()));
    const sum = inRange.reduce((total, { temperature }) => total + temperature, 0);
    return { dayTime, ...summaryOf(inRange), averageTemperature: roundDegrees(sum / inRange.length) };
  });
  return { date, name: getDayName(date), ...summaryOf(hours), ranges };
}

function summaryOf(hours: readonly HourlyWeather[]): { code: WeatherCode; minTemperature: number; maxTemperature: number } {
  const temperatures = hours.map(({ temperature }) => temperature);
  return {
    code: getWeatherCode(dominantWeatherCode(hours.map(({ code }) => code).filter(getWeatherCode)))!,
    minTemperature: Math.min(...temperatures),
    maxTemperature: Math.max(...temperatures),
  };
}

/** Halves upwards; and there is no "-0". */
function roundDegrees(temperature: number): number {
  return Math.round(temperature) + 0;
}

function midnightOf(time: Date): Date {
  return new Date(time.getFullYear(), time.getMonth(), time.getDate());
}
