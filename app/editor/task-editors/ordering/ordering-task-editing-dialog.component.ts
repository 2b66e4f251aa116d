/*
 * Builds an ordering task on one TaskDraft, where staff add, drag, key and remove its entries. The
 * handlers change the records in draft.content in place and then call draft.changed(); what the
 * view shows is computed from draft.task(). A handler has to keep that order, since a change
 * without changed() would leave the view as it was. Moving and removing also renumber, because the
 * shown sequence comes from inRightOrder and not from the array as it stands.
 */
import { type CdkDragDrop, CdkDrag, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, Injector, afterNextRender, computed, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { ContentRequests } from '../../../model/editor/content-requests';
import type { OrderingEntryRequest } from '../../../model/mappers/records/task.record';
import { createOrderingEntry, createOrderingTask } from '../../../editing/content-kinds/ordering/ordering-kind';
import { OrderingTaskService } from '../../../editing/content-kinds/ordering/ordering-task.service';
import { PointsFieldComponent } from '../frame/points-field.component';
import { TaskEditorFrameComponent } from '../frame/task-editor-frame.component';
import { TaskContentEditingPanelComponent } from '../parts/task-content-editing-panel.component';
import { TaskPartToolsComponent } from '../parts/task-part-tools.component';
import { TaskDraft } from '../task-draft';
import type { TaskEditorData } from '../task-editors';
import { inRightOrder, orderingProblem, renumber, startsSolved } from './entry-order';

type Task = ContentRequests['OrderingTaskContent'];

const MOST_ENTRIES = 6;

/** Staff build a question whose answers are to be put in order. They stand in the right one here. */
@Component({
  selector: 'frontend-ordering-task-editing-dialog',
  imports: [
    Button,
    CdkDrag,
    CdkDragHandle,
    CdkDropList,
    PointsFieldComponent,
    TaskContentEditingPanelComponent,
    TaskEditorFrameComponent,
    TaskPartToolsComponent,
  ],
  templateUrl: './ordering-task-editing-dialog.component.html',
  styleUrl: './ordering-task-editing-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderingTaskEditingDialogComponent {
  private readonly injector = inject(Injector);
  protected readonly draft = new TaskDraft<Task>(
    injectDialog<TaskEditorData<Task>>().data,
    createOrderingTask,
    inject(OrderingTaskService),
  );
  protected readonly entries = computed(() => inRightOrder(this.draft.task().entriesToOrder));
  protected readonly problem = computed(() => orderingProblem(this.draft.task()));
  protected readonly isSolved = computed(() => startsSolved(this.draft.task()));
  protected readonly mostEntries = MOST_ENTRIES;

  /**
   * An arrow function in a field, so it can be handed on as a value and still find its draft.
   * Blank entries go before the numbering: of three with a blank one in the middle, only the two
   * that stay are numbered.
   */
  protected readonly prepare = (): boolean => {
    const { entriesToOrder } = this.draft.content;
    this.draft.removeBlankParts(entriesToOrder);
    renumber(inRightOrder(entriesToOrder));
    this.draft.changed();
    return true;
  };

  protected drop({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    this.move(previousIndex, currentIndex);
  }

  /** With the arrow keys on its handle. */
  protected moveByKey(event: KeyboardEvent, index: number): void {
    // Any other key finds nothing in the table, so target becomes NaN, both comparisons fail and
    // the key keeps its usual effect. With three entries, ArrowRight on index 2 gives 3 and is
    // turned away too.
    const target = index + { ArrowLeft: -1, ArrowRight: 1 }[event.key]!;
    if (!(target >= 0 && target < this.entries().length)) return;
    event.preventDefault();
    this.move(index, target);
    // Taken now, because currentTarget is null again once the event has been handled.
    const handle = event.currentTarget as HTMLElement;
    afterNextRender(() => handle.focus(), { injector: this.injector }); // it has lost the focus by changing its place
  }

  protected addEntry(): void {
    const { entriesToOrder } = this.draft.content;
    // The count before the push goes in: with three entries there, the new one is made with 3.
    entriesToOrder.push(createOrderingEntry(entriesToOrder.length));
    this.draft.changed();
  }

  protected removeEntry(entry: OrderingEntryRequest): void {
    const { entriesToOrder } = this.draft.content;
    this.draft.removePart(entry, entriesToOrder);
    renumber(inRightOrder(entriesToOrder));
    this.draft.changed();
  }

  private move(from: number, to: number): void {
    // moveItemInArray shifts within this very array: from 0 to 2 turns A, B, C, D into B, C, A, D.
    // That sequence is what renumber gets.
    const shown = this.entries();
    moveItemInArray(shown, from, to);
    renumber(shown);
    this.draft.changed();
  }
}
