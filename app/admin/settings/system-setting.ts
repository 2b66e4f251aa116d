import { DestroyRef, type ResourceRef, type Signal, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type Observable, type Subscription, forkJoin, map, tap } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';

interface Message {
  summary: string;
  detail: string;
}

export interface SettingOptions<T> {
  /** Nothing where it was never stored. */
  read: () => Observable<T | null>;
  write: (value: T) => Observable<void>;
  /** Milliseconds that a value rests before it is sent: for what is typed or counted up. */
  rest?: number;
  /** What people read: "… wurde gespeichert", "… konnte nicht gespeichert werden"; or texts of its own. */
  messages: string | { saved: Message; failure: Message };
}

/** One value of the whole system. */
export interface SystemSetting<T> {
  /** As it stands on the screen; the value given first until it was read. */
  readonly value: Signal<T>;
  /** Shows the value at once and sends it by itself. */
  change(value: T): void;
  load(): Observable<unknown>;
}

/** For a constructor: a setting that is saved whenever somebody changes it. What still rests is sent when the screen closes. */
export function systemSetting<T extends boolean | number>(
  start: T,
  { read, write, rest = 0, messages }: SettingOptions<T>,
): SystemSetting<T> {
  const toastService = inject(ToastService);
  const { saved, failure } = typeof messages === 'string' ? usualMessages(messages) : messages;
  const value = signal(start);
  /** What the service holds; absent while nobody knows. */
  let stored: T | null | undefined;
  let lastKnown = start;
  let isSending = false;
  let resting: ReturnType<typeof setTimeout> | undefined;
  let reading: Subscription | undefined;

  const note = (known: T | null) => {
    stored = known;
    value.set((lastKnown = known ?? start));
  };
  /** The service may have stored the value, and only its answer got lost. */
  const showStored = () => (reading = read().subscribe({ next: note, error: () => value.set(lastKnown) }));

  const send = () => {
    resting = undefined;
    const sent = value();
    // One after the other: two requests on their way could arrive in the wrong order.
    if (isSending || sent === stored) return;
    isSending = true;
    const end = (tell: () => void) => {
      isSending = false;
      if (value() === sent) tell();
      else if (!resting) send();
    };
    write(sent).subscribe({
      error: (error: unknown) => {
        stored = undefined;
        end(() => {
          showFailure(toastService, failure, error);
          showStored();
        });
      },
      complete: () => {
        stored = lastKnown = sent;
        end(() => toastService.success(saved.summary, saved.detail, 2000));
      },
    });
  };

  // Leaving the screen sends it, but with the page it would be lost.
  protectChanges(() => !!resting || isSending, { outlivesScreen: true });
  inject(DestroyRef).onDestroy(() => {
    if (!resting) return;
    clearTimeout(resting);
    send();
  });

  return {
    value: value.asReadonly(),
    change(changed) {
      reading?.unsubscribe(); // he has gone on
      value.set(changed);
      clearTimeout(resting);
      if (rest) resting = setTimeout(send, rest);
      else send();
    },
    load: () => read().pipe(tap(note)),
  };
}

/** For `*frontendLoaded`: what isn't known can't be changed. */
export function loadSettings(...settings: SystemSetting<boolean | number>[]): ResourceRef<true | undefined> {
  const loads = settings.map((setting): Observable<unknown> => setting.load());
  return rxResource({ stream: () => forkJoin(loads).pipe(map(() => true as const)) });
}

function usualMessages(name: string): { saved: Message; failure: Message } {
  return {
    saved: { summary: 'Gespeichert', detail: `${name} wurde gespeichert` },
    failure: { summary: 'Fehler beim Speichern', detail: `${name} konnte nicht gespeichert werden` },
  };
}
