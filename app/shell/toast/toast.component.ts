import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  NgZone,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import type { ToastMessage } from '../../core/dialogs/toast/toast.service';
import { IconComponent } from '../icon/icon.component';
import { errorDetails } from './error-details';

interface Toast extends ToastMessage {
  id: number;
}

/**
 * Nobody has to read against the clock: a message that is pointed at or focused stays this long (milliseconds). Not for
 * ever, since the pointer of a terminal rests wherever somebody touched last.
 */
const ATTENTION_SPAN = 60_000;

/**
 * Shows short messages at the lower left, above everything else. Not built on the kit's toast: that one is too large for
 * the first download, and fetched when needed it would be missing exactly when the network is.
 */
@Component({
  selector: 'frontend-toast',
  imports: [IconComponent],
  templateUrl: './toast.component.html',
  styleUrl: './toast.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { 'aria-live': 'polite', popover: 'manual', '(click)': 'makeWay($event)' },
})
export class ToastComponent {
  private readonly zone = inject(NgZone);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly openToast$ = input.required<Observable<ToastMessage | undefined>>();

  protected readonly toasts = signal<readonly Toast[]>([]);
  private readonly timers = new Map<number, ReturnType<typeof setTimeout>>();
  private lastId = 0;
  protected readonly attentionSpan = ATTENTION_SPAN;

  constructor() {
    const destroyRef = inject(DestroyRef);
    destroyRef.onDestroy(() => this.clear());
    afterNextRender(() => {
      this.openToast$()
        .pipe(takeUntilDestroyed(destroyRef))
        .subscribe((message) => (message ? this.add(message) : this.clear()));
    });
  }

  /** Also called when the pointer or the focus leaves: the time starts anew. */
  protected startTimer({ id, sticky, life }: Toast, time = life): void {
    this.stopTimer(id);
    if (sticky) return;
    // Outside, because a waiting message must not make the application count as busy.
    this.zone.runOutsideAngular(() =>
      this.timers.set(
        id,
        setTimeout(() => this.remove(id), time),
      ),
    );
  }

  private stopTimer(id: number): void {
    clearTimeout(this.timers.get(id));
    this.timers.delete(id);
  }

  protected remove(id: number): void {
    this.stopTimer(id);
    this.toasts.update((toasts) => toasts.filter((toast) => toast.id !== id));
  }

  /** Whoever presses a message where a board has a tile means the tile, of which he sees the rest. */
  protected makeWay({ clientX, clientY, target }: MouseEvent): void {
    const pressed = target as Element;
    const toast = this.toasts()[[...this.host.children].findIndex((child) => child.contains(pressed))];
    const isSelectingText = getSelection()?.type === 'Range';
    if (!toast?.closable || isSelectingText || pressed.closest('button')) return;
    this.remove(toast.id);
    const below = document.elementsFromPoint(clientX, clientY).find((element) => !this.host.contains(element));
    below?.closest<HTMLElement>('.touchable')?.click();
  }

  protected async copyErrorDetails(error: unknown): Promise<void> {
    try {
      await navigator.clipboard.writeText(errorDetails(error));
    } catch {
      // Without the right to use the clipboard there is nothing to be done.
    }
  }

  private add(message: ToastMessage): void {
    // Told once, however often a terminal without a connection tries again. An effect that tells something would begin anew
    // with each message, and never end.
    const same = untracked(this.toasts).find((toast) => isSame(toast, message));
    if (same) this.remove(same.id);
    const toast = { ...message, id: ++this.lastId };
    this.toasts.update((toasts) => [...toasts, toast]);
    this.startTimer(toast);
    message.until?.addEventListener('abort', () => this.remove(toast.id), { once: true });
    this.comeToTop();
  }

  /** Dialogs of the browser's own kind lie above everything else, and the last one that came lies above the others. */
  private comeToTop(): void {
    if (!('showPopover' in this.host)) return; // browsers of before 2024
    if (this.host.matches(':popover-open')) this.host.hidePopover();
    this.host.showPopover();
  }

  private clear(): void {
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.timers.clear();
    this.toasts.set([]);
  }
}

function isSame(one: ToastMessage, other: ToastMessage): boolean {
  return one.severity === other.severity && one.summary === other.summary && one.detail === other.detail;
}
