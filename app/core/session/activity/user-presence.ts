import { DOCUMENT, DestroyRef, Injectable, NgZone, inject } from '@angular/core';
import { type Observable, Subject, defer, finalize } from 'rxjs';
import { isSamePage } from '../../platform/browser/reload-memory';

const INPUT_EVENTS = ['click', 'mousemove', 'keydown', 'touchstart'] as const;
/** Local storage, which all tabs share: when somebody was last there, in milliseconds since the epoch. */
const LATEST = 'latestPresence';
/** Longer than browsers remember a press. */
const PRESS_REMEMBERED = 5500;

/**
 * What counts as somebody being there, for every time that runs out without it: input of any kind in any tab of the browser,
 * and whatever people listen to or wait for. All of it happens outside the zone, since a moving mouse must not have the whole
 * application checked.
 */
@Injectable({ providedIn: 'root' })
export class UserPresence {
  private readonly document = inject(DOCUMENT);
  private readonly occupations = new Set<() => boolean>();
  private latestReport = 0;
  /** Of any kind in this tab, also in a game; milliseconds since the epoch. */
  latestInput = 0;
  private latestHere = 0;
  private latestShared = 0;
  private absence = 0;

  private readonly input = new Subject<number>();
  /** The time of every input in this tab. */
  readonly input$ = this.input.asObservable();
  private readonly sign = new Subject<void>();
  /** Every sign of life in this tab, just before `latest` takes it in. */
  readonly sign$ = this.sign.asObservable();

  constructor() {
    if (isSamePage() && this.latest) this.absence = (Date.now() - this.latest) / 1000;
    const report = () => this.reportInput();
    // Captured: many tiles and dialogs keep their clicks from bubbling. Not passive: by the zone, all who listen to the document
    // get the options of the first, and whoever drags something has to hold the browser back.
    const options = { capture: true };
    const timer = inject(NgZone).runOutsideAngular(() => {
      INPUT_EVENTS.forEach((event) => this.document.addEventListener(event, report, options));
      return setInterval(() => this.isOccupied() && this.note(), 1000);
    });
    inject(DestroyRef).onDestroy(() => {
      INPUT_EVENTS.forEach((event) => this.document.removeEventListener(event, report, options));
      clearInterval(timer);
    });
  }

  /** In whichever tab; milliseconds since the epoch. */
  get latest(): number {
    // Moments to come are left over from a clock that was wrong.
    const known = [this.latestHere, Number(localStorage.getItem(LATEST))].filter((moment) => moment <= Date.now());
    return Math.max(0, ...known);
  }

  /** The seconds without anybody before this page was loaded again; told once. */
  takeAbsence(): number {
    const { absence } = this;
    this.absence = 0;
    return absence;
  }

  /** For input that the page's document doesn't hear of, as from gamepads and by voice. */
  reportInput(): void {
    this.latestReport = this.latestInput = Date.now();
    this.input.next(this.latestInput);
    this.note();
  }

  /** While the function says true, somebody is there though he touches nothing. The returned function ends it. */
  watch(isOccupied: () => boolean): () => void {
    this.occupations.add(isOccupied);
    return () => this.occupations.delete(isOccupied);
  }

  /** Somebody waits for the work, however long it takes. */
  during<T>(work: Observable<T>): Observable<T> {
    return defer(() => work.pipe(finalize(this.watch(() => true))));
  }

  private isOccupied(): boolean {
    return this.isFrameUsed() || [...this.occupations].some((isOccupied) => isOccupied());
  }

  /** Games and exercises keep their input to themselves. The browser tells of it, for some seconds after any press. */
  private isFrameUsed(): boolean {
    const isPressed = !!navigator.userActivation?.isActive && Date.now() - this.latestReport > PRESS_REMEMBERED;
    const isUsed = isPressed && !!this.document.querySelector('iframe');
    if (isUsed) this.latestInput = Date.now();
    return isUsed;
  }

  private note(): void {
    this.sign.next();
    const now = (this.latestHere = Date.now());
    if (Math.abs(now - this.latestShared) < 1000) return;
    this.latestShared = now;
    localStorage.setItem(LATEST, String(now));
  }
}
