import type { ToastService } from './toast.service';

/** Somebody has chosen a file that doesn't fit here. */
export function showWrongFileType(toastService: ToastService): void {
  toastService.error('Falscher Datentyp', 'Das Format der ausgewählten Datei wird von uns nicht unterstützt.', 5000);
}
