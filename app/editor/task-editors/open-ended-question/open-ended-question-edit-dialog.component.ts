/*
 * Edits one or two open-ended questions, each in an editor of its own, and hands back their
 * content together with their files. Questions and points are signals whose values are replaced,
 * not altered, and the check for unsaved changes rests on that. Files live in two places until the
 * end: those of former visits in `files`, those added now in `fileData`, which the editors share.
 * `finish` joins them, after the text being written has been taken over and the speech renewed,
 * and adds a thumbnail.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { action } from '../../../core/dialogs/action';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import { SpeechRenewal } from '../../../core/media/sound/speech-renewal';
import type { EditedOpenEndedQuestions } from '../../../model/editor/content-requests';
import { fromQuestionContentRequest, toQuestionContentRequest } from '../../../model/mappers/question-content.mapper';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import type { QuestionFile } from '../../../editing/simple-contents/question-file';
import { OpenEndedQuestionService } from '../../../editing/content-kinds/open-ended-question/open-ended-question.service';
import { copyTaskFiles, createTaskFiles, removeTaskPart } from '../../../editing/files/task-files';
import { MediaAudioPlaybackService } from '../../../editing/simple-contents/media-audio-playback.service';
import { drawThumbnail } from '../../../editing/thumbnail';
import type { TaskEditorData, TaskEditorResult } from '../task-editors';
import { type EditedQuestion, OpenEndedQuestionEditorComponent } from './open-ended-question-editor.component';

const MOST_QUESTIONS = 2;

/** Staff ask what participants answer in their own words. */
@Component({
  selector: 'frontend-open-ended-question-edit-dialog',
  imports: [Button, DialogFrameComponent, FormsModule, InputNumber, OpenEndedQuestionEditorComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" withIcons [action]="apply" [confirmDisabled]="isBusy()" [submitOnEnter]="false">
      <div #surface class="questions">
        @for (question of questions(); track question.id) {
          <frontend-open-ended-question-editor
            [content]="question"
            [deletable]="$index > 0"
            [index]="$index"
            [fileData]="fileData"
            (contentChange)="updateQuestion($event, $index)"
            (requestRemoval)="removeQuestion($index)"
          />
        }
      </div>
      <div start class="settings">
        <label for="question-points">Punkte</label>
        <p-inputnumber
          buttonLayout="horizontal"
          incrementButtonIcon="custom-icon-add"
          decrementButtonIcon="custom-icon-remove"
          inputId="question-points"
          suffix=" Punkte"
          [inputSize]="8"
          [max]="10"
          [min]="1"
          [showButtons]="true"
          [ngModel]="points()"
          (ngModelChange)="points.set($event ?? 1)"
        />
        <p-button
          label="Frage Hinzufügen"
          icon="custom-icon-add"
          severity="secondary"
          [outlined]="true"
          [disabled]="hasMaxQuestions()"
          (onClick)="addQuestion()"
        />
        @if (!isRecorded) {
          <p>Ergebnisse werden nicht gespeichert: „Nutzeraktivitäten aufzeichnen“ ist in den Tasteneinstellungen aus.</p>
        }
      </div>
    </frontend-dialog-frame>
  `,
  styles: `
    .questions {
      display: flex;
      flex: 1;
      gap: var(--space-2);
      min-height: 24rem;
    }
    .settings {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space);
    }
    .settings p {
      flex-basis: 100%;
      /* However long it is, the buttons keep their place beside the settings. */
      contain: inline-size;
      margin: 0;
      color: var(--text-muted);
    }
    @media (max-width: 700px) {
      .questions {
        flex-direction: column;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenEndedQuestionEditDialogComponent {
  private readonly openEndedQuestionService = inject(OpenEndedQuestionService);
  private readonly speechRenewal = inject(SpeechRenewal);
  private readonly injector = inject(Injector);
  private readonly dialog = injectDialog<TaskEditorData<EditedOpenEndedQuestions>, TaskEditorResult<EditedOpenEndedQuestions>>(
    'Data for OpenEndedQuestionEditDialog missing',
  );
  private readonly surface = viewChild.required<ElementRef<HTMLElement>>('surface');

  /** New files of former visits. */
  private readonly files = this.dialog.data.files ? copyTaskFiles(this.dialog.data.files) : createTaskFiles();
  /**
   * The signal itself goes to the editors, not its value, so that all of them work on one list. An
   * entry finds its place by an identifier of a letter and the index of its question, such as "q0"
   * or "a1".
   */
  protected readonly fileData = signal<readonly QuestionFile[]>([]);
  protected readonly points = signal(this.dialog.data.content?.points ?? 1);
  /**
   * Without stored content there is one new question to begin with.
   */
  protected readonly questions = signal<readonly EditedQuestion[]>(
    (this.dialog.data.content?.questions ?? [this.openEndedQuestionService.createQuestion()]).map(toEdited),
  );
  /**
   * Only an explicit false counts as off; missing settings are taken as recorded.
   */
  protected readonly isRecorded = this.dialog.data.panelSettings?.logActivity !== false;
  protected readonly hasMaxQuestions = computed(() => this.questions().length >= MOST_QUESTIONS);

  private readonly editors = viewChildren(OpenEndedQuestionEditorComponent);
  /** A picture or a sound is on its way; it would get lost. */
  protected readonly isBusy = computed(() => this.editors().some((editor) => editor.isBusy()));

  /**
   * The dialog closes only with the result of `finish`; if that fails, the message is there for
   * it.
   */
  protected readonly apply = action(() => this.finish(), {
    failure: 'Die Aufgabe konnte nicht übernommen werden.',
    done: (result) => this.dialog.close(result),
  });

  constructor() {
    // The values at the start, to compare with later. Every update makes a new array, so text that
    // was changed and changed back still counts as a change, while points that return to their
    // first number don't.
    const [questions, points] = [this.questions(), this.points()];
    protectChanges(() => this.questions() !== questions || this.points() !== points);
    // Injected here because the callback below runs outside an injection context.
    const playback = inject(MediaAudioPlaybackService);
    // A sound that was started in the dialog would otherwise play on after it is closed.
    inject(DestroyRef).onDestroy(() => playback.stop(playback.currentlyPlaying()));
  }

  protected addQuestion(): void {
    this.questions.update((questions) => [...questions, toEdited(this.openEndedQuestionService.createQuestion())]);
    // After its texts have asked for the focus, the last of them being the caption of the answer.
    const startWriting = () =>
      this.surface().nativeElement.querySelector<HTMLElement>('frontend-open-ended-question-editor:last-child [contenteditable]')?.focus();
    // The editor of the new question exists only after the next rendering. The read phase is the
    // last of its phases, which lets earlier ones set their focus first. The query returns the
    // first editable element in the last editor, and there the question stands above the answer.
    afterNextRender({ read: startWriting }, { injector: this.injector });
  }

  protected updateQuestion(question: EditedQuestion, index: number): void {
    // Replaces one entry and keeps the other objects, so only the editor concerned gets new
    // content.
    this.questions.update((questions) => questions.map((old, at) => (at === index ? question : old)));
  }

  /** Its files go, too: a question that is added later would take them over. */
  protected removeQuestion(index: number): void {
    this.questions.update((questions) => questions.filter((_, at) => at !== index));
    // Cutting off the letter leaves the index: "q1" and "a1" both give 1, so the files of the
    // question and of its answer go together. Only questions after the first can be removed and
    // two are the most, so no later one has to be renumbered.
    this.fileData.update((files) => files.filter(({ targetIdentifier }) => Number(targetIdentifier.slice(1)) !== index));
    // Files of former visits are found by either of two indexes, hence two calls.
    removeTaskPart(this.files, { categoryIndex: index });
    removeTaskPart(this.files, { answerIndex: index });
  }

  /**
   * The order matters: leaving the active field comes first, because its handlers may still write
   * to the questions that are read further down.
   */
  private async finish(): Promise<TaskEditorResult<EditedOpenEndedQuestions>> {
    // The text that is being written counts, too.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    const sounds = this.editors().flatMap((editor) => editor.soundsInPlace());
    // Awaited before the questions are read, so that changes made to them in the meantime are part
    // of the result.
    await this.speechRenewal.renew(sounds, true);
    const content: EditedOpenEndedQuestions = {
      points: this.points(),
      questions: this.questions().map(({ id, question, answer }) => ({
        id,
        question: toQuestionContentRequest(question),
        answer: toQuestionContentRequest(answer),
      })),
    };
    const newFiles = this.openEndedQuestionService.toTaskContentFilesDto(this.fileData());
    // Joins the new files into those of former visits; without new ones there is nothing to join.
    if (newFiles) this.openEndedQuestionService.combine(this.files, newFiles);
    // Comes after the joining so that new files are held against the final content, too.
    this.openEndedQuestionService.removeExcess(this.files, content);
    try {
      // The picture shows the whole surface, with both questions if there are two, but is kept at
      // the answer of the first. If drawing it fails, that is only logged, and the task is applied
      // without it.
      content.questions[0].answer!.thumbnailObject = await drawThumbnail(this.surface().nativeElement);
    } catch (error) {
      console.error('Error converting thumbnail to file:', error);
    }
    return { content, files: this.files };
  }
}

/** Stored questions may lack a part that was never filled; here it can be. */
function toEdited({ id, question, answer }: EditedOpenEndedQuestions['questions'][number]): EditedQuestion {
  // An empty object takes the place of a missing part, so the editors can count on both.
  return { id, question: fromQuestionContentRequest(question ?? {}), answer: fromQuestionContentRequest(answer ?? {}) };
}
