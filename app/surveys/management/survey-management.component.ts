/*
 * Lists the surveys and offers deletion of their answers, deletion of the survey itself and the
 * editing of rights, each subject to what the policies allow. Both deletions take the same path:
 * read the survey afresh, ask for confirmation with its current numbers, do the work, then pass
 * the survey on to `done`. There the loaded list is changed in place of a new request, and a toast
 * reports the result.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, defaultIfEmpty, map, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SurveyAnswerService } from '../../core/resources/surveys/survey-answer.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { Survey } from '../../model/surveys/survey';
import { TargetType } from '../../model/users/policy-rule';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { staffTable } from '../../staff-kit/table/staff-table';

/** All surveys, and the ways to everything else about them. */
@Component({
  selector: 'frontend-survey-management',
  imports: [AdminScreenComponent, Button, DatePipe, Tooltip, ...staffTable],
  templateUrl: './survey-management.component.html',
  styles: `
    .actions {
      display: flex;
      gap: var(--space);
    }
    /* On phones they would push the actions out of sight. */
    @media (max-width: 500px) {
      .detail {
        display: none;
      }
      .actions {
        flex-wrap: wrap;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyManagementComponent {
  private readonly surveyService = inject(SurveyService);
  private readonly surveyAnswerService = inject(SurveyAnswerService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  protected readonly navigationService = inject(NavigationService);

  protected readonly leave = wayBackToBoard();
  /**
   * Has no parameters, so it does not reload by itself after a deletion; the `done` handlers below
   * keep it up to date.
   */
  protected readonly surveys = rxResource({ stream: () => this.surveyService.getSurveys() });

  /**
   * The row supplies only the id. Name and number of answers in the question come from the fresh
   * survey, which is also what the stream emits in the end, so that `done` knows which row to
   * change. If the confirmation is declined, nothing is emitted.
   */
  protected readonly deleteAnswers = action(
    ({ id }: Survey) =>
      // People may have answered since the list was read.
      this.surveyService
        .getSurvey(id)
        .pipe(
          switchMap((survey) =>
            this.confirm(
              'Umfrage zurücksetzen',
              `Sollen die gegebenen Antworten zur Umfrage dauerhaft gelöscht werden?\n${survey.name || 'Umfrage'}\n\nGegebene Antworten: ${survey.answers.length}`,
              () => this.surveyAnswerService.deleteAnswers(id),
            ).pipe(map(() => survey)),
          ),
        ),
    {
      failure: 'Die Antworten konnten nicht gelöscht werden.',
      done: ({ id }) => {
        // Replaces the one row by a copy without answers and leaves the others as the same
        // objects. If the list has not been loaded, it stays undefined.
        this.surveys.update((surveys) => surveys?.map((survey) => (survey.id === id ? { ...survey, answers: [] } : survey)));
        this.toastService.info('Antworten gelöscht', 'Die gegebenen Antworten zur Umfrage wurden gelöscht');
      },
    },
  );

  /**
   * Differs from resetting in what the question warns of: `lossesOf` gets the fresh survey, so the
   * number of answers in the text is current.
   */
  protected readonly deleteSurvey = action(
    ({ id }: Survey) =>
      // People may have answered since the list was read.
      this.surveyService
        .getSurvey(id)
        .pipe(
          switchMap((survey) =>
            this.confirm(
              'Umfrage löschen',
              `Soll die Umfrage dauerhaft gelöscht werden?\n${survey.name || 'Umfrage'}\n\n${lossesOf(survey)}`,
              () => this.surveyService.deleteSurvey(id),
            ).pipe(map(() => survey)),
          ),
        ),
    {
      failure: 'Die Umfrage konnte nicht gelöscht werden.',
      done: ({ id }) => {
        // Removes the row by id, as the survey in hand is a fresh object and not the one in the
        // list.
        this.surveys.update((surveys) => surveys?.filter((survey) => survey.id !== id));
        this.toastService.info('Umfrage gelöscht', 'Die Umfrage wurde gelöscht');
      },
    },
  );

  /** He could never correct a survey that he has made. */
  protected isRestrictedEditor(): boolean {
    return this.policyHierarchyService.isRestrictedEditor;
  }

  /**
   * Asked per survey, since the policies are looked up by its id and may differ from row to row.
   */
  protected can(actionName: 'Update' | 'Delete', { id }: Survey): boolean {
    return this.policyHierarchyService.canUserDoAction(actionName, id, TargetType.Survey);
  }

  /**
   * The dialog names the survey by the text of its first question. Without a question or a text
   * the id stands in, as in "Umfrage 12".
   */
  protected openRights({ id, questions }: Survey): void {
    const surveyName = questions[0]?.content.textContent?.text || `Umfrage ${id}`;
    // The import sits in a function, so the code of the dialog is loaded only when it is opened.
    this.dialogs
      .open<void>(
        () => import('../../editing/rights/survey-policy-management-dialog.component').then((m) => m.SurveyPolicyManagementDialogComponent),
        { header: `Berechtigungen für Umfrage ${surveyName}`, data: { surveyId: id, surveyName } },
      )
      .subscribe();
  }

  /** Ends without a value when somebody thinks better of it. */
  private confirm(caption: string, description: string, work: () => Observable<void>): Observable<void> {
    // `work` is a function so that no deletion is even prepared before the confirmation. Its empty
    // completion is turned into one value, because the `map` in both callers needs something to
    // turn into the survey; otherwise a successful deletion would look like a declined one.
    return this.dialogs.confirm({ caption, description }).pipe(
      // Services answer a deletion with nothing at all.
      switchMap(() => work().pipe(defaultIfEmpty(undefined))),
    );
  }
}

/**
 * Without answers only the sentence about the tiles remains. One answer gives "Eine gegebene
 * Antwort geht verloren.", five give "5 gegebene Antworten gehen verloren.", each followed by that
 * sentence.
 */
function lossesOf({ answers }: Survey): string {
  const given = answers.length === 1 ? 'Eine gegebene Antwort geht' : `${answers.length} gegebene Antworten gehen`;
  const tiles = 'Tasten, die zu ihr führen, zeigen sie dann nicht mehr.';
  return answers.length ? `${given} verloren. ${tiles}` : tiles;
}
