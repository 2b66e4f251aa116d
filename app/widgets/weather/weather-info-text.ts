import { weatherDayHeading } from '../date-time/spoken-date-words';
import type { WeatherData, WeatherDay } from './weather-data';

/** Said and shown in place of a forecast that can't be had. */
export const noForecast = 'Die Wettervorhersage ist gerade nicht verfügbar.';

/** What is said of one day. */
export function getWeatherInfoText({ location, locationPrefix }: WeatherData, { date, ranges }: WeatherDay): string {
  const heading = `${weatherDayHeading(date)} ${locationPrefix.description} ${location}.`;
  const sentences = ranges.map(
    ({ dayTime, code, averageTemperature }) =>
      `${dayTime.description} ${code.description} mit einer Temperatur um die ${spokenTemperature(averageTemperature)} Grad.`,
  );
  return [heading, ...sentences].join(' ');
}

function spokenTemperature(temperature: number): string {
  if (temperature === 1) return 'ein';
  if (temperature === -1) return 'minus ein';
  return String(temperature);
}
