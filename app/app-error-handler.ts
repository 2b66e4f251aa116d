import { ErrorHandler, Injectable, inject } from '@angular/core';
import { ScreenNoticeService } from './core/dialogs/screen-notice';
import { isLoadingError, showFailure } from './core/dialogs/toast/request-failure';
import { ToastService } from './core/dialogs/toast/toast.service';

/**
 * Writes unexpected errors to the console. After an update the server no longer has the files that an open page asks
 * for: then people are told to reload, since nothing else would help them.
 */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  private readonly screenNoticeService = inject(ScreenNoticeService);
  private readonly toastService = inject(ToastService);

  override handleError(error: unknown): void {
    super.handleError(error);
    if (!isLoadingError(error)) return;
    // Whoever reloads without a connection loses the page he has.
    if (navigator.onLine) this.screenNoticeService.show('outdated');
    else showFailure(this.toastService, { summary: 'Gerade nicht verfügbar' }, error);
  }
}
