import { Injectable } from '@angular/core';

export interface PinCheckResult {
  /** As it was entered. */
  pin: string;
  isSuccessful: boolean;
  /** When the next attempt is allowed; absent when nobody could say. */
  nextTryTime?: Date;
}

/** Whether the terminal's PIN was entered correctly. Leaving the device console takes it back. */
@Injectable({ providedIn: 'root' })
export class DevicePinState {
  hasValidPin = false;
  lastResult?: PinCheckResult;

  forget(): void {
    this.hasValidPin = false;
    this.lastResult = undefined;
  }
}
