import type { Observable } from 'rxjs';
import type { Dialogs } from '../../../core/dialogs/dialogs';
import type { DateTimeWidgetRecord, WeatherWidgetRequest, WidgetContentRequest } from '../../../model/mappers/records/widget.record';
import type { WidgetSettings } from '../../../model/widgets/widget-settings';
import type { WidgetEditorData } from './widget-editor-data';

type Speech = WidgetContentRequest['textToSpeech'];

/**
 * Opens the dialogs in which staff make and change widgets. A stream delivers the widget when it was saved, and else only
 * ends. `toWidgetContentRequest` makes of it what a page holds.
 */
export class WidgetEditorDialogs {
  constructor(
    private readonly dialogs: Dialogs,
    /** `createTtsFunction` of the speech service. */
    private readonly ttsFn: WidgetEditorData<unknown>['ttsFn'],
  ) {}

  /** @param displayTts asks also how the widget speaks */
  openWeather(displayTts: boolean, tts?: Speech, data?: WeatherWidgetRequest): Observable<WidgetSettings> {
    const load = () => import('../../weather/editor/weather-editor-dialog.component').then((m) => m.WeatherEditorDialogComponent);
    return this.open(load, 'Wetter', { displayTts, tts, data });
  }

  openDateTime(displayTts: boolean, tts?: Speech, data?: DateTimeWidgetRecord): Observable<WidgetSettings> {
    const load = () => import('../../date-time/editor/date-time-editor-dialog.component').then((m) => m.DateTimeEditorDialogComponent);
    return this.open(load, 'Datum & Zeit', { displayTts, tts, data });
  }

  edit(displayTts: boolean, { weather, dateTime, textToSpeech }: WidgetContentRequest): Observable<WidgetSettings> {
    if (weather) return this.openWeather(displayTts, textToSpeech, weather);
    if (dateTime) return this.openDateTime(displayTts, textToSpeech, dateTime);
    throw new Error('Invalid data provided. Type data for one of the widget types must be set');
  }

  private open<Settings>(
    load: Parameters<Dialogs['open']>[0],
    header: string,
    data: Omit<WidgetEditorData<Settings>, 'ttsFn'>,
  ): Observable<WidgetSettings> {
    return this.dialogs.open(load, {
      header,
      data: { ttsFn: this.ttsFn, ...data },
      // The same for all steps, so that nothing jumps.
      width: 'min(48rem, 100vw - var(--space-2))',
      height: 'min(46rem, 100vh - var(--space-4))',
    });
  }
}
