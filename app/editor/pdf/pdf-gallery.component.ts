import { ChangeDetectionStrategy, Component, type OnInit, booleanAttribute, computed, input, output, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { PdfViewerComponent } from '../../content-display/pdf/pdf-viewer.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import type { PdfPagePickData } from './pdf-dialogs';
import { type PagePick, clickPage, indices } from './page-pick';

/** A page of a PDF, as a picture or as a document of one page. */
export interface PdfPageElement {
  url: string;
}

/** Has pages of a PDF picked. At first all are. */
@Component({
  selector: 'frontend-pdf-gallery',
  imports: [Button, DialogComponent, PdfViewerComponent],
  templateUrl: './pdf-gallery.component.html',
  styleUrl: './pdf-gallery.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfGalleryComponent implements OnInit {
  readonly elements = input.required<readonly PdfPageElement[]>();
  readonly elementType = input.required<PdfPagePickData['elementType']>();
  readonly allowOnlyOneImage = input(false, { transform: booleanAttribute });
  /** What was picked before, when somebody comes back. */
  readonly initialItems = input<readonly number[]>();
  /** Counted from 0, in the order in which they were picked. */
  readonly selectedItems = output<readonly number[]>();

  private readonly pick = signal<PagePick>({ picked: [] });
  protected readonly currentlySelected = computed(() => this.pick().picked);
  protected readonly areAllPicked = computed(() => this.currentlySelected().length === this.elements().length);
  protected readonly enlargedIndex = signal(0);
  protected readonly enlargedViewVisible = signal(false);

  ngOnInit(): void {
    const all = this.allowOnlyOneImage() ? [0] : indices(this.elements().length);
    this.tell({ picked: this.initialItems() ?? all });
  }

  protected click(index: number, isShift: boolean): void {
    this.tell(this.allowOnlyOneImage() ? { picked: [index], lastIndex: index } : clickPage(this.pick(), index, isShift));
  }

  protected toggleAll(): void {
    this.tell({ ...this.pick(), picked: this.areAllPicked() ? [] : indices(this.elements().length) });
  }

  /** Where only one page can be picked, looking at it picks it. */
  protected enlarge(index: number): void {
    this.enlargedIndex.set(index);
    this.enlargedViewVisible.set(true);
    if (this.allowOnlyOneImage()) this.click(index, false);
    else this.pick.update(({ picked }) => ({ picked, lastIndex: index }));
  }

  private tell(pick: PagePick): void {
    this.pick.set(pick);
    this.selectedItems.emit(pick.picked);
  }
}
