import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { injectDialog } from '../../../core/dialogs/dialogs';
import {
  type OpenEndedTask,
  OpenEndedQuestionMediaService,
} from '../../content-kinds/open-ended-question/open-ended-question-media.service';
import { OpenEndedQuestionService } from '../../content-kinds/open-ended-question/open-ended-question.service';
import { removeTaskPart } from '../../files/task-files';
import { PointsFieldComponent } from '../frame/points-field.component';
import { TaskEditorFrameComponent } from '../frame/task-editor-frame.component';
import { TaskContentEditingPanelComponent } from '../parts/task-content-editing-panel.component';
import { TaskPartToolsComponent } from '../parts/task-part-tools.component';
import { TaskDraft } from '../task-draft';
import type { TaskEditorData } from '../task-editors';

const MOST_QUESTIONS = 2;

/** Staff ask what participants answer in their own words. */
@Component({
  selector: 'frontend-open-ended-question-edit-dialog',
  imports: [Button, PointsFieldComponent, TaskContentEditingPanelComponent, TaskEditorFrameComponent, TaskPartToolsComponent],
  template: `
    <frontend-task-editor-frame [draft]="draft" [hasPictureZoom]="false">
      <div class="questions">
        @for (part of questions(); track part.id) {
          <div class="question" role="group" [attr.aria-label]="'Frage ' + ($index + 1)">
            <frontend-task-content-editing-panel
              [name]="'Frage ' + ($index + 1)"
              [content]="part.question!"
              [tools]="tools"
              [deletable]="$index > 0"
              (deletePanel)="removeQuestion($index)"
            />
            <frontend-task-content-editing-panel
              class="answer"
              [name]="'Antwort ' + ($index + 1)"
              [content]="part.answer!"
              [tools]="tools"
              [isTextInput]="true"
              [deletable]="false"
            />
          </div>
        }
      </div>
      <p-button
        below
        label="Frage Hinzufügen"
        icon="custom-icon-add"
        severity="secondary"
        [disabled]="questions().length >= mostQuestions"
        (onClick)="addQuestion()"
      />
      <frontend-points-field settings label="Punkte" [draft]="draft" />
    </frontend-task-editor-frame>
    <frontend-task-part-tools #tools [draft]="draft" />
  `,
  styles: `
    .questions {
      display: flex;
      flex: 1;
      gap: var(--space-2);
      min-height: 0;
    }
    .question {
      display: grid;
      flex: 1;
      grid-template-rows: minmax(0, 1fr) minmax(0, 1fr);
      gap: var(--space);
      min-width: 0;
    }
    .answer {
      background: #ffd044;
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

  protected readonly draft = new TaskDraft<OpenEndedTask>(
    injectDialog<TaskEditorData<OpenEndedTask>>('Data for OpenEndedQuestionEditDialog missing').data,
    () => ({ points: 1, questions: [this.openEndedQuestionService.createQuestion()] }),
    inject(OpenEndedQuestionMediaService),
  );
  protected readonly questions = computed(() => [...this.draft.task().questions]);
  protected readonly mostQuestions = MOST_QUESTIONS;

  constructor() {
    // Stored questions may lack a part that was never filled; here it can be.
    for (const part of this.draft.content.questions) {
      part.question ??= {};
      part.answer ??= {};
    }
  }

  protected addQuestion(): void {
    this.draft.content.questions.push(this.openEndedQuestionService.createQuestion());
    this.draft.changed();
  }

  protected removeQuestion(index: number): void {
    this.draft.content.questions.splice(index, 1);
    removeTaskPart(this.draft.files, { categoryIndex: index });
    removeTaskPart(this.draft.files, { answerIndex: index });
    this.draft.changed();
  }
}
