import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, tap } from 'rxjs';
import { DevicePinState, type PinCheckResult } from './device-pin-state';
import { KioskService } from './kiosk.service';

/** Checks the terminal's PIN. How often it may be tried is up to the terminal's local proxy. */
@Injectable({ providedIn: 'root' })
export class PinService {
  private readonly kioskService = inject(KioskService);
  private readonly devicePinState = inject(DevicePinState);

  /** The PIN that opened the device console also authorises its maintenance switch. */
  get lastResult(): PinCheckResult | undefined {
    return this.devicePinState.lastResult;
  }

  checkPin(pin: string): Observable<PinCheckResult> {
    return this.kioskService.checkPin(pin).pipe(
      catchError(() => of(false)),
      tap((isSuccessful) => (this.devicePinState.hasValidPin = isSuccessful)),
      switchMap((isSuccessful) => (isSuccessful ? of({ pin, isSuccessful }) : this.explainFailure(pin))),
      tap((result) => (this.devicePinState.lastResult = result)),
    );
  }

  getNextPinAttemptTime(): Observable<Date> {
    return this.kioskService.getNextPinAttemptTime();
  }

  private explainFailure(pin: string): Observable<PinCheckResult> {
    return this.getNextPinAttemptTime().pipe(
      map((nextTryTime) => ({ pin, isSuccessful: false, nextTryTime })),
      catchError(() => of({ pin, isSuccessful: false })),
    );
  }
}
