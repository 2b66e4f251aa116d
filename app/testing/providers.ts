import { Injectable, type Provider, signal } from '@angular/core';
import { KitTheme } from '../shell/theme/kit-theme';

/** Windows wait for the look of their controls, which nobody sees here. */
@Injectable()
class AppliedKitTheme extends KitTheme {
  override readonly isApplied = signal(true).asReadonly();
}

/** All tests have them. */
export default [{ provide: KitTheme, useClass: AppliedKitTheme }] satisfies Provider[];
