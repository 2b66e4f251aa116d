/*
 * Turns the settings of a weather widget into a forecast, a set of pictures and a number of days
 * that fit the width, and a chosen day into a speech request. Forecast and pictures follow the
 * settings signal, so new settings need no extra call. The component plays nothing itself: it
 * emits the text along with the voice settings.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { TtsRequest } from '../../../core/media/sound/tts.service';
import { ReachableDirective } from '../../../interaction/reachable.directive';
import type { WeatherSettings } from '../../../model/widgets/weather-settings';
import type { WidgetSpeechSettings } from '../../../model/widgets/widget-settings';
import { WeatherImageSetService } from '../../image-sets/image-set.services';
import { shownImageSet } from '../../image-sets/shown-image-set';
import type { WeatherData, WeatherDay } from '../weather-data';
import { getWeatherInfoText, noForecast } from '../weather-info-text';
import { currentForecast } from './current-forecast';
import { daysInView } from './days-in-view';
import { hostSize } from '../../../core/platform/browser/host-size';
import { SlidingRowComponent } from './sliding-row.component';
import { WeatherDetailDayComponent } from './weather-detail-day.component';
import { WeatherOverviewComponent } from './weather-overview.component';

/** The forecast for a place. A day says what it shows when it is touched. */
@Component({
  selector: 'widget-weather',
  imports: [ReachableDirective, SlidingRowComponent, WeatherDetailDayComponent, WeatherOverviewComponent],
  templateUrl: './weather-widget.component.html',
  styleUrl: './weather-widget.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherWidgetComponent {
  private readonly size = hostSize();

  readonly weatherSettings = input.required<WeatherSettings>();
  readonly ttsSettings = input.required<WidgetSpeechSettings>();
  readonly ttsRequest = output<TtsRequest>();

  /**
   * Has to be set up in an injection context and after the settings input above, since the helper
   * injects services and takes that signal at once.
   */
  protected readonly data = currentForecast(this.weatherSettings);
  /**
   * The computed narrows the source to the forecast settings: as long as that object stays the
   * same, other changes, such as a new place, don't reach the pictures.
   */
  protected readonly iconSet = shownImageSet(
    WeatherImageSetService,
    computed(() => this.weatherSettings().forecastSettings),
  );
  /**
   * Without a forecast this is 0. A width of 800 has passed the limits 500 and 690, so of 7 days 3
   * are in view.
   */
  protected readonly daysInView = computed(() => daysInView(this.size().width, this.data()?.weatherDays.length ?? 0));

  protected readonly textOf = getWeatherInfoText;
  protected readonly noForecast = noForecast;

  protected transcribeWeather(data: WeatherData, day: WeatherDay): void {
    const { voice, speechSpeed: speed, sentencePause: sentenceBoundaryLength } = this.ttsSettings();
    this.ttsRequest.emit({ text: getWeatherInfoText(data, day), voice, speed, sentenceBoundaryLength });
  }
}
