/*
 * Turns button presses of connected gamepads into a stream of input commands. Gamepads send no
 * event for a button, so poll looks at them with each frame, read finds what is newly pressed
 * compared with the stored state, and press emits the command. The loop ends by itself when no
 * gamepad is connected, and a connect event starts it again if polling is still wanted.
 */
import { DOCUMENT, DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, Subject, fromEvent } from 'rxjs';
import { Presses } from '../core/platform/browser/presses';
import { type InputCommand, commandForButton } from '../model/options/input-command';

/** Reads the buttons of gamepads, and of the switches that pretend to be one. */
@Injectable({ providedIn: 'root' })
export class GamepadService {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly zone = inject(NgZone);
  private readonly presses = inject(Presses);
  private readonly navigationInput$ = new Subject<InputCommand>();
  /** Buttons held down, by gamepad. */
  private readonly pressed = new Map<number, Set<number>>();
  /**
   * Survives the end of the loop, so that a gamepad connected later starts it, unless stopPolling
   * was called.
   */
  private isWanted = false;
  /**
   * Id of the frame requested; 0 means that no loop is running, which keeps startPolling from
   * starting a second one.
   */
  private frame = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.stopPolling();
      this.navigationInput$.complete();
    });
    // Outside the zone, so that polling with every frame doesn't set off change detection each
    // time. press goes back in for a real command.
    this.zone.runOutsideAngular(() => {
      fromEvent<GamepadEvent>(this.window, 'gamepadconnected')
        .pipe(takeUntilDestroyed())
        .subscribe(({ gamepad }) => {
          console.log('Gamepad connected:', gamepad);
          if (this.isWanted) this.startPolling();
        });
      fromEvent<GamepadEvent>(this.window, 'gamepaddisconnected')
        .pipe(takeUntilDestroyed())
        .subscribe(({ gamepad }) => {
          console.log('Gamepad disconnected:', gamepad);
          // Else a button held at the disconnect would still count as held, and its press would be
          // missed if it is down at the first read after reconnecting.
          this.pressed.delete(gamepad.index);
        });
    });
  }

  /** Each press counts once, however long it lasts. */
  getNavigationInput$(): Observable<InputCommand> {
    this.startPolling();
    return this.navigationInput$.asObservable();
  }

  /** Reads the buttons with every frame, as long as a gamepad is connected, and again when one is. */
  startPolling(): void {
    this.isWanted = true;
    if (!this.frame) this.zone.runOutsideAngular(() => this.poll());
  }

  stopPolling(): void {
    this.isWanted = false;
    this.window.cancelAnimationFrame(this.frame);
    this.frame = 0;
  }

  private poll(): void {
    // Browsers have none on pages from insecure addresses.
    const gamepads = this.window.navigator.getGamepads?.() ?? [];
    const isConnected = gamepads.some((gamepad) => gamepad?.connected);
    // Requested before the buttons are read: if a subscriber calls stopPolling on a command, this
    // frame is already known and can be cancelled. Requested afterwards, it would carry the loop
    // on.
    this.frame = isConnected ? this.window.requestAnimationFrame(() => this.poll()) : 0;
    for (const gamepad of gamepads) if (gamepad?.connected) this.read(gamepad);
  }

  /**
   * Compares with the frame before: down, down, up, down gives 2 presses, as the release in
   * between removes the button from the set.
   */
  private read({ index, buttons }: Gamepad): void {
    let pressed = this.pressed.get(index);
    if (!pressed) this.pressed.set(index, (pressed = new Set()));
    for (let button = 0; button < buttons.length; button++) {
      if (!buttons[button].pressed) {
        pressed.delete(button);
      } else if (!pressed.has(button)) {
        pressed.add(button);
        this.press(button);
      }
    }
  }

  private press(button: number): void {
    const command = commandForButton(button);
    // The key names the button but not the gamepad, so button 2 of two gamepads is the same switch
    // to Presses.
    if (command === undefined || !this.presses.isSwitchMeant(`button ${button}`, command)) return;
    this.zone.run(() => this.navigationInput$.next(command));
  }
}
