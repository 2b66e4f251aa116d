/*
 * Shows the time as digits built from the pictures of an image set. Two lines meet here: the image
 * set is turned into pictures with their sizes, and the running time into a list of digits. The
 * ratio joins both, so that the shape of the display can fit the pictures.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, catchError, forkJoin, map, switchMap } from 'rxjs';
import { PictureService } from '../../../core/media/pictures/picture.service';
import type { DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { DigitalClockImageSetService } from '../../image-sets/image-set.services';
import { shownImageSet } from '../../image-sets/shown-image-set';
import { runningTime } from './running-time';
import { SevenSegmentDisplayComponent } from './seven-segment-display.component';

@Component({
  selector: 'widget-clock-digital',
  imports: [SevenSegmentDisplayComponent],
  templateUrl: './digital-clock-widget.component.html',
  styleUrl: './digital-clock-widget.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DigitalClockWidgetComponent {
  private readonly pictureService = inject(PictureService);

  readonly timezone = input.required<string>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();

  private readonly imageSet = shownImageSet(DigitalClockImageSetService, this.typeSettings);
  /** The pictures and how large they are, so that the display keeps their proportions. Without these it stays empty. */
  protected readonly pictures = toSignal(
    toObservable(this.imageSet).pipe(
      switchMap((set) => {
        // EMPTY sends nothing, so pictures that were there before stay.
        if (!set) return EMPTY;
        // Slot 1 is the first segment, whose size counts for a whole digit.
        const sizes = [set['1'], set['separator']].map((picture) => this.pictureService.getImageSize(picture));
        return forkJoin(sizes).pipe(
          map(([digit, separator]) => ({ set, digit, separator })),
          catchError(() => EMPTY),
        );
      }),
    ),
  );
  private readonly format = computed(() => (this.typeSettings().displaySeconds ? 'HHmmss' : 'HHmm'));
  private readonly time = runningTime(this.timezone, this.format);
  /**
   * Leading zeros stay: 08:05 becomes 0, 8, 0, 5.
   */
  protected readonly digits = computed(() => [...this.time().format(this.format())].map(Number));

  protected readonly ratio = computed(() => {
    const pictures = this.pictures();
    if (!pictures) return 1;
    const { digit, separator } = pictures;
    const count = this.digits().length;
    // Width to height: a separator stands between pairs, so four digits have one and six have two.
    // Digits of 50 by 100 and a separator 20 wide give (50 * 4 + 20 * 1) / 100 = 2.2.
    return (digit.width * count + separator.width * (count / 2 - 1)) / digit.height;
  });
}
