import { type FactoryProvider, inject } from '@angular/core';
import { DIALOG_WINDOWS } from '../../core/dialogs/dialogs';
import { KitTheme } from '../theme/kit-theme';

/** What `Dialogs` shows its windows with; the kit comes with the first one. */
export function provideDialogWindows(): FactoryProvider {
  return {
    provide: DIALOG_WINDOWS,
    useFactory: () => {
      const kitTheme = inject(KitTheme);
      return () => Promise.all([import('./kit-dialog-windows'), kitTheme.load()]).then(([{ KitDialogWindows }]) => KitDialogWindows);
    },
  };
}
