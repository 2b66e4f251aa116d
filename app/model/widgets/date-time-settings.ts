/** In stored order: a widget's type is stored as its place in this list. */
export const WidgetTypeConstants = [
  'clockAnalog',
  'clockDigital',
  'clockText',
  'daytime',
  'dateDay',
  'dateMonth',
  'dateCalendar',
  'season',
] as const;
export type DateTimeWidgetType = (typeof WidgetTypeConstants)[number];

/** In stored order. Seasons begin on the first ("meterological") or on the 21st of their month. */
export const SeasonModes = ['meterological', 'calendar'] as const;
export type SeasonMode = (typeof SeasonModes)[number];

export interface DateTimeCommonSettings {
  /** IANA name. */
  timezone: string;
  type: DateTimeWidgetType;
  /** A type that this version doesn't know: it is shown as another, and goes back as it came. */
  unknownType?: number;
}

/** Each type of widget uses some of these. */
export interface DateTimeTypeSettings {
  imageSet: string;
  /** What is spoken, with placeholders; empty: nothing; "?": not written yet. */
  transcriptionTemplate: string;
  /** One digit for each hour of the day, "1" (morning) to "6" (night). */
  daytimeHours: string;
  seasons: SeasonMode;
  /** As with the type. */
  unknownSeasons?: number;
  displaySeconds: boolean;
  format: string;
  color: string;
  /** CSS font family. */
  font: string;
  scale: number;
}

export interface DateTimeSettings {
  common: DateTimeCommonSettings;
  typeSettings: DateTimeTypeSettings;
}
