/** The local wall-clock time dressed as universal time: what calendars send has no zone. */
export function toUTCDate(date: Date): Date {
  return new Date(
    Date.UTC(
      date.getFullYear(),
      date.getMonth(),
      date.getDate(),
      date.getHours(),
      date.getMinutes(),
      date.getSeconds(),
      date.getMilliseconds(),
    ),
  );
}

/** The local day of the one with the local time of the other. Texts without a zone are local already. */
export function combineDateAndTime(day: Date | string, time: Date | string): Date {
  const [date, at] = [new Date(day), new Date(time)];
  date.setHours(at.getHours(), at.getMinutes(), at.getSeconds(), 0);
  return date;
}
