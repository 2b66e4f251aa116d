/*
 * Finds out which units point to something deleted or to something without content. `check` takes
 * the units and sets off the lookups; `deleted` and `empty` then filter a given list by the ids
 * found. They read signals, so a computed value that calls them is renewed when an answer comes
 * in. Until then the requests made here count as nothing missing.
 */
import { Injectable, inject, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type Observable, catchError, forkJoin, map, of, switchMap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { BrokenLinks } from '../../grid/panel/broken-links';
import type { Panel } from '../../model/board/panel';
import type { LearningUnit } from '../../model/learning-paths/learning-path';

/** Finds the units that nobody can complete: there participants don't get any further. */
@Injectable()
export class MissingContents {
  private readonly brokenLinks = inject(BrokenLinks);
  private readonly panelService = inject(PanelService);
  private readonly learningPathService = inject(LearningPathService);

  /**
   * Compares just ids, kinds and references, so moving a box or drawing a line causes no new
   * request.
   */
  private readonly units = signal<readonly LearningUnit[]>([], { equal: (a, b) => contentsOf(a) === contentsOf(b) });
  private readonly units$ = toObservable(this.units);
  /** Read anew with each new unit: a colleague may have just made its path. Not to know is no reason for a warning. */
  private readonly inPaths = toSignal(this.units$.pipe(switchMap((units) => this.examinePaths(units).pipe(catchError(loggedWithRequest)))));
  /**
   * Errors are caught inside `switchMap`: a failed request thus leaves the outer stream alive for
   * the next units. `switchMap` also drops answers about units that have changed meanwhile.
   */
  private readonly withoutPages = toSignal(
    this.units$.pipe(switchMap((units) => this.findWithoutPages(units).pipe(catchError(loggedWithRequest)))),
  );

  check(units: readonly LearningUnit[]): void {
    this.units.set(units);
    for (const { referenceType, referenceId } of units) if (referenceType !== 'learningpath') this.brokenLinks.check(Number(referenceId));
  }

  /** Those whose panel or learning path is gone. */
  deleted(units: readonly LearningUnit[]): LearningUnit[] {
    return units.filter(({ id, referenceType, referenceId }) =>
      referenceType === 'learningpath' ? this.inPaths()?.deleted.includes(id) : this.brokenLinks.has(Number(referenceId)),
    );
  }

  /** Those in which there is nothing to learn. */
  empty(units: readonly LearningUnit[]): LearningUnit[] {
    return units.filter(({ id }) => this.inPaths()?.empty.includes(id) || this.withoutPages()?.includes(id));
  }

  private examinePaths(units: readonly LearningUnit[]): Observable<{ deleted: number[]; empty: number[] }> {
    const withPaths = units.filter(({ referenceType }) => referenceType === 'learningpath');
    if (!withPaths.length) return of({ deleted: [], empty: [] });
    return this.learningPathService.getLearningPaths(true).pipe(
      map((paths) => {
        // The reference is a string and the path's id is not, hence the conversion.
        const found = withPaths.map((unit) => ({ id: unit.id, path: paths.find(({ id }) => String(id) === unit.referenceId) }));
        const idsOf = (those: typeof found) => those.map(({ id }) => id);
        // A path that wasn't found has no length to compare with 0, so a unit is never both
        // deleted and empty here.
        return { deleted: idsOf(found.filter(({ path }) => !path)), empty: idsOf(found.filter(({ path }) => path?.units.length === 0)) };
      }),
    );
  }

  /** Of a unit that is made of others these count. */
  private findWithoutPages(units: readonly LearningUnit[]): Observable<number[]> {
    const own = units.filter(({ id, referenceType }) => referenceType !== 'learningpath' && units.every(({ parent }) => parent !== id));
    // `forkJoin` of an empty list completes without a value, and the signal would keep its former
    // result.
    if (!own.length) return of([]);
    return this.panelService.get({ ids: own.map(({ referenceId }) => Number(referenceId)) }).pipe(
      switchMap((panels) =>
        forkJoin(
          own.map(({ id, referenceType, referenceId }) => {
            const panel = panels.find((each) => String(each.id) === referenceId);
            // For a subfolder the panels on the board behind it count, not the panel that opens
            // it.
            const board = referenceType === 'subfolder' && panel?.navigationGridId;
            const shown = board ? this.panelService.get({ recursiveParentGridId: board }) : of(panel ? [panel] : undefined);
            // A panel that wasn't found is undefined and not reported as empty. A board without
            // panels is an empty list, in which `some` finds nothing, so its unit is reported.
            return shown.pipe(map((all) => (!all || all.some(hasPages) ? [] : [id])));
          }),
        ),
      ),
      map((found) => found.flat()),
    );
  }
}

function contentsOf(units: readonly LearningUnit[]): string {
  return units.map(({ id, referenceType, referenceId }) => `${id} ${referenceType} ${referenceId}`).join();
}

/**
 * A panel that links to another is judged by the other's content.
 */
function hasPages({ linkedPanelId, hasLinkedPanelPageContent, hasPageContent }: Panel): boolean {
  return linkedPanelId ? hasLinkedPanelPageContent : hasPageContent;
}
