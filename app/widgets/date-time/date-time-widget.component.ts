/*
 * Shows the date or time display that the settings ask for and, on request, hands a text to
 * whoever listens to ttsRequest; it plays no sound itself. What is computed here derives from the
 * settings inputs, and a running clock feeds the description. A widget that can speak has no
 * description, while a picture that can't is labelled on the host as an image. speak() takes no
 * text from these signals but has the service write it anew.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import type { TtsRequest } from '../../core/media/sound/tts.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { DateTimeSettings } from '../../model/widgets/date-time-settings';
import { DateTimeTypeOptions } from '../../model/widgets/widget-names';
import type { WidgetSpeechSettings } from '../../model/widgets/widget-settings';
import { canSpeak } from './date-time-options';
import { DateTimeService } from './date-time.service';
import { defaultTemplates } from './default-templates';
import { AnalogClockWidgetComponent } from './displays/analog-clock-widget.component';
import { CalendarWidgetComponent } from './displays/calendar-widget.component';
import { DayWidgetComponent } from './displays/day-widget.component';
import { DaytimeWidgetComponent } from './displays/daytime-widget.component';
import { DigitalClockWidgetComponent } from './displays/digital-clock-widget.component';
import { MonthWidgetComponent } from './displays/month-widget.component';
import { runningTime } from './displays/running-time';
import { SeasonWidgetComponent } from './displays/season-widget.component';
import { TextClockWidgetComponent } from './displays/text-clock-widget.component';
import { fillTranscription } from './transcription';

/** Shows the time or the date, and says it when it is touched. */
@Component({
  selector: 'widget-date-time',
  imports: [
    AnalogClockWidgetComponent,
    CalendarWidgetComponent,
    DayWidgetComponent,
    DaytimeWidgetComponent,
    DigitalClockWidgetComponent,
    MonthWidgetComponent,
    NgTemplateOutlet,
    ReachableDirective,
    SeasonWidgetComponent,
    TextClockWidgetComponent,
  ],
  templateUrl: './date-time-widget.component.html',
  styleUrl: './date-time-widget.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[attr.role]': 'description() && "img"', '[attr.aria-label]': 'description()' },
})
export class DateTimeWidgetComponent {
  private readonly dateTimeService = inject(DateTimeService);

  readonly ttsSettings = input.required<WidgetSpeechSettings>();
  readonly dateTimeSettings = input.required<DateTimeSettings>();
  /** The page's cell. */
  readonly container = input.required<Element>();
  readonly ttsRequest = output<TtsRequest>();

  protected readonly canSpeak = computed(() => canSpeak(this.dateTimeSettings().typeSettings.transcriptionTemplate));
  protected readonly name = computed(
    () => DateTimeTypeOptions.find(({ value }) => value === this.dateTimeSettings().common.type)?.description,
  );
  /**
   * Minutes are enough, as the default templates name nothing finer. The date is in the format
   * too, because some of them name the day, the month or the season.
   */
  private readonly time = runningTime(
    computed(() => this.dateTimeSettings().common.timezone),
    () => 'YYYY-MM-DD HH:mm',
  );
  /** Of pictures that can't be touched, for those who don't see them. */
  protected readonly description = computed(() => {
    const { common, typeSettings } = this.dateTimeSettings();
    // Null takes both attributes off the host. A text clock needs no label, since its text can be
    // read as it is.
    if (this.canSpeak() || common.type === 'clockText') return null;
    // Only the template is replaced: the hours of the daytimes and the choice of seasons stay the
    // widget's own. For clockAnalog at 08:05 this gives "Es ist 8 Uhr 5."
    return fillTranscription({ ...typeSettings, transcriptionTemplate: defaultTemplates[common.type] }, this.time());
  });

  protected speak(): void {
    const { common, typeSettings } = this.dateTimeSettings();
    const { voice, speechSpeed: speed, sentencePause: sentenceBoundaryLength } = this.ttsSettings();
    // The text is made at the moment of the call, so a template with {second} is exact, which the
    // time above, kept by the minute, would not be.
    this.ttsRequest.emit({
      text: this.dateTimeService.createTtsText(common.timezone, typeSettings),
      voice,
      speed,
      sentenceBoundaryLength,
    });
  }
}
