/*
 * Collects the location, the forecast settings and the spoken text of a weather widget and closes
 * the dialog with all of them. The signals start from the stored record, if there is one, and
 * `locate` and `forecast` replace their values. `settings` joins them with the speech, and `save`
 * reads it. The same `settings`, compared with `start`, tells whether there are unsaved changes.
 */
import { ChangeDetectionStrategy, Component, computed, signal, viewChild } from '@angular/core';
import { deepEqual } from '../../../core/platform/deep-equal';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import type { WeatherWidgetRequest } from '../../../model/mappers/records/widget.record';
import { weatherSettingsFromResponse } from '../../../model/mappers/weather-widget.mapper';
import type { ForecastSettings, LocationSettings, WeatherSettings } from '../../../model/widgets/weather-settings';
import type { WidgetSettings } from '../../../model/widgets/widget-settings';
import { StepsComponent } from '../../../staff-kit/steps/steps.component';
import { type WidgetEditorData, editedSpeech } from '../../shared/editor/widget-editor-data';
import { WidgetTtsSettingsComponent } from '../../shared/speech-settings/widget-tts-settings.component';
import { MapLocationComponent } from './map-location.component';
import { WeatherSettingsEditorComponent } from './weather-settings-editor.component';

/** Makes or changes a weather widget, in steps. */
@Component({
  selector: 'widget-weather-editor-dialog',
  imports: [MapLocationComponent, StepsComponent, WeatherSettingsEditorComponent, WidgetTtsSettingsComponent],
  templateUrl: './weather-editor-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherEditorDialogComponent {
  private readonly dialog = injectDialog<WidgetEditorData<WeatherWidgetRequest>, WidgetSettings>('Data for Weather Editor Dialog Missing');
  protected readonly data = this.dialog.data;
  /**
   * The fields below read `data` and `stored` while they are initialized, so both have to stay
   * above them.
   */
  private readonly stored = storedSettings(this.data.data);

  protected readonly steps = ['Standort', 'Einstellungen', ...(this.data.displayTts ? ['Versprachlichung'] : [])];
  /**
   * Counts from 1, so step 2 in `isReady` is 'Einstellungen'.
   */
  protected readonly step = signal(1);
  /** For a new widget these come from the steps. */
  protected readonly locationSettings = signal(this.stored?.locationSettings);
  protected readonly forecastSettings = signal(this.stored?.forecastSettings);
  protected readonly speech = editedSpeech(this.data);
  private readonly map = viewChild(MapLocationComponent);
  /**
   * In step 1 a new widget has no forecast settings yet, so they are asked for in step 2 only.
   * Without a map in the view, `map()` is undefined and holds nothing up.
   */
  protected readonly isReady = computed(
    () => !!this.locationSettings() && !this.map()?.isSearching() && (this.step() !== 2 || !!this.forecastSettings()),
  );

  private readonly settings = computed(() => ({
    locationSettings: this.locationSettings(),
    forecastSettings: this.forecastSettings(),
    tts: this.speech.current(),
  }));
  /** Before anybody changed anything. */
  private readonly start = this.settings();

  constructor() {
    protectChanges(() => !deepEqual(this.start, this.settings()));
  }

  protected locate(settings: LocationSettings): void {
    // For a new widget the first location becomes part of the starting point, so it doesn't count
    // as a change, but a different one after it does. `start` is changed in place; the `set` below
    // makes `settings` build a new object to compare it with.
    this.start.locationSettings ??= settings;
    this.locationSettings.set(settings);
  }

  protected forecast(settings: ForecastSettings): void {
    this.start.forecastSettings ??= settings;
    this.forecastSettings.set(settings);
  }

  /**
   * Does nothing while the location or the forecast settings are missing.
   */
  protected save(): void {
    const { tts, locationSettings, forecastSettings } = this.settings();
    if (locationSettings && forecastSettings) this.dialog.close({ tts, weatherSettings: { forecastSettings, locationSettings } });
  }
}

/**
 * Undefined for a new widget, which has no record yet.
 */
function storedSettings(record: WeatherWidgetRequest | undefined): WeatherSettings | undefined {
  return record && weatherSettingsFromResponse({ forecastSettings: record.forecast, locationSettings: record.location });
}
