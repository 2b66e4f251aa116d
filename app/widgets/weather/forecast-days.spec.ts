/*
 * Checks how hourly values become days, parts of days and spoken sentences. `aDay` builds
 * consecutive hours in local time, and the tests change their values, their number or their day.
 * The clock stands at nine on 5 January 2026, so "Heute" and the weekdays come out the same
 * whenever the tests run.
 */
import { LocationPrefixOptions } from '../../model/widgets/weather-settings';
import { type HourlyWeather, dominantWeatherCode, getParsedWeatherData } from './forecast-days';
import { getWeatherInfoText } from './weather-info-text';

const today = new Date(2026, 0, 5); // a Monday

/** A day by its hours from midnight. */
function aDay(change: (hour: number) => Partial<HourlyWeather> = () => ({}), { hours = 24, daysAhead = 0 } = {}): HourlyWeather[] {
  return Array.from({ length: hours }, (_, hour) => ({
    time: new Date(2026, 0, 5 + daysAhead, hour),
    temperature: 5,
    code: 3,
    ...change(hour),
  }));
}

beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 0, 5, 9) }));

// From 20 on, a code wins with two hours, as 61 does against three hours of 3. With one hour it
// loses to a more frequent lower code, but wins a tie: 81 against 3.
it.each([
  { codes: [61, 3, 3, 3, 2], dominant: 3 },
  { codes: [61, 61, 3, 3, 3], dominant: 61 },
  { codes: [80, 81, 3], dominant: 81 },
  { codes: [1, 2], dominant: 2 },
  { codes: [], dominant: 0 },
])('takes $dominant for the weather of $codes', ({ codes, dominant }) => {
  expect(dominantWeatherCode(codes)).toBe(dominant);
});

it('shows complete days only, by their names', () => {
  const hours = [
    ...aDay(),
    ...aDay(() => ({}), { daysAhead: 1, hours: 21 }),
    ...aDay(() => ({}), { daysAhead: 2, hours: 22 }),
    ...aDay((hour) => ({ temperature: hour > 12 ? NaN : 5 }), { daysAhead: 3 }),
  ];
  // The 6th has 21 hours and the 8th only 13 with a temperature, both fewer than 22, so they are
  // left out.
  expect(getParsedWeatherData(hours).map(({ date, name }) => [date.getDate(), name])).toEqual([
    [5, 'Heute'],
    [7, 'Mittwoch'],
  ]);
});

// Hours are rounded before they are averaged: the evening becomes 0, -1, 0, -1, 0, which makes
// -0.4 and so 0. Unrounded it would be -0.58 and so -1. Three hours of 61 outweigh all the others.
it('sums up a day and its three parts in whole degrees', () => {
  const morning = [0.5, 1.4, 0.6, 0.4, 0.2];
  const evening = [-0.4, -1, 0, -1, -0.5];
  const [day] = getParsedWeatherData(
    aDay((hour) => ({ temperature: morning[hour - 7] ?? evening[hour - 18] ?? (hour === 3 ? -2.5 : 8), code: hour > 20 ? 61 : 1 })),
  );
  expect(day).toMatchObject({ date: today, minTemperature: -2, maxTemperature: 8, code: { description: 'leichter Regen' } });
  expect(day.ranges.map(({ dayTime, averageTemperature }) => [dayTime.value, averageTemperature])).toEqual([
    ['morning', 1],
    ['noon', 8],
    ['evening', 0],
  ]);
});

it('says what the weather will be', () => {
  const temperatures = [1, 4, -1];
  const codes = [1, 80, 3];
  // The parts change at 12 and 18 o'clock, like noon and evening in `WeatherDaytimeOptions`.
  const part = (hour: number) => (hour < 12 ? 0 : hour < 18 ? 1 : 2);
  const hours = [0, 1, 2].flatMap((daysAhead) =>
    aDay((hour) => ({ temperature: temperatures[part(hour)], code: codes[part(hour)] }), { daysAhead }),
  );
  const data = { location: 'Leer (Ostfriesland)', locationPrefix: LocationPrefixOptions[0], weatherDays: getParsedWeatherData(hours) };
  const texts = data.weatherDays.map((day) => getWeatherInfoText(data, day));
  expect(texts[0]).toBe(
    'Das heutige Wetter in Leer (Ostfriesland). Morgens meist sonnig mit einer Temperatur um die ein Grad. ' +
      'Mittags leichte Schauer mit einer Temperatur um die 4 Grad. Abends bewölkt mit einer Temperatur um die minus ein Grad.',
  );
  expect(texts.slice(1).map((text) => text.split('.')[0])).toEqual([
    'Das morgige Wetter in Leer (Ostfriesland)',
    'Das Wetter am Mittwoch in Leer (Ostfriesland)',
  ]);
});
