const DAY = String.raw`(\d{1,2})\.\s*(\d{1,2})(?:\.\s*(\d{4}|\d{2})?)?`;
const TIME = String.raw`(\d{1,2})(?:(?:[.:]|(?=\d\d))(\d{1,2}))?(?:\s*Uhr)?`;

/** What a field asks for. */
export type DateParts = 'day' | 'time' | 'day and time';

/**
 * A date or time as people write it, in the one form that the control kit reads: "12.1.27" means 12.1.2027, "9.15 Uhr"
 * means 9:15. Nothing where the text is neither.
 */
export function completeDate(text: string, parts: DateParts, thisYear = new Date().getFullYear()): string | undefined {
  const pattern = { day: DAY, time: TIME, 'day and time': String.raw`${DAY}\s+${TIME}` }[parts];
  const found = new RegExp(`^${pattern}$`, 'i').exec(text.trim())?.slice(1);
  if (!found) return undefined;
  const day = ([date, month, year]: string[]) => `${date}.${month}.${year?.length === 2 ? `20${year}` : (year ?? thisYear)}`;
  const time = ([hours, minutes = '00']: string[]) => `${hours}:${minutes}`;
  if (parts === 'day') return day(found);
  return parts === 'time' ? time(found) : `${day(found)} ${time(found.slice(3))}`;
}
