import { inject } from '@angular/core';
import { ActivityService } from './activity.service';

/** For every screen beside the home board: left standing, it gives way to it. Call it where the screen is built. */
export function returnHomeWhenLeftStanding(): void {
  inject(ActivityService)
    .startRootGridRedirectTimeoutTimer()
    .catch((error: unknown) => console.error(error));
}
