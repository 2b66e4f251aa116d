import { type Signal, type Type, computed, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { Dayjs } from 'dayjs';
import { EMPTY, catchError, switchMap } from 'rxjs';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import type { ImageSet } from '../../image-sets/image-set';
import type { ImageSetLoader } from '../../image-sets/image-set-loader';
import { runningTime } from './running-time';

/** The inputs of every display. */
interface Display {
  readonly timezone: Signal<string>;
  readonly typeSettings: Signal<DateTimeTypeSettings>;
}

/** The pictures of a display, absent until all have come. */
export function shownImageSet(
  service: Type<ImageSetLoader>,
  { typeSettings }: Pick<Display, 'typeSettings'>,
): Signal<ImageSet | undefined> {
  const loader = inject(service);
  const id = computed(() => typeSettings().imageSet);
  // Without any pictures the place stays empty, and the page goes on.
  return toSignal(toObservable(id).pipe(switchMap((set) => loader.loadImageset(set).pipe(catchError(() => EMPTY)))));
}

/**
 * The address of the one picture that says what time it is.
 * @param slotAt names it
 */
export function pictureOfTime(
  service: Type<ImageSetLoader>,
  display: Display,
  slotAt: (time: Dayjs, settings: DateTimeTypeSettings) => string,
): Signal<string | undefined> {
  const set = shownImageSet(service, display);
  const time = runningTime(display.timezone, () => 'YYYY-MM-DD HH');
  return computed(() => set()?.[slotAt(time(), display.typeSettings())]);
}
