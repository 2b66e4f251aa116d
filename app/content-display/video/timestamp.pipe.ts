/*
 * Turns a number of seconds into clock text, for templates through the pipe and for other code
 * through the function.
 */
import { Pipe, type PipeTransform } from '@angular/core';

/** Whole seconds as a clock shows them: 0:05, 12:30, 1:02:05. */
export function clockText(time: number | null | undefined): string {
  // Null, undefined and NaN count as 0 and give 0:00; fractions are cut off, so 3661.9 becomes
  // 1:01:01.
  const seconds = Math.floor(time || 0);
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor(seconds / 60) % 60;
  const rest = twoDigits(seconds % 60);
  return hours > 0 ? `${hours}:${twoDigits(minutes)}:${rest}` : `${minutes}:${rest}`;
}

@Pipe({ name: 'timestamp' })
export class TimestampPipe implements PipeTransform {
  transform(time: number | null | undefined): string {
    return clockText(time);
  }
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
