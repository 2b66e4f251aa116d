import { Injectable } from '@angular/core';

/** Whether the terminal's PIN was entered correctly. Leaving the device console takes it back. */
@Injectable({ providedIn: 'root' })
export class DevicePinState {
  hasValidPin = false;
}
