import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  computed,
  inject,
  input,
  model,
  viewChild,
  viewChildren,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { addOrReplaceFile, targetOf } from '../../core/resources/surveys/survey-target-filter';
import { MediaAudioPlaybackService } from '../../editing/simple-contents/media-audio-playback.service';
import { drawThumbnail } from '../../editing/thumbnail';
import type { QuestionContent } from '../../model/contents/question-content';
import { SurveyDisplayStyle, SurveyDisplayStyleOptions, TriStateOptions } from '../../model/contents/survey-display-style';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import type { SurveyAnswerOption, SurveyQuestion } from '../../model/surveys/survey';
import { OverlaySupervisor } from '../../shell/overlays/overlay-supervisor';
import {
  type EditedSurveyQuestion,
  MOST_OPTIONS,
  type QuestionPart,
  withContent,
  withNewAudio,
  withNewPicture,
  withOption,
  withoutAudio,
  withoutOption,
  withoutPicture,
} from './question-changes';
import { SurveyQaEditorPanelComponent } from './survey-qa-editor-panel.component';

/** A question above its answers, as participants will see them. */
@Component({
  selector: 'frontend-survey-question-editor',
  imports: [Button, FormsModule, Select, SurveyQaEditorPanelComponent],
  // Of all its panels only one has a pop-up open.
  providers: [OverlaySupervisor],
  templateUrl: './survey-question-editor.component.html',
  styleUrl: './survey-question-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyQuestionEditorComponent {
  readonly edited = model.required<EditedSurveyQuestion>();
  /** The survey has been answered: options neither come nor go. */
  readonly lockOptions = input.required<boolean>();
  /** Of the survey. */
  readonly defaultStyle = input.required<SurveyDisplayStyle>();

  private readonly surface = viewChild.required<ElementRef<HTMLElement>>('surface');
  private readonly panels = viewChildren(SurveyQaEditorPanelComponent);
  /** A picture or a sound is on its way into one of the panels. */
  readonly isBusy = computed(() => this.panels().some((panel) => panel.isBusy()));

  protected readonly question = computed(() => this.edited().question);
  protected readonly style = computed(() => this.question().displayStyle ?? this.defaultStyle());
  protected readonly rows = computed(() => Math.ceil(this.question().answerOptions.length / 2));
  protected readonly canAdd = computed(() => !this.lockOptions() && this.question().answerOptions.length < MOST_OPTIONS);
  /** A question needs something to choose; else nothing would follow it. */
  protected readonly canRemove = computed(() => !this.lockOptions() && this.question().answerOptions.length > 1);

  protected readonly styles = SurveyDisplayStyle;
  protected readonly colors = PanelColorPresets;
  protected readonly displayStyles = SurveyDisplayStyleOptions;
  protected readonly triStates = TriStateOptions;
  protected readonly changes = { withNewAudio, withNewPicture, withoutAudio, withoutPicture };

  constructor() {
    const playback = inject(MediaAudioPlaybackService);
    inject(DestroyRef).onDestroy(() => playback.stop(playback.currentlyPlaying()));
  }

  /** Draws the question as it stands there. Without a picture everything else is kept. */
  async createThumbnail(): Promise<void> {
    try {
      const picture = await drawThumbnail(this.surface().nativeElement);
      this.edited.update(({ question, files }) => ({
        question,
        files: addOrReplaceFile(targetOf('q', 't', question.id), 'picture', picture, files),
      }));
    } catch (error) {
      console.error('Error converting thumbnail to file:', error);
    }
  }

  protected setContent(part: QuestionPart, change: Partial<QuestionContent>): void {
    this.edited.update((edited) => withContent(edited, part, change));
  }

  protected change<Media>(
    changed: (edited: EditedSurveyQuestion, part: QuestionPart, media: Media) => EditedSurveyQuestion,
    part: QuestionPart,
    media: Media,
  ): void {
    this.edited.update((edited) => changed(edited, part, media));
  }

  protected addOption(isFreeText: boolean): void {
    this.edited.update((edited) => withOption(edited, isFreeText));
  }

  protected removeOption(option: SurveyAnswerOption): void {
    this.edited.update((edited) => withoutOption(edited, option));
  }

  protected set(settings: Partial<SurveyQuestion>): void {
    this.edited.update((edited) => ({ ...edited, question: { ...edited.question, ...settings } }));
  }
}
