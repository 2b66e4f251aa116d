import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { NavigationService } from '../../core/navigation/navigation.service';
import { KioskService } from '../../core/platform/terminal/kiosk.service';
import { PinService } from '../../core/platform/terminal/pin.service';
import { returnHomeWhenLeftStanding } from '../../core/session/activity/return-home';

/** What a technician can set at the terminal itself, once its PIN was entered. */
@Component({
  selector: 'frontend-device-console',
  imports: [Button],
  templateUrl: './device-console.component.html',
  styleUrl: './device-console.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceConsoleComponent {
  private readonly kioskService = inject(KioskService);
  private readonly pinService = inject(PinService);
  private readonly navigationService = inject(NavigationService);

  protected readonly isMaintainanceActive = toSignal(this.kioskService.maintainanceEnabled$, { initialValue: false });

  protected readonly switchMaintainance = action(
    () => {
      const isAllowed = !this.isMaintainanceActive();
      return this.kioskService
        .setMaintainance(isAllowed, this.pinService.lastResult?.pin ?? '')
        .pipe(tap(() => (isAllowed ? this.kioskService.openVpn() : this.kioskService.closeVpn())));
    },
    { failure: 'Die Fernwartung konnte nicht umgeschaltet werden.' },
  );

  constructor() {
    // Without an answer maintenance counts as off; the failure is logged with the request.
    this.kioskService.isMaintainanceEnabled().subscribe({ error: () => undefined });
    returnHomeWhenLeftStanding();
  }

  protected quit(): void {
    this.kioskService.quitShell();
  }

  protected close(): void {
    void this.navigationService.navigateToHome();
  }
}
