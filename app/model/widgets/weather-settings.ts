/** The preposition before a place name, as shown and spoken; `value` is what is stored. */
export interface LocationPrefix {
  description: string;
  value: string;
}

/** The first one is the default. */
export const LocationPrefixOptions: LocationPrefix[] = [
  { description: 'in', value: 'in' },
  { description: 'am', value: 'at' },
  { description: 'an der', value: 'at the' },
  { description: 'auf', value: 'on' },
  { description: 'auf dem', value: 'on the' },
  { description: 'auf der', value: 'on the (feminine)' },
];

export type WeatherViewType = 'detail' | 'overview';

export interface ForecastSettings {
  viewType: WeatherViewType;
  /** A view that this version doesn't know: it is shown as another, and goes back as it came. */
  unknownViewType?: number;
  forecastDays: number;
  /** Id of the pictures that show the weather. */
  imageSet: string;
}

export interface LocationSettings {
  lat: number;
  lng: number;
  location: string;
  locationPrefix: LocationPrefix;
}

export interface WeatherSettings {
  forecastSettings: ForecastSettings;
  locationSettings: LocationSettings;
}
