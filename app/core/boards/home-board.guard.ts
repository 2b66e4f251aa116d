import { Injector, inject, runInInjectionContext } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { AuthGuard } from '../session/identity/auth.guard';
import { accessibilityResolver, settingsResolver } from '../session/route-resolvers';
import { GridService } from './grid.service';

/**
 * Leads on to the home board, past the screen that would look for it: the board before stays until the home board is
 * there. That screen opens only when the way home can't be found, and says so.
 */
export const homeBoardGuard: CanActivateFn = async (route, state) => {
  const [authGuard, router, gridService, injector] = [inject(AuthGuard), inject(Router), inject(GridService), inject(Injector)];
  if (!(await authGuard.canActivate(route, state))) return false;
  // The board waits for both; asked for now, they arrive with the way to it.
  runInInjectionContext(injector, () => [settingsResolver(route, state), accessibilityResolver(route, state)]);
  try {
    return router.createUrlTree(['menu', await firstValueFrom(gridService.getRootGridId())]);
  } catch {
    return true; // the screen asks again
  }
};
