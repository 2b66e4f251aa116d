/*
 * Holds, for each type of image set, the slots that a set must fill, the folder of the built-in
 * sets and the sets offered by default. The functions below the table turn plain names into
 * `ImageOption` entries while the module loads, which works because function declarations are
 * hoisted. The type names are taken from the table's keys, so a new entry makes its name valid
 * wherever `ImageSetTypeName` is asked for.
 */
import { WeatherCodeTable } from '../weather/weather-codes';
import type { ImageOption, ImageSetOption } from './image-set';

/**
 * `defaultSets` is a tuple with at least one element, so an empty list doesn't compile and the
 * first set can be read without a check.
 */
export interface ImageSetType {
  /** In order; a description only where people read it. */
  slots: readonly ImageOption[];
  /** Of the sets that come with the application. */
  folder: string;
  /** The first one takes the place of a set that can't be had. */
  defaultSets: readonly [ImageSetOption, ...ImageSetOption[]];
}

/**
 * Both constants have to stand above the table: unlike the functions below it, a `const` can't be
 * read before its own line has run.
 */
const metacom: ImageSetOption = { value: 'vandrelta.metacom', description: 'Standard (Metacom)' };
const icons: ImageSetOption = { value: 'vandrelta.icons', description: 'Standard (Icons)' };

/** Each kind of widget that shows pictures has its type of set, under the name that the core service knows. */
export const imageSetTypes = {
  'clock-analog': {
    slots: undescribed(['face', 'hour', 'minute', 'second']),
    folder: 'date_time_clock_analog',
    defaultSets: [metacom],
  },
  'clock-digital': {
    slots: described({
      '1': 'Segment 1 (oben)',
      '2': 'Segment 2 (oben links)',
      '3': 'Segment 3 (oben rechts)',
      '4': 'Segment 4 (mitte)',
      '5': 'Segment 5 (unten links)',
      '6': 'Segment 6 (unten rechts)',
      '7': 'Segment 7 (unten)',
      separator: 'Trennzeichen',
    }),
    folder: 'date_time_clock_digital',
    defaultSets: [metacom],
  },
  'date-calendar': {
    slots: undescribed(['base', ...numbered('d_', 31, 2), ...numbered('m_', 12, 2), ...numbered('wd_', 7, 1)]),
    folder: 'date_time_calendar',
    defaultSets: [metacom],
  },
  'date-day': {
    slots: [
      ...[
        'Erster',
        'Zweiter',
        'Dritter',
        'Vierter',
        'Fünfter',
        'Sechster',
        'Siebter',
        'Achter',
        'Neunter',
        'Zehnter',
        'Elfter',
        'Zwölfter',
      ],
      ...['Dreizehnter', 'Vierzehnter', 'Fünfzehnter', 'Sechzehnter', 'Siebzehnter', 'Achtzehnter', 'Neunzehnter', 'Zwanzigster'],
      ...['Einundzwanzigster', 'Zweiundzwanzigster', 'Dreiundzwanzigster', 'Vierundzwanzigster', 'Fünftundzwanzigster'],
      ...['Sechsundzwanzigster', 'Siebenundzwanzigster', 'Achtundzwanzigster', 'Neunundzwanzigster', 'Dreißigster', 'Einunddreißigster'],
    ].map((description, index) => ({ value: String(index + 1).padStart(2, '0'), description })),
    folder: 'date_time_day',
    defaultSets: [metacom],
  },
  'date-month': {
    slots: described({
      '01_january': 'Januar',
      '02_february': 'Februar',
      '03_march': 'März',
      '04_april': 'April',
      '05_may': 'Mai',
      '06_june': 'Juni',
      '07_july': 'Juli',
      '08_august': 'August',
      '09_september': 'September',
      '10_october': 'Oktober',
      '11_november': 'November',
      '12_december': 'Dezember',
    }),
    folder: 'date_time_month',
    defaultSets: [metacom],
  },
  daytime: {
    slots: described({
      '01_early_morning': 'Morgen',
      '02_morning': 'Vormittag',
      '03_noon': 'Mittag',
      '04_afternoon': 'Nachmittag',
      '05_evening': 'Abend',
      '06_night': 'Nacht',
    }),
    folder: 'date_time_daytime',
    defaultSets: [metacom],
  },
  season: {
    slots: described({ '1_spring': 'Frühling', '2_summer': 'Sommer', '3_autumn': 'Herbst', '4_winter': 'Winter' }),
    folder: 'date_time_seasons',
    defaultSets: [metacom],
  },
  weather: { slots: WeatherCodeTable, folder: 'weather_codes', defaultSets: [icons, metacom] },
} satisfies Record<string, ImageSetType>;

/**
 * The exact names survive because the table uses `satisfies`; with a type annotation of
 * `Record<string, ImageSetType>` this would be just `string`.
 */
export type ImageSetTypeName = keyof typeof imageSetTypes;

/**
 * The slots come in the order of `Object.entries`: keys that are whole numbers first and
 * ascending, then the others as written. So "1" to "7" precede "separator" wherever that stands,
 * while "01_january" doesn't count as a whole number and keeps its written place.
 */
function described(descriptions: Record<string, string>): ImageOption[] {
  return Object.entries(descriptions).map(([value, description]) => ({ value, description }));
}

/**
 * The description is empty rather than absent, since `ImageOption` requires one.
 */
function undescribed(slots: string[]): ImageOption[] {
  return slots.map((value) => ({ value, description: '' }));
}

/**
 * Counts from 1 and fills up with zeros: ('d_', 31, 2) gives "d_01" to "d_31", and ('wd_', 7, 1)
 * gives "wd_1" to "wd_7". A number longer than `digits` isn't cut.
 */
function numbered(prefix: string, count: number, digits: number): string[] {
  return Array.from({ length: count }, (_, index) => prefix + String(index + 1).padStart(digits, '0'));
}
