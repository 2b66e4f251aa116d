/*
 * Lets areas be sorted by which lies above which, and closes with the new order. The data comes
 * lowest first, is turned around for the list and turned back on confirming, so the caller deals
 * with one order only. The kit sorts "entries" in place, which no signal notices; each reordering
 * therefore sets "shown" anew, and both the warnings and the result are taken from there.
 */
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { OrderList } from 'primeng/orderlist';
import { Tooltip } from 'primeng/tooltip';
import { injectDialog } from '../../core/dialogs/dialogs';
import { areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { IconComponent } from '../../shell/icon/icon.component';
import { type LayoutEditorArea, coveredAreas } from './layout-geometry';

/**
 * The name is made from the area's index, not from its position in the list, so an area keeps its
 * number wherever it is dragged.
 */
interface Entry {
  area: LayoutEditorArea;
  name: string;
}

/** Says which areas lie above which: the topmost stands first in the list, and last in the layout. */
@Component({
  selector: 'frontend-content-layout-reorder-dialog',
  imports: [DialogFrameComponent, IconComponent, OrderList, Tooltip],
  template: `
    <frontend-dialog-frame confirmLabel="Bestätigen" (confirm)="dialog.close([...shown()].reverse())">
      <p-orderlist
        ariaLabel="Bereiche, der oberste zuerst"
        scrollHeight="50vh"
        [dragdrop]="true"
        [buttonProps]="{ severity: 'primary', outlined: true }"
        [value]="entries"
        (onReorder)="shown.set(areasOf(entries))"
      >
        <ng-template #item let-entry>
          @let area = entryOf(entry).area;
          <div class="area">
            <div class="title" [style.background]="areaColor(area.index)">
              {{ entryOf(entry).name }}
              @if (covered().has(area.index)) {
                <frontend-icon
                  name="warning"
                  [size]="20"
                  pTooltip="Der Bereich wird vollständig von anderen Bereichen überdeckt"
                  appendTo="body"
                />
                <span class="visually-hidden">Der Bereich wird vollständig von anderen Bereichen überdeckt</span>
              }
            </div>
            <div class="place">
              <frontend-icon name="table_rows" pTooltip="Zeilen" [size]="20" />
              <span class="visually-hidden">Zeilen</span>
              {{ span(area.rowStart, area.rowEnd) }}
              <frontend-icon name="view_column" pTooltip="Spalten" [size]="20" />
              <span class="visually-hidden">Spalten</span>
              {{ span(area.columnStart, area.columnEnd) }}
            </div>
          </div>
        </ng-template>
      </p-orderlist>
    </frontend-dialog-frame>
  `,
  styles: `
    .area {
      width: 15rem;
    }
    .title,
    .place {
      display: flex;
      align-items: center;
      gap: var(--space);
      padding: var(--space-half) var(--space);
    }
    .title {
      font-weight: var(--font-weight-strong);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentLayoutReorderDialogComponent {
  protected readonly dialog = injectDialog<LayoutEditorArea[], LayoutEditorArea[]>('Data for Content Laoyut Reorder Dialog is missing');

  /** Sorted in place by the kit, which reads out their names. */
  protected readonly entries: Entry[] = [...this.dialog.data].reverse().map((area) => ({ area, name: `Bereich ${area.index + 1}` }));
  /**
   * areasOf() returns a new array each time, so the signal sees a change although "entries"
   * remains the same array.
   */
  protected readonly shown = signal(areasOf(this.entries));
  /**
   * Which area hides which depends on the order, and coveredAreas() wants the lowest first, hence
   * the second turn, made on a copy to spare the signal's array. If a wide area is listed above a
   * smaller one within its bounds, the smaller one gets the warning; the other way round neither
   * does.
   */
  protected readonly covered = computed(() => new Set(coveredAreas([...this.shown()].reverse()).map(({ index }) => index)));
  protected readonly areaColor = areaColorWithoutWhite;
  protected readonly areasOf = areasOf;
  /** The kit's templates don't know what they show. */
  protected readonly entryOf = (entry: unknown) => entry as Entry;

  /** "2", or "2 - 4" */
  protected span(start: number, end: number): string {
    // The end is a grid line, one past the last track: 2 and 5 give "2 - 4", while 2 and 3 give
    // "2".
    return end - start > 1 ? `${start} - ${end - 1}` : String(start);
  }
}

function areasOf(entries: readonly Entry[]): LayoutEditorArea[] {
  return entries.map(({ area }) => area);
}
