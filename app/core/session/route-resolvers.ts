import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { Role } from '../../model/users/role';
import { AccessibilityService } from './accessibility/accessibility.service';
import { UserService } from './current-user/user.service';
import { BoardsAhead } from '../boards/boards-ahead';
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

/**
 * Asks for the board while its screen is still on the way; there the answer waits in the service's cache. Not for those
 * who build boards: they see more than the cache holds.
 */
export const gridPrefetch: ResolveFn<true> = ({ params }) => {
  fetchBoard(Number(params['gridId']));
  return true;
};

/** See `gridPrefetch`. */
export function fetchBoard(gridId: number): void {
  const boardsAhead = inject(BoardsAhead);
  void inject(UserService)
    .getRoles()
    .then((roles) => {
      if (!roles.includes(Role.Editor) && !roles.includes(Role.Coordinator)) boardsAhead.fetch(gridId);
    });
}
