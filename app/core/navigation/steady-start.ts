import { Location } from '@angular/common';
import { Injectable, Injector, inject } from '@angular/core';
import { Router } from '@angular/router';

/**
 * The router answers a refused navigation by going back to the screen before. After a reload there is none yet, but the
 * browser still knows the steps before it: the router would leave the address that somebody waits for.
 */
@Injectable()
export class SteadyStart extends Location {
  private readonly injector = inject(Injector);

  override historyGo(relativePosition?: number): void {
    if (this.injector.get(Router).lastSuccessfulNavigation()) super.historyGo(relativePosition);
  }
}
