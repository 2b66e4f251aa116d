import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { NEVER, debounceTime, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { NavigationService } from '../../core/navigation/navigation.service';
import { DevicePinState, type PinCheckResult } from '../../core/platform/terminal/device-pin-state';
import { PinService } from '../../core/platform/terminal/pin.service';
import { ActivityService } from '../../core/session/activity/activity.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { DialogComponent } from '../dialog/dialog.component';
import { shuffle } from './shuffle';

/** Milliseconds without a touch after which whoever opened it seems to have left. The home board never returns by itself. */
const PATIENCE = 60_000;

/** Asks staff at a terminal for its PIN, which opens the device console. */
@Component({
  selector: 'frontend-pin-dialog',
  imports: [Button, DialogComponent, InputText],
  templateUrl: './pin-dialog.component.html',
  styleUrl: './pin-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PinDialogComponent {
  private readonly pinService = inject(PinService);
  private readonly navigationService = inject(NavigationService);
  private readonly devicePinState = inject(DevicePinState);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly isOpen = signal(false);
  protected readonly pin = signal('');
  protected readonly isPinShown = signal(false);
  protected readonly wrongPassword = signal(false);
  /** Whole seconds until the next attempt is allowed. */
  protected readonly nextTryIn = signal(0);
  protected readonly nextTryText = computed(() => {
    const digits = (count: number) => String(count).padStart(2, '0');
    return `${digits(Math.floor(this.nextTryIn() / 60))}:${digits(this.nextTryIn() % 60)}`;
  });
  /** In a new order each time, so that nobody reads the PIN from a hand's movements. */
  protected readonly digits = signal(['1', '2', '3', '4', '5', '6', '7', '8', '9', '0']);
  /** Since the last check has begun. Whoever did so may have left: the next one at the terminal must not get into the console. */
  private hasGivenUp = false;
  private countdown?: ReturnType<typeof setInterval>;

  protected readonly check = action(
    () => {
      this.wrongPassword.set(false);
      this.hasGivenUp = false;
      // Also when this screen has gone by then.
      return this.pinService.checkPin(this.pin()).pipe(tap(() => this.hasGivenUp && this.devicePinState.forget()));
    },
    { failure: 'Die PIN konnte nicht geprüft werden.', done: (result) => this.follow(result) },
  );

  constructor() {
    this.destroyRef.onDestroy(() => {
      this.hasGivenUp = true;
      clearInterval(this.countdown);
    });
    this.pinService
      .getNextPinAttemptTime()
      .pipe(takeUntilDestroyed())
      .subscribe({ next: (time) => this.waitUntil(time), error: loggedWithRequest }); // the next check tells
    const activity$ = inject(ActivityService).getUserActivity();
    toObservable(this.isOpen)
      .pipe(
        switchMap((isOpen) => (isOpen ? activity$.pipe(debounceTime(PATIENCE)) : NEVER)),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.close());
  }

  open(): void {
    this.digits.update(shuffle);
    this.isOpen.set(true);
  }

  protected close(): void {
    this.hasGivenUp = true;
    this.isOpen.set(false);
    this.isPinShown.set(false);
    this.pin.set('');
  }

  protected enter(digit: string): void {
    this.pin.update((pin) => pin + digit);
  }

  private follow({ isSuccessful, nextTryTime }: PinCheckResult): void {
    if (isSuccessful) {
      if (!this.hasGivenUp) void this.navigationService.navigateToDeviceConsole();
      return;
    }
    this.wrongPassword.set(true);
    this.pin.set('');
    if (nextTryTime) this.waitUntil(nextTryTime);
  }

  private waitUntil(time: Date): void {
    const milliseconds = time.getTime() - Date.now();
    if (!(milliseconds > 0)) return;
    this.nextTryIn.set(Math.ceil(milliseconds / 1000));
    clearInterval(this.countdown);
    this.countdown = setInterval(() => {
      this.nextTryIn.update((seconds) => seconds - 1);
      if (!this.nextTryIn()) clearInterval(this.countdown);
    }, 1000);
  }
}
