/** A kind of weather. */
export interface WeatherCode {
  /** Also names its picture in an image set. */
  value: string;
  /** As spoken. */
  description: string;
}

/** By the numbers of the World Meteorological Organization; each `value` begins with its number. */
export const WeatherCodeTable: readonly WeatherCode[] = [
  { value: '0_clear', description: 'sonnig' },
  { value: '1_mostly_clear', description: 'meist sonnig' },
  { value: '2_partly_cloudy', description: 'leicht bewölkt' },
  { value: '3_cloudy', description: 'bewölkt' },
  { value: '45_fog', description: 'Nebel' },
  { value: '48_freezing_fog', description: 'gefrierender Nebel' },
  { value: '51_light_drizzle', description: 'leichter Nieselregen' },
  { value: '53_drizzle', description: 'Nieselregen' },
  { value: '55_heavy_drizzle', description: 'starker Nieselregen' },
  { value: '56_light_freezing_drizzle', description: 'leichter gefrierender Nieselregen' },
  { value: '57_freezing_drizzle', description: 'gefrierender Nieselregen' },
  { value: '61_light_rain', description: 'leichter Regen' },
  { value: '63_rain', description: 'Regen' },
  { value: '65_heavy_rain', description: 'Starkregen' },
  { value: '66_light_freezing_rain', description: 'leichter gefrierender Regen' },
  { value: '67_freezing_rain', description: 'gefrierender Regen' },
  { value: '71_light_snow', description: 'leichter Schneefall' },
  { value: '73_snow', description: 'Schneefall' },
  { value: '75_heavy_snow', description: 'starker Schneefall' },
  { value: '77_snow_grains', description: 'Schneegriesel' },
  { value: '80_light_rain_shower', description: 'leichte Schauer' },
  { value: '81_rain_shower', description: 'Schauer' },
  { value: '82_heavy_rain_shower', description: 'Starkregenschauer' },
  { value: '85_snow_shower', description: 'Schneeschauer' },
  { value: '86_heavy_snow_shower', description: 'starke Schneeschauer' },
  { value: '95_thunderstorm', description: 'Gewitter' },
  { value: '96_hailstorm', description: 'Gewitter mit Hagel' },
  { value: '99_heavy_hailstorm', description: 'schwere Gewitter mit Hagel' },
];

/**
 * `parseInt` stops at the first character that is no digit, so '45_fog' is found under 45 and
 * '0_clear' under 0. Of two entries with the same number the later one would win, and one that
 * doesn't begin with a number couldn't be found by its code.
 */
const byNumber = new Map(WeatherCodeTable.map((code) => [Number.parseInt(code.value, 10), code]));

/**
 * Undefined for a number that the table lacks, such as 4. `summaryOf` also uses this as a filter,
 * so hours with such codes have no say in the weather of a day. If no code is left,
 * `dominantWeatherCode` gives 0, so the entry for 0 has to stay in the table: `summaryOf` relies
 * on getting a result.
 */
export function getWeatherCode(code: number): WeatherCode | undefined {
  return byNumber.get(code);
}
