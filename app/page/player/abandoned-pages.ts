import { DOCUMENT, DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { UserPresence } from '../../core/session/activity/user-presence';
import { UserService } from '../../core/session/current-user/user.service';
import { PageExit } from './page-exit';
import { PageState } from './page-state';

/** Seconds without anybody, who may also listen or play. */
const ABSENCE = 600;
/** The same without a touch, where an embedded picture may be live and never end. No film or concert lasts so long. */
const UNTOUCHED = 14_400;

/**
 * Pages with a task or a game wait for whoever thinks about it, and so do all while something plays. At a terminal nobody comes
 * back to them: the next visitor would go on with half an answer. Other pages return home in the time that staff have set.
 */
@Injectable()
export class AbandonedPages {
  private readonly document = inject(DOCUMENT);
  private readonly state = inject(PageState);
  private readonly presence = inject(UserPresence);
  private readonly openedAt = Date.now();
  /** Seconds after which the terminal returns home from other pages; 0 or less: staff don't want it to. */
  private wayHome = 0;

  constructor() {
    if (!inject(DesktopShellService).isDesktopShell) return;
    const [pageExit, zone] = [inject(PageExit), inject(NgZone)];
    inject(UserService)
      .getAutoInactivityTimeOut()
      .catch(() => ABSENCE) // logged with the request
      .then((seconds) => (this.wayHome = seconds));
    const timer = zone.runOutsideAngular(() => setInterval(() => this.areAbandoned() && zone.run(() => void pageExit.leave()), 60_000));
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  private areAbandoned(): boolean {
    const traits = this.state.traits();
    if (!traits || this.wayHome <= 0 || this.state.panel()?.settings.disableRootGridRedirectTimeOut) return false;
    const secondsSince = (sign: number) => (Date.now() - Math.max(this.openedAt, sign)) / 1000;
    if (this.document.querySelector('iframe') && secondsSince(this.presence.latestInput) > UNTOUCHED) return true;
    return (traits.hasTask || traits.hasGame) && secondsSince(this.presence.latest) > Math.max(ABSENCE, this.wayHome);
  }
}
