import { Injectable } from '@angular/core';
import { ReloadMemory } from '../../../core/platform/browser/reload-memory';

/** The exercises that are being played, by the content that holds them: each run's name, under which its answers are kept. */
export type TaskIds = Record<number, string>;

/** Lets people who reload the application go on with their exercises. One for all players, since it can be read once. */
@Injectable({ providedIn: 'root' })
export class OpenRuns extends ReloadMemory<TaskIds> {
  constructor() {
    super('exercises');
  }
}
