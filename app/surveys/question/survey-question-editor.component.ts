/*
 * Edits one survey question together with its answer options. The methods here that change the
 * question go through set, which hands a changed copy to the two-way bound model, so the parent
 * sees each step. The pending files belong to the whole survey and are told apart by their
 * targetIdentifier; this class replaces the question's thumbnail among them and takes out the file
 * of a removed option. renewSpeech and createThumbnail work on the rendered view, so both need the
 * editor to be on the screen.
 */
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
import { SpeechRenewal } from '../../core/media/sound/speech-renewal';
import { createNewQuestionAnswer } from '../../core/resources/surveys/survey-drafts';
import { type PendingSurveyFile, targetOf } from '../../core/resources/surveys/pending-survey-file';
import { MediaAudioPlaybackService } from '../../editing/simple-contents/media-audio-playback.service';
import { drawThumbnail } from '../../editing/thumbnail';
import type { QuestionContent } from '../../model/contents/question-content';
import { SurveyDisplayStyle, SurveyDisplayStyleOptions, TriStateOptions } from '../../model/contents/survey-display-style';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import type { SurveyQuestion } from '../../model/surveys/survey';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { OverlaySupervisor } from '../../shell/overlays/overlay-supervisor';
import { SurveyQaEditorPanelComponent } from './survey-qa-editor-panel.component';

/**
 * With five options canAdd still holds; the sixth makes it false.
 */
const MOST_OPTIONS = 6;

/** A question above its answers, as participants will see them. */
@Component({
  selector: 'frontend-survey-question-editor',
  imports: [Button, FormFieldComponent, FormsModule, Select, SurveyQaEditorPanelComponent],
  // Of all its panels only one has a pop-up open.
  providers: [OverlaySupervisor],
  templateUrl: './survey-question-editor.component.html',
  styleUrl: './survey-question-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyQuestionEditorComponent {
  private readonly speechRenewal = inject(SpeechRenewal);

  readonly question = model.required<SurveyQuestion>();
  /** Of the whole survey. */
  readonly fileData = model.required<readonly PendingSurveyFile[]>();
  /** The survey has been answered: options neither come nor go. */
  readonly lockOptions = input.required<boolean>();
  /** Of the survey. */
  readonly defaultStyle = input.required<SurveyDisplayStyle>();

  private readonly surface = viewChild.required<ElementRef<HTMLElement>>('surface');
  /**
   * A signal query: isBusy follows panels that come and go with the options.
   */
  private readonly panels = viewChildren(SurveyQaEditorPanelComponent);
  /** A picture or a sound is on its way into one of the panels. */
  readonly isBusy = computed(() => this.panels().some((panel) => panel.isBusy()));

  /**
   * Without a style of its own the question follows the survey's, also when that changes later.
   */
  protected readonly style = computed(() => this.question().displayStyle ?? this.defaultStyle());
  /**
   * Two options to a row, rounded up: five options give 5 / 2 = 2.5, so three rows.
   */
  protected readonly rows = computed(() => Math.ceil(this.question().answerOptions.length / 2));
  protected readonly canAdd = computed(() => !this.lockOptions() && this.question().answerOptions.length < MOST_OPTIONS);
  /** There must be something to choose; else nothing could follow the question. */
  protected readonly canRemove = computed(() => !this.lockOptions() && this.question().answerOptions.length > 1);

  protected readonly styles = SurveyDisplayStyle;
  protected readonly colors = PanelColorPresets;
  protected readonly displayStyles = SurveyDisplayStyleOptions;
  protected readonly triStates = TriStateOptions;
  protected readonly targetOf = targetOf;

  constructor() {
    const playback = inject(MediaAudioPlaybackService);
    // What is playing is asked at the moment of destruction, not when the editor is set up; no
    // sound goes on after its controls have gone.
    inject(DestroyRef).onDestroy(() => playback.stop(playback.currentlyPlaying()));
  }

  renewSpeech(): Promise<void> {
    // Asks the panels as they are now, so a sound replaced a moment ago counts in its latest
    // state.
    const sounds = this.panels().map((panel) => panel.soundInPlace());
    return this.speechRenewal.renew(sounds, true);
  }

  /** Draws the question as it stands there. When that fails, everything else is kept. */
  async createThumbnail(): Promise<void> {
    // The promise resolves even when the drawing fails. As fileData is touched only after the
    // drawing, an earlier thumbnail then stays.
    try {
      const file = await drawThumbnail(this.surface().nativeElement);
      const targetIdentifier = targetOf('t', this.question().id);
      // The earlier thumbnail of this question makes way, so there is one file at most for the
      // target. The update works on the list as it is after the wait, which keeps files that were
      // added during the drawing.
      this.fileData.update((files) => [
        ...files.filter((other) => other.targetIdentifier !== targetIdentifier),
        { file, targetIdentifier, type: 'picture' },
      ]);
    } catch (error) {
      console.error('Error converting thumbnail to file:', error);
    }
  }

  protected set(settings: Partial<SurveyQuestion>): void {
    // A new object, since the signal wouldn't notice a change inside the old one. Fields that
    // settings doesn't name keep their values.
    this.question.update((question) => ({ ...question, ...settings }));
  }

  protected setOptionContent(id: number, content: QuestionContent): void {
    // The option with this id is copied; the others stay the same objects in the same order.
    this.set({ answerOptions: this.question().answerOptions.map((option) => (option.id === id ? { ...option, content } : option)) });
  }

  protected addOption(isFreeText: boolean): void {
    // The limit isn't checked here: callers have to ask canAdd first. The number passed on counts
    // the new option too, so with three options there it is 4.
    const { answerOptions } = this.question();
    this.set({ answerOptions: [...answerOptions, createNewQuestionAnswer(answerOptions.length + 1, isFreeText)] });
  }

  protected removeOption(id: number): void {
    this.set({ answerOptions: this.question().answerOptions.filter((option) => option.id !== id) });
    // Else the file would stay in the survey's list for an option that is gone.
    this.fileData.update((files) => files.filter(({ targetIdentifier }) => targetIdentifier !== targetOf('a', id)));
  }
}
