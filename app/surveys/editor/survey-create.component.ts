/*
 * Lets staff make a new survey, starting from a draft that exists only in the browser. The editor
 * changes the draft through the shared `data`; saving hands its current survey and files to
 * `record`, and success leads back to the list of surveys.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { action } from '../../core/dialogs/action';
import { isStoredAs } from '../../core/dialogs/may-replace';
import { NewRecord } from '../../core/dialogs/new-record';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { NavigationService } from '../../core/navigation/navigation.service';
import { createNewQuestionAt } from '../../core/resources/surveys/survey-drafts';
import { type SurveyEditData, SurveyService } from '../../core/resources/surveys/survey.service';
import { SurveyDisplayStyle } from '../../model/contents/survey-display-style';
import { toSurveyRequest } from '../../model/mappers/survey.mapper';
import type { Survey } from '../../model/surveys/survey';
import { SurveyEditorData } from './survey-editor-data';
import { SurveyEditorComponent } from './survey-editor.component';

/** A new survey, with a first question. */
@Component({
  selector: 'frontend-survey-create',
  imports: [SurveyEditorComponent],
  template: `<frontend-survey-editor [data]="data" [isSaving]="save.isRunning()" (save)="save.run()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyCreateComponent {
  private readonly surveyService = inject(SurveyService);
  private readonly navigationService = inject(NavigationService);

  /**
   * The id -1 is only a placeholder, as the draft isn't stored yet.
   */
  protected readonly data = new SurveyEditorData({
    id: -1,
    name: 'Neue Umfrage',
    displayStyle: SurveyDisplayStyle.Grid,
    canAnswerMultipleTimes: false,
    canEditOldAnswers: false,
    canSelectMultipleAnswers: false,
    waitingTime: 0,
    questions: [createNewQuestionAt(100, 100)],
    answers: [],
  });

  /**
   * The update takes its id from the stored survey it is handed, not from the draft, which still
   * has -1. The comparison turns both surveys into requests first, so only what would be sent
   * counts.
   */
  private readonly record = new NewRecord<SurveyEditData, Survey>(
    () => this.surveyService.getSurveys(),
    (data) => this.surveyService.createSurvey(data),
    ({ id }, data) => this.surveyService.putSurvey(id, data),
    (made, { survey }) => isStoredAs(toSurveyRequest(survey), toSurveyRequest(made)),
  );

  protected readonly save = action(() => this.record.save({ survey: this.data.survey(), files: this.data.files() }), {
    failure: 'Die Umfrage konnte nicht gespeichert werden.',
    done: () => {
      // Has to come before navigating: until then `hasChanges()` is true, and the protection set
      // up in the constructor would still see unsaved work.
      this.data.settleChanges();
      if (!this.navigationService.isLeaving()) void this.navigationService.navigateToSurveyManagment();
    },
  });

  constructor() {
    protectChanges(() => this.data.hasChanges(), { isSaving: this.save.isRunning });
    // Local addresses of pictures and sounds keep their data in memory until they are revoked.
    inject(DestroyRef).onDestroy(() => this.data.release());
  }
}
