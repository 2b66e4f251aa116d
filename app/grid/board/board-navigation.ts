import { Injectable, Injector, afterNextRender, inject } from '@angular/core';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import type { Panel, PanelAction } from '../../model/board/panel';
import { InteractionService } from '../../interaction/interaction.service';
import { ReachableParts } from '../../interaction/reachable.directive';
import { isNamedIn } from '../../interaction/voice/spoken-text';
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
  private readonly parts = inject(ReachableParts);
  private readonly injector = inject(Injector);

  get canNavigateBack(): boolean {
    return this.navigationService.canNavigateBack();
  }

  navigateBack(): void {
    this.dateSimulation.reset();
    this.selectedPanelsService.selectedPanelIds = [];
    void this.navigationService.navigateBackFromGrid({ id: this.state.currentGridId() });
  }

  /** For tiles that are back and home buttons. */
  navigateActionController(action: PanelAction): void {
    if (action === 'NAVIGATE_BACK') this.navigateBack();
    else this.boardLoader.openRootGrid();
  }

  /**
   * Opens the first tile whose name is in the spoken text; in a scan without one, the tile that is being read. Tells whether
   * there is such a tile.
   */
  async tryToOpenPanelByName(text: string): Promise<boolean> {
    const panels = this.state.readablePanels();
    if (!panels.length && this.state.isOpening()) {
      await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
      return this.tryToOpenPanelByName(text);
    }
    const named = panels.find(({ name }) => isNamedIn(text, name));
    // Such as a learning path, or the next day.
    const beside = named ? undefined : this.parts.inOrder().find((part) => isNamedIn(text, part.reachable()));
    const scanned = this.interactionService.getIsScanning() ? this.state.selectedPanel() : undefined;
    const panel = named ?? scanned;
    if (beside) beside.element.click();
    // Such as the way back.
    else if (panel && !panels.includes(panel)) void this.interactionService.selectedTile?.onMagicClick();
    else if (panel) {
      this.state.selectedPanel.set(panel);
      this.handleNavigationOpen(panel);
    }
    return !!beside || !!panel;
  }

  /** Opens what the panel leads to, without its sound. */
  handleNavigationOpen(panel: Panel): void {
    if (panel.panelAction) return this.navigateActionController(panel.panelAction);
    this.dateSimulation.reset();
    if (openTarget(namedPanelTarget(panel), this.navigationService)) return;
    void this.interactionService.playSound('Die Taste hat keinen Inhalt. Sie bleiben in der aktuellen Ebene.');
  }
}
