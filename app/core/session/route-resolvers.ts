import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { AccessibilityService } from './accessibility/accessibility.service';
import { GridService } from '../boards/grid.service';
import { UserSettingsService } from '../resources/people/user-settings.service';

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
export const gridPrefetch: ResolveFn<true> = ({ params }) => {
  // The screen asks again and tells people of the error.
  inject(GridService)
    .getById(Number(params['gridId']))
    .subscribe({ error: () => undefined });
  return true;
};
