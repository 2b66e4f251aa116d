import { ErrorHandler, Injectable, inject } from '@angular/core';
import { ScreenNoticeService } from './core/dialogs/screen-notice';

/** How browsers and the framework word it when a part of the application can't be fetched. */
const LOADING_ERRORS = /dynamically imported module|Importing a module script failed|module script failed|NG0?750\b/i;

/**
 * Writes unexpected errors to the console. After an update the server no longer has the files that an open page asks
 * for: then people are told to reload, since nothing else would help them.
 */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  private readonly screenNoticeService = inject(ScreenNoticeService);

  override handleError(error: unknown): void {
    super.handleError(error);
    if (error instanceof Error && LOADING_ERRORS.test(error.message)) this.screenNoticeService.show('outdated');
  }
}
