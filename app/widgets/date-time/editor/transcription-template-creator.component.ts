/*
 * Holds the text being written and derives the marked parts, the completion and a preview from it.
 * The text starts from the input or from a default sentence for the type; afterwards typing,
 * completing and suggesting all go through write, which keeps the signal and the parent in step.
 * The parent hears the first text as soon as the component starts.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  type OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { Dialogs } from '../../../core/dialogs/dialogs';
import type { DateTimeCommonSettings } from '../../../model/widgets/date-time-settings';
import { UNWRITTEN, createDefaultDateTimeTypeSettings } from '../date-time-options';
import { defaultTemplates } from '../default-templates';
import { runningTime } from '../displays/running-time';
import { fillTranscription } from '../transcription';
import { HelpButtonComponent } from './help-button.component';
import { completionOf, markPlaceholders } from './template-marks';

/** A text with placeholders, which are marked and completed while somebody writes. */
@Component({
  selector: 'widget-transcription-text-template-creator',
  imports: [HelpButtonComponent],
  templateUrl: './transcription-template-creator.component.html',
  styleUrl: './transcription-template-creator.component.css',
  host: { class: 'form-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TranscriptionTemplateCreatorComponent implements OnInit {
  private readonly dialogs = inject(Dialogs);

  /** What to begin with; absent or not written yet: a sentence that suits the widget. */
  readonly starterText = input<string>();
  readonly commonSettings = input.required<DateTimeCommonSettings>();
  readonly disabled = input(false);
  /** At the start and after each change. */
  readonly template = output<string>();

  private readonly area = viewChild.required<ElementRef<HTMLTextAreaElement>>('area');
  /**
   * Can be written to, yet starts over when the starter text changes. Only an absent or unwritten
   * starter is replaced by the default sentence; an empty one stays empty, as it belongs to a
   * widget that is silent.
   */
  protected readonly text = linkedSignal(() => {
    const starter = this.starterText() ?? UNWRITTEN;
    return starter === UNWRITTEN ? defaultTemplates[this.commonSettings().type] : starter;
  });
  protected readonly parts = computed(() => markPlaceholders(this.text()));
  /**
   * Nothing is offered while disabled, which also makes complete leave the keys alone.
   */
  protected readonly completion = computed(() => (this.disabled() ? '' : completionOf(this.text())));

  private readonly time = runningTime(
    computed(() => this.commonSettings().timezone),
    () => 'YYYY-MM-DD HH:mm:ss',
  );
  /**
   * Only the sentence and the timezone are the widget's own; the other type settings are defaults
   * here.
   */
  protected readonly preview = computed(() =>
    fillTranscription({ ...createDefaultDateTimeTypeSettings(), transcriptionTemplate: this.text() }, this.time()),
  );

  ngOnInit(): void {
    // Not possible in the constructor, where required inputs have no value yet. Without it, a
    // default sentence that nobody touches would never reach the parent.
    this.template.emit(this.text());
  }

  /** For a widget that says nothing yet. */
  suggest(): void {
    // A text of spaces only counts as empty; anything else is kept.
    if (!this.text().trim()) this.write(defaultTemplates[this.commonSettings().type]);
  }

  protected write(text: string): void {
    this.text.set(text);
    this.template.emit(text);
  }

  /** By the tabulator or the right arrow, where these have nothing else to do. */
  protected complete(event: Event): void {
    const area = this.area().nativeElement;
    const completion = this.completion();
    // With the cursor or a selection before the end, or nothing to complete, the key keeps its
    // usual effect.
    if (!completion || area.selectionStart < area.value.length) return;
    event.preventDefault();
    // Start and end are both the length, so nothing is replaced: "{hour} und {mi" becomes "{hour}
    // und {minute}" with the cursor behind it.
    area.setRangeText(completion, area.value.length, area.value.length, 'end');
    // Setting the range by code fires no input event, so the new text has to be passed on by hand.
    this.write(area.value);
  }

  protected showHelp(): void {
    const load = () => import('./placeholder-info-dialog.component').then((m) => m.PlaceholderInfoDialogComponent);
    // A plain value is enough here, as the help window runs its own clock from the timezone.
    const data = { timezone: this.commonSettings().timezone };
    this.dialogs.open(load, { header: 'Platzhalter Versprachlichung', data, dismissable: true }).subscribe();
  }
}
