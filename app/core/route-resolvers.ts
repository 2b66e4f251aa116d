import { inject } from '@angular/core';
import type { ActivatedRouteSnapshot, ResolveFn } from '@angular/router';
import { type Observable, switchMap } from 'rxjs';
import { AccessibilityService } from './accessibility/accessibility.service';
import type { GridService } from './boards/grid.service';
import { lazyInstance } from './lazy-instance';
import { UserSettingsService } from './users/user-settings.service';

/** The screen opens in any case; without the settings it works with its own defaults. */
export const settingsResolver: ResolveFn<boolean> = () =>
  inject(UserSettingsService)
    .loadSettings()
    .then(
      () => true,
      (error: unknown) => {
        console.error(error);
        return false;
      },
    );

/** The screen opens in any case; without its configuration the accessibility mode stays off. */
export const accessibilityResolver: ResolveFn<boolean> = () =>
  inject(AccessibilityService)
    .loadConfig()
    .then(
      () => true,
      (error: unknown) => {
        console.log(error);
        return false;
      },
    );

/** Asks for the board while its screen is still on the way; there the answer waits in the service's cache. */
export const gridPrefetch = prefetch((gridService, { params }) => gridService.getById(Number(params['gridId'])));

export const homeGridPrefetch = prefetch((gridService) =>
  gridService.getRootGridId().pipe(switchMap((id) => gridService.getById(id))),
);

function prefetch(ask: (gridService: GridService, route: ActivatedRouteSnapshot) => Observable<unknown>): ResolveFn<true> {
  return (route) => {
    lazyInstance(() => import('./boards/grid.service').then((m) => m.GridService))
      .pipe(switchMap((gridService) => ask(gridService, route)))
      // The screen asks again and tells people of the error.
      .subscribe({ error: () => undefined });
    return true;
  };
}
