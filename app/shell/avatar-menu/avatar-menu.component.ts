/*
 * Shows the face of the current person, warns when the logout by inactivity comes near, and builds
 * the menu that belongs to that person's roles. Whenever the person changes, an effect reads the
 * roles anew, and the rights and menu entries are computed from them. The options panel is absent
 * until the first click asks for it. That click is kept, and a second effect replays it as soon as
 * the panel exists; later clicks reach the panel directly.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, computed, effect, inject, signal, untracked, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivityService } from '../../core/session/activity/activity.service';
import { BrowserDetectionService } from '../../core/platform/browser/browser-detection.service';
import { UserFaceService } from '../../core/session/current-user/user-face.service';
import { UserService } from '../../core/session/current-user/user.service';
import { Role } from '../../model/users/role';
import type { MenuEntry } from '../menu-entry';
import { AvatarOptionsComponent } from './avatar-options.component';
import { AvatarComponent } from './avatar.component';
import { LegacyAvatarOptionsComponent } from './legacy-avatar-options.component';

/** From here on (seconds) the countdown to the logout is shown. */
const SHOWN_SECONDS = 30;

/** Shows who is logged in; behind it are that person's options, profile and logout. */
@Component({
  selector: 'frontend-avatar-menu',
  imports: [AvatarOptionsComponent, AvatarComponent, LegacyAvatarOptionsComponent],
  templateUrl: './avatar-menu.component.html',
  styleUrl: './avatar-menu.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvatarMenuComponent {
  private readonly userService = inject(UserService);
  private readonly userFaceService = inject(UserFaceService);

  protected readonly face = this.userFaceService.face;
  protected readonly isLegacyBrowser = inject(BrowserDetectionService).isLegacyBrowser();
  protected readonly secondsUntilLogout = toSignal(inject(ActivityService).getRemaingSecondsLogoutTimer$(), {
    initialValue: 0,
  });
  /**
   * Zero counts as no countdown, so nothing shows before the first value arrives. With the limit
   * of 30, a value of 31 gives false, 30 and 1 give true, and 0 gives false again.
   */
  protected readonly isLogoutNear = computed(() => this.secondsUntilLogout() > 0 && this.secondsUntilLogout() <= SHOWN_SECONDS);

  /**
   * Undefined means not read yet and leaves the menu empty, whereas an empty list still offers the
   * logout.
   */
  private readonly roles = signal<readonly Role[] | undefined>(undefined);
  protected readonly canEdit = computed(() => this.hasAnyRole(Role.Coordinator, Role.Editor));
  /** True until the roles are known. */
  protected readonly nonStaff = computed(() => !this.canEdit() && !this.hasAnyRole(Role.Administrator, Role.Teacher));
  /**
   * An editor gets three entries, a teacher without editing rights only the last one.
   */
  protected readonly userMenu = computed<MenuEntry[]>(() => {
    if (!this.roles()) return [];
    const account: MenuEntry[] = [
      { label: 'Profil', icon: 'custom-icon-user', command: () => this.userService.openProfileSettings() },
      { label: 'Passwort ändern', icon: 'custom-icon-key', command: () => this.userService.changePassword() },
    ];
    return [
      ...(this.canEdit() ? account : []),
      { label: 'Abmelden', icon: 'custom-icon-logout', command: () => this.userService.logout() },
    ];
  });

  protected readonly isNeeded = signal(false);
  protected readonly isOpen = signal(false);
  private readonly button = viewChild.required<ElementRef<HTMLElement>>('button');
  private lastClick?: Event;
  private readonly options = viewChild<AvatarOptionsComponent | LegacyAvatarOptionsComponent>('options');

  constructor() {
    effect(() => {
      this.userService.person();
      untracked(() => void this.readUser());
    });
    // The first opening has to wait for the panel's code.
    effect(() => {
      // The click is a plain field and therefore no trigger: the effect runs again only when the
      // panel appears or goes. Before any click it does nothing.
      const options = this.options();
      untracked(() => this.lastClick && options?.toggle(this.lastClick, this.button().nativeElement));
    });
  }

  protected toggle(click: Event): void {
    this.lastClick = click;
    this.isNeeded.set(true);
    // On the first click there is no panel yet and this does nothing. The button is handed over
    // because a replayed event has lost its currentTarget.
    this.options()?.toggle(click, this.button().nativeElement);
  }

  private async readUser(): Promise<void> {
    if (!(await this.userService.isLoggedIn())) return;
    // The roles are set before the face is refreshed, so the menu needn't wait for the picture.
    this.roles.set(await this.userService.getRoles());
    await this.userFaceService.refresh();
  }

  private hasAnyRole(...roles: Role[]): boolean {
    return roles.some((role) => this.roles()?.includes(role));
  }
}
