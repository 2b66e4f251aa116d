import { Injectable, Injector, inject } from '@angular/core';
import { type Observable, catchError, firstValueFrom, map, of } from 'rxjs';
import { type NameTreeNode, learningSystemIn } from '../../model/board/name-tree-node';
import { GridService } from './grid.service';
import { PanelService } from './panel.service';

/** A board on the way to the top. */
export interface StepUp {
  gridId: number;
  /** Leads to the board; none when it can't be found on the board above. */
  panel?: { id: number; name: string };
  /** None at the top. */
  parentGridId?: number;
}

type Ways = ReadonlyMap<number, StepUp>;

/** Finds the way from a board up to the top. */
@Injectable({ providedIn: 'root' })
export class WayUp {
  private readonly injector = inject(Injector);
  private readonly gridService = inject(GridService);
  private known?: { tree: readonly NameTreeNode[]; ways: Ways };

  /** The board itself, the one above it, and so on. */
  async *from(gridId: number): AsyncGenerator<StepUp> {
    const ways = await firstValueFrom(this.ways());
    const seen = new Set<number>(); // boards can contain each other
    for (let current: number | undefined = gridId; current && !seen.has(current);) {
      seen.add(current);
      const step: StepUp | undefined = ways.get(current) ?? (await this.ask(current));
      if (!step) return;
      yield step;
      current = step.parentGridId;
    }
  }

  private async ask(gridId: number): Promise<StepUp | undefined> {
    const parent = await firstValueFrom(this.gridService.getParentGrid(gridId));
    return parent && { gridId, panel: parent.panels.find(({ navigationGridId }) => navigationGridId === gridId), parentGridId: parent.id };
  }

  /** One request tells all ways, where each board would cost two. Without an answer boards are asked for one by one. */
  private ways(): Observable<Ways> {
    return this.injector
      .get(PanelService)
      .getKnownNameTree()
      .pipe(
        map((tree) => (this.known = this.known?.tree === tree ? this.known : { tree, ways: waysIn(tree) }).ways),
        catchError(() => of(new Map())),
      );
  }
}

/** Boards to which several panels lead are left out: only the service knows which of them counts. */
export function waysIn(tree: readonly NameTreeNode[]): Ways {
  const ways = new Map<number, StepUp>();
  const ambiguous = new Set<number>();
  const collect = (nodes: readonly NameTreeNode[], parentGridId?: number) => {
    for (const { id, name, navigationGridId, children } of nodes) {
      if (!navigationGridId) continue;
      if (ways.has(navigationGridId)) ambiguous.add(navigationGridId);
      ways.set(navigationGridId, { gridId: navigationGridId, panel: { id, name }, parentGridId });
      collect(children, navigationGridId);
    }
  };
  // The learning system's entry stands for no panel.
  const learningSystem = learningSystemIn(tree);
  collect(tree.filter((root) => root !== learningSystem));
  for (const gridId of ambiguous) ways.delete(gridId);
  return ways;
}
