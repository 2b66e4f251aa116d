import { Injectable, Injector, NgZone, inject } from '@angular/core';
import { Observable, catchError, defer, first, firstValueFrom, merge, of, repeat, startWith, switchMap, tap, timer } from 'rxjs';
import { NavigationService } from '../../navigation/navigation.service';
import { UserService } from '../current-user/user.service';
import { Countdown } from './countdown';
import { NextVisitor } from './next-visitor';
import { UserPresence } from './user-presence';
import { hasUnsentAnswers } from '../../platform/browser/reload-memory';
import { untilServerThere } from '../../platform/load-patiently';
import { UnsavedChanges } from '../../dialogs/unsaved-changes';

/** Seconds until a home board counts as left standing whose screens never return to it by themselves. */
const LONG_ABSENCE = 300;
/** Milliseconds until a screen that is still left standing looks for news again. Most stand there all night. */
const REST = 600_000;
/** Milliseconds for which a logout waits for answers that are still on their way. */
const PATIENCE = 15_000;
/** Milliseconds for which a device that has just woken may be without its network. */
const WAKING = 60_000;

/**
 * Watches for input. Without any, the home board returns after a while, and later the user is logged out.
 *
 * Both starts wait for the user's time-out. They are numbered, so that one that was stopped or overtaken in the meantime
 * counts nothing.
 */
@Injectable({ providedIn: 'root' })
export class ActivityService {
  private readonly userService = inject(UserService);
  private readonly navigationService = inject(NavigationService);
  private readonly presence = inject(UserPresence);
  private readonly zone = inject(NgZone);
  private readonly injector = inject(Injector);

  private readonly homeCountdown = new Countdown(this.presence, this.zone);
  private isReturningHome = false;
  private latestHomeStart = 0;

  private readonly logoutCountdown = new Countdown(this.presence, this.zone);
  private latestLogoutStart = 0;

  /** The home board has returned by itself and nobody has touched anything since. */
  private hasReturnedHome = false;

  /** Gives the time at once and with every input, outside the zone. */
  getUserActivity(): Observable<number> {
    return defer(() => this.presence.input$.pipe(startWith(Date.now())));
  }

  /** Does nothing while the return home is already being counted. */
  async startRootGridRedirectTimeoutTimer(): Promise<void> {
    if (this.isReturningHome) return;
    this.isReturningHome = true;
    const start = ++this.latestHomeStart;
    const isLatest = () => start === this.latestHomeStart;
    try {
      const seconds = await this.userService.getAutoInactivityTimeOut();
      if (isLatest() && seconds > 0) {
        this.hasReturnedHome = false;
        this.homeCountdown.start(seconds, () => this.returnHome());
      }
    } catch (error) {
      if (isLatest()) this.isReturningHome = false; // the next board tries again
      this.tryLater(isLatest, () => this.startRootGridRedirectTimeoutTimer());
      throw error;
    }
  }

  stopRootGridRedirectTimeoutTimer(): void {
    this.latestHomeStart++;
    this.isReturningHome = false;
    this.homeCountdown.stop();
  }

  /** The seconds until the home board returns, -1 while nothing is counted. */
  getRemaingSecondsRootGridRedirectTimer$(): Observable<number> {
    return this.homeCountdown.remaining$;
  }

  /**
   * For the home board, to which nobody has to be led: tells each time that nobody has been there for as long as it would
   * take, once it is ready for the next visitor. While nobody comes, it tells so again now and then.
   */
  readonly homeLeftStanding$: Observable<unknown> = defer(() => this.userService.getAutoInactivityTimeOut()).pipe(
    catchError(() => of(0)), // logged with the request
    startWith(0), // without a network the answer may take hours
    switchMap((seconds) => this.absence(seconds > 0 ? seconds : LONG_ABSENCE)),
    tap(() => this.welcomeNextVisitor()),
    repeat({ delay: () => merge(this.presence.sign$, timer(REST)) }),
  );

  /** Starts over with every board that somebody opens. */
  async startLogoutTimer(): Promise<void> {
    if (this.hasReturnedHome) return;
    this.stopLogoutTimer();
    const start = this.latestLogoutStart;
    const isLatest = () => start === this.latestLogoutStart;
    const seconds = await this.userService.getAutoLogoutTimeOut().catch((error: unknown) => {
      this.tryLater(isLatest, () => this.startLogoutTimer());
      throw error;
    });
    if (!isLatest() || seconds <= 0) return;
    // Whoever opens a tab again that was left too long ago doesn't take over from the one who left it.
    if (this.presence.takeAbsence() > seconds) {
      // What he has answered without a network is sent once the screen stands. After the next login it would be gone.
      await until(() => !hasUnsentAnswers());
      return this.userService.endLogin();
    }
    this.logoutCountdown.start(seconds, () => void this.leaveAndEndLogin());
  }

  /** The service has refused to tell the time-out. On a screen that is left standing nobody opens another board. */
  private tryLater(isWanted: () => boolean, start: () => Promise<void>): void {
    // Each failure is logged with its request.
    this.zone.runOutsideAngular(() => setTimeout(() => isWanted() && void start().catch(() => undefined), REST));
  }

  /** Pages send what was ticked and written once they are left. */
  private async leaveAndEndLogin(): Promise<void> {
    const unsavedChanges = this.injector.get(UnsavedChanges);
    if (!unsavedChanges.existOnScreen()) {
      const ranOutAt = Date.now();
      await untilServerThere();
      // Somebody has gone on without a network, as with the board by which he speaks.
      if (this.presence.latest - ranOutAt > WAKING) return this.countLogoutAnew();
      this.hasReturnedHome = true;
      const leaving = this.navigationService.navigateToHome().catch(() => false); // without a network he is logged out all the same
      await Promise.race([leaving, firstValueFrom(timer(PATIENCE))]);
      await until(() => !unsavedChanges.exist() && !hasUnsentAnswers());
    }
    this.userService.endLogin();
    // The page stays: whoever logs in there again may be called away again.
    if (unsavedChanges.exist()) this.countLogoutAnew();
  }

  private countLogoutAnew(): void {
    this.hasReturnedHome = false;
    this.startLogoutTimer().catch((error: unknown) => console.error(error));
  }

  stopLogoutTimer(): void {
    this.latestLogoutStart++;
    this.logoutCountdown.stop();
  }

  /** The seconds until the logout, -1 while nothing is counted. */
  getRemaingSecondsLogoutTimer$(): Observable<number> {
    return this.logoutCountdown.remaining$;
  }

  private returnHome(): void {
    this.stopRootGridRedirectTimeoutTimer();
    this.hasReturnedHome = true;
    this.welcomeNextVisitor();
    void this.navigationService.navigateToHome();
  }

  private absence(seconds: number): Observable<void> {
    return new Observable((subscriber) => {
      const countdown = new Countdown(this.presence, this.zone);
      countdown.start(seconds, () => {
        subscriber.next();
        subscriber.complete();
      });
      return () => countdown.stop();
    });
  }

  private welcomeNextVisitor(): void {
    this.injector
      .get(NextVisitor)
      .welcome()
      .catch((error: unknown) => console.error(error));
  }
}

async function until(isSent: () => boolean): Promise<void> {
  await firstValueFrom(timer(0, 1000).pipe(first((count) => count * 1000 > PATIENCE || isSent())));
}
