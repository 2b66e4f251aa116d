/*
 * Joins the general list of image sets to those for the weather. It fetches the stored sets, shows
 * the list once they have arrived, and passes it functions that lead to the loader or to the
 * creation dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type Observable, catchError, map } from 'rxjs';
import { loggedWithRequest } from '../../../core/platform/http/logged-with-request';
import type { ImageEntry } from '../image-set';
import { WeatherImageSetService } from '../image-set.services';
import { ImageSetCreation } from './image-set-creation';
import { ImageSetSettingsComponent } from './image-set-settings.component';

/** The pictures in which weather widgets show the weather. */
@Component({
  selector: 'widget-weather-image-set-settings',
  imports: [ImageSetSettingsComponent],
  template: `
    @if (sets(); as sets) {
      <widget-image-set-settings
        [setData]="sets"
        [defaultSets]="loader.defaultSets"
        [createFn]="create"
        [nameChangeFn]="rename"
        [deleteFn]="remove"
        [previewFn]="preview"
      />
    }
  `,
  styles: ':host { display: block }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherImageSetSettingsComponent {
  private readonly creation = inject(ImageSetCreation);
  protected readonly loader = inject(WeatherImageSetService);

  /**
   * Undefined until the answer comes, which keeps the list away. An empty array is truthy, so the
   * default sets appear even when nobody has made a set.
   */
  protected readonly sets = toSignal(this.loader.getAvailableSets().pipe(catchError(loggedWithRequest)));

  /**
   * These four are arrow functions because the template hands them over as values, and the list
   * calls them without this component as their this.
   */
  protected readonly create = () => this.creation.createWeatherSet();
  protected readonly rename = (id: number, name: string) => this.loader.updateName(id, name);
  /**
   * The loader would choose the recycle bin by default; false turns that off.
   */
  protected readonly remove = (id: number) => this.loader.deleteSet(id, false);
  /**
   * Stays open like loadImageset, so unsubscribing lets the pictures go. The blob is an empty
   * filler: the preview needs only the addresses.
   */
  protected readonly preview = (setId: string): Observable<ImageEntry[]> =>
    this.loader
      .loadImageset(setId)
      .pipe(map((set) => this.loader.slots.map((subject) => ({ subject, url: set[subject.value], image: new Blob() }))));
}
