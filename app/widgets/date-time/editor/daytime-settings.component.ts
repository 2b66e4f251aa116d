/*
 * Keeps the daytimes as one string with one code for each hour, where the position is the hour.
 * The chosen code is the only state held here; touching an hour emits settings with a new string,
 * and the hours are computed afresh when these come back through the input. Until a daytime is
 * chosen, touching an hour does nothing.
 */
import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import type { DateTimeCommonSettings, DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { DaytimeImageSetService } from '../../image-sets/image-set.services';
import { Daytimes, daytimeAt } from '../daytimes';
import { keptImageSet } from './kept-image-set';

/** By the codes of the daytimes. */
const colors: Record<string, string> = { 1: '#ee4015', 2: '#ffcd80', 3: '#ffff70', 4: '#6ba6f9', 5: '#475d85', 6: '#1c1450' };

/** Which hour belongs to which part of the day: choose a part, then touch its hours. */
@Component({
  selector: 'widget-date-time-daytime-settings',
  templateUrl: './daytime-settings.component.html',
  styleUrl: './daytime-settings.component.css',
  host: { class: 'dialog-body', '[style.--chosen]': 'colors[chosen() ?? ""]', '[class.choosing]': '!!chosen()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DaytimeSettingsComponent {
  readonly settings = input.required<DateTimeTypeSettings>();
  readonly commonSettings = input.required<DateTimeCommonSettings>();
  readonly settingsChange = output<DateTimeTypeSettings>();

  protected readonly daytimes = Daytimes;
  /**
   * The host bindings reach only members of the class, not constants beside it.
   */
  protected readonly colors = colors;
  /** Code of the daytime that touched hours get. */
  protected readonly chosen = signal<string | undefined>(undefined);
  /**
   * The index in the string serves as the hour, so the first code stands for hour 0. Hours whose
   * code yields no daytime still get an entry, with a name that says so.
   */
  protected readonly hours = computed(() => {
    const { daytimeHours } = this.settings();
    return [...daytimeHours].map((code, hour) => ({ code, name: daytimeAt(hour, daytimeHours)?.name ?? 'Keine Tageszeit' }));
  });

  /**
   * Has to be called while the component is created, as it injects the loader and subscribes to
   * the sets.
   */
  private readonly keptImageSet = keptImageSet(DaytimeImageSetService);

  protected assign(hour: number): void {
    const code = this.chosen();
    if (!code) return;
    const { daytimeHours, imageSet } = this.settings();
    // Swaps one character and keeps the length: with "6611", hour 1 and code 2 this gives "6" +
    // "2" + "11", so "6211". This holds only for codes of one character and hours within the
    // string.
    this.settingsChange.emit({
      ...this.settings(),
      daytimeHours: daytimeHours.slice(0, hour) + code + daytimeHours.slice(hour + 1),
      imageSet: this.keptImageSet(imageSet),
    });
  }
}
