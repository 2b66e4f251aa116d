import { Injectable, computed, inject, signal } from '@angular/core';
import type { ContextMenu } from 'primeng/contextmenu';
import { emptyPlaces } from '../../core/boards/empty-places';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { Grid } from '../../model/board/grid';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { Panel } from '../../model/board/panel';
import type { LearningPathAllocation } from '../../model/learning-paths/learning-path-allocation';
import { Role } from '../../model/users/role';
import { boardSize, displayedPanels, uprightLayout } from './board-layout';

/** Names under which the browser remembers what staff want to see, as "1" or "0". */
const storageKeys = { editingSpace: 'showEditingspaceInGrid', statistics: 'showStatistics' } as const;

/** What the board screen shows, and to whom. Its controllers write here; whatever follows from it is computed. */
@Injectable()
export class BoardState {
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly screenShape = inject(ScreenShape);

  /** From the address; ahead of `grid` while the next board is being loaded. */
  readonly currentGridId = signal(1);
  /** With the panels of its views. Absent before the first board and after a failure. */
  readonly grid = signal<Grid | undefined>(undefined);
  /** The next board has been asked for; the one before is still to be seen, but keys wait for the new one. */
  readonly isOpening = signal(false);
  /** The user's home board; absent until known, -1 when it can't be found out. */
  readonly rootGridId = signal<number | undefined>(undefined);
  /** Of the board on screen. */
  readonly isRootGrid = computed(() => {
    const rootGridId = this.rootGridId();
    return rootGridId === undefined || rootGridId === (this.grid()?.id ?? this.currentGridId());
  });
  /** Where the board stands in the tree of panel names. */
  readonly nameTree = signal<NameTreeNode | undefined>(undefined);
  /** Something on the board is shown on some days only. */
  readonly hasTimings = signal(false);
  /** While a tile is dragged none may open. */
  readonly disablePanels = signal(false);
  /** The tile that keys, gamepad, scan or voice have reached. */
  readonly selectedPanel = signal<Panel | undefined>(undefined);

  /** Shared by all tiles, which fill it; only staff have one. */
  readonly tileMenu = signal<ContextMenu | undefined>(undefined);

  private readonly roles = signal<readonly Role[]>([]);
  readonly isEditor = computed(() => this.roles().includes(Role.Editor));
  readonly isCoordinator = computed(() => this.roles().includes(Role.Coordinator));
  readonly isOnlyViewer = computed(() => this.roles().length === 1 && this.roles()[0] === Role.Viewer);
  /** Those who build boards or look after them. */
  readonly isStaff = computed(() => this.isEditor() || this.isCoordinator());

  readonly isPortrait = this.screenShape.isPortrait;
  readonly isMediumScreen = this.screenShape.isMediumScreen;

  private readonly wantsEditingSpace = signal(localStorage.getItem(storageKeys.editingSpace) === '1');
  private readonly wantsStatistics = signal(localStorage.getItem(storageKeys.statistics) === '1');
  readonly editingSpaceVisible = computed(() => this.isEditor() && !this.isPortrait() && this.wantsEditingSpace());
  readonly statisticsVisible = computed(() => this.isCoordinator() && this.wantsStatistics());

  /** Whoever may not fill a new panel would leave an empty tile that he can't take away. */
  readonly panelCreationAllowed = computed(() => {
    const grid = this.grid();
    return !!grid?.meta?.canCreatePanels && this.policyHierarchyService.may('UpdatePanelContent', { id: 0, parentGridId: grid.id });
  });
  readonly size = computed(() => {
    const grid = this.grid();
    return grid ? boardSize(grid, this.editingSpaceVisible()) : { rows: 1, columns: 1 };
  });
  readonly upright = computed(() => uprightLayout(this.size()));
  /** In reading order. */
  readonly displayedPanels = computed(() => {
    const grid = this.grid();
    return grid ? displayedPanels(grid, this.editingSpaceVisible()) : [];
  });
  readonly readablePanels = computed(() => this.displayedPanels().filter((panel) => this.policyHierarchyService.may('Read', panel)));
  /** Editors build on wide screens only. */
  readonly emptyPanels = computed(() => {
    const grid = this.grid();
    return grid && this.isEditor() && !this.isPortrait() ? emptyPlaces(grid, this.editingSpaceVisible()) : [];
  });

  setRoles(roles: readonly Role[]): void {
    this.roles.set(roles);
  }

  toggleEditingSpace(): void {
    this.wantsEditingSpace.update((isWanted) => !isWanted);
    remember(storageKeys.editingSpace, this.wantsEditingSpace());
  }

  toggleStatistics(): void {
    this.wantsStatistics.update((isWanted) => !isWanted);
    remember(storageKeys.statistics, this.wantsStatistics());
  }

  /** Puts a panel in the place of its former state, or adds it. */
  replacePanel(panel: Panel): void {
    // What a view shows here has its place on another board.
    const isFormer = ({ id, meta }: Panel) => id === panel.id && !meta?.isReadonly;
    this.grid.update((grid) => {
      if (grid?.id !== panel.parentGridId) return grid; // somebody has gone on to another board
      const former = grid.panels.find(isFormer);
      if (!former) return grid.with({ panels: [...grid.panels, panel] });
      // A panel that was read by itself has none.
      const next = panel.with({ clickStatistics: panel.clickStatistics ?? former.clickStatistics });
      return grid.with({ panels: grid.panels.map((each) => (each === former ? next : each)) });
    });
  }

  removeAllocation(allocation: LearningPathAllocation): void {
    this.grid.update((grid) =>
      grid?.with({ learningPathAllocations: grid.learningPathAllocations.filter(({ id }) => id !== allocation.id) }),
    );
  }

  removePanel(panel: Panel): void {
    this.grid.update((grid) => grid?.with({ panels: grid.panels.filter(({ id }) => id !== panel.id) }));
  }
}

function remember(key: string, isOn: boolean): void {
  localStorage.setItem(key, isOn ? '1' : '0');
}
