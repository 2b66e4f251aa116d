/*
 * Turns pointer, keyboard and button events into calls on one LayoutDraft, which holds the layout
 * while it is worked on. A pointer position becomes a slot through the data attributes of the
 * elements below it, then the topmost area at that slot, and press, move and release hand these to
 * the draft. Track lists and slots are computed from the draft's signals. Steps that would lose
 * contents ask first, and the layout at the start is kept to tell whether anything has changed.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, ElementRef, Injector, afterNextRender, computed, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, map, of } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { deepEqual } from '../../core/platform/deep-equal';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { areaColorWithOpacity, areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import { Direction } from '../../model/options/direction';
import type { LayoutTemplate } from '../../model/templates/layout-template';
import { ButtonedNumberInputComponent } from '../../staff-kit/number-input/buttoned-number-input.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { GridTrackSelectorComponent } from './grid-track-selector.component';
import { LayoutAreaExpansionControlsComponent } from './layout-area-expansion-controls.component';
import { areaPlace, trackList } from './layout-css';
import { type Layout, LayoutDraft, MAX_TRACKS } from './layout-draft';
import { type LayoutEditorArea, type Slot, canGrow, canShrink, covers, slotsOfGrid } from './layout-geometry';
import { LayoutTemplatesComponent } from './layout-templates.component';

export type LayoutEditorData = Layout;
export type LayoutEditorResult = Layout;

/** Keys that belong to what has the focus, and not to the selected area. */
const fields = 'input, textarea, select, [contenteditable], [role="combobox"]';

/** Divides a page into areas. They are drawn by mouse or finger; every change can also be made with buttons. */
@Component({
  selector: 'frontend-content-layout-editor-dialog',
  imports: [
    Button,
    ButtonedNumberInputComponent,
    DialogFrameComponent,
    GridTrackSelectorComponent,
    LayoutAreaExpansionControlsComponent,
    LayoutTemplatesComponent,
    Tooltip,
  ],
  templateUrl: './content-layout-editor-dialog.component.html',
  styleUrl: './content-layout-editor-dialog.component.css',
  host: { '(window:keydown)': 'removeByKey($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentLayoutEditorDialogComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  protected readonly dialog = injectDialog<LayoutEditorData, LayoutEditorResult>('Missing Data in ContentLayoutEditorDialog');

  protected readonly draft = new LayoutDraft(this.dialog.data);
  /**
   * Read from the draft, not from the data, and therefore declared after it: tracks are normalised
   * when they are read, so "1.50fr" comes back as "1.5fr", which must not count as a change.
   */
  private readonly before = this.draft.layout;

  protected readonly maxTracks = MAX_TRACKS;
  protected readonly sides = [
    { side: Direction.North, name: 'north' },
    { side: Direction.East, name: 'east' },
    { side: Direction.South, name: 'south' },
    { side: Direction.West, name: 'west' },
  ];
  /**
   * Templates reach only members of their class, so imported functions need an alias here.
   */
  protected readonly canGrow = canGrow;
  protected readonly canShrink = canShrink;
  protected readonly areaPlace = areaPlace;
  protected readonly areaColor = areaColorWithoutWhite;
  protected readonly borderColor = (index: number) => areaColorWithOpacity(index, 1);

  private readonly lastLines = computed(() => ({
    row: Math.max(this.draft.rows().length + 1, ...this.draft.areas().map(({ rowEnd }) => rowEnd)),
    column: Math.max(this.draft.columns().length + 1, ...this.draft.areas().map(({ columnEnd }) => columnEnd)),
  }));
  /**
   * In that example trackList() adds one narrow track, 4 - 1 - 2, to hold the area outside.
   */
  protected readonly rowTracks = computed(() => trackList(this.draft.rows(), this.lastLines().row));
  protected readonly columnTracks = computed(() => trackList(this.draft.columns(), this.lastLines().column));
  /** All that can be touched: the slots of the grid, and beyond it those of areas. */
  protected readonly slots = computed(() => {
    const [rows, columns] = [this.draft.rows().length, this.draft.columns().length];
    // A last line of 4 means 3 tracks, hence the minus one. Slots count from 0, so an empty one is
    // kept only if its row and column are below the counts of real tracks.
    return slotsOfGrid(this.lastLines().row - 1, this.lastLines().column - 1)
      .map((slot) => ({ ...slot, isEmpty: !this.areaAt(slot) }))
      .filter(({ row, column, isEmpty }) => !isEmpty || (row < rows && column < columns));
  });
  /**
   * An arrow function, because the expansion controls call it without the dialog as its "this".
   */
  protected readonly updateCell = (area: LayoutEditorArea, start: Slot, end: Slot) => this.draft.redraw(area, start, end);

  constructor() {
    // Compared by value at each call: an area that was added and removed again leaves nothing to
    // protect.
    protectChanges(() => !deepEqual(this.before, this.draft.layout));
  }

  protected press(event: PointerEvent): void {
    const slot = this.slotAt(event);
    if (!slot || event.button !== 0 || this.isControl(event)) return;
    const area = this.areaAt(slot);
    // A finger can't point without touching: its first touch shows an area's buttons.
    const isOnlyPointing = event.pointerType === 'touch' && !this.draft.selected() && area && area !== this.draft.hovered();
    // The draft isn't told of this press, so the release that follows finds neither a pressed area
    // nor a start and changes nothing. The next touch of the same area gets through and selects
    // it.
    if (isOnlyPointing) this.draft.hover(area);
    else this.draft.press(slot, area);
  }

  protected move(event: PointerEvent): void {
    const slot = this.slotAt(event);
    if (!slot) return;
    this.draft.moveTo(slot);
    // Over the buttons the hovered area stays as it is, even if another one lies on top at that
    // slot.
    if (event.pointerType !== 'touch' && !this.isControl(event)) this.draft.hover(this.areaAt(slot));
  }

  protected release(event: PointerEvent): void {
    const slot = this.slotAt(event);
    // Let go where there is no slot, the drawing is dropped and the areas stay as they were.
    if (!slot) this.draft.endDrawing();
    else if (event.button === 0 && !this.isControl(event)) this.draft.release(slot);
  }

  /** A finger that is lifted leaves, too, but not what it has chosen. */
  protected crossBorder({ pointerType }: PointerEvent): void {
    if (pointerType !== 'touch') this.draft.rest();
  }

  /** Presses of the pointer have been dealt with by then. */
  protected pressByKey(event: MouseEvent, slot: Slot, area?: LayoutEditorArea): void {
    // The detail of a click counts the clicks of a pointer, and is 0 if a key caused it.
    if (event.detail > 0) return;
    // Press and release at one slot make a click. It selects an area that wasn't selected; on an
    // empty slot it adds an area of that size, or moves the selected one there. In the last two
    // cases an area now lies where none was, and it gets the focus.
    this.draft.press(slot, area);
    this.draft.release(slot);
    if (!area) this.focusArea(this.areaAt(slot));
  }

  protected removeByKey(event: KeyboardEvent): void {
    const area = this.draft.selected();
    const target = event.target instanceof Element ? event.target : undefined;
    // The listener is on the window, so keys from fields and from other dialogs arrive here, too.
    // A target outside of every dialog window, such as the body, still counts as this dialog's.
    const isElsewhere =
      target?.closest(fields) || (target?.closest('.dialog-window') && !target.closest('.dialog-window')?.contains(this.host));
    if (!area || isElsewhere || !['Delete', 'Backspace'].includes(event.code)) return;
    event.preventDefault();
    this.remove(area);
  }

  protected remove(area: LayoutEditorArea): void {
    const question = 'Der Bereich enthält Inhalte, wirklich löschen?';
    this.confirmIf(area.hasContent, 'Bereich löschen', question).subscribe((isConfirmed) => isConfirmed && this.draft.remove(area));
  }

  protected addArea(): void {
    this.draft.add({ rowStart: 1, rowEnd: 2, columnStart: 1, columnEnd: 2 });
  }

  protected reset(): void {
    const question = 'Einige Bereiche enthalten Inhalte, wirklich zurücksetzen?';
    // The first area keeps its contents in a reset, so only contents of later ones call for the
    // question.
    this.confirmIf(this.draft.contentsLostByReset, 'Layout zurücksetzen', question).subscribe(
      (isConfirmed) => isConfirmed && this.draft.reset(),
    );
  }

  protected applyTemplate(template: LayoutTemplate): void {
    const question = 'Einige Bereiche enthalten Inhalte, die dabei verloren gehen. Trotzdem anwenden?';
    // areasFor() is a trial that leaves the draft alone; apply() works the areas out again after
    // the answer.
    this.confirmIf(this.draft.areasFor(template).losesContents, 'Vorlage anwenden', question).subscribe(
      (isConfirmed) => isConfirmed && this.draft.apply(template),
    );
  }

  protected reorder(): void {
    // The list goes out as a copy and comes back lowest first, the order in which the draft keeps
    // it.
    this.dialogs
      .open<LayoutEditorArea[]>(
        () => import('./content-layout-reorder-dialog.component').then((m) => m.ContentLayoutReorderDialogComponent),
        { header: 'Bereiche sortieren', data: [...this.draft.areas()] },
      )
      .subscribe((areas) => this.draft.areas.set(areas));
  }

  private confirmIf(isNeeded: boolean, header: string, question: string): Observable<boolean> {
    // Without a need to ask, the answer is yes at once. Otherwise a falsy answer of whatever kind
    // counts as no.
    return isNeeded ? this.confirmationHelper.getConfirmation(question, header).pipe(map(Boolean)) : of(true);
  }

  private areaAt(slot: Slot): LayoutEditorArea | undefined {
    // The lowest area comes first, so the search goes backwards to find the topmost. It needs the
    // copy, as reverse() works in place and would turn the draft's own array around.
    return [...this.draft.areas()].reverse().find((area) => covers(area, slot));
  }

  private slotAt({ clientX, clientY }: PointerEvent): Slot | undefined {
    // The target of the event won't do: a touch is captured by the element where it began, and
    // keeps it as target while the finger moves on.
    const element = this.document
      .elementsFromPoint(clientX, clientY)
      .find((found): found is HTMLElement => found instanceof HTMLElement && found.dataset['row'] !== undefined);
    return element && { row: Number(element.dataset['row']), column: Number(element.dataset['column']) };
  }

  private isControl({ target }: Event): boolean {
    return target instanceof Element && !!target.closest('.controls');
  }

  private focusArea(area: LayoutEditorArea | undefined): void {
    const focus = () => this.host.querySelector<HTMLElement>(`[data-area="${area?.index}"]`)?.focus();
    // An area made just now has no element before the next rendering. The injector is passed on
    // because event handlers run outside of an injection context.
    afterNextRender(focus, { injector: this.injector });
  }
}
