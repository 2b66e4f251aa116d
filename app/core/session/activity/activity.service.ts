import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { NavigationService } from '../../navigation/navigation.service';
import { UserService } from '../current-user/user.service';
import { Countdown } from './countdown';
import { userActivity } from './user-activity';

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
  private readonly activity$ = userActivity(inject(DOCUMENT), inject(NgZone));

  private readonly homeCountdown = new Countdown(this.activity$, inject(NgZone));
  private isReturningHome = false;
  private latestHomeStart = 0;

  private readonly logoutCountdown = new Countdown(this.activity$, inject(NgZone));
  private latestLogoutStart = 0;

  /** The home board has returned by itself and nobody has touched anything since. */
  private hasReturnedHome = false;

  /** Gives the time at once and with every input, outside the zone. */
  getUserActivity(): Observable<number> {
    return this.activity$;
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
        this.homeCountdown.start(
          seconds,
          () => this.returnHome(),
          () => (this.hasReturnedHome = false),
        );
      }
    } catch (error) {
      if (isLatest()) this.isReturningHome = false; // the next board tries again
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

  /** Starts over with every board that somebody opens. */
  async startLogoutTimer(): Promise<void> {
    if (this.hasReturnedHome) return;
    this.stopLogoutTimer();
    const start = this.latestLogoutStart;
    const seconds = await this.userService.getAutoLogoutTimeOut();
    if (start === this.latestLogoutStart && seconds > 0) {
      this.logoutCountdown.start(seconds, () => this.userService.endLogin());
    }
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
    void this.navigationService.navigateToHome();
  }
}
