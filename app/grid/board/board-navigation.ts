import { Injectable, Injector, afterNextRender, inject } from '@angular/core';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { Panel, PanelAction } from '../../model/board/panel';
import { InteractionService } from '../../interaction/interaction.service';
import { namedPanelTarget, openTarget } from '../panel/panel-target';
import { BoardLoader } from './board-loader';
import { BoardState } from './board-state';
import { DateSimulation } from './date-simulation';

/** The ways off a board, other than by touching a tile. */
@Injectable()
export class BoardNavigation {
  private readonly state = inject(BoardState);
  private readonly boardLoader = inject(BoardLoader);
  private readonly dateSimulation = inject(DateSimulation);
  private readonly navigationService = inject(NavigationService);
  private readonly interactionService = inject(InteractionService);
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  private readonly toastService = inject(ToastService);
  private readonly injector = inject(Injector);
  private returningTo?: number;

  get canNavigateBack(): boolean {
    return this.navigationService.canNavigateBack();
  }

  navigateBack(): void {
    // Who presses again while that board is on its way means the same step.
    if (this.state.isOpening() && this.state.currentGridId() === this.returningTo) return;
    this.dateSimulation.reset();
    this.selectedPanelsService.selectedPanelIds = [];
    void this.navigationService
      .navigateBackFromGrid({ id: this.state.currentGridId() })
      .then(() => (this.returningTo = this.state.currentGridId()));
  }

  /** For tiles that are back and home buttons. */
  navigateActionController(action: PanelAction): void {
    if (action === 'NAVIGATE_BACK') this.navigateBack();
    else this.boardLoader.openRootGrid();
  }

  /** Opens the first tile whose name is in the spoken text; in a scan without one, the tile that is being read. */
  tryToOpenPanelByName(text: string): void {
    const panels = this.state.readablePanels();
    if (!panels.length && this.state.isOpening()) {
      afterNextRender(() => this.tryToOpenPanelByName(text), { injector: this.injector });
      return;
    }
    const spoken = text.toLowerCase();
    const named = panels.find(({ name }) => name.trim() && spoken.includes(name.trim().toLowerCase()));
    const scanned = this.interactionService.getIsScanning() ? this.state.selectedPanel() : undefined;
    if (!named && scanned && !panels.includes(scanned)) {
      // Such as the way back.
      void this.interactionService.selectedTile?.onMagicClick();
      return;
    }
    const panel = named ?? scanned;
    if (!panel) {
      this.toastService.warn('Befehl nicht erkannt', `Ergebnis der Spracherkennung:\n${text}`, 4000);
      return;
    }
    this.state.selectedPanel.set(panel);
    this.handleNavigationOpen(panel);
  }

  /** Opens what the panel leads to, without its sound. */
  handleNavigationOpen(panel: Panel): void {
    this.dateSimulation.reset();
    if (openTarget(namedPanelTarget(panel), this.navigationService)) return;
    void this.interactionService.playSound('Die Taste hat keinen Inhalt. Sie bleiben in der aktuellen Ebene.');
  }
}
