import { Injectable, inject } from '@angular/core';
import { Role } from '../../../model/users/role';
import { DateTimeProvider } from '../../platform/date-time/date-time-provider';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { AccessibilityService } from '../accessibility/accessibility.service';
import { UserService } from '../current-user/user.service';

/** Whoever comes to a screen that was left standing must not find it as somebody else wanted it. */
@Injectable({ providedIn: 'root' })
export class NextVisitor {
  private readonly userService = inject(UserService);
  private readonly dateTimeProvider = inject(DateTimeProvider);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly desktopShellService = inject(DesktopShellService);

  async welcome(): Promise<void> {
    this.desktopShellService.startVisit();
    const roles = await this.userService.getRoles();
    // Staff keep the day they chose.
    if (!roles.includes(Role.Editor) && !roles.includes(Role.Coordinator)) this.dateTimeProvider.returnToToday();
    // Coordinators may have changed how learning paths open. Failures are logged with the requests.
    this.userService.loadJumpToActivePage().catch(() => undefined);
    this.userService.loadLearningPathEnableDynamicMode().catch(() => undefined);
    // In a browser it is the same person who comes back, or he is logged out.
    if (this.desktopShellService.isDesktopShell) await this.accessibilityService.welcomeNextVisitor();
    else await this.accessibilityService.welcomeBack();
  }
}
