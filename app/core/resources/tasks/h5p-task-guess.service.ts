import { Injectable, inject } from '@angular/core';
import { type Observable, type Subscription, defer, firstValueFrom, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { UnsentAnswers } from '../unsent-answers';
import { H5pHttpService } from '../../platform/http/h5p-http.service';
import { EXERCISE_PATIENCE, endSilence } from '../../platform/http/silence.interceptor';
import { untilConnected } from '../../platform/http/until-connected';
import type { H5pGuessData } from './guess-data';
import type { H5pDraft, H5pEditModel, H5pSavedContent } from './h5p-edit-model';
import type { H5pFinishedResult, H5pPlayModel, H5pUserData } from './h5p-play-model';
import { TaskRecordChanges } from './task-record-changes';

/** Talks to the H5P service about contents, states and results, and sends the results to the participants' protocols. */
@Injectable({ providedIn: 'root' })
export class H5pTaskGuessService {
  private readonly h5pHttpService = inject(H5pHttpService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly taskRecordChanges = inject(TaskRecordChanges);

  private readonly GuessesUrl = 'h5p-task/guesses';
  /** By run: its latest state, while that is on its way. */
  private readonly savings = new Map<string | undefined, Subscription>();

  getPlay(contentId: string): Promise<H5pPlayModel> {
    return firstValueFrom(this.h5pHttpService.get(`${encodeURIComponent(contentId)}/play`));
  }

  /** @param contentId "new" for a new content */
  getEdit(contentId: string): Promise<H5pEditModel> {
    return firstValueFrom(this.h5pHttpService.get(`${encodeURIComponent(contentId)}/edit`));
  }

  list(): Promise<unknown> {
    return firstValueFrom(this.h5pHttpService.get(''));
  }

  /** @param contentId "new" for a new content */
  save(contentId: string, body: H5pDraft): Promise<H5pSavedContent> {
    const path = contentId === 'new' ? '' : encodeURIComponent(contentId);
    const saving = path
      ? this.h5pHttpService.patchSave<H5pSavedContent>(path, body)
      : this.h5pHttpService.postSave<H5pSavedContent>(body, '');
    return firstValueFrom(saving.pipe(endSilence(EXERCISE_PATIENCE, path)));
  }

  delete(contentId: string): void {
    this.send(this.h5pHttpService.delete(encodeURIComponent(contentId)));
  }

  deleteResults(): void {
    this.send(this.h5pHttpService.delete('contentUserData/delete'));
  }

  getFinishedDataHttp(): Promise<H5pFinishedResult[]> {
    return firstValueFrom(this.h5pHttpService.get('finishedData'));
  }

  getFinishedTaskByTaskId(taskId: string): Promise<H5pFinishedResult> {
    return firstValueFrom(this.h5pHttpService.get(`finishedData/${encodeURIComponent(taskId)}`));
  }

  update(path: string, body: unknown): Promise<unknown> {
    return firstValueFrom(this.h5pHttpService.put(body, path));
  }

  getContentUserDataByTaskId(taskId: string): Promise<H5pUserData[]> {
    return firstValueFrom(this.h5pHttpService.get(`contentUserData/${encodeURIComponent(taskId)}/data/service`));
  }

  /** Gets through even when the network is away for a while; a newer state of the same run takes the place of an older one. */
  saveContentUserData(record: H5pUserData, contentId: string): void {
    this.savings.get(record.taskId)?.unsubscribe();
    const path = `contentUserData/${encodeURIComponent(contentId)}/data/service`;
    const saving = this.send(this.h5pHttpService.postSave(record, path).pipe(untilConnected()));
    this.savings.set(record.taskId, saving);
    saving.add(() => this.savings.get(record.taskId) === saving && this.savings.delete(record.taskId));
  }

  postGuess(panelLogId: number, { contentId, taskId, library, h5pContentId, maxScore, score }: H5pGuessData): Observable<unknown> {
    const guess = { contentId, taskId, library, h5pContentId, maxScore, score, panelLogId };
    return this.coreHttpService.postData(this.GuessesUrl, guess);
  }

  /**
   * Sends the results that haven't been sent yet, in one request. Runs that nobody has finished have none, and would count as
   * right: 0 of 0 points.
   */
  postGuesses(panelLogId: number, runs: readonly (H5pGuessData | undefined)[]): Observable<unknown> {
    return defer(() => {
      const open = runs.filter((run): run is H5pGuessData => !!run && !run.answered && run.maxScore >= 0);
      const mark = (answered: boolean) => {
        for (const run of open) run.answered = answered;
        this.taskRecordChanges.report();
      };
      const guesses = open.map(({ contentId, h5pContentId, taskId, score, maxScore, library }) => ({
        contentId,
        h5pContentId,
        taskId,
        panelLogId,
        score: Number(score),
        maxScore: Number(maxScore),
        library,
      }));
      mark(true);
      return this.unsentAnswers.post(`${this.GuessesUrl}/multiple`, panelLogId, { guesses }).pipe(tap({ error: () => mark(false) }));
    });
  }

  private send(request$: Observable<unknown>): Subscription {
    return request$.subscribe({ error: (error: unknown) => console.error('The H5P service has refused', error) });
  }
}
