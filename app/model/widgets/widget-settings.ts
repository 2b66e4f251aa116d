import type { DateTimeSettings } from './date-time-settings';
import type { WeatherSettings } from './weather-settings';

export interface WidgetSpeechSettings {
  /** Milliseconds. */
  sentencePause: number;
  speechSpeed: number;
  voice: string;
}

/** The widget of a page cell: a weather widget, a date-time widget, or both. */
export interface WidgetSettings {
  tts: WidgetSpeechSettings;
  weatherSettings?: WeatherSettings;
  dateTimeSettings?: DateTimeSettings;
}
