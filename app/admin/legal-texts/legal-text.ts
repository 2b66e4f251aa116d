import { type ResourceRef, type Signal, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type Observable, switchMap, tap } from 'rxjs';
import { type Action, action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { cleanHtml } from '../../shell/info-pages/clean-html';
import { asStored } from '../../core/dialogs/may-replace';
import { Replacement } from '../../core/dialogs/replacement';

export interface LegalTextOptions {
  title: string;
  read: () => Observable<string>;
  write: (text: string) => Observable<void>;
  saved: { summary: string; detail: string };
  failure: string;
}

/** A text of the whole system that is being edited. */
export interface LegalText {
  readonly title: string;
  readonly stored: ResourceRef<string | undefined>;
  readonly hasChanges: Signal<boolean>;
  readonly save: Action;
  change(text: string): void;
}

/** For a constructor. A text can be saved once it was read: a failure never leaves an empty one behind. */
export function legalText({ title, read, write, saved, failure }: LegalTextOptions): LegalText {
  const dialogs = inject(Dialogs);
  const toastService = inject(ToastService);
  const stored = rxResource({ stream: read });
  /** As it stands in the editor; absent while it is as it was stored. */
  const changed = signal<string | undefined>(undefined);
  const replacement = new Replacement<string | undefined>(dialogs);

  const save = action(
    () => {
      const sent = changed();
      const text = cleanHtml(sent ?? stored.value() ?? '');
      return replacement
        .store(read(), stored.value(), text, () => write(text))
        .pipe(
          switchMap(() => asStored(read(), text)),
          tap((present) => {
            stored.set(present);
            // Somebody may have gone on writing.
            if (changed() === sent) changed.set(undefined);
          }),
        );
    },
    { failure: { summary: 'Fehler beim Speichern', detail: failure }, done: () => toastService.success(saved.summary, saved.detail) },
  );
  return { title, stored, hasChanges: computed(() => changed() !== undefined), save, change: (text) => changed.set(text) };
}
