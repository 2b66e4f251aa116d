import { ElementRef, Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, fromEvent, merge } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { BoardsAhead } from '../../core/boards/boards-ahead';
import { PanelService } from '../../core/boards/panel.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Panel } from '../../model/board/panel';
import { InteractionService } from '../../interaction/interaction.service';
import { panelTarget } from '../panel/panel-target';
import { BoardState } from './board-state';
import { PanelZoom } from './panel-zoom';

/** What a finger on a tile does before it has become a touch. One listener serves all tiles. */
@Injectable()
export class PanelPress {
  private readonly state = inject(BoardState);
  private readonly panelZoom = inject(PanelZoom);
  private readonly interactionService = inject(InteractionService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly boardsAhead = inject(BoardsAhead);
  private readonly panelService = inject(PanelService);

  constructor() {
    const screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    inject(NgZone).runOutsideAngular(() => {
      const on = (name: string) => fromEvent<PointerEvent>(screen, name);
      on('pointerdown')
        .pipe(takeUntilDestroyed())
        .subscribe(({ target }) => this.onPanelDown(tileAt(target)));
      on('pointerout')
        .pipe(takeUntilDestroyed())
        .subscribe(({ target, relatedTarget }) => {
          if (tileAt(target) !== tileAt(relatedTarget)) this.onPanelUp();
        });
      merge(on('pointerup'), on('pointercancel'))
        .pipe(takeUntilDestroyed())
        .subscribe(() => this.onPanelUp());
      // Who touches twice means one tile; the board that is still to be seen has done its work.
      fromEvent<MouseEvent>(screen, 'click', { capture: true })
        .pipe(takeUntilDestroyed())
        .subscribe((event) => {
          if (this.state.isOpening() && tileAt(event.target)) event.stopPropagation();
        });
    });
  }

  private onPanelDown(tile: Element | null): void {
    // No click may have followed a drag by finger, which has switched off all tiles, also those of learning paths.
    this.state.disablePanels.set(false);
    const panel = tile && (this.interactionService.panelMap.get(tile)?.panel() as Panel | undefined); // a board has no other tiles
    if (!panel) return;
    if (this.state.isStaff()) return;
    this.askForWhatFollows(panel);
    if (!this.state.isPortrait() && !this.accessibilityService.isGestureControlled) this.panelZoom.startWaiting(panel);
  }

  private onPanelUp(): void {
    this.panelZoom.stopWaiting();
  }

  /** Most presses become a touch, which then finds the answer under way. */
  private askForWhatFollows(panel: Panel): void {
    const target = panelTarget(panel);
    const ask = (answer$: Observable<unknown>) => answer$.subscribe({ error: loggedWithRequest });
    if (target.kind === 'grid') this.boardsAhead.fetch(target.gridId);
    if (target.kind !== 'pages') return;
    ask(this.panelService.getById(target.panelId));
    ask(this.panelService.getPageContentById(target.panelId));
  }
}

function tileAt(target: EventTarget | null): Element | null {
  return target instanceof Element ? target.closest('frontend-panel') : null;
}
