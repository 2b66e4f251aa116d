/*
 * Shows what a cell's widget has, weather, date and time or both below each other, with the same
 * speech settings for both. Speech leaves it in two ways: requests from the widgets inside are
 * passed on at once through `ttsRequest`, while `speech` composes them through
 * `WidgetAudioService` when the page asks. Clicks end at this element, so touching a widget
 * doesn't also reach the page.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { CellDisplay } from '../../content-display/cell-kinds/cell-display';
import type { TtsRequest } from '../../core/media/sound/tts.service';
import type { WidgetSettings } from '../../model/widgets/widget-settings';
import { DateTimeWidgetComponent } from '../date-time/date-time-widget.component';
import { WeatherWidgetComponent } from '../weather/display/weather-widget.component';
import { WidgetAudioService } from './widget-audio.service';

/** The widget of a page cell. */
@Component({
  selector: 'widget-display',
  imports: [DateTimeWidgetComponent, WeatherWidgetComponent],
  template: `
    @if (widget(); as widget) {
      @if (widget.weatherSettings; as weatherSettings) {
        <widget-weather [ttsSettings]="widget.tts" [weatherSettings]="weatherSettings" (ttsRequest)="ttsRequest.emit($event)" />
      }
      @if (widget.dateTimeSettings; as dateTimeSettings) {
        <widget-date-time
          [ttsSettings]="widget.tts"
          [dateTimeSettings]="dateTimeSettings"
          [container]="container()"
          (ttsRequest)="ttsRequest.emit($event)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 0;
      flex-direction: column;
      justify-content: center;
      width: 100%;
      min-height: 0;
      pointer-events: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  // The page around it plays and pauses when it is touched.
  host: { '(click)': '$event.stopPropagation()' },
})
export class WidgetDisplayComponent implements CellDisplay {
  private readonly widgetAudioService = inject(WidgetAudioService);

  /**
   * May be absent: then nothing is shown and `speech` gives an empty list.
   */
  readonly widget = input<WidgetSettings>();
  /** The page's cell. */
  readonly container = input.required<Element>();
  /** Somebody has touched a widget: this is to be heard at once. */
  readonly ttsRequest = output<TtsRequest>();

  /**
   * Composes the texts anew at each call from the widget of that moment. A single widget can give
   * two requests, the weather first, or just one if both parts say the same.
   */
  async speech(): Promise<TtsRequest[]> {
    const widget = this.widget();
    return widget ? this.widgetAudioService.composeTts([widget]) : [];
  }
}
