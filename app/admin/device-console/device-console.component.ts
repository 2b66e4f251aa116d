import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { KioskService } from '../../core/platform/terminal/kiosk.service';
import { PinService } from '../../core/platform/terminal/pin.service';
import { returnHomeWhenLeftStanding } from '../../core/session/activity/return-home';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';

/** A VPN that can't be opened fails by then (milliseconds). */
const VPN_TIME = 15_000;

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
  private readonly toastService = inject(ToastService);
  private readonly navigationService = inject(NavigationService);

  protected readonly isMaintainanceActive = toSignal(this.kioskService.maintainanceEnabled$, { initialValue: false });

  /** When the VPN was last asked for; milliseconds. */
  private vpnAskedAt = -Infinity;

  protected readonly switchMaintainance = action(() => this.setMaintainance(!this.isMaintainanceActive()), {
    failure: 'Die Fernwartung konnte nicht umgeschaltet werden.',
  });

  constructor() {
    // Without an answer maintenance counts as off; the failure is logged with the request.
    this.kioskService.isMaintainanceEnabled().subscribe({ error: loggedWithRequest });
    returnHomeWhenLeftStanding();
    this.kioskService.maintainanceEnabled$.pipe(takeUntilDestroyed()).subscribe((isEnabled) => {
      if (!isEnabled && performance.now() - this.vpnAskedAt < VPN_TIME) this.giveUpMaintainance();
    });
  }

  private setMaintainance(isAllowed: boolean): Observable<void> {
    return this.kioskService.setMaintainance(isAllowed, this.pinService.lastResult?.pin ?? '').pipe(
      tap(() => {
        this.vpnAskedAt = isAllowed ? performance.now() : -Infinity;
        if (isAllowed) this.kioskService.openVpn();
        else this.kioskService.closeVpn();
      }),
    );
  }

  /** The shell has taken back its sign of maintenance: the VPN could not be opened. */
  private giveUpMaintainance(): void {
    this.vpnAskedAt = -Infinity;
    this.toastService.error('Die Fernwartung ist nicht möglich', 'Das Terminal konnte seine Verbindung dafür nicht öffnen.');
    // Else it would count as allowed when somebody looks again.
    this.kioskService.setMaintainance(false, this.pinService.lastResult?.pin ?? '').subscribe({ error: loggedWithRequest });
  }

  protected quit(): void {
    this.kioskService.quitShell();
  }

  protected close(): void {
    void this.navigationService.navigateToHome();
  }
}
