import type { ToastService } from './toast.service';

/** Somebody has chosen a file that doesn't fit here. Screens differ in how they spell it. */
export function showWrongFileType(toastService: ToastService, spelling: 'unterstützt' | 'unterstüzt' = 'unterstützt'): void {
  toastService.error('Falscher Datentyp', `Das Format der ausgewählten Datei wird von uns nicht ${spelling}.`, 5000);
}
