import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  type MonoTypeOperatorFunction,
  type Observable,
  Subject,
  catchError,
  defer,
  filter,
  finalize,
  first,
  firstValueFrom,
  from,
  map,
  merge,
  of,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';
import type { PathParticipantProgress } from '../../../model/learning-paths/path-participant-progress';
import type { UnitProgress } from '../../../model/learning-paths/unit-progress';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { untilConnected } from '../../platform/http/until-connected';

const baseUrl = 'learningpath/progress';

/** Milliseconds for which a session stays open to have its last pages and answers counted. */
const PATIENCE = 600_000;
/** The same while the next unit waits for its own. */
const PATIENCE_OF_NEXT = 20_000;

/**
 * Records how a participant works through learning units. While pages are open there is a session; requests that count
 * for it carry its key.
 */
@Injectable({ providedIn: 'root' })
export class LearningProgressService {
  private readonly coreHttpService = inject(CoreHttpService);

  /** Key of the open learning session; absent while none is open. Others only read it. */
  sessionKey?: string;

  /** What was seen and answered in a session has been counted. */
  readonly sessionEnded$ = new Subject<void>();
  /** How many pages and answers are on their way: they count for the session that is open when they arrive. */
  private readonly underWay$ = new BehaviorSubject(0);

  /**
   * Ends the open session, if any, and opens one.
   * @param sourcePanelId the panel that the participant came from
   */
  createSession(panelId: number, sourcePanelId?: number): Observable<void> {
    const query = sourcePanelId === undefined ? '' : `?sourcePanelId=${sourcePanelId}`;
    return this.completeSession(PATIENCE_OF_NEXT).pipe(
      switchMap(() => this.coreHttpService.postWithBasicResponse(`${baseUrl}/session/${panelId}${query}`)),
      map((key) => {
        this.sessionKey = key || undefined;
      }),
    );
  }

  /** What is still on its way is counted first. Never fails: a session that can't be closed counts as closed. */
  completeSession(patience = PATIENCE): Observable<void> {
    return defer(() => {
      const key = this.sessionKey;
      if (!key) return of(undefined);
      const arrived$ = this.underWay$.pipe(filter((count) => count === 0));
      return merge(arrived$, timer(patience)).pipe(
        first(),
        // Somebody else may have waited for the same.
        switchMap(() => (this.sessionKey === key ? this.coreHttpService.delete(`${baseUrl}/session`) : of(undefined))),
        catchError(() => of(undefined)),
        map(() => {
          // Meanwhile another session may have been opened.
          if (this.sessionKey === key) this.sessionKey = undefined;
          this.sessionEnded$.next();
        }),
      );
    });
  }

  /** @param pageNumber counted from 1 */
  viewPage(pageNumber: number): Observable<void> {
    return defer(() => {
      if (!this.sessionKey) return of(undefined);
      return this.coreHttpService.postWithBasicResponse(`${baseUrl}/page/${pageNumber}`).pipe(
        untilConnected(),
        takeUntil(this.sessionEnded$), // else it would count for the next one
        mapToVoid(),
        this.keepOpen(),
      );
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
