import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { TtsRequest } from '../../../core/media/sound/tts.service';
import type { WeatherWidgetRequest, WidgetContentRequest } from '../../../model/mappers/records/widget.record';
import { weatherSettingsFromResponse } from '../../../model/mappers/weather-widget.mapper';
import { toWidgetContentRequest } from '../../../model/mappers/widget-content.mapper';
import { defaultTtsVoice } from '../../../model/options/tts-languages';
import type { ForecastSettings, LocationSettings } from '../../../model/widgets/weather-settings';
import type { WidgetSettings, WidgetSpeechSettings } from '../../../model/widgets/widget-settings';
import { WidgetEditorStepsComponent } from '../../shared/editor/widget-editor-steps.component';
import { WidgetTtsSettingsComponent } from '../../shared/speech-settings/widget-tts-settings.component';
import { MapLocationComponent } from './map-location.component';
import { WeatherSettingsEditorComponent } from './weather-settings-editor.component';

export interface WeatherEditorData {
  /** Makes speech to listen to. */
  ttsFn: (request: TtsRequest) => Observable<Blob>;
  /** Those of the widget that is changed, as they are stored; absent for a new one. */
  tts?: WidgetContentRequest['textToSpeech'];
  data?: WeatherWidgetRequest;
  /** Whether it is asked how the widget speaks. */
  displayTts: boolean;
}

const usualSpeech: WidgetSpeechSettings = { sentencePause: 1000, speechSpeed: 1, voice: defaultTtsVoice };

/** Makes or changes a weather widget, in steps. */
@Component({
  selector: 'widget-weather-editor-dialog',
  imports: [MapLocationComponent, WeatherSettingsEditorComponent, WidgetEditorStepsComponent, WidgetTtsSettingsComponent],
  templateUrl: './weather-editor-dialog.component.html',
  styles: `
    :host {
      width: min(48rem, 100vw - 4 * var(--space-2));
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherEditorDialogComponent {
  protected readonly dialog = injectDialog<WeatherEditorData, WidgetSettings>('Data for Weather Editor Dialog Missing');
  private readonly stored = storedSettings(this.dialog.data.data);

  protected readonly labels = ['Standort', 'Einstellungen', ...(this.dialog.data.displayTts ? ['Versprachlichung'] : [])];
  protected readonly step = signal(1);
  protected readonly locationSettings = signal<LocationSettings | undefined>(this.stored?.locationSettings);
  protected readonly forecastSettings = signal<ForecastSettings | undefined>(this.stored?.forecastSettings);
  protected readonly speech = signal<WidgetSpeechSettings | undefined>(undefined);
  /** What the speech step begins with, also when somebody comes back to it. */
  protected readonly knownSpeech = computed(() => {
    const tts = this.speech();
    return tts ? toWidgetContentRequest({ tts }).textToSpeech : this.dialog.data.tts;
  });

  protected save(): void {
    const [locationSettings, forecastSettings] = [this.locationSettings(), this.forecastSettings()];
    const tts = this.dialog.data.displayTts ? this.speech() : usualSpeech;
    if (locationSettings && forecastSettings && tts) this.dialog.close({ tts, weatherSettings: { forecastSettings, locationSettings } });
  }
}

function storedSettings(record: WeatherWidgetRequest | undefined) {
  return record && weatherSettingsFromResponse({ forecastSettings: record.forecast, locationSettings: record.location });
}
