/*
 * Answers requests that arrive through the learning-path bridge for as long as the component
 * exists. The constructor ties each of the requests listed there to a function that returns a
 * stream, and the stream's values are the answer. Reading goes through services that are imported
 * lazily and then mapped to the few fields that the bridge's types name. Navigation ends in the
 * history state service and answers with a boolean. The template is empty, since the component
 * exists only for these subscriptions.
 */
import { ChangeDetectionStrategy, Component, type ComponentRef, DestroyRef, inject } from '@angular/core';
import { type Observable, Subject, from, map, of, switchMap } from 'rxjs';
import { addresses } from '../../core/navigation/addresses';
import { type HistoryState, HistoryStateService } from '../../core/navigation/history-state.service';
import { type WayBack, learningPathStop } from '../../core/navigation/way-back';
import { lazyInstance } from '../../core/platform/lazy-instance';
import {
  LearningPathBridge,
  type PageContentTarget,
  type PanelNavigationInfo,
} from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { PATH_PLACEMENT } from '../../core/resources/learning-paths/path-placement';
import type { PlaybackEnd } from '../../core/media/sound/audio-queue-entry';
import { AudioService } from '../../core/media/sound/audio.service';
import { untilHeard } from '../../core/media/sound/until-heard';
import type { Panel } from '../../model/board/panel';
import { NavigationOrigin } from '../../model/options/navigation-origin';

/**
 * Answers what the learning-path screens ask of the application. What a touch on a tile needs is at hand; the rest is
 * loaded with the first question for it.
 */
@Component({
  selector: 'frontend-library-context-bridges',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LibraryContextBridgesComponent {
  private readonly historyStateService = inject(HistoryStateService);
  /**
   * Its way back is read at the moment of a request for a grid, not once in the constructor.
   */
  private readonly learningPathNavigation = inject(LearningPathNavigationService);
  private readonly audioService = inject(AudioService);
  /**
   * A stream that gives the service, not the service itself; hence the switchMap wherever one of
   * these fields is used.
   */
  private readonly panelService = lazyInstance(() => import('../../core/boards/panel.service').then((m) => m.PanelService));
  private readonly gridService = lazyInstance(() => import('../../core/boards/grid.service').then((m) => m.GridService));
  private readonly certificationService = lazyInstance(() =>
    import('../../core/resources/learning-paths/certification.service').then((m) => m.CertificationService),
  );
  private readonly panelSelection = lazyInstance(() => import('./panel-selection.service').then((m) => m.PanelSelectionService));
  /**
   * The token holds the loading function, so this file needs no import of the placement code.
   */
  private readonly pathPlacement = lazyInstance(inject(PATH_PLACEMENT));

  constructor() {
    const bridge = inject(LearningPathBridge);
    const { audio, navigation } = bridge;
    // Collected so that they can be ended together. A new observer belongs into this array, or it
    // would go on answering after the component is gone.
    const observers = [
      bridge.panelSelection.observe(() => this.panelSelection.pipe(switchMap((selection) => selection.selectPanel()))),
      bridge.learningPathAllocations.observe((path) => this.pathPlacement.pipe(switchMap((placement) => placement.choosePlaces(path)))),
      bridge.panelIdsInGrid.observe((gridId) => this.readPanelIds(gridId)),
      bridge.availableCertificationTemplates.observe(() => this.readCertificationTemplates()),
      bridge.fillRequiredContentDisplayValues.observe(({ componentRef, panelId }) => this.fillDisplay(componentRef, panelId)),
      bridge.panelNavigationInfo.observe((panelId) => this.readPanel(panelId).pipe(map(toNavigationInfo))),

      navigation.navigateToPageContent.observe((target) => this.openPages(target)),
      navigation.navigateToGrid.observe((gridId) =>
        this.openGrid(gridId, NavigationOrigin.GRID, this.learningPathNavigation.wayBackFromGrid),
      ),
      navigation.navigateToNavigationGrid.observe((panelId) => this.openGridBehind(panelId)),

      audio.stopAudio.observe(() => from(this.audioService.stopAudio())),
      audio.playAudioFileId.observe(({ file, volume }) => this.hear(this.audioService.playAudioFileId(file, volume))),
      audio.playAudioUrl.observe(({ url, volume }) => this.hear(this.audioService.playAudioUrl(url, volume))),
    ];
    // The bridge is injected from outside and can outlive this component; without this, its
    // requests would still reach a destroyed one.
    inject(DestroyRef).onDestroy(() => observers.forEach((observer) => observer.unsubscribe()));
  }

  /**
   * The sound has been started by the time its promise gets here. Unsubscribing from the result
   * therefore doesn't stop it; that takes a request to stopAudio.
   */
  private hear(end: Promise<PlaybackEnd>): Observable<PlaybackEnd> {
    return from(untilHeard(this.audioService, end));
  }

  /**
   * An error from the service is passed on to the asker, as for a panel that no longer exists.
   */
  private readPanel(id: number): Observable<Panel> {
    return this.panelService.pipe(switchMap((service) => service.getById(id)));
  }

  /**
   * Renames navigationGridId to navigationGrid, as the bridge's answer calls it. It stays
   * undefined for a panel with no grid behind it.
   */
  private readPanelIds(gridId: number): Observable<{ id: number; navigationGrid?: number; hasPageContent: boolean }[]> {
    return this.gridService.pipe(
      switchMap((service) => service.getById(gridId)),
      map(({ panels }) =>
        panels.map(({ id, navigationGridId, hasPageContent }) => ({ id, navigationGrid: navigationGridId, hasPageContent })),
      ),
    );
  }

  /**
   * Only the service is kept after the first question; the templates are requested again each time
   * and cut down to id and name.
   */
  private readCertificationTemplates(): Observable<{ id: number; name: string }[]> {
    return this.certificationService.pipe(
      // Colleagues may have added or deleted some since.
      switchMap((service) => service.getTemplates()),
      map((templates) => templates.map(({ id, name }) => ({ id, name }))),
    );
  }

  /** Has the display show the panel as its tile does, but as a picture only. */
  private fillDisplay(display: ComponentRef<unknown>, panelId: number): Observable<void> {
    // The names must match the inputs of the display component. Its type is unknown here, so the
    // compiler doesn't notice when one is renamed.
    const inputs = {
      panelId,
      isInteractable: false,
      playbackEnabled: false,
      showBoxedContents: false,
      isPanelContent: true,
      resizeText$: new Subject(),
      disablePointerEvents: true,
      tinyMode: false,
    };
    // These are set at once, before the panel is read, so the display is already barred from
    // interaction while its content is still on the way.
    for (const [name, value] of Object.entries(inputs)) display.setInput(name, value);
    // Only the first descriptor is shown. For a panel without descriptors the input becomes
    // undefined. The stream emits after the input is set, so the asker knows then that the display
    // is filled.
    return this.readPanel(panelId).pipe(map((panel) => display.setInput('contentDescriptor', panel.panelContentDescriptors[0])));
  }

  /**
   * Opens a panel's pages at a given index, with no grid behind them: the address gets 0 and the
   * state -1 in its place. For panel 6 and page index 2, the address is /menu/0/6?path= and both
   * indexes in the state are 2. The panel for the progress may be another than the one shown.
   */
  private openPages({ panelId, pageIndex, progressPanelId }: PageContentTarget): Observable<boolean> {
    return this.navigate(addresses.panel(panelId, 0, []), {
      origin: NavigationOrigin.LEARNING_PATH,
      currentIndex: pageIndex,
      previewIndex: pageIndex,
      gridId: -1,
      progressPanelId,
    });
  }

  /**
   * Ids of 0 or less mean no particular grid and lead home with an empty state; origin and way
   * back are not used then. Grid 7 with the origin GRID leads to its own address and begins at
   * index 0.
   */
  private openGrid(gridId: number, origin: NavigationOrigin, wayBack: WayBack): Observable<boolean> {
    return gridId > 0
      ? this.navigate(addresses.grid(gridId, wayBack), { origin, currentIndex: 0, previewIndex: 0, gridId })
      : from(this.historyStateService.navigateWithState(addresses.home, {}));
  }

  /**
   * Answers false, without navigating, when there is no panel or the panel has no grid of its own.
   * A linked panel's grid is not considered. Panel 5 with navigation grid 50 opens grid 50, with
   * the learning path as origin and as the stop to go back to.
   */
  private openGridBehind(panelId: number): Observable<boolean> {
    if (panelId <= 0) return of(false);
    return this.readPanel(panelId).pipe(
      switchMap(({ navigationGridId }) =>
        navigationGridId ? this.openGrid(navigationGridId, NavigationOrigin.LEARNING_PATH, [learningPathStop]) : of(false),
      ),
    );
  }

  /**
   * The three values after the spread win over those in the given state, so callers can't set
   * them. The date is made anew for each navigation.
   */
  private navigate(url: string, state: HistoryState): Observable<boolean> {
    return from(this.historyStateService.navigateWithState(url, { ...state, editPanelId: -1, navigationDate: new Date(), targetId: 0 }));
  }
}

/**
 * Picks the fields one by one, so that the asker gets a small plain object and not the whole
 * panel. Absent ids stay undefined.
 */
function toNavigationInfo(panel: Panel): PanelNavigationInfo {
  const { hasPageContent, navigationGridId, linkedPanelId, hasLinkedPanelPageContent, linkedPanelNavigationGridId } = panel;
  return { hasPageContent, navigationGridId, linkedPanelId, hasLinkedPanelPageContent, linkedPanelNavigationGridId };
}
