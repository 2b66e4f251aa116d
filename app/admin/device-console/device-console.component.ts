import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, filter, take, takeUntil, tap, timer } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { KioskService } from '../../core/platform/terminal/kiosk.service';
import { PinService } from '../../core/platform/terminal/pin.service';
import { ActivityService } from '../../core/session/activity/activity.service';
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

  /** The shell has taken back its sign of maintenance: the VPN could not be opened. */
  private readonly vpnRefusal$ = this.kioskService.maintainanceEnabled$.pipe(
    filter((isEnabled) => !isEnabled),
    take(1),
    takeUntil(timer(VPN_TIME)),
  );

  protected readonly switchMaintainance = action(() => this.setMaintainance(!this.isMaintainanceActive()), {
    failure: 'Die Fernwartung konnte nicht umgeschaltet werden.',
  });

  constructor() {
    // Without an answer maintenance counts as off; the failure is logged with the request.
    this.kioskService.isMaintainanceEnabled().subscribe({ error: loggedWithRequest });
    // Also where boards stay as they were left: visitors could end the application.
    inject(ActivityService)
      .homeLeftStanding$.pipe(takeUntilDestroyed())
      .subscribe(() => this.close());
  }

  private setMaintainance(isAllowed: boolean): Observable<void> {
    const pin = this.pinService.lastResult?.pin ?? '';
    return this.kioskService.setMaintainance(isAllowed, pin).pipe(
      // Before the answer is told: who ends maintenance himself needn't hear that it isn't possible.
      tap({ subscribe: () => this.kioskService.vpnOpening?.unsubscribe() }),
      tap(() => {
        if (!isAllowed) return this.kioskService.closeVpn();
        this.kioskService.vpnOpening = this.vpnRefusal$.subscribe(() => this.giveUpMaintainance(pin));
        this.kioskService.openVpn();
      }),
    );
  }

  /** Else it would count as allowed here and in the list of terminals. */
  private giveUpMaintainance(pin: string): void {
    this.toastService.error('Die Fernwartung ist nicht möglich', 'Das Terminal konnte seine Verbindung dafür nicht öffnen.');
    this.kioskService.setMaintainance(false, pin).subscribe({ error: loggedWithRequest });
  }

  protected quit(): void {
    this.kioskService.quitShell();
  }

  protected close(): void {
    void this.navigationService.navigateToHome();
  }
}
