/*
 * Shows one answer that can speak or be chosen, and keeps no choice of its own: selected comes
 * from the parent, and toggleSelection asks the parent to change it. Clicks reach touch() through
 * the host and typed words reach write(); both may go on to toggle(), which stays silent while the
 * answer is closed. Just the participant's words flow both ways, through the text model.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import { SurveyDisplayStyle } from '../../model/contents/survey-display-style';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import type { SurveyAnswerOption } from '../../model/surveys/survey';
import { itemName } from '../shared/item-content';
import { SimpleCommonContentPanelDisplayComponent } from '../shared/simple-common-content-panel-display.component';
import { TextInputPanelDisplayComponent } from '../shared/text-input-panel-display.component';

/** One answer of a survey's question with its check box. */
@Component({
  selector: 'frontend-survey-content-option',
  imports: [NgTemplateOutlet, ReachableDirective, SimpleCommonContentPanelDisplayComponent, TextInputPanelDisplayComponent],
  templateUrl: './survey-content-option.component.html',
  styleUrl: './survey-content-option.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'touch($event)', '[class.in-row]': 'isInRow()', '[class.written]': 'option().isFreeText' },
})
export class SurveyContentOptionComponent {
  private readonly audioService = inject(AudioService);

  readonly option = input.required<SurveyAnswerOption>();
  readonly selected = input.required<boolean>();
  readonly displayStyle = input.required<SurveyDisplayStyle>();
  readonly disabled = input(false);
  /** Somebody has answered a moment ago. */
  readonly timeLockedUntil = input<Date>();
  /** The participant's own words. */
  readonly text = model('');
  readonly toggleSelection = output<void>();

  protected readonly color = PanelColorPresets.yellow;
  protected readonly isInRow = computed(() => this.displayStyle() === SurveyDisplayStyle.Row);
  /**
   * Without a time, 0 is compared, which lies in the past: the answer isn't locked.
   */
  protected readonly isLocked = computed(() => (this.timeLockedUntil()?.getTime() ?? 0) > Date.now());
  protected readonly isClosed = computed(() => this.disabled() || this.isLocked());
  protected readonly label = computed(() => itemName(this.option().content, 'Antwort') + (this.isLocked() ? ', noch gesperrt' : ''));

  protected toggle(): void {
    if (!this.isClosed()) this.toggleSelection.emit();
  }

  /** Who writes an answer means it. */
  protected write(text: string): void {
    // The words go up before the choice, so the parent has them when toggleSelection arrives. They
    // are set even if the answer is closed, as the check for that sits in toggle().
    this.text.set(text);
    // Without this condition, typing on in a chosen answer would ask for another toggle with each
    // change.
    if (!this.selected()) this.toggle();
  }

  /** Says what it stands for. What has no sound is chosen: nobody should touch a picture in vain. */
  protected touch(event: Event): void {
    const { audioContent } = this.option().content;
    // The sound also plays while the answer is closed. Clicks within a button or text field are
    // left to that control, so they don't toggle from here as well.
    if (audioContent) void this.audioService.playAudioContent(audioContent);
    else if (!(event.target as Element).closest('button, textarea, input')) this.toggle();
  }
}
