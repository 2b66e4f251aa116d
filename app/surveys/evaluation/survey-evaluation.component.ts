/*
 * Loads one survey and its answers by the id in the route and hands both to the evaluation
 * display. A new id starts the load again. Between loading and display, the answers pass through a
 * step that makes links with shared names distinguishable, which needs the tree of panels only in
 * that case. The heading names the survey once the result is there.
 */
import { ChangeDetectionStrategy, Component, inject, input, numberAttribute } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, catchError, forkJoin, map, of, switchMap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SurveyAnswerService } from '../../core/resources/surveys/survey-answer.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import type { SurveyAnswer } from '../../model/surveys/survey';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { haveSharedLinks, tellLinksApart } from './link-names';
import { SurveyEvaluationDisplayComponent } from './survey-evaluation-display.component';

/** How a survey was answered. */
@Component({
  selector: 'frontend-survey-evaluation',
  imports: [AdminScreenComponent, Button, LoadedDirective, SurveyEvaluationDisplayComponent],
  template: `
    <frontend-admin-screen
      ownButtons
      [heading]="results.hasValue() ? 'Auswertung &quot;' + results.value().survey.name + '&quot;' : 'Auswertung'"
      [leave]="onBackNavigation"
    >
      <frontend-survey-evaluation-display
        *frontendLoaded="results; let loaded; failure: 'Die Auswertung konnte nicht geladen werden.'"
        [survey]="loaded.survey"
        [answers]="loaded.answers"
      />
      <p-button
        footer
        class="back"
        icon="custom-icon-arrow-back"
        label="Zurück"
        severity="secondary"
        [raised]="true"
        (onClick)="onBackNavigation()"
      />
    </frontend-admin-screen>
  `,
  styles: `
    .back {
      margin-inline-start: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyEvaluationComponent {
  private readonly surveyService = inject(SurveyService);
  private readonly surveyAnswerService = inject(SurveyAnswerService);
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);

  /** Route parameter. */
  readonly surveyId = input.required({ transform: numberAttribute });

  /** Together: counts without the answers would say that nobody has answered. */
  protected readonly results = rxResource({
    // The id is the only thing the load depends on. The input turns the route's text into a
    // number, so "12" arrives as 12 and text that is no number as NaN.
    params: () => this.surveyId(),
    // `forkJoin` emits once, after both streams have completed, and fails as soon as one of them
    // fails. A stream that stayed open would keep the screen loading. A survey without an entry in
    // the map of answers counts as unanswered.
    stream: ({ params: id }) =>
      forkJoin({
        survey: this.surveyService.getSurvey(id),
        answers: this.surveyAnswerService.fetchAnswers(id).pipe(switchMap((answers) => this.withLinksTold(answers.get(id) ?? []))),
      }),
  });

  /**
   * Answers without shared links are returned at once, which spares the request for the tree. If
   * that request fails, the answers go on unchanged: ambiguous link names are better than no
   * evaluation.
   */
  private withLinksTold(answers: readonly SurveyAnswer[]): Observable<readonly SurveyAnswer[]> {
    if (!haveSharedLinks(answers)) return of(answers);
    return this.panelService.getKnownNameTree().pipe(
      map((roots) => tellLinksApart(answers, roots)),
      catchError(() => of(answers)), // logged with the request
    );
  }

  /**
   * An arrow function in a field, because the template also passes it on as a value to `leave`,
   * where a plain method would lose its `this`.
   */
  protected readonly onBackNavigation = () => void this.navigationService.navigateToSurveyManagment();
}
