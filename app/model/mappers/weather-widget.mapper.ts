/*
 * Translates weather settings between the stored widget and the model, renaming coordinates and
 * turning the view type from a number into a name and back. Values that aren't known here are
 * shown as a default but kept beside it, so that saving returns them unchanged.
 */
import { type LocationPrefix, LocationPrefixOptions, type WeatherSettings, type WeatherViewType } from '../widgets/weather-settings';
import type { WeatherWidgetRecord, WeatherWidgetRequest } from './records/widget.record';

/**
 * The position is the stored number: "detail" is 0, "overview" is 1. Reordering would change the
 * meaning of saved widgets; new types belong at the end.
 */
const viewTypes: WeatherViewType[] = ['detail', 'overview'];

/**
 * `in` tests for an index of the array, not for a value. A stored 5 reads as "detail" with
 * `unknownViewType` 5; a missing number counts as 0 and leaves it undefined.
 */
export function weatherSettingsFromResponse(record: WeatherWidgetRecord): WeatherSettings {
  const { forecastSettings, locationSettings } = record;
  return {
    forecastSettings: {
      viewType: viewTypeFromNumber(forecastSettings.viewType),
      unknownViewType: (forecastSettings.viewType ?? 0) in viewTypes ? undefined : forecastSettings.viewType,
      forecastDays: forecastSettings.forecastDays,
      imageSet: forecastSettings.imageSet,
    },
    locationSettings: {
      lat: locationSettings.latitude,
      lng: locationSettings.longitude,
      location: locationSettings.location,
      locationPrefix: readPrefix(locationSettings.locationPrefix),
    },
  };
}

/** One that this version doesn't know reads as the first, and goes back as it came. */
function readPrefix(stored: string | null | undefined): LocationPrefix {
  const [first] = LocationPrefixOptions;
  return LocationPrefixOptions.find(({ value }) => value === stored) ?? { ...first, value: stored || first.value };
}

/**
 * While `unknownViewType` is set it wins over `viewType`, so a newly chosen view is only sent once
 * that field is cleared.
 */
export function weatherSettingsToRequest(settings: WeatherSettings): WeatherWidgetRequest {
  const { forecastSettings, locationSettings } = settings;
  return {
    forecast: {
      forecastDays: forecastSettings.forecastDays,
      imageSet: forecastSettings.imageSet,
      viewType: forecastSettings.unknownViewType ?? viewTypeToNumber(forecastSettings.viewType),
    },
    location: {
      latitude: locationSettings.lat,
      longitude: locationSettings.lng,
      location: locationSettings.location,
      locationPrefix: locationSettings.locationPrefix.value,
    },
  };
}

/** Anything unknown counts as the view in detail. */
export function viewTypeFromNumber(viewType: number | undefined): WeatherViewType {
  return viewTypes[viewType ?? 0] ?? 'detail';
}

/**
 * An unknown name gives undefined rather than the -1 of `findIndex`, which would otherwise be sent
 * as a view type.
 */
export function viewTypeToNumber(viewType: string): number | undefined {
  const place = viewTypes.findIndex((known) => known === viewType);
  return place < 0 ? undefined : place;
}
