import { DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { Countdown } from '../../core/session/activity/countdown';
import { UserPresence } from '../../core/session/activity/user-presence';
import { PageExit } from './page-exit';
import { PageState } from './page-state';

/** Seconds without anybody, who may also listen or play. */
const ABSENCE = 600;
/** The same without a touch, whatever plays: a live picture never ends. */
const UNTOUCHED = 3600;

/**
 * Pages with a task or a game wait for whoever thinks about it. At a terminal nobody comes back to them: the next visitor would
 * go on with half an answer. Those that staff let stay do stay.
 */
@Injectable()
export class AbandonedPages {
  constructor() {
    if (!inject(DesktopShellService).isDesktopShell) return;
    const [state, pageExit, presence, zone] = [inject(PageState), inject(PageExit), inject(UserPresence), inject(NgZone)];
    const openedAt = Date.now();
    const countdown = new Countdown(presence, zone);
    const leave = () => {
      if (!state.panel()?.settings.disableRootGridRedirectTimeOut) void pageExit.leave();
    };
    countdown.start(ABSENCE, leave);
    const timer = zone.runOutsideAngular(() =>
      setInterval(() => Date.now() - Math.max(openedAt, presence.latestInput) > UNTOUCHED * 1000 && zone.run(leave), 60_000),
    );
    inject(DestroyRef).onDestroy(() => {
      countdown.stop();
      clearInterval(timer);
    });
  }
}
