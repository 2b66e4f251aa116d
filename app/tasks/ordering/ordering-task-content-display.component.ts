/*
 * Lets entries be moved between the row to be filled and those that wait. A drag ends in
 * `dropEntry`, a second touch in `putDown`; both call `move`, which swaps two places unless the
 * answer is judged or on its way. `show` then sets `slots` and writes the row back into the record
 * as ids. When content or record is exchanged, an effect lays everything out again.
 */
import { type CdkDragDrop, CdkDrag, CdkDragPlaceholder, CdkDropList, CdkDropListGroup } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, ElementRef, computed, effect, inject, input, signal, untracked } from '@angular/core';
import type { CellDisplay } from '../../content-display/cell-kinds/cell-display';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import type { OrderingGuessData } from '../../core/resources/tasks/guess-data';
import { TaskRecordChanges } from '../../core/resources/tasks/task-record-changes';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { OrderingEntry, OrderingTaskContent } from '../../model/tasks/ordering-task-content';
import { IconComponent } from '../../shell/icon/icon.component';
import { type AnswerColorClass, answerColors } from '../shared/answer-colors';
import { AnswerMarkComponent } from '../shared/answer-mark.component';
import { CommonTextSizeDirective } from '../shared/common-text-size.directive';
import { DragOrScrollDirective } from '../shared/drag-or-scroll.directive';
import { Hand } from '../shared/hand';
import { itemName } from '../shared/item-content';
import { ItemZoomComponent } from '../shared/item-zoom.component';
import { PanelColorDirective } from '../shared/panel-color.directive';
import { pointTo } from '../shared/point-to';
import { pressWhereItBegan } from '../shared/slid-touch';
import { TaskItemComponent } from '../shared/task-item.component';
import { type EntrySlots, type Row, type SlotPlace, fillSlots, swap } from './entry-slots';

/** Entries to be put in their order: dragged into the row above, or taken by one touch and put down by the next. */
@Component({
  selector: 'frontend-ordering-task-content-display',
  imports: [
    AnswerMarkComponent,
    CdkDrag,
    CdkDragPlaceholder,
    CdkDropList,
    CdkDropListGroup,
    CommonTextSizeDirective,
    DragOrScrollDirective,
    IconComponent,
    ItemZoomComponent,
    PanelColorDirective,
    ReachableDirective,
    TaskItemComponent,
  ],
  templateUrl: './ordering-task-content-display.component.html',
  styleUrls: ['../shared/task-tile.css', '../shared/drag-or-scroll.css', './ordering-task-content-display.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [Hand],
  host: { '[class.phone]': 'isOnPhone()', '(keydown.escape)': 'hand.drop()' },
})
export class OrderingTaskContentDisplayComponent implements CellDisplay {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly changes = inject(TaskRecordChanges);
  protected readonly isOnPhone = inject(ScreenShape).isPhone;
  /**
   * Holds the entry itself, not its place, so the place is looked up when the entry is put down.
   */
  protected readonly hand = inject<Hand<OrderingEntry>>(Hand);

  readonly content = input.required<OrderingTaskContent>();
  readonly orderingTaskData = input.required<OrderingGuessData>();
  readonly panelSettings = input<PanelSettings>();
  readonly enablePictureZoom = input<boolean>();

  protected readonly data = this.changes.follow(this.orderingTaskData);
  protected readonly isRevealed = computed(() => !!this.data().correctOrder);
  /**
   * Empty until the effect in the constructor has run for the first time.
   */
  protected readonly slots = signal<EntrySlots>({ ordered: [], available: [] });
  /** The right entries below those that aren't. */
  protected readonly correctOrder = computed(() => {
    const { correctOrder = [], guessedOrder } = this.data();
    return correctOrder.map((id, index) =>
      guessedOrder[index] === id ? undefined : this.content().entriesToOrder.find((entry) => entry.id === id),
    );
  });
  protected readonly rows: readonly Row[] = ['ordered', 'available'];
  protected readonly colors = answerColors;
  /**
   * An arrow function, so that `this` is kept when it is handed on as a predicate.
   */
  protected readonly acceptsEntry = (_: CdkDrag, { data }: CdkDropList<SlotPlace>): boolean => !this.isSlotFixed(data);
  protected readonly itemName = itemName;

  constructor() {
    // Content and record are read outside `untracked`, so these two set off the effect. `show`
    // reads `slots`; if that were tracked, each move would run the effect again and empty the
    // hand.
    effect(() => {
      const { entriesToOrder } = this.content();
      const { guessedOrder } = this.orderingTaskData();
      untracked(() => {
        this.hand.drop();
        // This writes to the record at once. For an untouched task of four with entry 3 fixed in
        // the third place, [] becomes ['', '', 3, ''].
        this.show(fillSlots(entriesToOrder, guessedOrder));
      });
    });
  }

  /** The places that are still free. */
  remind(): void {
    const slots = [...this.host.querySelectorAll<HTMLElement>('.ordered > .slot')];
    pointTo(slots.filter((slot) => !slot.querySelector('.tile')));
  }

  /**
   * The number comes from the entry's place in the content, so it stays the same wherever the
   * entry is moved.
   */
  protected nameOf(entry: OrderingEntry): string {
    return itemName(entry, `Karte ${this.content().entriesToOrder.indexOf(entry) + 1}`);
  }

  /**
   * Each place is a drop list of its own, with its `SlotPlace` as data. A drop into the list where
   * it began is therefore no move.
   */
  protected dropEntry(drop: CdkDragDrop<SlotPlace>): void {
    const { previousContainer, container } = drop;
    if (previousContainer === container) return pressWhereItBegan(drop);
    this.hand.drop(); // what was taken up before has its place now
    this.move(previousContainer.data, container.data);
  }

  /** Entries that wait don't change places with each other: nothing would come of it. */
  protected canPutDown({ row, index }: SlotPlace): boolean {
    const held = this.hand.thing();
    const { ordered, available } = this.slots();
    if (!held || this.isSlotFixed({ row, index })) return false;
    // In the row any place will do but the entry's own. Below, only an entry that comes from the
    // row can be put down.
    return row === 'ordered' ? ordered[index] !== held : !available.includes(held);
  }

  /**
   * If the hand gives nothing, no place is found and nothing moves.
   */
  protected putDown(to: SlotPlace, click: Event): void {
    const from = this.placeOf(this.hand.give(click));
    if (from) this.move(from, to);
  }

  /**
   * Once the solution is shown the whole row is fixed, before that only places whose entry was
   * given from the start. Places below are not fixed.
   */
  protected isSlotFixed({ row, index }: SlotPlace): boolean {
    return row === 'ordered' && (this.isRevealed() || !!this.slots().ordered[index]?.isFixedAtStart);
  }

  /**
   * A place left free has '' in the record, which equals no id, so it turns red.
   */
  protected getAnswerColorClass(position: number): AnswerColorClass {
    const { guessedOrder, correctOrder } = this.data();
    if (!correctOrder) return 'yellow-answer';
    return guessedOrder[position] === correctOrder[position] ? 'green-answer' : 'red-answer';
  }

  /** The answer may have been judged, or be on its way, while somebody was still dragging. */
  private move(from: SlotPlace, to: SlotPlace): void {
    if (!this.isRevealed() && !this.changes.isOnItsWay(this.orderingTaskData())) this.show(swap(this.slots(), from, to));
  }

  /**
   * Layout and moves both pass through here, which keeps the record in step with `slots`.
   */
  private show(slots: EntrySlots): void {
    this.slots.set(slots);
    this.onOrderChange();
  }

  private onOrderChange(): void {
    // Free places are written as '' so that the ids after them keep their position: 4, free, 3,
    // free becomes [4, '', 3, '']. `fillSlots` relies on that when it reads the record.
    this.orderingTaskData().guessedOrder = this.slots().ordered.map((entry) => entry?.id ?? '');
    this.changes.report();
  }

  /**
   * Searches by identity, so the entry must come from the present content. The effect empties the
   * hand before each new layout, so no former entry is left in it.
   */
  private placeOf(entry: OrderingEntry | undefined): SlotPlace | undefined {
    if (!entry) return undefined;
    return this.rows.map((row) => ({ row, index: this.slots()[row].indexOf(entry) })).find(({ index }) => index >= 0);
  }
}
