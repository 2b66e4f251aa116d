/*
 * Copies single units of a learning path, giving each copy an id of its own and copies of its
 * events.
 */
import { Injectable, inject } from '@angular/core';
import type { LearningUnit } from '../../../model/learning-paths/learning-path';
import { LearningPathEventService } from './learning-path-event.service';
import { LearningPathIdFactory } from './learning-path-id-factory';

/** Changes the units of a learning path. */
@Injectable({ providedIn: 'root' })
export class LearningUnitService {
  private readonly creationService = inject(LearningPathIdFactory);
  private readonly eventService = inject(LearningPathEventService);

  /** Notes the copy's id under the original's. */
  copyUnit(unit: LearningUnit, copies: Map<number, number>): LearningUnit {
    const id = this.creationService.createNewUnitId();
    // The copy still names its old parent here; the caller needs these pairs to point it to the
    // new ids once all units are done.
    copies.set(unit.id, id);
    return { ...unit, id, events: unit.events.map((event) => this.eventService.copyEvent(event)) };
  }
}
