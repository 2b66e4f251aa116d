/*
 * Shows one learning path in one of two views, chosen by `monitoringMode`: a monitoring view in a
 * deferred block, or a flow graph with a close button over it. Progress is loaded here just for
 * the graph; the monitoring view gets the path and `open` and nothing else. The ids of the units
 * lead to a request, and its result reaches the graph through `unitProgresses`. The button merely
 * emits `close`: `open` is an input, so the parent has to change it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { tap } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningProgressService } from '../../core/resources/learning-paths/learning-progress.service';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { IconComponent } from '../../shell/icon/icon.component';
import { ScrollbarComponent } from '../../shell/scrollbar/scrollbar.component';
import { LearningPathFlowGraphComponent } from './learning-path-flow-graph.component';
import { PathMonitoringComponent } from '../progress/path-monitoring.component';

/** A whole learning path at a glance: for a participant how far he has come, for staff where everybody stands. */
@Component({
  selector: 'learningpath-learning-path-graph-overview',
  imports: [IconComponent, LearningPathFlowGraphComponent, PathMonitoringComponent, ScrollbarComponent],
  template: `
    @if (monitoringMode()) {
      <!-- Made of controls that participants do without. -->
      @defer (on immediate) {
        <learningpath-path-monitoring [learningPath]="learningPath()" [open]="open()" />
      }
    } @else {
      <frontend-dadez-scrollbar [recalcTrigger]="learningPath()">
        <learningpath-learning-path-flow-graph [learningPath]="learningPath()" [unitProgresses]="unitProgresses()" />
      </frontend-dadez-scrollbar>
      <button type="button" class="close" title="Übersicht schließen" aria-label="Schließen" (click)="close.emit()">
        <frontend-icon name="close" [size]="32" />
      </button>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100%;
    }
    /* Nothing lies below the button. */
    learningpath-learning-path-flow-graph {
      padding-top: calc(var(--target) + var(--space));
    }
    .close {
      position: absolute;
      top: var(--space);
      right: var(--space-3);
      display: grid;
      place-items: center;
      width: var(--target);
      height: var(--target);
      border: 1px solid var(--outline);
      border-radius: var(--radius-round);
      background: var(--surface);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathGraphOverviewComponent {
  private readonly progressService = inject(LearningProgressService);
  private readonly toastService = inject(ToastService);

  readonly learningPath = input.required<LearningPath>();
  /** Nothing is loaded while it is closed. */
  readonly open = input(false);
  readonly monitoringMode = input(false);
  readonly close = output<void>();

  private readonly progresses = rxResource({
    // `undefined` keeps the resource idle: closing or switching to monitoring drops the value and
    // cancels a running request. A path without units gives `[]`, which still sends one. The
    // mapped array is new at each evaluation, so reopening the same path reads its progress again.
    params: () => (this.open() && !this.monitoringMode() ? this.learningPath().units.map(({ id }) => id) : undefined),
    stream: ({ params: unitIds }) =>
      this.progressService.getUnitProgresses(unitIds).pipe(
        tap({
          // `tap` leaves the error in the stream, so the resource fails as well and `hasValue()`
          // is false.
          error: (error: unknown) => showFailure(this.toastService, 'Der Fortschritt konnte nicht geladen werden.', error),
        }),
      ),
  });
  /**
   * Reading `value()` of a failed resource throws, hence the check first. While loading or after a
   * failure the graph is drawn with an empty list.
   */
  protected readonly unitProgresses = computed(() => (this.progresses.hasValue() ? this.progresses.value() : []));
}
