import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  type MonoTypeOperatorFunction,
  Observable,
  Subject,
  catchError,
  defer,
  finalize,
  first,
  firstValueFrom,
  from,
  map,
  merge,
  of,
  shareReplay,
  switchMap,
  timer,
} from 'rxjs';
import type { PathParticipantProgress } from '../../../model/learning-paths/path-participant-progress';
import type { UnitProgress } from '../../../model/learning-paths/unit-progress';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { LearningSessionKey } from '../../platform/http/learning-session-key';
import { untilConnected } from '../../platform/http/until-connected';

const baseUrl = 'learningpath/progress';

/** Milliseconds for which the next unit waits until the last pages and answers of the one before have been counted. */
const PATIENCE = 1000;

/**
 * Records how a participant works through learning units. While pages are open there is a session; requests that count
 * for it carry its key.
 */
@Injectable({ providedIn: 'root' })
export class LearningProgressService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly currentKey = inject(LearningSessionKey);

  /** Once the open session is to end. */
  private end$?: Observable<void>;

  /** What was seen and answered in a session has been counted. */
  readonly sessionEnded$ = new Subject<void>();
  /** How many pages and answers are on their way. */
  private readonly underWay$ = new BehaviorSubject(0);

  /** Key of the learning session for which requests count that go out now; absent while none is open. Others only read it. */
  get sessionKey(): string | undefined {
    return this.currentKey.value;
  }
  set sessionKey(key: string | undefined) {
    this.currentKey.value = key;
  }

  /**
   * Ends the open session, if any, and opens one.
   * @param sourcePanelId the panel that the participant came from
   */
  createSession(panelId: number, sourcePanelId?: number): Observable<void> {
    const query = sourcePanelId === undefined ? '' : `?sourcePanelId=${sourcePanelId}`;
    return merge(this.completeSession(), timer(PATIENCE)).pipe(
      first(),
      switchMap(() => {
        this.enterSession(undefined);
        return this.coreHttpService.postWithBasicResponse(`${baseUrl}/session/${panelId}${query}`);
      }),
      map((key) => this.enterSession(key || undefined)),
    );
  }

  /** Goes on with a session that is open already. */
  enterSession(key: string | undefined): void {
    this.sessionKey = key;
    this.end$ = undefined;
  }

  /** What is still on its way is counted first. Never fails: a session that can't be closed counts as closed. */
  completeSession(): Observable<void> {
    return defer(() => {
      const key = this.sessionKey;
      if (!key) return of(undefined);
      // Several may wait for it.
      return (this.end$ ??= this.underWay$.pipe(
        first((count) => count === 0),
        switchMap(() => this.coreHttpService.delete(`${baseUrl}/session`).pipe(this.countFor(key))),
        catchError(() => of(undefined)),
        map(() => {
          // Meanwhile another session may have been opened.
          if (this.sessionKey === key) this.sessionKey = undefined;
          this.sessionEnded$.next();
        }),
        shareReplay(1),
      ));
    });
  }

  /** Requests count for this session, whichever is open when they go out at last. */
  countFor<T>(key: string | undefined): MonoTypeOperatorFunction<T> {
    return (requests$) =>
      new Observable((subscriber) => {
        const { sessionKey } = this;
        this.sessionKey = key; // requests take it along as they are made
        try {
          return requests$.subscribe(subscriber);
        } finally {
          this.sessionKey = sessionKey;
        }
      });
  }

  /**
   * @param pageNumber counted from 1
   * @param isTemporary tells after which failures it is tried again
   */
  viewPage(pageNumber: number, isTemporary?: (error: unknown) => boolean): Observable<void> {
    return defer(() => {
      const key = this.sessionKey;
      if (!key) return of(undefined);
      const view$ = this.coreHttpService.postWithBasicResponse(`${baseUrl}/page/${pageNumber}`);
      return view$.pipe(this.countFor(key), untilConnected(undefined, isTemporary), mapToVoid(), this.keepOpen());
    });
  }

  /** The open session waits for these answers. */
  keepOpenFor(answers: Promise<void>): Promise<void> {
    return firstValueFrom(from(answers).pipe(this.keepOpen()));
  }

  private keepOpen(): MonoTypeOperatorFunction<void> {
    return (work$) =>
      defer(() => {
        this.underWay$.next(this.underWay$.value + 1);
        return work$.pipe(finalize(() => this.underWay$.next(this.underWay$.value - 1)));
      });
  }

  /** Of the logged-in participant. */
  getUnitProgresses(unitIds: readonly number[]): Observable<UnitProgress[]> {
    if (!unitIds.length) return of([]);
    return this.coreHttpService.getAll(`${baseUrl}/units`, unitParams(unitIds));
  }

  /** How many participants are in each unit, by unit id. */
  getUnitParticipants(unitIds: readonly number[], learningPathId: number): Observable<Record<string, number>> {
    if (!unitIds.length) return of({});
    return this.coreHttpService.get(`${baseUrl}/units/counts`, unitParams(unitIds).set('learningPathId', learningPathId));
  }

  /** @param includeAll also those whom the asking staff member doesn't look after */
  getPathParticipants(learningPathId: number, includeAll = false): Observable<PathParticipantProgress[]> {
    const params = new HttpParams({ fromObject: { learningPathId, includeAll } });
    return this.coreHttpService.getAll(`${baseUrl}/participants`, params);
  }

  /** Counts the unit as completed for these participants. */
  setUnitProgress(participantIds: readonly string[], unitId: number): Observable<unknown> {
    return this.coreHttpService.postData(`${baseUrl}/learning-unit/${unitId}`, participantIds);
  }

  resetUnitProgress(participantIds: readonly string[], unitId: number): Observable<void> {
    return this.coreHttpService.deleteWithBody(`${baseUrl}/learning-unit/${unitId}`, participantIds).pipe(mapToVoid());
  }
}

function unitParams(unitIds: readonly number[]): HttpParams {
  return new HttpParams({ fromObject: { unitIds } });
}
