import { EnvironmentInjector, Injectable, Injector, inject, signal } from '@angular/core';
import type { CanActivateFn } from '@angular/router';

/**
 * Gives the control kit its look and its German texts. Boards need no controls, and the kit is larger than everything
 * that a board needs: so it comes after the first board, or with the first screen that is made of controls.
 */
@Injectable({ providedIn: 'root' })
export class KitTheme {
  private readonly injector = inject(Injector);
  private loading?: Promise<void>;
  private readonly applied = signal(false);
  readonly isApplied = this.applied.asReadonly();

  load(): Promise<void> {
    this.loading ??= this.apply();
    this.loading.catch(() => (this.loading = undefined)); // the next one who needs it tries again
    return this.loading;
  }

  /** For those who will open screens full of controls: what the first of each kind takes is done while nobody waits for it. */
  async rehearse(): Promise<void> {
    const [{ rehearseKit }] = await Promise.all([import('./kit-rehearsal.component'), this.load()]);
    rehearseKit(this.injector.get(EnvironmentInjector));
  }

  private async apply(): Promise<void> {
    const [{ PrimeNG }, { kitConfig }, { spareKitWork }] = await Promise.all([
      import('primeng/config'),
      import('./kit'),
      import('./spare-kit-work'),
    ]);
    spareKitWork();
    this.injector.get(PrimeNG).setConfig(kitConfig);
    this.applied.set(true);
  }
}

/** For screens that show controls from the start. */
export const kitThemeGuard: CanActivateFn = () =>
  inject(KitTheme)
    .load()
    .then(() => true);
