import { DestroyRef, DOCUMENT, Injector, type Signal, afterNextRender, inject, signal } from '@angular/core';
import { type Observable, defer } from 'rxjs';
import { rememberFocus } from './focus-return';
import { type Failure, showFailure } from './toast/request-failure';
import { ToastService } from './toast/toast.service';

export interface ActionOptions<Result, Input extends unknown[] = []> {
  /** What people read when it fails; why it failed is added. Depends on the error where the service explains itself. */
  failure: Failure | ((error: unknown, ...input: Input) => Failure);
  /**
   * What follows on the screen: closing the dialog, showing the answer. Not called when the work ended without a value
   * (somebody has cancelled) or when the screen has gone meanwhile.
   */
  done?: (result: Result) => void;
}

export interface Action<Input extends unknown[] = []> {
  /** Does nothing while it runs. */
  run(...input: Input): void;
  readonly isRunning: Signal<boolean>;
}

/**
 * For a press on a button that asks a service: `save = action(() => this.service.save(…), { failure: '…' })`.
 * Call it where `inject()` may be called. What was sent is not taken back when the screen closes, and its failure is told.
 */
export function action<Result, Input extends unknown[] = []>(
  work: (...input: Input) => Observable<Result> | Promise<Result>,
  { failure, done }: ActionOptions<Result, Input>,
): Action<Input> {
  const toastService = inject(ToastService);
  const document = inject(DOCUMENT);
  const injector = inject(Injector);
  const destroyRef = inject(DestroyRef);
  const isRunning = signal(false);
  let hasFailed = false;

  const end = (returnFocus: () => void) => {
    isRunning.set(false);
    // The button lost the focus when it was disabled, and can take it only when it has been drawn anew.
    if (!destroyRef.destroyed) afterNextRender(returnFocus, { injector });
  };

  return {
    isRunning: isRunning.asReadonly(),
    run(...input) {
      if (isRunning()) return;
      isRunning.set(true);
      // People would read of the former failure beside the success.
      if (hasFailed) toastService.clear();
      hasFailed = false;
      const returnFocus = rememberFocus(document);
      let last: { result: Result } | undefined;
      defer(() => work(...input)).subscribe({
        next: (result) => (last = { result }),
        error: (error: unknown) => {
          end(returnFocus);
          hasFailed = true;
          showFailure(toastService, typeof failure === 'function' ? failure(error, ...input) : failure, error);
        },
        complete: () => {
          end(returnFocus);
          if (last && !destroyRef.destroyed) done?.(last.result);
        },
      });
    },
  };
}
