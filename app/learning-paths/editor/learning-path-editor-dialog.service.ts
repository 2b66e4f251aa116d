/*
 * Gathers what each editor dialog needs, opens it with a fitting header and a common width, and
 * hands on its result stream. The dialog components are loaded by dynamic imports when a dialog is
 * opened; the static imports from their files are types, which vanish on compilation. A normal
 * import of one of these components would pull its code into whatever loads this service.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import type { PreparedEvent } from '../../core/resources/learning-paths/learning-path-event.service';
import type { LearningAction, LearningActionType, LearningUnit, LearningUnitEvent } from '../../model/learning-paths/learning-path';
import type { NewActionData } from './actions/create-learning-action-dialog.component';
import type { StoredActionData } from './actions/edit-learning-action-dialog.component';
import type { NewEventData } from './events/create-learning-unit-event-dialog.component';
import type { StoredEventData } from './events/edit-learning-unit-event-dialog.component';
import type { EditedUnit } from './path-changes';
import type { NewUnitData } from './units/create-learning-unit-dialog.component';
import type { StoredUnitData } from './units/edit-learning-unit-dialog.component';

/**
 * Spread into the options of each dialog, so a change here affects them all.
 */
const size = { width: '40rem' };

/**
 * Opens the dialogs in which units, conditions and actions are made and changed. Each stream gives what was confirmed, or
 * ends without a value. The path itself stays as it is: all that the dialogs work on are values.
 */
@Injectable({ providedIn: 'root' })
export class LearningPathEditorDialogService {
  private readonly dialogs = inject(Dialogs);

  /** @param pathId -1 for a path that isn't stored yet */
  addUnit(pathId: number): Observable<EditedUnit> {
    // The annotation lets the compiler check the value against the interface that the dialog's own
    // file exports. The same goes for the data in the other methods.
    const data: NewUnitData = { pathId };
    return this.dialogs.open(
      () => import('./units/create-learning-unit-dialog.component').then((m) => m.CreateLearningUnitDialogComponent),
      {
        ...size,
        header: 'Lerneinheit erstellen',
        data,
      },
    );
  }

  editUnit(unit: LearningUnit, children: LearningUnit[], pathId: number): Observable<EditedUnit> {
    // Unlike for a new unit, the unit itself and its children go along with the path's id.
    const data: StoredUnitData = { unit, children, pathId };
    return this.dialogs.open(() => import('./units/edit-learning-unit-dialog.component').then((m) => m.EditLearningUnitDialogComponent), {
      ...size,
      header: 'Lerneinheit bearbeiten',
      data,
    });
  }

  createEvent({ source, unitTarget, actionTarget }: PreparedEvent): Observable<{ event: LearningUnitEvent }> {
    // The targets decide the type, and an action comes before a unit. With an action of id 7 the
    // event becomes "trigger-action" and leads to 7; with just a unit of id 4 it is "unit-unlock"
    // and leads to 4; with neither it is "completion" and the target is undefined.
    const data: NewEventData = {
      startUnitType: source.referenceType,
      eventType: actionTarget ? 'trigger-action' : unitTarget ? 'unit-unlock' : 'completion',
      unlockUnit: (actionTarget ?? unitTarget)?.id,
    };
    return this.dialogs.open(
      () => import('./events/create-learning-unit-event-dialog.component').then((m) => m.CreateLearningUnitEventDialogComponent),
      { ...size, header: 'Bedingung erstellen', data },
    );
  }

  editEvent(event: LearningUnitEvent, { referenceType }: LearningUnit): Observable<{ event: LearningUnitEvent }> {
    // Of the unit just the reference type is passed, since the dialog needs it for the choice of
    // condition types and nothing else.
    const data: StoredEventData = { event, unitType: referenceType };
    return this.dialogs.open(
      () => import('./events/edit-learning-unit-event-dialog.component').then((m) => m.EditLearningUnitEventDialogComponent),
      { ...size, header: 'Bedingung bearbeiten', data },
    );
  }

  /** @param units all of the path */
  createAction(type: LearningActionType, units: LearningUnit[]): Observable<{ action: LearningAction }> {
    // A type is enough to start from, as the dialog has the action itself made by the id factory.
    const data: NewActionData = { type, units };
    return this.dialogs.open(
      () => import('./actions/create-learning-action-dialog.component').then((m) => m.CreateLearningActionDialogComponent),
      { ...size, header: 'Aktion erstellen', data },
    );
  }

  editAction(action: LearningAction, units: LearningUnit[]): Observable<{ action: LearningAction }> {
    // Takes the action itself in place of a type. The result has the same form as for a new
    // action, so callers can treat both alike, and telling whether to add or replace is left to
    // them.
    const data: StoredActionData = { action, units };
    return this.dialogs.open(
      () => import('./actions/edit-learning-action-dialog.component').then((m) => m.EditLearningActionDialogComponent),
      {
        ...size,
        header: 'Aktion bearbeiten',
        data,
      },
    );
  }
}
