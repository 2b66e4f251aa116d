/**
 * Holds a fixed list of German towns with their coordinates and searches it by text. The map tiles
 * draw a dot and a name for those near them, and `findTowns` returns matches in the order of the
 * list. Rows become a `Town` by position, and the cast keeps the compiler from checking that
 * order.
 */
export interface Town {
  name: string;
  region: string;
  /**
   * In degrees, north and east positive, as the projection of the map tiles takes them.
   */
  latitude: number;
  longitude: number;
}

/** Places that the address search knows. The first one is where everybody is taken to be. */
export const towns: Town[] = [
  ['Leer (Ostfriesland)', 'Niedersachsen', 53.2332, 7.4568],
  ['Aurich', 'Niedersachsen', 53.4714, 7.4836],
  ['Berlin', 'Berlin', 52.52, 13.405],
  ['Bremen', 'Bremen', 53.0793, 8.8017],
  ['Dresden', 'Sachsen', 51.0504, 13.7373],
  ['Emden', 'Niedersachsen', 53.3671, 7.2058],
  ['Frankfurt am Main', 'Hessen', 50.1109, 8.6821],
  ['Frankfurt (Oder)', 'Brandenburg', 52.3412, 14.5495],
  ['Hamburg', 'Hamburg', 53.5511, 9.9937],
  ['Hannover', 'Niedersachsen', 52.3759, 9.732],
  ['Kiel', 'Schleswig-Holstein', 54.3233, 10.1228],
  ['Köln', 'Nordrhein-Westfalen', 50.9375, 6.9603],
  ['Leipzig', 'Sachsen', 51.3397, 12.3731],
  ['München', 'Bayern', 48.1351, 11.582],
  ['Neustadt an der Weinstraße', 'Rheinland-Pfalz', 49.3501, 8.1389],
  ['Neustadt in Holstein', 'Schleswig-Holstein', 54.1073, 10.8145],
  ['Neustadt in Sachsen', 'Sachsen', 51.0286, 14.2165],
  ['Oldenburg', 'Niedersachsen', 53.1435, 8.2146],
  ['Papenburg', 'Niedersachsen', 53.0768, 7.4042],
  ['Passau', 'Bayern', 48.5667, 13.4319],
  ['Rostock', 'Mecklenburg-Vorpommern', 54.0924, 12.0991],
  ['Stuttgart', 'Baden-Württemberg', 48.7758, 9.1829],
  ['Westerland', 'Schleswig-Holstein', 54.9079, 8.3033],
].map(([name, region, latitude, longitude]) => ({ name, region, latitude, longitude }) as Town);

/** Those that hold every word of the text. */
export function findTowns(text: string): Town[] {
  const words = text
    .toLocaleLowerCase('de')
    .split(/[\s,]+/)
    .filter(Boolean);
  // `Frankfurt, Oder` finds only Frankfurt (Oder), but `sachsen` finds Niedersachsen too, since
  // parts of words count. Blank text leaves no words, so every town matches.
  return towns.filter(({ name, region }) => words.every((word) => `${name} ${region}`.toLocaleLowerCase('de').includes(word)));
}
