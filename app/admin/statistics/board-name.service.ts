import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, forkJoin, map, of, switchMap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';

/** How statistics call a board: by the tile that leads there. */
@Injectable({ providedIn: 'root' })
export class BoardNameService {
  private readonly gridService = inject(GridService);

  getGridName(id: number): Observable<string> {
    const roots$ = forkJoin([this.gridService.dadezRootGrid$, this.gridService.getLearningManagementGridId()]);
    return roots$.pipe(
      switchMap(([rootId, learningRootId]) => {
        if (id === rootId) return of('Dadez - Start');
        if (id === learningRootId) return of('Lernsystem');
        return this.gridService.getParentPanel(id).pipe(map((panel) => panel?.name));
      }),
      // Figures count more than the name above them.
      catchError(() => of(undefined)),
      map((name) => name ?? 'Unbekannte Ebene'),
    );
  }
}
