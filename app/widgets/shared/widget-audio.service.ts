/*
 * Turns widgets into speech requests and carries the two subjects by which a page and its widgets
 * agree on playing. `composeTts` asks `textsOf` for the words of each widget and adds that
 * widget's voice, speed and pause. The subjects are only offered here: others push into them and
 * listen. The weather service is imported dynamically, so its code isn't a static dependency of
 * this one.
 */
import { Injectable, inject } from '@angular/core';
import { Subject, catchError, firstValueFrom, map, of, switchMap } from 'rxjs';
import { lazyInstance } from '../../core/platform/lazy-instance';
import type { TtsRequest } from '../../core/media/sound/tts.service';
import type { WeatherSettings } from '../../model/widgets/weather-settings';
import type { WidgetSettings } from '../../model/widgets/widget-settings';
import { canSpeak } from '../date-time/date-time-options';
import { noForecast } from '../weather/weather-info-text';
import { DateTimeService } from '../date-time/date-time.service';

/** Lets widgets speak. */
@Injectable({ providedIn: 'root' })
export class WidgetAudioService {
  private readonly dateTimeService = inject(DateTimeService);
  private readonly weatherService$ = lazyInstance(() => import('../weather/weather.service').then((m) => m.WeatherService));

  /** Lists of widgets that are to speak now. The page that is shown speaks for them: the widgets themselves needn't listen. */
  readonly widget$ = new Subject<readonly WidgetSettings[]>();
  /** A list has been heard, or there was nothing to hear. */
  readonly finishedPlaying$ = new Subject<void>();

  /** What the widgets have to say, the same words only once. */
  async composeTts(widgets: readonly WidgetSettings[]): Promise<TtsRequest[]> {
    const requests: TtsRequest[] = [];
    // One widget after the other, because the order of the list is the order of speaking and
    // decides whose voice says repeated words.
    for (const widget of widgets) {
      const { voice, speechSpeed: speed, sentencePause: sentenceBoundaryLength } = widget.tts;
      for (const text of await this.textsOf(widget)) {
        // Only the text is compared, not the voice: if Conrad and then Katja say "Hallo", Conrad's
        // request stays alone. The text itself goes out untrimmed.
        if (text.trim() && !requests.some((request) => request.text === text)) {
          requests.push({ text, voice, speed, sentenceBoundaryLength });
        }
      }
    }
    return requests;
  }

  /**
   * Gives none, one or two texts, the weather before date and time.
   */
  private async textsOf({ weatherSettings, dateTimeSettings }: WidgetSettings): Promise<string[]> {
    const texts: string[] = [];
    if (weatherSettings) texts.push(await this.forecastOf(weatherSettings));
    if (dateTimeSettings && canSpeak(dateTimeSettings.typeSettings.transcriptionTemplate)) {
      texts.push(this.dateTimeService.createTtsText(dateTimeSettings.common.timezone, dateTimeSettings.typeSettings));
    }
    return texts;
  }

  /**
   * A failed forecast is logged and replaced by `noForecast`, so that the other widgets still get
   * to speak. The catch covers the forecast and the text made of it, not `weatherService$` itself.
   */
  private forecastOf(settings: WeatherSettings): Promise<string> {
    const text$ = this.weatherService$.pipe(
      switchMap((service) =>
        service.getWeatherData(settings).pipe(
          map((data) => data.weatherDays.map((day) => service.getWeatherInfoText(data, day)).join('\n')),
          catchError((error: unknown) => {
            console.error(error);
            return of(noForecast);
          }),
        ),
      ),
    );
    // Takes the first forecast and unsubscribes, even if the stream would go on.
    return firstValueFrom(text$);
  }
}
