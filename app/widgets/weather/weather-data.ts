import type { LocationPrefix } from '../../model/widgets/weather-settings';
import type { WeatherCode } from './weather-codes';

/** The forecast for a place. All temperatures are whole degrees Celsius. */
export interface WeatherData {
  location: string;
  locationPrefix: LocationPrefix;
  /** The earliest first. */
  weatherDays: WeatherDay[];
}

export interface WeatherDay {
  /** Midnight, by the clock of this device. */
  date: Date;
  /** "Heute", "Morgen" or the weekday, as it was called when the forecast came. */
  name: string;
  code: WeatherCode;
  maxTemperature: number;
  minTemperature: number;
  /** Morning, noon and evening. */
  ranges: WeatherRange[];
}

export interface WeatherRange {
  dayTime: WeatherDaytime;
  code: WeatherCode;
  minTemperature: number;
  maxTemperature: number;
  averageTemperature: number;
}

export interface WeatherDaytime {
  description: string;
  value: 'morning' | 'noon' | 'evening';
  /** Whole hours of the clock. */
  hours: readonly number[];
}

export const WeatherDaytimeOptions: readonly WeatherDaytime[] = [
  { description: 'Morgens', value: 'morning', hours: [7, 8, 9, 10, 11] },
  { description: 'Mittags', value: 'noon', hours: [12, 13, 14, 15, 16, 17] },
  { description: 'Abends', value: 'evening', hours: [18, 19, 20, 21, 22] },
];
