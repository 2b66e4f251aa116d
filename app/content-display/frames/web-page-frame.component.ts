import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { BypassSecurityPipe } from '../../core/platform/http/bypass-security.pipe';
import { isOwnAddress, isWebAddress } from '../../core/platform/http/safe-address';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import type { WebRestrictionType } from '../../model/contents/web-content';
import { loadedFrame } from './loaded-frame';

/** A page or game from another site. */
@Component({
  selector: 'frontend-web-page-frame',
  imports: [BypassSecurityPipe],
  template: `
    @if (isOwn()) {
      <!-- Beside the application's own pages lie files that people have uploaded. -->
      <iframe title="Webseite" sandbox="allow-scripts allow-forms" [src]="url() | bypassSecurity" (load)="onLoad($event)"></iframe>
    } @else if (isPdf()) {
      <!-- The browser's reader works in no sandbox. -->
      <iframe title="Webseite" [src]="url() | bypassSecurity" (load)="onLoad($event)"></iframe>
    } @else if (isSafe()) {
      <!-- May do everything but lead the whole application away. -->
      <iframe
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
  protected readonly isPdf = computed(() => this.isSafe() && new URL(this.url(), document.baseURI).pathname.toLowerCase().endsWith('.pdf'));

  protected onLoad(event: Event): void {
    const frame = loadedFrame(event);
    if (!frame) return;
    this.desktopShellService.addNavigationRestriction(frame, this.url(), this.restrictionType(), this.whitelist());
    this.loaded.emit();
  }
}
