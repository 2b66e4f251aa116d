/*
 * Offers the view, the length and the image set of a forecast and emits the complete settings at
 * the start and whenever a choice changes. The choices are linked signals: they begin with
 * `initialSettings`, can be set by hand, and begin anew when that input changes. The image sets
 * come from the defaults, the service and those created here, and `imageSet` is looked up in this
 * joined list.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { catchError, defer, map, of } from 'rxjs';
import { action } from '../../../core/dialogs/action';
import type { ForecastSettings } from '../../../model/widgets/weather-settings';
import { ImageSetCreation } from '../../image-sets/admin/image-set-creation';
import type { ImageSetOption } from '../../image-sets/image-set';
import { WeatherImageSetService } from '../../image-sets/image-set.services';
import { ForecastLengthOptions, ForecastViewOptions, forecastDaysFromOption } from './forecast-options';
import { ImageSetSelectorComponent } from './image-set-selector.component';

/** How much of the forecast a widget shows, and in which pictures. */
@Component({
  selector: 'widget-weather-settings',
  imports: [FormsModule, ImageSetSelectorComponent, Select],
  templateUrl: './weather-settings-editor.component.html',
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherSettingsEditorComponent {
  private readonly imageSetService = inject(WeatherImageSetService);
  private readonly imageSetCreation = inject(ImageSetCreation);

  readonly initialSettings = input<ForecastSettings>();
  readonly weatherSettings = output<ForecastSettings>();

  protected readonly views = ForecastViewOptions;
  protected readonly lengths = ForecastLengthOptions;

  /**
   * A view type that isn't among the options, or none at all, gives the first option.
   */
  protected readonly view = linkedSignal(
    () => ForecastViewOptions.find(({ value }) => value === this.initialSettings()?.viewType) ?? ForecastViewOptions[0],
  );
  /**
   * The options hold text, so 3 days are looked up as '3d'. Without initial settings nothing
   * matches, and the first length is taken.
   */
  protected readonly length = linkedSignal(
    () => ForecastLengthOptions.find(({ value }) => value === `${this.initialSettings()?.forecastDays}d`) ?? ForecastLengthOptions[0],
  );

  /** Absent until the answer is there. */
  private readonly storedSets = toSignal(
    defer(() => this.imageSetService.getAvailableSets()).pipe(
      map((sets) => sets.map(({ data }): ImageSetOption => ({ description: data.name, value: data.documentGuid }))),
      catchError(() => of(this.presentSet())),
    ),
  );
  /**
   * Kept apart because the stored sets are asked for only once, so their list wouldn't learn of a
   * new one.
   */
  private readonly newSets = signal<ImageSetOption[]>([]);
  protected readonly imageSets = computed(() => [...this.imageSetService.defaultSets, ...(this.storedSets() ?? []), ...this.newSets()]);
  /**
   * Holds the wanted value even if the list doesn't contain it, while `imageSet` then falls back
   * to the first set of the list.
   */
  private readonly chosenSet = linkedSignal(() => this.initialSettings()?.imageSet);
  protected readonly imageSet = computed(() => this.imageSets().find(({ value }) => value === this.chosenSet()) ?? this.imageSets()[0]);

  protected readonly create = action(() => this.imageSetCreation.createWeatherSet(), {
    failure: 'Das Piktogrammset konnte nicht erstellt werden.',
    done: ({ data }) => {
      const set = { description: data.name, value: data.documentGuid };
      // The new set has to be in the list as well as chosen, or `imageSet` wouldn't find it and
      // would give the first set.
      this.newSets.update((sets) => [...sets, set]);
      this.choose(set);
    },
  });

  constructor() {
    effect(() => {
      // Read untracked, so that a new but equal input object alone doesn't make the effect emit
      // again. The unknown view type is passed on only as long as the view is still the initial
      // one.
      const initial = untracked(this.initialSettings);
      this.weatherSettings.emit({
        forecastDays: forecastDaysFromOption(this.length().value),
        // As long as nobody knows which sets there are, the widget keeps its own.
        imageSet: (this.storedSets() ? undefined : this.chosenSet()) ?? this.imageSet().value,
        viewType: this.view().value,
        unknownViewType: this.view().value === initial?.viewType ? initial.unknownViewType : undefined,
      });
    });
  }

  protected choose({ value }: ImageSetOption): void {
    this.chosenSet.set(value);
  }

  /** Where the list can't be had, a widget keeps the set that it has. */
  private presentSet(): ImageSetOption[] {
    // A default set, or none, needs no entry here, since the defaults are in the list anyway.
    const value = this.initialSettings()?.imageSet;
    const isKnown = !value || this.imageSetService.defaultSets.some((set) => set.value === value);
    return isKnown ? [] : [{ value, description: 'Bisheriges Piktogrammset' }];
  }
}
