import { Injectable, Injector, afterNextRender, inject } from '@angular/core';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import type { Panel, PanelAction } from '../../model/board/panel';
import { InteractionService } from '../../interaction/interaction.service';
import { ReachableParts } from '../../interaction/reachable.directive';
import { findNamed } from '../../interaction/voice/spoken-text';
import { namedPanelTarget, openTarget } from '../panel/panel-target';
import { PanelTouch } from '../panel/panel-touch';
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
  private readonly panelTouch = inject(PanelTouch);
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

  /** Opens what somebody has named; in a scan without a name, the tile that is being read. Tells whether there is such a thing. */
  async tryToOpenPanelByName(text: string): Promise<boolean> {
    const panels = this.state.readablePanels();
    if (!panels.length && this.state.isOpening()) {
      await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
      return this.tryToOpenPanelByName(text);
    }
    // Such as a learning path, or the next day.
    const besides = this.parts.inOrder().filter(({ element }) => !this.interactionService.isOnTile(element));
    const named = findNamed(text, [...panels, ...besides], (thing) => ('element' in thing ? thing.reachable() : thing.name));
    const thing = named ?? (this.interactionService.getIsScanning() ? this.state.selectedPanel() : undefined);
    if (!thing) return false;
    if ('element' in thing) thing.element.click();
    // Such as the way back.
    else if (!panels.includes(thing)) void this.interactionService.selectedTile?.onMagicClick();
    else {
      this.state.selectedPanel.set(thing);
      this.handleNavigationOpen(thing);
    }
    return true;
  }

  /** Opens what the panel leads to, without its sound. */
  handleNavigationOpen(panel: Panel): void {
    if (panel.panelAction) return this.navigateActionController(panel.panelAction);
    this.dateSimulation.reset();
    if (openTarget(namedPanelTarget(panel), this.navigationService)) return;
    void this.panelTouch.followToCalendar(panel).then((isThere) => {
      if (!isThere) void this.interactionService.playSound('Die Taste hat keinen Inhalt. Sie bleiben in der aktuellen Ebene.');
    });
  }
}
