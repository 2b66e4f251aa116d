import { Injectable } from '@angular/core';
import { NEVER, type Observable } from 'rxjs';
import type { InputCommand } from '../../model/options/input-command';

/** Reads the buttons of gamepads and switches. */
@Injectable({ providedIn: 'root' })
export class GamepadService {
  getNavigationInput$(): Observable<InputCommand> {
    return NEVER;
  }
}
