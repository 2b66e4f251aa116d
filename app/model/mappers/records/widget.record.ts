/** The widget of a page cell. Answers and requests name its parts differently. */
interface WidgetSpeechRecord {
  /** Milliseconds. */
  pauseBetweenSentences: number;
  speed: number;
  voice: string;
}

interface ForecastSettingsRecord {
  /** 0: one day in detail; 1: an overview. */
  viewType?: number;
  forecastDays: number;
  imageSet: string;
}

interface LocationSettingsRecord {
  latitude: number;
  longitude: number;
  location: string;
  /** The `value` of a `LocationPrefix`. */
  locationPrefix: string;
}

export interface WeatherWidgetRecord {
  forecastSettings: ForecastSettingsRecord;
  locationSettings: LocationSettingsRecord;
}

export interface WeatherWidgetRequest {
  forecast: ForecastSettingsRecord;
  location: LocationSettingsRecord;
}

export interface DateTimeWidgetRecord {
  timezone: string;
  /** Place in `WidgetTypeConstants`. */
  type: number;
  color: string;
  daytimeHours: string;
  displaySeconds: boolean;
  font: string;
  format: string;
  imageSet: string;
  /** Place in `SeasonModes`. */
  seasons: number;
  transcriptionTemplate: string;
  scale: number;
}

export interface WidgetContentRecord {
  textToSpeech: WidgetSpeechRecord;
  weatherWidget?: WeatherWidgetRecord | null;
  dateTimeWidget?: DateTimeWidgetRecord | null;
}

export interface WidgetContentRequest {
  textToSpeech: WidgetSpeechRecord;
  weather?: WeatherWidgetRequest;
  dateTime?: DateTimeWidgetRecord;
}
