import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  type OnChanges,
  type OnDestroy,
  type SimpleChanges,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  runInInjectionContext,
} from '@angular/core';
import type { ContextMenu } from 'primeng/contextmenu';
import type { Observable, Subscription } from 'rxjs';
import type { ContextMenuDeference } from '../../core/boards/context-menu-deference';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { PanelService } from '../../core/boards/panel.service';
import type { ColorConfig } from '../../model/board/color-config';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { Panel, PanelAction } from '../../model/board/panel';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { ContentDisplayComponent } from '../../content-display/content-display.component';
import { deepEqual } from '../../core/platform/deep-equal';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { BrokenLinks } from './broken-links';
import { hasWebPage, newPanelsIn, pagesOfDay, paletteOfPanel, paletteOfPlace } from './panel-look';
import type { PanelMenu } from './panel-menu';
import { panelTarget, targetIcons } from './panel-target';
import { PanelTouch } from './panel-touch';
import { StaffMarksComponent } from './staff-marks.component';
import { TileSurroundings } from './tile-surroundings';

/**
 * One tile of a board. A board may have hundreds: what all tiles need lives in services that they share, and what only
 * staff need is loaded when they need it.
 */
@Component({
  selector: 'frontend-panel',
  imports: [ContentDisplayComponent, StaffMarksComponent],
  templateUrl: './panel.component.html',
  styleUrl: './panel.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    // With a box that can be ticked it is more than a button.
    '[attr.role]': 'selectMode() ? "group" : "button"',
    '[attr.aria-roledescription]': 'selectMode() ? "Taste" : null',
    class: 'touchable',
    '[attr.aria-label]': 'panel().name',
    '[attr.aria-description]': 'isNew() ? "Neu" : null',
    '[attr.aria-disabled]': 'disabled() || null',
    '[class.in-editing-space]': 'isInEditingSpace()',
    '[class.reached]': 'isFocused() && surroundings.isFocusShown()',
    '[class.selected]': 'panel().selected',
    '[style.grid-column]': 'disablePositioning() ? null : preview() ? 1 : panel().column + 1',
    '[style.grid-row]': 'disablePositioning() ? null : preview() ? 1 : panel().row + 1',
    '[style.--normal]': 'palette()?.normal',
    '[style.--hover]': 'palette()?.hover',
    '[style.--down]': 'palette()?.down',
    '(click)': 'onClick($event)',
    '(contextmenu)': 'onContextMenu($event)',
  },
})
export class PanelComponent implements OnChanges, OnDestroy {
  private readonly panelTouch = inject(PanelTouch);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly brokenLinks = inject(BrokenLinks);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly surroundings = inject(TileSurroundings);

  readonly panel = input.required<Panel>();
  /** Shared by all tiles of the screen, which fill it. */
  readonly contextMenu = input<ContextMenu>();
  readonly disabled = input(false);
  readonly origin = input(NavigationOrigin.GRID);
  readonly selectMode = input(false);
  readonly preview = input(false);
  readonly isInEditingSpace = input(false);
  readonly showStatistic = input(false);
  /** The pages lie in the recycle bin. */
  readonly isDeletedPanel = input(false);
  /** The host places the tile. */
  readonly disablePositioning = input(false);
  /** Rows and columns before those that the board's design colours. */
  readonly rowPadding = input(0);
  readonly columnPadding = input(0);
  readonly resizeText$ = input<Observable<unknown>>();
  readonly currentGridId = input<number>();
  /** In place of the board's design. */
  readonly colorConfig = input<ColorConfig>();
  /** Keys, gamepad or scan have reached this tile. */
  readonly isFocused = input(false);
  readonly tinyMode = input(false);
  /** The board's place in the tree of panel names. */
  readonly tree = input<NameTreeNode>();

  /** The panel is another on the server now. */
  readonly panelUpdated = output<void>();
  readonly panelRemoved = output<void>();
  /** The board behind the panel, at each touch, also of disabled tiles. */
  readonly clickedForNavigationID = output<number>();
  readonly clickedForNavigationAction = output<PanelAction>();
  /** Some page is shown on some days only. */
  readonly hasTimings = output<void>();
  readonly contextMenuDeference = output<ContextMenuDeference>();

  /** With its pages, where the tile looks like one of them. */
  protected readonly shownPanel = linkedSignal<Panel, Panel>({ source: this.panel, computation: keepPages });
  private readonly filteredPageContents = computed(() =>
    pagesOfDay(this.shownPanel().pageContentDescriptors, this.surroundings.currentDate()),
  );
  protected readonly contentToDisplay = computed(
    () => this.filteredPageContents().at(0) ?? this.shownPanel().panelContentDescriptors.at(0),
  );
  protected readonly palette = computed(() => {
    const { settings, row, column } = this.panel();
    const design = this.colorConfig() ?? this.gridBackgroundService.colorConfig;
    const ofPlace = paletteOfPlace(design, row - this.rowPadding(), column - this.columnPadding());
    return paletteOfPanel(settings, this.filteredPageContents().at(0), ofPlace);
  });
  protected readonly targetIcons = computed(() => {
    const panel = this.shownPanel();
    return this.tinyMode() ? [] : targetIcons(panel, !!panel.linkedPanelId && this.brokenLinks.has(panel.linkedPanelId));
  });
  protected readonly isNew = computed(() => {
    const tree = this.tree();
    if (!tree) return false;
    const { id, linkedPanelId } = this.panel();
    const newPanels = newPanelsIn(tree);
    return newPanels.has(id) || (!!linkedPanelId && newPanels.has(linkedPanelId));
  });

  private pageLoading?: Subscription;
  private menu?: Promise<PanelMenu>;
  private isGone = false;
  private touches = 0;
  /** The panel that is being opened. */
  private openedId?: number;

  ngOnChanges(changes: SimpleChanges<PanelComponent>): void {
    if (!changes.panel && !changes.isDeletedPanel) return;
    this.pageLoading?.unsubscribe();
    const { linkedPanelId, settings } = this.panel();
    if (linkedPanelId) this.brokenLinks.check(linkedPanelId);
    if (settings.inheritPageContent) this.loadPages();
  }

  ngOnDestroy(): void {
    this.isGone = true;
    this.pageLoading?.unsubscribe();
    this.menu?.then((menu) => menu.close()).catch(() => undefined);
  }

  hasFurtherContent(): boolean {
    const { hasPageContent, navigationGridId } = this.shownPanel();
    return hasPageContent || !!navigationGridId;
  }

  /** A finger or the mouse. */
  onClick(event: Event): Promise<void> {
    // The box that selects the tile belongs to it.
    if (event.target instanceof Element && event.target.closest('input, label')) return Promise.resolve();
    if (this.isChosen()) return Promise.resolve();
    // Whoever touches again since nothing has come yet means the same: its sound would begin anew each time.
    if (this.openedId === this.shownPanel().id) return Promise.resolve();
    // The event goes on: open menus close on it.
    return this.panelTouch.choose(() => this.touch(!this.panelTouch.isLeftToGestures), this);
  }

  /** Keys, gamepad or a scan. */
  onKeyboardClick(): Promise<void> {
    return this.isChosen() ? Promise.resolve() : this.touch(true);
  }

  /** A gesture. */
  onMagicClick(): Promise<void> {
    return this.touch(true);
  }

  /** Has an editor choose a package, whose content the panel takes over. */
  async onImport(): Promise<void> {
    if (this.surroundings.canEdit()) (await this.loadMenu()).actions.onImport();
  }

  /** The panel as it is now on the server. */
  show(panel: Panel): void {
    this.shownPanel.set(panel);
  }

  protected async onContextMenu(event: MouseEvent): Promise<void> {
    event.preventDefault();
    if (!this.surroundings.canEdit()) return;
    event.stopPropagation(); // a finger has its menu, and doesn't open the tile
    await (await this.loadMenu()).open(event);
  }

  /** While staff choose several tiles of a board, all of a tile does what its small box does. Only boards have a way to end that. */
  private isChosen(): boolean {
    const isToChoose = this.panelTouch.isSelecting && this.origin() === NavigationOrigin.GRID && !this.disabled();
    const box = isToChoose && this.element.querySelector<HTMLInputElement>('.selection input');
    if (box) box.click();
    return !!box;
  }

  /** The tile looks pressed until its sound is over and the next screen is there. */
  private async touch(leadsOn: boolean): Promise<void> {
    const panel = this.shownPanel(); // while its sound plays, another day may put another panel here
    this.panelTouch.markAsTouched(this.element);
    this.element.classList.add('opening');
    this.touches++;
    if (leadsOn && panelTarget(panel).kind !== 'nothing') this.openedId = panel.id;
    try {
      if ((await this.clicked(panel)) && leadsOn) await this.redirectToContentOrGrid(panel);
    } finally {
      // The second touch of a hand that trembles ends at once, while the first one still leads on.
      if (--this.touches === 0) {
        this.element.classList.remove('opening');
        this.openedId = undefined;
      }
    }
  }

  /** Tells whether the touch is admitted. */
  private async clicked(panel: Panel): Promise<boolean> {
    this.contextMenu()?.hide();
    if (!this.panelTouch.mayRead(panel)) return false;
    if (panel.navigationGridId) {
      this.panelTouch.clearSelection();
      this.clickedForNavigationID.emit(panel.navigationGridId);
    }
    if (this.disabled()) return false;
    this.panelTouch.count(panel);
    return this.panelTouch.playTransitionAudio(panel);
  }

  private redirectToContentOrGrid(panel: Panel): Promise<unknown> {
    const target = panelTarget(panel);
    const arrival = this.panelTouch.follow(target, panel, this.origin());
    if (target.kind === 'action') this.clickedForNavigationAction.emit(target.action);
    return arrival;
  }

  private loadMenu(): Promise<PanelMenu> {
    this.menu ??= import('./panel-menu').then(
      ({ PanelMenu: menu }) =>
        // No answer for a tile that has gone meanwhile.
        this.isGone ? new Promise<PanelMenu>(() => undefined) : runInInjectionContext(this.injector, () => new menu(this)),
      (error: unknown) => {
        this.menu = undefined; // the next try loads it anew
        throw error;
      },
    );
    return this.menu;
  }

  private loadPages(): void {
    this.pageLoading = this.injector
      .get(PanelService)
      .updateWithPageContent(this.panel(), this.isDeletedPanel(), this.panel().linkedPanelId)
      .subscribe({
        next: (panel) => {
          const pages = panel.pageContentDescriptors;
          if (pages.some(({ displayTimeString }) => displayTimeString)) this.hasTimings.emit();
          const [shown] = pagesOfDay(pages, this.surroundings.currentDate());
          // What is the same stays: a film would begin anew. Web pages show what is new only when they are loaded again.
          if (hasWebPage(shown) || !deepEqual(pages, this.shownPanel().pageContentDescriptors)) this.shownPanel.set(panel);
        },
        error: loggedWithRequest, // the tile keeps its own look
      });
  }
}

/** While the pages are read anew, the tile goes on showing those it has. */
function keepPages(panel: Panel, previous?: { source: Panel; value: Panel }): Panel {
  const pages = previous?.value.pageContentDescriptors;
  const isSame = previous?.source.id === panel.id && panel.settings.inheritPageContent;
  return isSame && pages?.length ? panel.withPageContentDescriptors(pages) : panel;
}
