import { ChangeDetectionStrategy, Component, ElementRef, afterRenderEffect, computed, inject, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Observable, catchError, defer, map, of, startWith, switchMap, tap } from 'rxjs';
import { BypassSecurityPipe } from '../../core/platform/http/bypass-security.pipe';
import { isOwnAddress, isWebAddress } from '../../core/platform/http/safe-address';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { WebRestrictionType } from '../../model/contents/web-content';
import { LimitedWindowsDirective } from './limited-windows.directive';
import { loadedFrame } from './loaded-frame';

/** A page or game from another site. */
@Component({
  selector: 'frontend-web-page-frame',
  imports: [BypassSecurityPipe, LimitedWindowsDirective, ReachableDirective],
  template: `
    @if (isOwn()) {
      <!-- Beside the application's own pages lie files that people have uploaded. -->
      <iframe title="Webseite" sandbox="allow-scripts allow-forms" [src]="url() | bypassSecurity" (load)="onLoad($event)"></iframe>
    } @else if (isPdf()) {
      <!-- The browser's reader works in no sandbox. -->
      @if (pdf(); as address) {
        <iframe title="Webseite" [src]="address | bypassSecurity" (load)="onLoad($event)"></iframe>
      } @else if (pdf() === null) {
        <p class="state">
          <a
            class="notice-button notice-button-large"
            target="_blank"
            rel="noopener noreferrer"
            [href]="url()"
            [reachable]="openText"
            (click)="$event.stopPropagation()"
            >{{ openText }}</a
          >
        </p>
      }
    } @else if (isSafe()) {
      <!-- May do everything but lead the whole application away. -->
      <iframe
        limitedWindows
        title="Webseite"
        sandbox="allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox allow-presentation allow-downloads allow-pointer-lock allow-storage-access-by-user-activation"
        allow="autoplay; fullscreen"
        [src]="url() | bypassSecurity"
        (load)="onLoad($event)"
      ></iframe>
    }
  `,
  styleUrl: './frame.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WebPageFrameComponent {
  private readonly desktopShellService = inject(DesktopShellService);

  readonly url = input.required<string>();
  /** How far people may go from here; only a terminal can hold them back. */
  readonly restrictionType = input<WebRestrictionType>();
  readonly whitelist = input<string[]>([]);
  readonly loaded = output<void>();

  protected readonly isSafe = computed(() => isWebAddress(this.url()));
  protected readonly isOwn = computed(() => this.isSafe() && isOwnAddress(this.url()));
  protected readonly isPdf = computed(
    () => this.isSafe() && !this.isOwn() && new URL(this.url(), document.baseURI).pathname.toLowerCase().endsWith('.pdf'),
  );

  /** What to show of a document; null when the browser may only open it beside. */
  protected readonly pdf = toSignal(
    toObservable(computed(() => (this.isPdf() ? this.url() : undefined))).pipe(
      switchMap((url) => (url ? this.readPdf(url) : of(undefined))),
    ),
  );
  protected readonly openText = 'Dokument öffnen';

  /**
   * The address says little: a page that answers there could replace the whole application, such as by a login of its own.
   * Terminals are safe from that, and have no place beside.
   */
  private readPdf(url: string): Observable<string | null | undefined> {
    if (this.desktopShellService.isDesktopShell) return of(url);
    return defer(() => fetch(url, { credentials: 'omit' }).then((answer) => answer.blob())).pipe(
      switchMap(async (file) => ((await file.slice(0, 5).text()) === '%PDF-' ? file.slice(0, file.size, 'application/pdf') : null)),
      catchError(() => of(null)), // the site keeps other pages from reading it
      tap((file) => !file && this.loaded.emit()),
      // Behind "#" people say which part they want, and how.
      switchMap((file) => (file ? addressOf(file).pipe(map((address) => address + new URL(url, document.baseURI).hash)) : of(null))),
      startWith(undefined),
    );
  }

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Before the site is there: people touch its links while its last pictures are still loading.
    afterRenderEffect(() => {
      this.pdf();
      const frame = host.querySelector('iframe');
      if (frame) this.desktopShellService.addNavigationRestriction(frame, this.url(), this.restrictionType(), this.whitelist());
    });
  }

  protected onLoad(event: Event): void {
    if (loadedFrame(event)) this.loaded.emit();
  }
}

/** Ends with its subscription. */
function addressOf(file: Blob): Observable<string> {
  return new Observable((subscriber) => {
    const address = URL.createObjectURL(file);
    subscriber.next(address);
    return () => URL.revokeObjectURL(address);
  });
}
