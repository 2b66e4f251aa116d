/*
 * Shares the state of moving over a board among whatever injects this one root service. Subjects
 * hold which panel is selected and whether scanning or keyboard mode is on. The two modes are
 * handed out as read-only observables, and scanning also as a plain value for code that needs the
 * answer at once. Starting a board with init clears the selection, so no panel of an earlier board
 * stays selected.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import type { Grid } from '../../model/board/grid';
import type { Panel } from '../../model/board/panel';
import type { InputCommand } from '../../model/options/input-command';
import type { PanelComponent } from '../panel/panel.component';

/** Leads people over a board by keys, gamepad, gestures and scans. */
@Injectable({ providedIn: 'root' })
export class InteractionService {
  panelMap = new Map<Element, PanelComponent>();
  readonly selectedPanel$ = new BehaviorSubject<Panel | undefined>(undefined);
  /**
   * A plain subject keeps nothing: whoever subscribes after a step back does not hear of it.
   */
  readonly moveBack$ = new Subject<void>();
  private readonly scanning$ = new BehaviorSubject(false);
  private readonly keyboardMode$ = new BehaviorSubject(false);

  init(_tiles: readonly PanelComponent[], _grid: Grid): void {
    this.selectedPanel$.next(undefined);
  }

  isKeyboardMode$() {
    return this.keyboardMode$.asObservable();
  }

  isScanning() {
    return this.scanning$.asObservable();
  }

  getIsScanning(): boolean {
    return this.scanning$.value;
  }

  setIsScanning(isScanning: boolean): void {
    this.scanning$.next(isScanning);
  }

  isKeyboardEventInNonNavigationTarget({ target }: Event): boolean {
    // An event without a target fails both tests and gives false.
    return target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
  }

  handleKeyboardNavigation(_event: KeyboardEvent): void {}

  handleNavigation(_command: InputCommand): void {}

  async startGridScan(): Promise<void> {}

  stopGridScan(_announce?: boolean): void {}

  async playSound(_text: string): Promise<void> {}
}
