/*
 * Puts the question editor into a dialog and returns the edited question with its files. The
 * editor writes into two local signals, so cancelling leaves the opener's data as it was.
 * Confirming first finishes text, speech and thumbnail, in this order, and only then closes with
 * what the signals hold.
 */
import { ChangeDetectionStrategy, Component, signal, viewChild } from '@angular/core';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import type { PendingSurveyFile } from '../../core/resources/surveys/pending-survey-file';
import type { SurveyDisplayStyle } from '../../model/contents/survey-display-style';
import type { SurveyQuestion } from '../../model/surveys/survey';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { SurveyQuestionEditorComponent } from './survey-question-editor.component';

export interface EditedSurveyQuestion {
  question: SurveyQuestion;
  /** Of the whole survey; they are stored with it. */
  files: readonly PendingSurveyFile[];
}

export interface SurveyQuestionData extends EditedSurveyQuestion {
  /**
   * Passed on to the editor unchanged, like the default style.
   */
  lockOptions: boolean;
  defaultStyle: SurveyDisplayStyle;
}

@Component({
  selector: 'frontend-survey-question-editor-dialog',
  imports: [DialogFrameComponent, SurveyQuestionEditorComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" [action]="apply" [confirmDisabled]="editor.isBusy()" [submitOnEnter]="false">
      <frontend-survey-question-editor
        #editor
        [defaultStyle]="dialog.data.defaultStyle"
        [lockOptions]="dialog.data.lockOptions"
        [(question)]="question"
        [(fileData)]="files"
      />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyQuestionEditorDialogComponent {
  protected readonly dialog = injectDialog<SurveyQuestionData, EditedSurveyQuestion>('Data missing from SurveyQuestionEditorDialog');
  private readonly editor = viewChild.required(SurveyQuestionEditorComponent);

  protected readonly question = signal(this.dialog.data.question);
  protected readonly files = signal(this.dialog.data.files);

  protected readonly apply = action(() => this.finish(), {
    failure: 'Die Frage konnte nicht übernommen werden.',
    // Reads the signals after `finish` is through, so whatever the last steps have written is part
    // of the result.
    done: () => this.dialog.close({ question: this.question(), files: this.files() }),
  });

  constructor() {
    // Compares by identity, so the editor has to replace the question for a change to be noticed;
    // altering the object in place would go undetected.
    protectChanges(() => this.question() !== this.dialog.data.question);
  }

  /**
   * Leaving the focused field makes it hand over its text before anything is derived from it.
   */
  private async finish(): Promise<void> {
    // The text that is being written counts, too.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    // One after the other: the thumbnail is made when the speech is done. If renewing the speech
    // fails, no thumbnail is created and the error reaches the action.
    await this.editor().renewSpeech();
    await this.editor().createThumbnail();
  }
}
