/*
 * Opens the survey dialog for the current panel and hands on the chosen reference as a new
 * SurveyContent, after adding it to the links the service keeps.
 */
import { inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { roomDialogs } from '../../editing/room-dialogs';
import type { SurveyReference } from '../../model/contents/survey-reference';
import type { NewContent } from './content-makers';
import { EditorSession } from '../editor-session';

/** Has staff choose a survey for the open page. */
export function linkSurvey(): Observable<NewContent> {
  // All injections happen before the dialog answers, so this has to be called in an injection
  // context.
  const surveyService = inject(SurveyService);
  // The choice later replaces this array instead of growing it.
  const data = { panelId: inject(EditorSession).panel()?.id, existingLinks: surveyService.existingLinks };
  return inject(Dialogs)
    .open<SurveyReference>(roomDialogs.linkSurvey, { header: 'Umfrage hinzufügen', data, width: 'min(90vw, 72rem)' })
    .pipe(
      tap((link) => (surveyService.existingLinks = [...surveyService.existingLinks, link])),
      map((content) => ({ type: 'SurveyContent', content })),
    );
}
