import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { AvatarMenuComponent } from '../avatar-menu/avatar-menu.component';
import { BreadcrumbPathComponent } from '../breadcrumb/breadcrumb-path.component';
import { InactivityComponent } from './inactivity.component';
import { LogoComponent } from './logo.component';
import { PinDialogComponent } from './pin-dialog.component';

/** So many taps within so many milliseconds open the PIN dialog. */
const TAPS = 4;
const TAP_WINDOW = 1500;

/** The bar at the top of a screen. What the screen puts into it stands at the right. */
@Component({
  selector: 'frontend-navbar',
  imports: [AvatarMenuComponent, BreadcrumbPathComponent, InactivityComponent, LogoComponent, PinDialogComponent],
  templateUrl: './navbar.component.html',
  styleUrl: './navbar.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NavbarComponent {
  readonly displayBreadcrumb = input(true, { transform: booleanAttribute });
  /** The breadcrumb leads to the boards it names. */
  readonly enableBreadcrumbNavigation = input(false, { transform: booleanAttribute });
  /** The breadcrumb ends with the name of the panel that is being edited. */
  readonly displayCurrentNameInBreadcrumb = input(false, { transform: booleanAttribute });
  readonly isCurrentNameInBreadcrumbEditable = input(false, { transform: booleanAttribute });
  /** On terminals: staff reach the device console by tapping on the free space of the bar. */
  readonly enableInteractionZone = input(false, { transform: booleanAttribute });
  readonly logoNavigationFunc = input<(() => void) | undefined>();

  protected readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  protected readonly hasInteractionZone = computed(() => this.isDesktopShell && this.enableInteractionZone());
  /** A path that leads nowhere only repeats what the screen says. */
  protected readonly isBreadcrumbSilent = computed(() => !this.enableBreadcrumbNavigation() && !this.displayCurrentNameInBreadcrumb());

  protected readonly isPinDialogNeeded = signal(false);
  private readonly pinDialog = viewChild<PinDialogComponent>('pinDialog');
  private taps: number[] = [];

  constructor() {
    // The first opening has to wait for the dialog's code.
    effect(() => {
      const pinDialog = this.pinDialog();
      untracked(() => pinDialog?.open());
    });
  }

  protected countTap(): void {
    const now = Date.now();
    this.taps = [...this.taps, now].filter((time) => now - time < TAP_WINDOW);
    if (this.taps.length >= TAPS) this.openPinDialog();
  }

  private openPinDialog(): void {
    this.isPinDialogNeeded.set(true);
    this.pinDialog()?.open();
  }
}
