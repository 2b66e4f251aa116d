import { Injectable, inject } from '@angular/core';
import { type Observable, forkJoin, map, of } from 'rxjs';
import type { SurveyResponse } from '../../../model/mappers/records/survey.record';
import type { Survey } from '../../../model/surveys/survey';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ModelMapperService } from '../mappers/model-mapper.service';

/** Reads surveys. */
@Injectable({ providedIn: 'root' })
export class SurveyService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);

  getSurvey(id: number): Observable<Survey> {
    return this.coreHttpService.get<SurveyResponse>(`surveys/${id}`).pipe(map((answer) => this.modelService.fromSurveyResponse(answer)));
  }

  doesSurveyExist(id: number): Observable<boolean> {
    return this.coreHttpService.get<boolean>(`surveys/exists/${id}`);
  }

  /** By survey id. Each is asked for once. */
  doSurveysExist(ids: readonly number[]): Observable<Map<number, boolean>> {
    const distinct = [...new Set(ids)];
    if (distinct.length === 0) return of(new Map());
    return forkJoin(distinct.map((id) => this.doesSurveyExist(id))).pipe(
      map((answers) => new Map(distinct.map((id, index) => [id, answers[index]]))),
    );
  }
}
