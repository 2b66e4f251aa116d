import { Injectable, inject } from '@angular/core';
import type { LearningUnitEvent } from '../../../model/learning-paths/learning-path';
import { LearningPathIdFactory } from './learning-path-id-factory';

/** Changes the edges of a learning path. */
@Injectable({ providedIn: 'root' })
export class LearningPathEventService {
  private readonly creationService = inject(LearningPathIdFactory);

  copyEvent(event: LearningUnitEvent): LearningUnitEvent {
    return { ...event, id: this.creationService.createEventId(), conditions: event.conditions.map((condition) => ({ ...condition })) };
  }
}
