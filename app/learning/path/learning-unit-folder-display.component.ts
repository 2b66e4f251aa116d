import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, of, skip, switchMap, takeUntil, tap } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import type { PanelColor } from '../../model/board/panel-color';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import type { BoardTile } from './board-tile';
import { LearningBoardComponent } from './learning-board.component';
import { openPanel } from './panel-opening';

/** The panels of a folder in a learning path. They can be opened in any order. */
@Component({
  selector: 'learningpath-learning-unit-folder-display',
  imports: [LearningBoardComponent, LoadStateComponent],
  template: `
    @if (panels.error()) {
      <frontend-load-state state="failed" text="Das kann gerade nicht gezeigt werden." (retry)="panels.reload()" />
    } @else if (panels.hasValue()) {
      <learningpath-board
        name="Ordner"
        [tiles]="tiles()"
        [allocationColors]="allocationColors()"
        [open]="open"
        emptiness="Dieser Ordner ist leer."
      />
    } @else {
      <frontend-load-state state="loading" />
    }
  `,
  styles: `
    :host {
      display: grid;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningUnitFolderDisplayComponent {
  private readonly learningpathBridge = inject(LearningPathBridge);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);

  /** The board whose panels are listed. */
  readonly gridId = input.required<number>();
  readonly allocationColors = input.required<PanelColor>();

  protected readonly panels = rxResource({
    params: this.gridId,
    stream: ({ params: gridId }) =>
      this.learningpathBridge.panelIdsInGrid
        .request(gridId)
        .pipe(tap({ error: (error: unknown) => showFailure(this.toastService, 'Der Ordnerinhalt konnte nicht geladen werden.', error) })),
  });
  protected readonly tiles = computed(() =>
    (this.panels.hasValue() ? this.panels.value() : []).map(({ id, navigationGrid, hasPageContent }): BoardTile => ({
      id,
      referenceId: id,
      // Pages come first, as on boards, and lead on to the folder behind them.
      referenceType: navigationGrid && !hasPageContent ? 'subfolder' : 'panel',
    })),
  );

  /** The pages lead back by the browser's history, to this folder. */
  protected readonly open = ({ referenceId: panelId, referenceType }: BoardTile): Observable<unknown> => {
    if (referenceType === 'panel') return this.openPanel(panelId);
    this.learningPathNavigationService.navigateToFolder(panelId);
    return of(undefined);
  };

  /** As on the path's other levels, a link shows what it leads to. */
  private openPanel(panelId: number): Observable<unknown> {
    const { navigation, panelNavigationInfo } = this.learningpathBridge;
    return panelNavigationInfo.request(panelId).pipe(
      // Whoever has gone back or home meanwhile isn't called back.
      takeUntil(this.learningPathNavigationService.folderNavigation$.pipe(skip(1))),
      takeUntilDestroyed(this.destroyRef),
      switchMap((info) => openPanel(navigation, panelId, info)),
    );
  }
}
