/** The parts of the day, as a widget's settings assign them to the hours. */
export interface Daytime {
  /** The digit that stands for it in `daytimeHours`. */
  code: string;
  name: string;
  /** Its slot in an image set. */
  picture: string;
}

export const Daytimes: readonly Daytime[] = [
  { code: '1', name: 'Morgen', picture: '01_early_morning' },
  { code: '2', name: 'Vormittag', picture: '02_morning' },
  { code: '3', name: 'Mittag', picture: '03_noon' },
  { code: '4', name: 'Nachmittag', picture: '04_afternoon' },
  { code: '5', name: 'Abend', picture: '05_evening' },
  { code: '6', name: 'Nacht', picture: '06_night' },
];

/** @param daytimeHours one code for each hour of the day */
export function daytimeAt(hour: number, daytimeHours: string): Daytime | undefined {
  return Daytimes.find(({ code }) => code === daytimeHours[hour]);
}
