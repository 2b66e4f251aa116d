import { DestroyRef, Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, switchMap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { isRefused } from '../../core/platform/http/until-connected';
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
  /** What it belongs to may have been stored though the answer got lost: then it has to stay, and serves for the next try. */
  private isPerhapsGiven = false;
  private isLeft = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isLeft = true;
      this.drop();
    });
  }

  /** On the board that holds panels without a place of their own. */
  async create(make: (parentGridId: number) => Observable<Panel> = this.createEmpty): Promise<Panel> {
    this.panel ??= await firstValueFrom(this.gridService.getDummyGridId().pipe(switchMap(make)));
    const { panel } = this;
    if (this.isLeft) this.drop();
    return panel;
  }

  /**
   * Stores what the panel belongs to. From here on closing the dialog takes nothing back; closed earlier, it is not stored,
   * since its panel has gone.
   */
  async giveTo(request: Observable<unknown>): Promise<void> {
    if (this.isLeft) return new Promise(() => undefined);
    const { panel } = this;
    this.panel = undefined;
    try {
      await firstValueFrom(request);
    } catch (error) {
      this.panel = panel;
      this.isPerhapsGiven ||= !isRefused(error);
      if (this.isLeft) this.drop();
      throw error;
    }
  }

  private drop(): void {
    if (this.panel && !this.isPerhapsGiven)
      this.panelService.deletePanelByID(this.panel.id).subscribe({ error: (error: unknown) => console.error(error) });
    this.panel = undefined;
  }

  private readonly createEmpty = (parentGridId: number) => this.panelService.createPanel({ row: 0, column: 0, parentGridId });
}
