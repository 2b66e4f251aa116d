/*
 * Lets people sort items into categories, by dragging or by two touches, and later shows what was
 * right. The lists on the screen are derived from the participant's record: areas reads it, and
 * both ways of moving end in move, which turns the changed lists back into assignments, writes
 * them into the same record and reports that. Once the record has correctAssignments, the waiting
 * area disappears and nothing can be moved any more.
 */
import { type CdkDragDrop, CdkDrag, CdkDragPlaceholder, CdkDropList, CdkDropListGroup } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input } from '@angular/core';
import type { CellDisplay } from '../../content-display/cell-kinds/cell-display';
import { hostSize } from '../../core/platform/browser/host-size';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import type { CategoryAssignmentGuessData } from '../../core/resources/tasks/guess-data';
import { TaskRecordChanges } from '../../core/resources/tasks/task-record-changes';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { CategoryAssignmentItem, CategoryAssignmentTaskContent } from '../../model/tasks/category-assignment-task-content';
import { IconComponent } from '../../shell/icon/icon.component';
import { type AnswerColorClass, answerColors } from '../shared/answer-colors';
import { AnswerMarkComponent } from '../shared/answer-mark.component';
import { CommonTextSizeDirective } from '../shared/common-text-size.directive';
import { DragOrScrollDirective } from '../shared/drag-or-scroll.directive';
import { Hand } from '../shared/hand';
import { itemName } from '../shared/item-content';
import { ItemZoomComponent } from '../shared/item-zoom.component';
import { isNarrow } from '../shared/narrow';
import { PanelColorDirective } from '../shared/panel-color.directive';
import { pointTo } from '../shared/point-to';
import { pressWhereItBegan } from '../shared/slid-touch';
import { TaskItemComponent } from '../shared/task-item.component';
import { type Items, assignedItems, toAssignments, unassignedItems } from './assignment-lists';

/** Pixels. */
const SLIM = 100;

/** Where items lie: in a category, or where they wait. */
interface Area {
  name: string;
  isWaiting: boolean;
  items: Items;
}

/** Items to be sorted into categories: dragged there, or taken by one touch and put down by the next. */
@Component({
  selector: 'frontend-category-assignment-task-content-display',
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
  templateUrl: './category-assignment-task-display.component.html',
  styleUrls: ['../shared/task-tile.css', '../shared/drag-or-scroll.css', './category-assignment-task-display.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [Hand],
  host: {
    '[class.narrow]': 'isNarrow()',
    '[class.phone]': 'isOnPhone()',
    '[style.grid-template-columns]': 'columns()',
    '(keydown.escape)': 'hand.drop()',
  },
})
export class CategoryAssignmentTaskDisplayComponent implements CellDisplay {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly changes = inject(TaskRecordChanges);
  protected readonly isOnPhone = inject(ScreenShape).isPhone;
  /**
   * Provided by this component, so an item taken up here can't be put down in another task's
   * display.
   */
  protected readonly hand = inject<Hand<CategoryAssignmentItem>>(Hand);

  readonly content = input.required<CategoryAssignmentTaskContent>();
  readonly categoryAssignmentTaskData = input.required<CategoryAssignmentGuessData>();
  readonly panelSettings = input<PanelSettings>();
  readonly enablePictureZoom = input<boolean>();

  /**
   * The record is changed in place, which the input signal alone wouldn't notice. What is shown
   * therefore reads the record through this signal.
   */
  protected readonly data = this.changes.follow(this.categoryAssignmentTaskData);
  /**
   * An empty solution counts as well: it matters that the list is there, not what is in it.
   */
  protected readonly isRevealed = computed(() => !!this.data().correctAssignments);
  protected readonly areas = computed((): Area[] => {
    const content = this.content();
    const areas = assignedItems(content, this.data()).map((items, index) => ({
      name: itemName(content.categories[index], `Gruppe ${index + 1}`),
      isWaiting: false,
      items,
    }));
    const waiting = { name: 'Noch zu sortieren', isWaiting: true, items: unassignedItems(content, this.data()) };
    // Items left waiting aren't lost with their area: assignedItems now lists them in the category
    // that the solution names.
    return this.isRevealed() ? areas : [...areas, waiting];
  });
  /** Those that wait have a quarter of the width, and more on phones. */
  protected readonly columns = computed(() => {
    const count = this.content().categories.length;
    // The categories share 3fr beside 1fr for the waiting items: with four categories each gets
    // 0.75fr. On phones it is 1.5fr beside 1fr, which leaves 1 / 2.5 = 40% to those that wait. The
    // 0 in minmax lets columns become slimmer than their contents.
    const categories = `repeat(${count}, minmax(0, ${(this.isOnPhone() ? 1.5 : 3) / count}fr))`;
    return this.isRevealed() || this.isNarrow() ? categories : `${categories} minmax(0, 1fr)`;
  });
  protected readonly isNarrow = isNarrow();
  /**
   * For areGroupsSlim, whose factors 0.75 and 0.6 are the shares that columns leaves to the
   * categories. At 500 pixels, four categories get 500 × 0.75 / 4 = 93.75 each, which is below 100
   * and so too slim.
   */
  private readonly size = hostSize();
  /** Too slim for things with their words beside what takes them up. */
  protected readonly areGroupsSlim = computed(
    () => this.isNarrow() || (this.size().width * (this.isOnPhone() ? 0.6 : 0.75)) / this.content().categories.length < SLIM,
  );
  protected readonly colors = answerColors;

  remind(): void {
    // The classes come from the template and have to change together with it; else nothing would
    // be found, without any error.
    pointTo(this.host.querySelectorAll('.waiting .tile'));
  }

  /** It keeps its name wherever it lies. */
  protected nameOf(item: CategoryAssignmentItem): string {
    // The number is the place in the task's own list, not in the area. indexOf compares objects,
    // so the item must come from that list; a copy would be counted as 0.
    return itemName(item, `Karte ${this.content().items.indexOf(item) + 1}`);
  }

  protected dropItem(drop: CdkDragDrop<Area>): void {
    const { previousContainer, container, previousIndex, currentIndex } = drop;
    // Nothing has moved, so the record stays untouched and the drop is handled as a press.
    if (previousContainer === container && previousIndex === currentIndex) return pressWhereItBegan(drop);
    this.hand.drop(); // what was taken up before has its place now
    // previousIndex counts within the area that the item came from, so the template has to draw
    // the items in the order of area.items.
    this.move(previousContainer.data.items[previousIndex], container.data, currentIndex);
  }

  protected putDown(area: Area, click: Event): void {
    const item = this.hand.give(click);
    // Goes to the end. If the item lay in this area already, the index is one too high after its
    // removal, and splice limits it to the end.
    if (item) this.move(item, area, area.items.length);
  }

  /**
   * Yellow without a solution, and for items that weren't placed or that the solution doesn't
   * name. An item put into category 0 that belongs in 1 is shown twice once the solution is there:
   * red in 0, yellow in 1. In the right place it is green.
   */
  protected getAnswerColorClass(itemId: number, category: number): AnswerColorClass {
    const { guessedAssignments, correctAssignments } = this.data();
    const isItem = ({ taskItemId }: { taskItemId: number }) => taskItemId === itemId;
    const guessed = guessedAssignments.find(isItem);
    const correct = correctAssignments?.find(isItem);
    if (!guessed || !correct) return 'yellow-answer';
    if (guessed.categoryIndex === correct.categoryIndex) return 'green-answer';
    return correct.categoryIndex === category ? 'yellow-answer' : 'red-answer';
  }

  private move(item: CategoryAssignmentItem, to: Area, index: number): void {
    // The answer may have been judged, or be on its way, while somebody was still dragging.
    if (this.isRevealed() || this.changes.isOnItsWay(this.categoryAssignmentTaskData())) return;
    // Only categories are recorded. An item moved to the waiting area is taken out of its category
    // and put in nowhere, and so unassignedItems finds it again.
    const assigned = this.areas()
      .filter(({ isWaiting }) => !isWaiting)
      .map((area) => {
        const items = area.items.filter((each) => each !== item);
        // The target is compared as an object, so it has to be one that areas gives at present.
        // The index counts without the item, as the drag and drop library does: A moved to index 2
        // in A, B, C leaves B, C and then gives B, C, A.
        if (area === to) items.splice(index, 0, item);
        return items;
      });
    // The position of a list becomes its categoryIndex; the waiting area came last, so leaving it
    // out shifts none. Writing comes before reporting, or else the old assignments would be read
    // again.
    this.categoryAssignmentTaskData().guessedAssignments = toAssignments(assigned);
    this.changes.report();
  }
}
