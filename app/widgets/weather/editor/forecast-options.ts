/*
 * Holds the choices for a forecast's view and length, and translates a length option into a number
 * of days.
 */
import type { WeatherViewType } from '../../../model/widgets/weather-settings';

export interface ForecastOption<Value extends string = string> {
  description: string;
  value: Value;
}

/** The first one is the default, here and below. */
export const ForecastViewOptions: ForecastOption<WeatherViewType>[] = [
  { description: 'Detailansicht', value: 'detail' },
  { description: 'Tagesübersicht', value: 'overview' },
];

export const ForecastLengthOptions: ForecastOption[] = [
  { description: '1 Tag', value: '1d' },
  { description: '3 Tage', value: '3d' },
  { description: '7 Tage', value: '7d' },
];

/**
 * The value 3d gives 3; one that is not among the options, such as 5d, gives 0 instead of failing.
 */
export function forecastDaysFromOption(value: string): number {
  return { '1d': 1, '3d': 3, '7d': 7 }[value] ?? 0;
}
