import { DestroyRef, Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, switchMap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import type { Panel } from '../../model/board/panel';

/**
 * The panel of what a dialog adds to a calendar. It is made once, however often saving is tried, and goes again when
 * nothing came of it.
 */
@Injectable() // listed in the dialog's `providers`
export class NewPanel {
  private readonly gridService = inject(GridService);
  private readonly panelService = inject(PanelService);
  private panel?: Panel;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      if (this.panel) this.panelService.deletePanelByID(this.panel.id).subscribe({ error: (error: unknown) => console.error(error) });
    });
  }

  /** On the board that holds panels without a place of their own. */
  async create(make: (parentGridId: number) => Observable<Panel> = this.createEmpty): Promise<Panel> {
    this.panel ??= await firstValueFrom(this.gridService.getDummyGridId().pipe(switchMap(make)));
    return this.panel;
  }

  /** The calendar has taken it. */
  keep(): void {
    this.panel = undefined;
  }

  private readonly createEmpty = (parentGridId: number) => this.panelService.createPanel({ row: 0, column: 0, parentGridId });
}
