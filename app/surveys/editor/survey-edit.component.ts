/*
 * Loads the survey named by the route, has it edited and stores it again. The loaded survey
 * becomes a `SurveyEditorData`, which the editor changes in place of the original. Two effects
 * watch the loading: a failure leads away with a message, and so does a missing right. Saving
 * first reads the survey once more, since answers may have arrived while it was being edited, and
 * only then replaces it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  numberAttribute,
  untracked,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type Observable, map, of, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { Replacement } from '../../core/dialogs/replacement';
import { showFailure, showMissingRight } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { NavigationService } from '../../core/navigation/navigation.service';
import { type SurveyEditData, SurveyService } from '../../core/resources/surveys/survey.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { toSurveyRequest } from '../../model/mappers/survey.mapper';
import { TargetType } from '../../model/users/policy-rule';
import { keepsAnswers } from './survey-changes';
import { SurveyEditorData } from './survey-editor-data';
import { SurveyEditorComponent } from './survey-editor.component';

const answeredMeanwhile =
  'Es wurde nichts gespeichert, denn die Antworten würden nicht mehr zu den Fragen passen. Setzen Sie zuerst in der Übersicht der Umfragen die Antworten zurück, oder legen Sie eine neue Umfrage an.';

/** A stored survey. Once it has been answered, its questions and answers keep their places. */
@Component({
  selector: 'frontend-survey-edit',
  imports: [SurveyEditorComponent],
  template: `
    @if (data(); as data) {
      <frontend-survey-editor
        [data]="data"
        [lockOptions]="data.survey().answers.length > 0"
        [isSaving]="save.isRunning()"
        (save)="save.run($event)"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyEditComponent {
  private readonly surveyService = inject(SurveyService);
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly destroyRef = inject(DestroyRef);

  /** Route parameter. */
  readonly surveyId = input.required({ transform: numberAttribute });

  private readonly stored = rxResource({ params: () => this.surveyId(), stream: ({ params: id }) => this.surveyService.getSurvey(id) });
  /**
   * A newly loaded survey brings new editor data with it. Without a value, while loading or after
   * a failure, this is undefined and the template draws no editor.
   */
  protected readonly data = linkedSignal<SurveyEditorData | undefined>(() =>
    this.stored.hasValue() ? new SurveyEditorData(this.stored.value()) : undefined,
  );

  private readonly replacement = new Replacement<Pick<SurveyEditData, 'survey'>>(this.dialogs, ({ survey }) => toSurveyRequest(survey));

  protected readonly save = action((data: SurveyEditorData) => this.store(data), {
    failure: 'Die Umfrage konnte nicht gespeichert werden.',
    // When nothing was saved the page stays open and the changes remain unsettled, so they still
    // count as unsaved.
    done: (isSaved) => {
      if (isSaved) this.leave();
      else this.toastService.warn('Die Umfrage wurde inzwischen beantwortet', answeredMeanwhile, 20_000);
    },
  });

  constructor() {
    protectChanges(() => !!this.data()?.hasChanges(), { isSaving: this.save.isRunning });
    // The data are read on leaving, not now: the survey hasn't been loaded yet when the
    // constructor runs.
    this.destroyRef.onDestroy(() => this.data()?.release());
    effect(() => {
      const error = this.stored.error();
      if (!error) return;
      // Leaving asks whether somebody leaves already, and would begin anew with each answer.
      untracked(() => {
        showFailure(this.toastService, 'Die Umfrage konnte nicht geladen werden.', error);
        this.leave();
      });
    });
    // An address leads here, too, and a right may have gone since the list was read.
    effect(() => {
      // The effect doesn't wait for the check, so the editor can already be in use when it leads
      // away.
      if (this.stored.hasValue()) void this.leaveIfClosed(this.stored.value().id);
    });
  }

  /** Where his rights can't be had he stays: the service decides when he saves. */
  private async leaveIfClosed(id: number): Promise<void> {
    const rights = this.policyHierarchyService;
    try {
      // Roles and rules are fetched side by side, and both must have arrived before the right is
      // judged below.
      await Promise.all([rights.getUserRoles(), rights.refreshRules()]);
    } catch {
      return; // logged with the request
    }
    // The page may have been closed during the wait; without this check the message would appear,
    // and the navigation begin, on some other page.
    if (this.destroyRef.destroyed || rights.canUserDoAction('Update', id, TargetType.Survey)) return;
    showMissingRight(this.toastService, 'Sie können diese Umfrage nicht bearbeiten.');
    this.leave();
  }

  /** False: people have answered meanwhile, and their answers would then belong to other questions. */
  private store(data: SurveyEditorData): Observable<boolean> {
    // Taken before the request goes out, so the survey that is checked for its places is also the
    // one that is sent, even if editing goes on meanwhile.
    const [id, survey] = [this.surveyId(), data.survey()];
    return this.surveyService.getSurvey(id).pipe(
      switchMap((current) => {
        // Compares with the survey as it is stored now, not as it was opened. If it has options 10
        // and 11 and answers, an edit without option 10 ends here with false and nothing is sent;
        // without answers any change may pass.
        if (current.answers.length > 0 && !keepsAnswers(current, survey)) return of(false);
        const wanted = { survey, files: data.files() };
        // Gets three states: the survey as just read, passed on without another request, the one
        // that was loaded for editing, and the wanted one. The loaded value exists, since the
        // editor that starts saving is drawn only once there is one.
        return this.replacement
          .store(of({ survey: current }), { survey: this.stored.value()! }, wanted, () => this.surveyService.putSurvey(id, wanted))
          .pipe(map(() => true));
      }),
    );
  }

  private leave(): void {
    // Also runs when loading failed, where there are no data, and when a right is missing, where
    // changes made so far are given up. Settling comes first so that the protection against losing
    // changes finds none. A navigation already under way keeps its own destination.
    this.data()?.settleChanges();
    if (!this.navigationService.isLeaving()) void this.navigationService.navigateToSurveyManagment();
  }
}
