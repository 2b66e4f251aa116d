import { Injectable, inject } from '@angular/core';
import { type Observable, defer, map, of, switchMap, tap } from 'rxjs';
import type { AudioContent } from '../../../model/contents/audio-content';
import type { BoxLocation } from '../../../model/contents/box-location';
import type { BoxedAudioContent } from '../../../model/contents/boxed-audio-content';
import { fromBoxedAudioContentDto } from '../../../model/mappers/boxed-content.mapper';
import type { BoxedAudioContentRecord } from '../../../model/mappers/records/boxed-content.record';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { LearningProgressService } from '../learning-paths/learning-progress.service';
import { UnsentAnswers } from '../unsent-answers';
import type { Point, SpotTheErrorsGuessData } from './guess-data';
import { postOpenGuesses } from './post-open-guesses';
import { TaskRecordChanges } from './task-record-changes';

/** What a touch on the task's picture found. */
export interface SpottedErrors {
  correctGuess: boolean;
  /** Sounds of the errors found. */
  audios: AudioContent[];
}

/** Sends the points that a participant touched on the pictures of spot-the-errors tasks, and notes the errors they hit. */
@Injectable({ providedIn: 'root' })
export class SpotTheErrorsTaskGuessService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly progressService = inject(LearningProgressService);
  private readonly taskRecordChanges = inject(TaskRecordChanges);

  /** One touch. The service answers only errors that hadn't been found before. */
  postGuess(panelLogId: number, data: SpotTheErrorsGuessData, point: Point): Observable<SpottedErrors> {
    const request = { contentId: data.contentId, errorPosition: toPosition(point), panelLogId };
    return this.coreHttpService.postData<BoxedAudioContentRecord[]>('spot-the-errors-task/guesses/continuous', request).pipe(
      map((answer) => {
        // Without a protocol the service doesn't know what had been found before.
        const found = addNewBoxes(data, answer);
        // The end of the task may have told by then.
        const correctGuess = found.length > 0 || !!data.isCorrectGuessMap?.get(point);
        data.isCorrectGuessMap?.set(point, correctGuess);
        found.forEach((box) => data.wasLocationGuessedMap?.set(box, true));
        const audios = found.flatMap(({ audioContent }) => (audioContent?.file ? audioContent : []));
        return { correctGuess, audios };
      }),
      tap(this.taskRecordChanges.report),
    );
  }

  postGuesses(panelLogId: number, records: readonly (SpotTheErrorsGuessData | undefined)[]): Observable<void> {
    return postOpenGuesses<SpotTheErrorsGuessData, BoxedAudioContentRecord[]>(this.unsentAnswers, records, {
      panelLogId,
      path: 'spot-the-errors-task/guesses/multiple',
      isSolved: ({ finished }) => finished,
      // Touches that were judged one by one are in the protocol already.
      toRequest: ({ contentId, guessedPositions, isCorrectGuessMap }) => ({
        contentId,
        panelLogId: isCorrectGuessMap ? -1 : panelLogId,
        errorPositions: guessedPositions.map(toPosition),
      }),
      solve: showResult,
    }).pipe(tap(this.taskRecordChanges.report));
  }

  /** Ends the task and reveals the errors that weren't found. */
  finishGuess(panelLogId: number, data: SpotTheErrorsGuessData): Observable<void> {
    const { contentId } = data;
    return this.countForUnit(data).pipe(
      switchMap(() =>
        this.coreHttpService.putData<BoxedAudioContentRecord[]>('spot-the-errors-task/guesses/finish', { panelLogId, contentId }),
      ),
      map((answer) => {
        for (const box of addNewBoxes(data, answer)) {
          // The answer to a touch may have been lost, or is still on its way.
          const hits = data.guessedPositions.filter((point) => contains(box.location, point));
          for (const point of hits) data.isCorrectGuessMap?.set(point, true);
          data.wasLocationGuessedMap?.set(box, hits.length > 0);
        }
        data.finished = true;
      }),
      tap(this.taskRecordChanges.report),
    );
  }

  /** Learning units hear of whole answers only, not of single touches. The protocol has them already. */
  private countForUnit({ contentId, guessedPositions }: SpotTheErrorsGuessData): Observable<unknown> {
    const guess = { contentId, panelLogId: -1, errorPositions: guessedPositions.map(toPosition) };
    return defer(() =>
      this.progressService.sessionKey
        ? this.coreHttpService.postData('spot-the-errors-task/guesses/multiple', { guesses: [guess] })
        : of(undefined),
    );
  }
}

function toPosition({ x, y }: Point): { posX: number; posY: number } {
  return { posX: x, posY: y };
}

function showResult(data: SpotTheErrorsGuessData, answer: BoxedAudioContentRecord[]): void {
  addNewBoxes(data, answer);
  const { errorBoxes, guessedPositions } = data;
  data.isCorrectGuessMap = new Map(guessedPositions.map((point) => [point, errorBoxes.some(({ location }) => contains(location, point))]));
  data.wasLocationGuessedMap = new Map(errorBoxes.map((box) => [box, guessedPositions.some((point) => contains(box.location, point))]));
  data.finished = true;
}

/** Leaves out errors that are known already. */
function addNewBoxes({ errorBoxes }: SpotTheErrorsGuessData, answer: BoxedAudioContentRecord[]): BoxedAudioContent[] {
  const newBoxes = answer
    .map(fromBoxedAudioContentDto)
    .filter((box) => !errorBoxes.some(({ location }) => isSameLocation(location, box.location)));
  errorBoxes.push(...newBoxes);
  return newBoxes;
}

/** All four edges count. */
export function contains({ x, y, width, height }: BoxLocation, point: Point): boolean {
  return x <= point.x && point.x <= x + width && y <= point.y && point.y <= y + height;
}

function isSameLocation(first: BoxLocation, second: BoxLocation): boolean {
  return first.x === second.x && first.y === second.y && first.width === second.width && first.height === second.height;
}
