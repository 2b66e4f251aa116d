import { Injector, inject, runInInjectionContext } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { AuthGuard } from '../session/identity/auth.guard';
import { accessibilityResolver, fetchBoard, settingsResolver } from '../session/route-resolvers';
import { GridService } from './grid.service';

/** In this browser: where the last visit began, for the most part also where this one does. */
const lastHomeBoard = 'lastHomeBoard';

/**
 * Leads on to the home board, past the screen that would look for it: the board before stays until the home board is
 * there. That screen opens only when the way home can't be found, and says so.
 */
export const homeBoardGuard: CanActivateFn = async (route, state) => {
  const [authGuard, router, gridService, injector] = [inject(AuthGuard), inject(Router), inject(GridService), inject(Injector)];
  if (!(await authGuard.canActivate(route, state))) return false;
  // The board waits for both; asked for now, they arrive with the way to it.
  runInInjectionContext(injector, () => {
    void settingsResolver(route, state);
    void accessibilityResolver(route, state);
    const likelyId = Number(localStorage.getItem(lastHomeBoard));
    if (likelyId > 0) fetchBoard(likelyId);
  });
  try {
    const id = await firstValueFrom(gridService.getRootGridId());
    localStorage.setItem(lastHomeBoard, String(id));
    return router.createUrlTree(['menu', id]);
  } catch {
    return true; // the screen asks again
  }
};
