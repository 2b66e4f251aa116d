/*
 * Lays a grid over the page with the same column and row templates as its layout, one zone for
 * each cell, so zones and cells share their index. Pointer events pass through to what lies
 * beneath until isDragging opens the zones for a drop. A cell's main PDF is shown inside its zone,
 * placed in percentages, so it follows the zone's size without being computed again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { PdfViewerComponent } from '../../content-display/pdf/pdf-viewer.component';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { EditorCell } from '../../model/editor/content-page';
import { isLocalAddress } from '../../model/mappers/file-reference';
import { DragAndDropDirective } from '../../shell/file-drop/drag-and-drop.directive';
import { EditorSession } from '../editor-session';

/** Lies over the canvas, area by area: takes files that are dropped there, and shows documents, which no canvas can. */
@Component({
  selector: 'frontend-page-zones',
  imports: [DragAndDropDirective, PdfViewerComponent],
  template: `
    @for (zone of zones(); track $index) {
      <div class="zone" frontendDragAndDrop [style.grid-area]="zone.area" (files)="filesDropped.emit({ files: $event, cellIndex: $index })">
        @if (zone.pdf; as pdf) {
          <frontend-pdf-viewer [source]="pdf.address" [isInteractable]="false" [style]="pdf.place" />
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      position: absolute;
      inset: 0;
      pointer-events: none;
    }
    :host(.open) .zone {
      pointer-events: auto;
    }
    .zone {
      position: relative;
      min-width: 0;
      min-height: 0;
    }
    frontend-pdf-viewer {
      display: block;
      position: absolute;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.open]': 'isDragging()',
    '[style.grid-template-columns]': 'layout()?.columnTemplate',
    '[style.grid-template-rows]': 'layout()?.rowTemplate',
  },
})
export class PageZonesComponent {
  private readonly pdfUrl = inject(CoreHttpService).PdfUrl;
  private readonly session = inject(EditorSession);

  /** Files are held over the page. */
  readonly isDragging = input(false);
  /**
   * The index is the zone's position in the layout's cells, which is also how the receiver finds
   * the area.
   */
  readonly filesDropped = output<{ files: File[]; cellIndex: number }>();

  /**
   * Without a page this is undefined: the host then has no grid templates, and there are no zones.
   */
  protected readonly layout = computed(() => this.session.currentContentPage()?.layout);
  /**
   * The CSS order is row start, column start, row end, column end: a cell in row 1 to 2 and column
   * 2 to 4 becomes "1 / 2 / 2 / 4".
   */
  protected readonly zones = computed(() =>
    // Areas change in place.
    (this.session.currentContentPage()?.layout.cells ?? []).map((cell) => ({
      area: `${cell.rowStart} / ${cell.columnStart} / ${cell.rowEnd} / ${cell.columnEnd}`,
      pdf: this.describePdf(cell),
    })),
  );

  /**
   * The scaling values are fractions of the area, and left out they fill it. With y 0.1, maxWidth
   * 0.5 and maxHeight 0.5, top is 10% and left 25%, as the width is centred in either case; with
   * center set, y is ignored and top is 25%.
   */
  private describePdf({ mainPdf }: EditorCell) {
    const file = mainPdf?.content.file;
    if (!file) return undefined;
    const { y = 0, maxWidth = 1, maxHeight = 1, center = false } = mainPdf.scalingConfig ?? {};
    const percent = (part: number) => `${part * 100}%`;
    return {
      address: isLocalAddress(file) ? file : `${this.pdfUrl}/${file}`,
      place: {
        top: percent(center ? (1 - maxHeight) / 2 : y),
        left: percent((1 - maxWidth) / 2),
        width: percent(maxWidth),
        height: percent(maxHeight),
      },
    };
  }
}
