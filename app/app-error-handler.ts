import { ErrorHandler, Injectable, inject } from '@angular/core';
import { ScreenNoticeService } from './core/dialogs/screen-notice';
import { isLoadingError } from './core/dialogs/toast/request-failure';

/**
 * Writes unexpected errors to the console. After an update the server no longer has the files that an open page asks
 * for: then people are told to reload, since nothing else would help them.
 */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  private readonly screenNoticeService = inject(ScreenNoticeService);

  override handleError(error: unknown): void {
    super.handleError(error);
    if (isLoadingError(error)) this.screenNoticeService.show('outdated');
  }
}
