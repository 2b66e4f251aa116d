import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, shareReplay } from 'rxjs';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { fileReference } from '../../model/mappers/file-reference';

/** Surveys are shown by the picture of their first question, if it has one. Each is asked for once. */
@Injectable()
export class SurveyThumbnails {
  private readonly surveyService = inject(SurveyService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly addresses = new Map<number, Observable<string | undefined>>();

  of(surveyId: number): Observable<string | undefined> {
    const known = this.addresses.get(surveyId);
    if (known) return known;
    const address$ = this.surveyService.getSurvey(surveyId).pipe(
      map(({ questions }) => questions[0]?.content.thumbnailUrl),
      map((thumbnail) => (thumbnail ? `${this.coreHttpService.PictureUrl}/${fileReference(thumbnail)}` : undefined)),
      catchError(() => of(undefined)), // logged with the request
      shareReplay(1),
    );
    this.addresses.set(surveyId, address$);
    return address$;
  }
}
