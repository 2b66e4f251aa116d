import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { Observable, Subject, filter, finalize, switchMap, takeUntil, tap } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { GridService } from '../../core/boards/grid.service';
import { HalfMadePanels } from '../../core/boards/half-made-panels';
import { PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { type PanelPosition, PanelPositionDialogUtility } from '../../grid/position-dialog/panel-position-dialog-utility';
import type { Panel } from '../../model/board/panel';
import type { MarketplaceTemplate } from '../../model/marketplace/marketplace-template';
import { PanelMarketplaceService } from './panel-marketplace.service';

/**
 * Brings a panel from the marketplace to a board. Either it stands there in the end, or nothing is left of it: the service
 * makes it before anybody has chosen its place.
 */
@Injectable() // listed in the screen's `providers`
export class PanelImport {
  private readonly panelMarketplace = inject(PanelMarketplaceService);
  private readonly panelService = inject(PanelService);
  private readonly halfMadePanels = inject(HalfMadePanels);
  private readonly gridService = inject(GridService);
  private readonly progressDialogService = inject(ProgressDialogService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly positionDialog = new PanelPositionDialogUtility(inject(Dialogs), this.gridService);
  private readonly destroyRef = inject(DestroyRef);

  private readonly unplaced = signal(false);
  /** There is a panel without a place, or soon will be. */
  readonly isUnplaced = this.unplaced.asReadonly();

  /** Gives one value when the panel stands on a board; ends without one when somebody has changed his mind. */
  run({ id, name }: MarketplaceTemplate): Observable<void> {
    return this.confirmationHelper.getConfirmation(`Möchten Sie die Taste "${name}" wirklich einfügen?`, 'Taste einfügen').pipe(
      filter((isConfirmed) => isConfirmed),
      switchMap(() => {
        this.unplaced.set(true);
        return this.fetch(id).pipe(
          switchMap((panel) => this.place(panel)),
          finalize(() => this.unplaced.set(false)),
        );
      }),
    );
  }

  /** Nobody has to wait for a slow marketplace. A panel that arrives after that is taken away again. */
  private fetch(id: number): Observable<Panel> {
    const givenUp = new Subject<void>();
    const importing = this.progressDialogService.addTaskOfObservable('Taste importieren', this.panelMarketplace.importPanel(id));
    this.progressDialogService.show('Importieren', { autoCloseOnSuccess: 0, cancel: () => givenUp.next() });
    const stayOnScreen = this.destroyRef.onDestroy(() => this.progressDialogService.cancel());
    return new Observable<Panel>((subscriber) => {
      importing.subscribe({
        next: (panel) => {
          if (subscriber.closed) this.panelService.takeAway(panel.id);
          else subscriber.next(panel);
        },
        error: (error: unknown) => subscriber.error(error),
        complete: () => subscriber.complete(),
      });
    }).pipe(takeUntil(givenUp), finalize(stayOnScreen));
  }

  private place(panel: Panel): Observable<void> {
    let isPlaced = false;
    this.halfMadePanels.add(panel.id);
    return this.gridService.getRootGridId().pipe(
      switchMap((rootGridId) => this.positionDialog.openForPanel(rootGridId, panel, 'Position auswählen')),
      switchMap((position) => this.move(panel, position)),
      tap(() => (isPlaced = true)),
      finalize(() => {
        this.halfMadePanels.remove(panel.id);
        if (!isPlaced) this.panelService.takeAway(panel.id);
      }),
    );
  }

  private move({ id }: Panel, { gridId, row, column }: PanelPosition): Observable<void> {
    return this.panelService
      .movePanel(id, { row, column })
      .pipe(switchMap(() => this.panelService.updateParentGrid(id, { parentGridId: gridId })));
  }
}
