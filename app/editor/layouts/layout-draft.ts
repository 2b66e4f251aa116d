import { computed, signal } from '@angular/core';
import { GridTrackSize } from '../../model/board/grid-track-size';
import {
  type AreaBounds,
  type LayoutEditorArea,
  type Slot,
  anchorOf,
  hasSameBounds,
  isSameSlot,
  readTracks,
  spannedBounds,
  withCount,
  writeTracks,
} from './layout-geometry';

export const MAX_TRACKS = 10;

export interface Layout<Area extends AreaBounds = LayoutEditorArea> {
  rowTemplate: string;
  columnTemplate: string;
  /** The lowest first. */
  cells: readonly Area[];
}

/** A layout under work, and what somebody is drawing in it. */
export class LayoutDraft {
  readonly rows = signal<readonly GridTrackSize[]>([]);
  readonly columns = signal<readonly GridTrackSize[]>([]);
  /** The lowest first. */
  readonly areas = signal<readonly LayoutEditorArea[]>([]);

  /** Drawing begins here … */
  readonly startSlot = signal<Slot | undefined>(undefined);
  /** … and has come to here. */
  readonly endSlot = signal<Slot | undefined>(undefined);
  private readonly selectedIndex = signal<number | undefined>(undefined);
  private readonly hoveredIndex = signal<number | undefined>(undefined);
  /** The next drawing gives it another place. */
  readonly selected = computed(() => this.areas().find(({ index }) => index === this.selectedIndex()));
  /** The pointer or the focus is on it. */
  readonly hovered = computed(() => this.areas().find(({ index }) => index === this.hoveredIndex()));

  /** What would be drawn if the pointer were let go. */
  readonly preview = computed(() => {
    const [start, end] = [this.startSlot(), this.endSlot()];
    return start && end ? spannedBounds(start, end) : undefined;
  });

  private nextIndex: number;
  /** Where the pointer went down. */
  private pressed?: { slot: Slot; area?: LayoutEditorArea };

  /** Fails for track lists that can't be read. */
  constructor({ rowTemplate, columnTemplate, cells }: Layout) {
    this.setTemplates(rowTemplate, columnTemplate);
    this.areas.set(cells);
    this.nextIndex = cells.length;
  }

  get layout(): Layout {
    return { cells: this.areas(), rowTemplate: writeTracks(this.rows()), columnTemplate: writeTracks(this.columns()) };
  }

  setCount(tracks: 'rows' | 'columns', count: number): void {
    this[tracks].update((old) => withCount(old, Math.min(MAX_TRACKS, Math.max(1, count))));
  }

  setTrack(tracks: 'rows' | 'columns', index: number, track: GridTrackSize): void {
    this[tracks].update((old) => old.map((other, place) => (place === index ? track : other)));
  }

  /** @param area the topmost area there */
  press(slot: Slot, area: LayoutEditorArea | undefined): void {
    this.pressed = { slot, area };
    if (area && area !== this.selected()) return;
    this.startSlot.set(slot);
    this.endSlot.set(slot);
  }

  moveTo(slot: Slot): void {
    if (this.startSlot() && !isSameSlot(slot, this.endSlot())) this.endSlot.set(slot);
  }

  /** A click selects an area. Everything else draws: the selected area or, without one, a new one. */
  release(slot: Slot): void {
    const [pressed, selected, start] = [this.pressed, this.selected(), this.startSlot()];
    const isClickOnArea = !!pressed?.area && pressed.area !== selected && isSameSlot(pressed.slot, slot);
    this.endDrawing();
    if (isClickOnArea) this.select(pressed.area);
    else if (selected) this.redraw(selected, start ?? anchorOf(selected, slot), slot);
    else if (start) this.add(spannedBounds(start, slot));
  }

  select(area: LayoutEditorArea | undefined): void {
    this.selectedIndex.set(area?.index);
  }

  hover(area: LayoutEditorArea | undefined): void {
    this.hoveredIndex.set(area?.index);
  }

  endDrawing(): void {
    this.pressed = undefined;
    this.startSlot.set(undefined);
    this.endSlot.set(undefined);
  }

  /** Nothing is being drawn, selected or pointed at any more. */
  rest(): void {
    this.endDrawing();
    this.select(undefined);
    this.hover(undefined);
  }

  add(bounds: AreaBounds): void {
    this.areas.update((areas) => [...areas, this.createArea(bounds)]);
  }

  redraw(area: LayoutEditorArea, a: Slot, b: Slot): void {
    const moved = { ...area, ...spannedBounds(a, b) };
    this.areas.update((areas) => areas.map((other) => (other.index === area.index ? moved : other)));
    this.select(undefined);
  }

  remove(area: LayoutEditorArea): void {
    this.areas.update((areas) => areas.filter(({ index }) => index !== area.index));
    this.rest();
  }

  /** One area is left, with what it holds. */
  reset(): void {
    const bounds = spannedBounds({ row: 0, column: 0 }, { row: 0, column: 0 });
    const [first] = this.areas();
    this.areas.set([first ? { ...first, ...bounds } : this.createArea(bounds)]);
    this.setTemplates('1fr', '1fr');
    this.rest();
  }

  /** What the reset would take away. */
  get contentsLostByReset(): boolean {
    return this.areas().some(({ hasContent }, place) => place > 0 && hasContent);
  }

  /**
   * The areas that a template would leave: those that lie exactly where it has one, each once, and new ones for the rest.
   * Nothing changes yet.
   */
  areasFor(template: Layout<AreaBounds>): { areas: LayoutEditorArea[]; losesContents: boolean } {
    const left = [...this.areas()];
    let { nextIndex } = this;
    const areas = template.cells.map((cell) => {
      const place = left.findIndex((area) => hasSameBounds(area, cell));
      return place < 0 ? emptyArea(nextIndex++, cell) : left.splice(place, 1)[0];
    });
    return { areas, losesContents: left.some(({ hasContent }) => hasContent) };
  }

  apply(template: Layout<AreaBounds>): void {
    this.setTemplates(template.rowTemplate, template.columnTemplate);
    const { areas } = this.areasFor(template);
    this.nextIndex = Math.max(this.nextIndex, ...areas.map(({ index }) => index + 1));
    this.areas.set(areas);
    this.rest();
  }

  private setTemplates(rowTemplate: string, columnTemplate: string): void {
    const [rows, columns] = [readTracks(rowTemplate), readTracks(columnTemplate)];
    this.rows.set(rows);
    this.columns.set(columns);
  }

  private createArea(bounds: AreaBounds): LayoutEditorArea {
    return emptyArea(this.nextIndex++, bounds);
  }
}

function emptyArea(index: number, { rowStart, rowEnd, columnStart, columnEnd }: AreaBounds): LayoutEditorArea {
  return { index, rowStart, rowEnd, columnStart, columnEnd, hasContent: false };
}
