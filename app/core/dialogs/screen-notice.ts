import { Injectable, signal } from '@angular/core';

/**
 * Why the screen that somebody asked for isn't there:
 * - `signingIn`: the page is about to leave for the login
 * - `settingsMissing`: nobody told the application where its services are
 * - `loginUnavailable`: the identity server doesn't answer
 * - `outdated`: a part of the application can't be loaded, as a rule after an update
 * - `loginEnded`: the screen is there, and so is what somebody hasn't saved; but he is no longer logged in
 * - `notFound`: nothing to show under this address
 */
export type ScreenNotice = 'signingIn' | 'settingsMissing' | 'loginUnavailable' | 'outdated' | 'loginEnded' | 'notFound';

/** The root screen shows this notice in place of, or above, the current screen. */
@Injectable({ providedIn: 'root' })
export class ScreenNoticeService {
  private readonly shown = signal<ScreenNotice | undefined>(undefined);
  readonly notice = this.shown.asReadonly();

  show(notice: ScreenNotice): void {
    this.shown.set(notice);
  }

  clear(): void {
    this.shown.set(undefined);
  }
}
