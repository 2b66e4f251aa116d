import { Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject } from 'rxjs';
import { addresses, readWhereabouts } from '../../navigation/addresses';
import { type WayBack, learningPathStop } from '../../navigation/way-back';
import { SessionKeys } from '../../session/identity/session-keys';
import { LearningPathBridge } from './learning-path-bridge';

/** "path": a learning path; "panelWithNavigationGrid": the units below a unit; "folder": the panels of a folder unit. */
export interface NavigationStackEntry {
  readonly id: number;
  readonly type: 'path' | 'panelWithNavigationGrid' | 'folder';
}

/** What a reload must not take from a participant. */
interface Way {
  readonly stack: readonly NavigationStackEntry[];
  readonly gridId: number;
  /** From that board. Ways of older versions lack it. */
  readonly wayBack?: WayBack;
}

/** Opens the learning-path screens, and keeps a participant's way through a path. */
@Injectable({ providedIn: 'root' })
export class LearningPathNavigationService {
  private readonly router = inject(Router);
  private readonly learningpathBridge = inject(LearningPathBridge);

  /** One entry for each level, the one on show last. */
  private stack: readonly NavigationStackEntry[] = [];

  /** The board to return to from the path; -1 for none. */
  readonly lastGridId = signal(-1);
  /** How people came to that board: from there "back" leads on as before. */
  wayBackFromGrid: WayBack = [];

  private readonly childUnits = new BehaviorSubject(-1);
  private readonly folder = new BehaviorSubject(-1);
  /** The unit whose child units are on show; -1 for none. */
  readonly childUnitsNavigation$ = this.childUnits.asObservable();
  /** The open folder unit; -1 for none. */
  readonly folderNavigation$ = this.folder.asObservable();

  constructor() {
    const { stack, gridId, wayBack = [] } = storedWay();
    this.lastGridId.set(gridId);
    this.wayBackFromGrid = wayBack;
    this.show(stack);
  }

  /** @param copyId a path to start from */
  createLearningPath(copyId?: number): Promise<boolean> {
    return this.router.navigateByUrl(addresses.learningPathCreation(copyId));
  }

  editLearningPath(id: number): Promise<boolean> {
    return this.router.navigateByUrl(addresses.learningPathEditor(id));
  }

  editLearningPathPanel(id: number): Promise<boolean> {
    return this.router.navigateByUrl(addresses.learningPathPanelEditor(id));
  }

  learningpathManagement(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.learningPathManagement);
  }

  /** From a tile on a board. */
  openFromGrid(gridId: number, pathId: number): Promise<boolean> {
    this.lastGridId.set(gridId);
    const { wayBack = [] } = readWhereabouts(this.router.url);
    // Another path that led there is forgotten with its levels.
    this.wayBackFromGrid = wayBack.slice(wayBack.lastIndexOf(learningPathStop) + 1);
    this.reset();
    return this.learningPathForUser(pathId);
  }

  /** Shows a path; while child units are on show, the path that they belong to. */
  learningPathForUser(pathId: number): Promise<boolean> {
    const last = this.stack.at(-1);
    const isOpen = last?.type === 'panelWithNavigationGrid' ? this.shownPath : last?.type === 'path' && last.id === pathId;
    this.show(isOpen ? this.stack : [...this.stack, { id: pathId, type: 'path' }]);
    return this.openShownPath();
  }

  navigateToNavigationGrid(unitId: number): void {
    this.openLevel({ id: unitId, type: 'panelWithNavigationGrid' });
  }

  navigateToFolder(unitId: number): void {
    this.openLevel({ id: unitId, type: 'folder' });
  }

  /** For a path that was opened by its address, or with the browser's own way back. */
  assertPathInNavigation(pathId: number): void {
    if (this.shownPath?.id === pathId) return;
    const known = this.stack.findIndex(({ id, type }) => type === 'path' && id === pathId);
    this.show(known < 0 ? [{ id: pathId, type: 'path' }] : this.stack.slice(0, known + 1));
  }

  /** One level up; from a board or page that a path has opened, to the level from which it was opened. */
  navigateBack(): void {
    const isOnBoard = /^\/menu\//.test(this.router.url);
    this.show(isOnBoard ? this.stack : this.stack.slice(0, -1));
    if (this.stack.length) void this.openShownPath();
    else this.learningpathBridge.navigation.navigateToGrid.request(this.lastGridId());
  }

  /** Forgets the way of somebody who has left a path without going back, so that the next person doesn't get into it. */
  reset(): void {
    this.show([]);
  }

  /** Touched twice, a unit is still one level to go back from. What couldn't be shown is asked for anew. */
  private openLevel(level: NavigationStackEntry): void {
    const last = this.stack.at(-1);
    const isOpen = last?.id === level.id && last.type === level.type;
    this.show(isOpen ? this.stack : [...this.stack, level]);
  }

  private get shownPath(): NavigationStackEntry | undefined {
    return this.stack.filter(({ type }) => type === 'path').at(-1);
  }

  private show(stack: readonly NavigationStackEntry[]): void {
    this.stack = stack;
    const way: Way = { stack, gridId: this.lastGridId(), wayBack: this.wayBackFromGrid };
    sessionStorage.setItem(SessionKeys.LearningPathWay, JSON.stringify(way));
    const level = stack.filter(({ type }) => type !== 'folder').at(-1);
    const last = stack.at(-1);
    this.childUnits.next(level?.type === 'panelWithNavigationGrid' ? level.id : -1);
    this.folder.next(last?.type === 'folder' ? last.id : -1);
  }

  private openShownPath(): Promise<boolean> {
    return this.router.navigateByUrl(addresses.learningPath(this.shownPath?.id ?? 0));
  }
}

function storedWay(): Way {
  const text = sessionStorage.getItem(SessionKeys.LearningPathWay);
  return text ? (JSON.parse(text) as Way) : { stack: [], gridId: -1 };
}
