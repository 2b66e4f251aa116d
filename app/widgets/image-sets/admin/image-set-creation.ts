import { Injectable, inject } from '@angular/core';
import { type Observable, map, switchMap, takeUntil } from 'rxjs';
import { Dialogs } from '../../../core/dialogs/dialogs';
import type { ImageSetRecord } from '../../../model/mappers/records/image-set.record';
import type { ImageEntry } from '../image-set';
import { WeatherImageSetService } from '../image-set.services';

/** What the dialog that makes a new set is given. */
export interface ImageSetCreationData {
  createFn: (name: string, images: readonly ImageEntry[]) => Observable<ImageSetRecord>;
  /** To start from. Their addresses belong to the dialog. */
  images: readonly ImageEntry[];
}

@Injectable({ providedIn: 'root' })
export class ImageSetCreation {
  private readonly dialogs = inject(Dialogs);
  private readonly weatherImageSetService = inject(WeatherImageSetService);

  /** Lets somebody make a set of pictures for the weather, beginning with the usual ones. Ends without one when he cancels. */
  createWeatherSet(): Observable<ImageSetRecord> {
    const loader = this.weatherImageSetService;
    return loader.fetchDefaultBlobs().pipe(
      takeUntil(this.dialogs.leavingScreen()),
      switchMap((set) => {
        const data: ImageSetCreationData = {
          createFn: (name, images) => loader.createSet(name, images),
          images: loader.slots.map((subject) => ({ subject, url: set[subject.value].url, image: set[subject.value].blob })),
        };
        return this.dialogs.open<{ response: ImageSetRecord }>(
          () => import('./date-time-plain-image-set-dialog.component').then((m) => m.DateTimePlainImageSetDialogComponent),
          { header: 'Piktogrammset für Wetter erstellen', data, closable: false },
        );
      }),
      map(({ response }) => response),
    );
  }
}
