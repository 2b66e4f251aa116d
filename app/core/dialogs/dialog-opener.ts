import type { Type } from '@angular/core';
import type { DialogService } from 'primeng/dynamicdialog';
import { EMPTY, filter, type Observable, take } from 'rxjs';
import { rememberFocus } from './focus-return';

/**
 * Opens a component as a dialog and delivers its result. Features wrap it in small classes that fix the component. Their
 * screens list the kit's `DialogService` among their providers, so that boards needn't load it.
 */
export class DialogOpener {
  constructor(private readonly dialogService: DialogService) {}

  /** `width` and `height` are CSS sizes. A dialog closed without a result completes the stream without a value. */
  open<Result>(component: Type<unknown>, header: string, data?: unknown, width?: string, height?: string): Observable<Result> {
    const returnFocus = rememberFocus(document);
    const dialog = this.dialogService.open(component, {
      header,
      data,
      width,
      height,
      closable: true,
      duplicate: true,
      modal: true,
    });
    if (!dialog) return EMPTY;
    dialog.onDestroy.pipe(take(1)).subscribe(returnFocus);
    return dialog.onClose.pipe(take(1), filter(Boolean));
  }
}
