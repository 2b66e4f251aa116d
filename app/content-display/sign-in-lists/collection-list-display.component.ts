import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Dialog } from 'primeng/dialog';
import { type Observable, type Subscription, catchError, delay, forkJoin, map, tap, throwError, timeout, timer } from 'rxjs';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { ListService } from '../../core/resources/lists/list.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { Presses } from '../../core/platform/browser/presses';
import { isRefused } from '../../core/platform/http/until-connected';
import { isMissing } from '../../core/platform/http/is-missing';
import { InteractionService } from '../../interaction/interaction.service';
import { ReachableDirective, ReachableParts } from '../../interaction/reachable.directive';
import type { ListEntry } from '../../model/lists/collection-list';
import type { ListEntryRequest } from '../../model/mappers/records/list.record';
import { type PersonQrCode, readPersonQrCode } from '../../model/lists/person-qr-code';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { QrScannerComponent } from './qr-scanner.component';

const modes = {
  anmelden: { title: 'Anmelden', status: 'angemeldet', severity: 'success', icon: 'custom-icon-arrow-in' },
  abmelden: { title: 'Abmelden', status: 'abgemeldet', severity: 'error', icon: 'custom-icon-arrow-out' },
} as const;
type DialogMode = keyof typeof modes;

/** What is said in the middle of the screen. */
interface Message {
  /** Signing out is announced in the colour of its button, which is that of errors; failures are warnings. */
  severity: 'success' | 'error' | 'warn' | 'wait';
  summary: string;
  detail: string;
}

/** Milliseconds for which a result is shown. */
const LIFE = 3000;
/** Milliseconds in which no further code counts: people hold their card a little longer. */
const SCAN_PAUSE = 2000;
/** Milliseconds after which a booking without an answer has failed. */
const ANSWER_LIMIT = 20_000;
/** Milliseconds more to find out whether it has arrived. */
const LOOK_LIMIT = 5000;
/** Milliseconds by which the clocks of a terminal and of the service may differ. */
const CLOCK_ERROR = 30_000;

/** Milliseconds after which nobody looks for his card any more, or reads why it wasn't taken. */
const PATIENCE = 60_000;

/** Lets people sign in to a list, and out of it, by holding their card before the camera. */
@Component({
  selector: 'frontend-collection-list-display',
  imports: [Button, Dialog, DialogComponent, DialogFrameComponent, QrScannerComponent, ReachableDirective],
  templateUrl: './collection-list-display.component.html',
  styleUrl: './collection-list-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CollectionListDisplayComponent implements OnInit {
  private readonly listService = inject(ListService);
  private readonly interactionService = inject(InteractionService);
  private readonly toastService = inject(ToastService);
  private readonly document = inject(DOCUMENT);
  private readonly destroyRef = inject(DestroyRef);

  readonly listId = input.required<number>();
  /** Somebody has read the result of his scan. */
  readonly toastFinished = output<true>();

  protected readonly modes = modes;
  protected readonly parts = inject(ReachableParts);
  protected readonly showButtonLogOut = signal(false);
  /** Staff have deleted the list. */
  protected readonly isGone = signal(false);
  protected readonly dialogMode = signal<DialogMode>('anmelden');
  protected readonly qrcodeDialogVisible = signal(false);
  protected readonly message = signal<Message | undefined>(undefined);
  /** Somebody is about to sign in or out. */
  readonly isInUse = computed(() => this.qrcodeDialogVisible() || !!this.message());

  protected returnFocus: () => void = () => undefined;
  private readonly retryButton = viewChild<ElementRef<HTMLElement>>('retryButton');
  private scanInProgress = false;
  /** The time for which the result of a scan is shown. */
  private ending?: Subscription;

  constructor() {
    const presses = inject(Presses);
    // Whoever comes next would be booked as the last one wanted.
    effect((onCleanup) => {
      if (!this.qrcodeDialogVisible()) return;
      const timer = setTimeout(() => this.qrcodeDialogVisible.set(false), PATIENCE);
      onCleanup(() => clearTimeout(timer));
    });
    effect(() => {
      const button = this.retryButton()?.nativeElement;
      if (!button) return;
      button.focus();
      presses.screenHasChanged();
    });
  }

  ngOnInit(): void {
    this.listService
      .getListById(this.listId())
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: ({ logOutAllowed }) => this.showButtonLogOut.set(logOutAllowed),
        error: (error: unknown) => this.isGone.set(isMissing(error)), // else signing in works without the list
      });
  }

  protected openStatusDialog(mode: DialogMode): void {
    this.returnFocus = rememberFocus(this.document);
    this.dialogMode.set(mode);
    this.qrcodeDialogVisible.set(true);
  }

  protected handleScan(text: string): void {
    if (this.scanInProgress) return;
    this.scanInProgress = true;
    setTimeout(() => (this.scanInProgress = false), SCAN_PAUSE);
    this.qrcodeDialogVisible.set(false);

    const person = readPersonQrCode(text);
    if (!person) this.reportFailure('Ungültiges QR-Code Format.');
    else if (!person.firstname || !person.lastname) this.reportFailure('Fehler beim Verarbeiten des QR-Codes.');
    else this.book(person);
  }

  protected closeMessage(): void {
    this.ending?.unsubscribe();
    this.message.set(undefined);
  }

  protected scanAgain(): void {
    this.closeMessage();
    this.qrcodeDialogVisible.set(true);
  }

  private book({ firstname, lastname }: PersonQrCode): void {
    const { status, severity } = modes[this.dialogMode()];
    const name = `${firstname} ${lastname}`;
    this.message.set({ severity: 'wait', summary: '', detail: name });
    const entry = { firstname, lastname, listId: this.listId(), status };
    const sentAt = Date.now();
    this.listService
      .createEntry(entry)
      .pipe(
        timeout(ANSWER_LIMIT),
        catchError((error: unknown) => (isRefused(error) ? throwError(() => error) : this.findEntry(entry, sentAt, error))),
      )
      .subscribe({
        next: () => this.showToast(`${name} erfolgreich ${status}!`, severity),
        error: (error: unknown) => this.reportFailure(`${name} konnte nicht ${status} werden.`, error),
      });
  }

  /** The booking may have arrived, and only its answer got lost: with a second one he would stand there twice. */
  private findEntry(sent: ListEntryRequest, sentAt: number, error: unknown): Observable<void> {
    return this.listService.getListById(sent.listId).pipe(
      timeout(LOOK_LIMIT),
      map(({ entries }) => {
        const isSent = ({ firstname, lastname, status, createdAt }: ListEntry) =>
          firstname === sent.firstname && lastname === sent.lastname && status === sent.status && Number(createdAt) > sentAt - CLOCK_ERROR;
        if (!entries.some(isSent)) throw error;
      }),
    );
  }

  /** Stays until somebody has seen it: nobody may believe that he is on the list. */
  private reportFailure(detail: string, error?: unknown): void {
    this.message.set({ severity: 'warn', summary: 'Fehler', detail });
    void this.interactionService.playSound(detail);
    // Whoever has left the page meanwhile hears of it elsewhere.
    if (this.destroyRef.destroyed) return showFailure(this.toastService, detail, error);
    // Whoever comes next hasn't been refused, and a slide show goes on.
    this.ending = timer(PATIENCE)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.message.set(undefined));
  }

  private showToast(detail: string, severity: Message['severity']): void {
    this.message.set({ severity, summary: '', detail });
    // Whoever can't read it hears it to its end.
    this.ending = forkJoin([timer(LIFE), this.interactionService.playSound(detail)])
      .pipe(
        tap(() => this.toastFinished.emit(true)),
        // Usually another page is shown by then. Where this one stays, the next person wants to sign in.
        delay(1000),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.message.set(undefined));
  }
}
