import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  numberAttribute,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { filter, fromEvent } from 'rxjs';
import { GridBackgroundService } from '../core/boards/grid-background.service';
import { BackNavigationService } from '../core/navigation/back-navigation.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { ScreenShape } from '../core/platform/browser/screen-shape';
import { NativeAppPlatformService } from '../core/platform/terminal/native-app-platform.service';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { returnHomeWhenLeftStanding } from '../core/session/activity/return-home';
import { UserPresence } from '../core/session/activity/user-presence';
import { PolicyHierarchyService } from '../core/session/rights/policy-hierarchy.service';
import { displayedPanels } from '../grid/board/board-layout';
import { PanelZoom } from '../grid/board/panel-zoom';
import { PanelComponent } from '../grid/panel/panel.component';
import { ArrivalSpeech } from '../interaction/arrival-speech';
import { InteractionService } from '../interaction/interaction.service';
import { ReachableDirective } from '../interaction/reachable.directive';
import { TileVoiceComponent } from '../interaction/voice/tile-voice.component';
import type { Grid } from '../model/board/grid';
import type { Panel, PanelAction } from '../model/board/panel';
import { NavigationOrigin } from '../model/options/navigation-origin';
import { BarButtonComponent } from '../shell/navbar/bar-button.component';
import { LowerBarComponent } from '../shell/navbar/lower-bar.component';
import { NavbarComponent } from '../shell/navbar/navbar.component';
import { ScrollEdgesDirective } from '../shell/scrollbar/scroll-edges.directive';
import { ScrollbarComponent } from '../shell/scrollbar/scrollbar.component';
import { CalendarDays } from './calendar-days';
import { CalendarExit } from './calendar-exit';
import { CalendarKeys } from './calendar-keys';
import { CalendarViewNavigatorComponent } from './calendar-view-navigator.component';
import { NavigationDirection } from './date-range';
import { dayLayout } from './day-layout';

/** What a day or a week brings: the pictures of its events, one column for each day. */
@Component({
  selector: 'app-calendar-view',
  imports: [
    BarButtonComponent,
    CalendarViewNavigatorComponent,
    LowerBarComponent,
    NavbarComponent,
    NgTemplateOutlet,
    PanelComponent,
    ReachableDirective,
    ScrollbarComponent,
    ScrollEdgesDirective,
    TileVoiceComponent,
  ],
  templateUrl: './calendar-view.component.html',
  styleUrl: './calendar-view.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [CalendarDays, CalendarExit, CalendarKeys, PanelZoom],
  host: { '[style]': 'background()', '(contextmenu)': '$event.preventDefault()', '(pointerdown)': 'forgetHolding()' },
})
export class CalendarViewComponent {
  private readonly presence = inject(UserPresence);
  private readonly panelZoom = inject(PanelZoom);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly arrivalSpeech = inject(ArrivalSpeech);
  private readonly interactionService = inject(InteractionService);

  readonly calendarViewId = input.required({ transform: numberAttribute });
  /** The board from which the view was opened. */
  readonly gridId = input.required({ transform: numberAttribute });

  protected readonly days = inject(CalendarDays);
  protected readonly exit = inject(CalendarExit);
  protected readonly keys = inject(CalendarKeys);
  protected readonly isNativeApp = inject(NativeAppPlatformService).isNativeApp;
  protected readonly hasVoiceControl = this.accessibilityService.hasVoiceControl;
  protected readonly hasLowerBar = computed(() => !this.isNativeApp && !!this.accessibilityService.accessibleNavigation());
  protected readonly wheelchairMode = this.accessibilityService.wheelchairMode;
  protected readonly isPortrait = inject(ScreenShape).isPortrait;
  protected readonly isMediumScreen = inject(ScreenShape).isMediumScreen;
  protected readonly iconSize = computed(() => (this.isMediumScreen() ? 30 : 60));
  protected readonly background = this.gridBackgroundService.gridBackgroundString;
  protected readonly origin = NavigationOrigin.CALENDAR_VIEW;
  protected readonly direction = NavigationDirection;
  private readonly selectedPanel = toSignal(this.interactionService.selectedPanel$);

  protected readonly displayedPanels = computed(() => {
    const grid = this.days.grid();
    return grid ? displayedPanels(grid, false) : [];
  });
  /** On wide screens. */
  protected readonly layout = computed(() => {
    const { rows = 1, columns = 1 } = this.days.grid() ?? {};
    return this.days.isSingleDay() ? dayLayout(this.displayedPanels()) : { rows, columns, panels: this.displayedPanels() };
  });
  /** Upright, the day stands above its events. New calendars have no tiles for their days yet. */
  protected readonly weekdayPanel = computed(() => this.days.grid()?.panels.find(({ row }) => row === 0));
  protected readonly eventPanels = computed(() => this.displayedPanels().filter((panel) => panel !== this.weekdayPanel()));

  // By name: upright, the day above its events is only shown.
  private readonly tiles = viewChildren<unknown, PanelComponent>('tile', { read: PanelComponent });
  private readonly tileHosts = viewChildren<unknown, ElementRef<HTMLElement>>('tile', { read: ElementRef });
  private readonly navigators = viewChildren(CalendarViewNavigatorComponent);
  private readonly tileArea = viewChild<ElementRef<HTMLElement>>('tileArea');
  /** Upright. */
  private readonly eventList = viewChild(ScrollbarComponent);
  private readGrid?: Grid;
  /** Somebody has held an event to hear it, and lifts his finger. The next touch counts again, wherever it is. */
  private hasHeld = false;

  constructor() {
    inject(NavigationService).origin = NavigationOrigin.CALENDAR_VIEW;
    this.destroyRef.onDestroy(
      inject(BackNavigationService).register(() => {
        this.exit.navigateBack();
        return true;
      }),
    );
    returnHomeWhenLeftStanding();
    // Before the event itself hears of the click, which would open it.
    fromEvent<PointerEvent>(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, 'click', { capture: true })
      .pipe(
        filter(({ detail }) => this.hasHeld && detail > 0),
        takeUntilDestroyed(),
      )
      .subscribe((click) => click.stopPropagation());
    effect(() => {
      const viewId = this.calendarViewId();
      untracked(() => this.days.open(viewId));
    });
    // Colours and background are those of the board that was shown last; who comes by the address has seen none yet.
    effect(() => {
      const gridId = this.gridId();
      untracked(() => gridId && void this.gridBackgroundService.applyFirstDesign(gridId));
    });
    // Busy days may be longer than the screen; the next ones begin at their top.
    afterRenderEffect(() => {
      if (!this.days.firstDay()) return;
      untracked(this.tileArea)?.nativeElement.scrollTo({ top: 0, behavior: 'instant' });
      untracked(this.eventList)?.scrollToTop();
    });
    afterRenderEffect(() => {
      const grid = this.days.grid();
      const tiles = [...this.tiles(), ...this.navigators()];
      const elements = [...this.tileHosts().map(({ nativeElement }) => nativeElement), ...this.navigators().map(({ element }) => element)];
      if (!grid) return;
      // A single day fills the screen in columns that have no head.
      const hasHeads = !this.days.isSingleDay();
      const { gridAccessibilitySettings: settings } = grid;
      const board = hasHeads ? grid : { ...grid, gridAccessibilitySettings: { ...settings, readColumnInformation: false } };
      untracked(() => this.keys.follow(tiles, elements, board, this.firstTile()));
      untracked(() => this.tellDays(grid));
    });
  }

  /** Not in the template: what ends in `false` there keeps the browser from its own answer, and nothing could be dragged. */
  protected forgetHolding(): void {
    this.hasHeld = false;
  }

  protected readonly navigateToRootGrid = (): void => this.exit.navigateToRootGrid();

  protected move(direction: NavigationDirection): void {
    // It goes on with the next days.
    if (this.interactionService.getIsScanning()) this.interactionService.stopGridScan(false);
    this.days.move(direction);
  }

  /** The panel of a series stands in the column of each day on which it takes place. */
  protected identify({ id, row, column }: Panel): string {
    return `${id} at ${row}/${column}`;
  }

  protected isSelected({ row, column }: Panel): boolean {
    const selected = this.selectedPanel();
    return selected?.row === row && selected.column === column;
  }

  protected checkReadRule(panel: Panel): boolean {
    return this.policyHierarchyService.may('Read', panel);
  }

  /** For tiles that are back and home buttons. */
  protected followAction(action: PanelAction): void {
    if (action === 'NAVIGATE_BACK') this.exit.navigateBack();
    else this.exit.navigateToRootGrid();
  }

  /** Whoever holds an event for a while hears it. */
  protected onPanelDown(panel: Panel): void {
    if (!this.accessibilityService.isGestureControlled) this.panelZoom.startWaiting(panel);
  }

  protected onPanelUp(): void {
    this.hasHeld ||= !!this.panelZoom.zoomPanel();
    this.panelZoom.hide();
  }

  /** Today's, and none while somebody goes from week to week. */
  private firstTile(): PanelComponent | undefined {
    if (this.navigators().some(({ element }) => element === document.activeElement)) return undefined;
    const today = this.days.todayColumn();
    return this.tiles().find((tile) => tile.panel().column === today) ?? this.tiles()[0];
  }

  /** Who has come here hears that it is a calendar, and who goes from day to day only which. */
  private tellDays(grid: Grid): void {
    if (grid === this.readGrid) return;
    // Shown anew at midnight, or since staff have entered something, days that are left standing have nobody to tell.
    const isLeftStanding = !!this.readGrid && Date.now() - this.presence.latest > 60_000;
    const name = [this.readGrid ? '' : 'Kalender', this.days.infoRow()].filter(Boolean).join('. ');
    this.readGrid = grid;
    if (isLeftStanding) return;
    const isThere = () => !this.destroyRef.destroyed && this.days.grid() === grid && !this.days.isMoving();
    this.arrivalSpeech.tell(async () => name, isThere).catch((error: unknown) => console.error(error));
  }
}
