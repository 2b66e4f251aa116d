import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, type Subscription, map, take, tap } from 'rxjs';
import { DesktopShellService } from './desktop-shell.service';
import { LocalProxyHttpService } from './local-proxy-http.service';

/** The terminal's PIN, its remote maintenance and the shell around the page. */
@Injectable({ providedIn: 'root' })
export class KioskService {
  private readonly localProxy = inject(LocalProxyHttpService);
  private readonly desktopShellService = inject(DesktopShellService);
  /** Also fed by the root screen, which hears of maintenance from the shell. */
  readonly maintainanceEnabled$ = new Subject<boolean>();
  /** Waits for a refusal of the VPN; outlives the device console, since technicians don't wait for it. */
  vpnOpening?: Subscription;

  checkPin(pin: string): Observable<boolean> {
    return this.localProxy.postData<boolean>('admin/pin', { pin });
  }

  /** The local proxy runs on this terminal: without a zone it tells the time as the terminal does. */
  getNextPinAttemptTime(): Observable<Date> {
    return this.localProxy.get<string>('admin/pin/next-time').pipe(map((time) => new Date(time)));
  }

  isMaintainanceEnabled(): Observable<boolean> {
    return this.localProxy.get<boolean>('admin/maintainance').pipe(
      take(1),
      tap((isEnabled) => this.maintainanceEnabled$.next(isEnabled)),
    );
  }

  setMaintainance(isAllowed: boolean, pin: string): Observable<void> {
    return this.localProxy.putData('admin/maintainance', { isAllowed, pin }).pipe(tap(() => this.maintainanceEnabled$.next(isAllowed)));
  }

  quitShell(): void {
    this.desktopShellService.quitShell();
  }

  openVpn(): void {
    this.desktopShellService.openVpn();
  }

  closeVpn(): void {
    this.desktopShellService.closeVpn();
  }
}
