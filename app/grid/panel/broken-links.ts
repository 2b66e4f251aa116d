import { Injectable, inject, signal } from '@angular/core';
import { type Observable, concatMap, defer, forkJoin, from, map, of, switchMap, toArray } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';

/** So many ids fit into an address. */
const MOST_IDS = 100;

/** Finds out which links of a board lead to panels that are gone, with few questions for all its tiles. */
@Injectable({ providedIn: 'root' })
export class BrokenLinks {
  private readonly panelService = inject(PanelService);
  private readonly brokenIds = signal<ReadonlySet<number>>(new Set());
  private readonly waiting = new Set<number>();

  /** Whether the panel with this id is known to be gone. */
  has(linkedPanelId: number): boolean {
    return this.brokenIds().has(linkedPanelId);
  }

  check(linkedPanelId: number): void {
    // The tiles of a board start together: what they ask for goes out in one go.
    if (!this.waiting.size) queueMicrotask(() => this.ask());
    this.waiting.add(linkedPanelId);
  }

  private ask(): void {
    const ids = [...this.waiting];
    this.waiting.clear();
    const groups = Array.from({ length: Math.ceil(ids.length / MOST_IDS) }, (_, index) =>
      ids.slice(index * MOST_IDS, (index + 1) * MOST_IDS),
    );
    from(groups)
      .pipe(
        concatMap((group) => this.findMissing(group)),
        toArray(),
      )
      .subscribe({
        next: (missing) => {
          const others = [...this.brokenIds()].filter((id) => !ids.includes(id));
          this.brokenIds.set(new Set([...others, ...missing.flat()]));
        },
        error: loggedWithRequest, // the links stay as they are
      });
  }

  /** Mostly all are there, and one question is enough. */
  private findMissing(ids: number[]): Observable<number[]> {
    return defer(() => this.panelService.getCount({ ids })).pipe(
      switchMap((count) => {
        if (count >= ids.length) return of([]);
        if (count === 0) return of(ids);
        const middle = Math.ceil(ids.length / 2);
        const halves = [ids.slice(0, middle), ids.slice(middle)].map((half) => this.findMissing(half));
        return forkJoin(halves).pipe(map((missing) => missing.flat()));
      }),
    );
  }
}
