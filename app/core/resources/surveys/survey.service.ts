/*
 * Loads, saves and deletes surveys through the core service. Saving has two steps: files whose
 * owner is still in the survey are uploaded first, then the survey is sent with their ids in it.
 * If an upload fails the survey isn't sent, but the ids of files that did arrive are remembered
 * for the next try.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, forkJoin, map, of, switchMap, tap } from 'rxjs';
import type { SurveyReference } from '../../../model/contents/survey-reference';
import type { SurveyResponse } from '../../../model/mappers/records/survey.record';
import { toSurveyRequest } from '../../../model/mappers/survey.mapper';
import type { Survey } from '../../../model/surveys/survey';
import { UploadService } from '../../media/files/upload.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ModelMapperService } from '../mappers/model-mapper.service';
import { findAndUpdate, hasTarget } from './survey-drafts';
import type { PendingSurveyFile } from './pending-survey-file';

/** What the survey editor saves. The ids of the uploaded files are written into `survey`. */
export interface SurveyEditData {
  survey: Survey;
  files: readonly PendingSurveyFile[];
}

/** Reads and keeps surveys. */
@Injectable({ providedIn: 'root' })
export class SurveyService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);
  private readonly uploadService = inject(UploadService);
  /** Those that were stored before a save failed aren't sent again with the next one. */
  private readonly storedFiles = new WeakMap<File, string>();

  /** The survey links of the panel that the page editor has open; the editor keeps them. */
  existingLinks: SurveyReference[] = [];

  getSurvey(id: number): Observable<Survey> {
    return this.coreHttpService.get<SurveyResponse>(`surveys/${id}`).pipe(map((answer) => this.modelService.fromSurveyResponse(answer)));
  }

  getSurveys(): Observable<Survey[]> {
    return this.coreHttpService
      .get<SurveyResponse[]>('surveys')
      .pipe(map((answers) => answers.map((answer) => this.modelService.fromSurveyResponse(answer))));
  }

  createSurvey(data: SurveyEditData): Observable<unknown> {
    // The request is built inside `switchMap` because `createFiles` replaces `data.survey`. Built
    // earlier, it would lack the new file ids.
    return this.createFiles(data).pipe(switchMap(() => this.coreHttpService.postData('surveys', toSurveyRequest(data.survey))));
  }

  putSurvey(id: number, data: SurveyEditData): Observable<unknown> {
    return this.createFiles(data).pipe(switchMap(() => this.coreHttpService.putData(`surveys/${id}`, toSurveyRequest(data.survey))));
  }

  deleteSurvey(id: number): Observable<void> {
    return this.coreHttpService.delete(`surveys/${id}`);
  }

  doesSurveyExist(id: number): Observable<boolean> {
    return this.coreHttpService.get<boolean>(`surveys/exists/${id}`);
  }

  /** By survey id. Each is asked for once. */
  doSurveysExist(ids: readonly number[]): Observable<Map<number, boolean>> {
    const distinct = [...new Set(ids)];
    // `forkJoin` of an empty list completes without a value, so callers would never get their map.
    if (distinct.length === 0) return of(new Map());
    return forkJoin(distinct.map((id) => this.doesSurveyExist(id))).pipe(
      map((answers) => new Map(distinct.map((id, index) => [id, answers[index]]))),
    );
  }

  removeLink(link: SurveyReference | undefined): void {
    // Name and survey must both match: another link to the same survey stays. Without a link
    // nothing is removed.
    this.existingLinks = this.existingLinks.filter(({ name, surveyId }) => name !== link?.name || surveyId !== link.surveyId);
  }

  private createFiles(data: SurveyEditData): Observable<void> {
    // Files of removed questions or options are left out, so nothing is uploaded for them.
    const files = data.files.filter(({ targetIdentifier }) => hasTarget(data.survey, targetIdentifier));
    // An empty `forkJoin` would emit nothing, and the survey would never be sent.
    if (files.length === 0) return of(undefined);
    return forkJoin(files.map((pending) => this.storeFile(pending))).pipe(
      map((fileIds) =>
        fileIds.forEach((fileId, index) => {
          // The ids come in the order of `files`, whichever upload ends first. Each update builds
          // on the one before. Without an id the content stays as it is, and saving goes on.
          if (fileId) data.survey = findAndUpdate(data.survey, files[index], fileId);
        }),
      ),
    );
  }

  private storeFile({ type, file }: PendingSurveyFile): Observable<string | undefined> {
    // Known by the `File` object, not by name or content: a file that is chosen anew is uploaded
    // again.
    const known = this.storedFiles.get(file);
    if (known) return of(known);
    return this.uploadService
      .tryPostFile(type === 'picture' ? 'PictureContent' : 'AudioContent', file)
      .pipe(tap((fileId) => fileId && this.storedFiles.set(file, fileId)));
  }
}
