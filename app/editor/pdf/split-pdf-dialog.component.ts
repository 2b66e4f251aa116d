/*
 * Shows pages of a PDF by object URLs and closes with the indices of the chosen ones. Other
 * elements than pictures are confirmed in one step. For pictures the first confirmation leads on
 * to the crop step, and the second one closes the dialog with the crop as well. The signals carry
 * the choice from one step to the next.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import type { CropArea } from '../pictures/crop/crop-area';
import { PdfCropComponent, type PdfPageSource } from './pdf-crop.component';
import type { PdfPagePickData, PdfPagePickResult } from './pdf-dialogs';
import { PdfGalleryComponent } from './pdf-gallery.component';

/** Has pages of a PDF picked and, where they are pictures, cut to what matters. */
@Component({
  selector: 'frontend-split-pdf-dialog',
  imports: [Button, DialogFrameComponent, PdfCropComponent, PdfGalleryComponent],
  templateUrl: './split-pdf-dialog.component.html',
  styleUrl: './split-pdf-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SplitPdfDialogComponent {
  private readonly dialog = injectDialog<PdfPagePickData, PdfPagePickResult>('There are no pages to pick from');

  protected readonly data = this.dialog.data;
  /**
   * An object URL keeps its file in memory until it is revoked, so this list is built once and
   * given back in the constructor.
   */
  protected readonly sources: PdfPageSource[] = this.data.elements.map((file) => ({ file, url: URL.createObjectURL(file) }));
  protected readonly canCrop = this.data.elementType === 'Image';
  protected readonly steps = ['Seiten auswählen', 'Inhalt zuschneiden'];
  protected readonly step = signal(0);
  protected readonly selectedIndices = signal<readonly number[] | undefined>(undefined);
  /**
   * Keeps the order of the indices: [2, 0] gives the third source, then the first. No choice yet
   * gives an empty list.
   */
  protected readonly selectedPages = computed(() => (this.selectedIndices() ?? []).map((index) => this.sources[index]));
  protected readonly croppedArea = signal<CropArea | undefined>(undefined);
  protected readonly originalSize = signal<CropArea | undefined>(undefined);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.sources.forEach(({ url }) => URL.revokeObjectURL(url)));
  }

  protected confirm(): void {
    if (this.canCrop && this.step() === 0) {
      // A size from an earlier visit to the crop step must not pass for that of the pages chosen
      // now.
      this.originalSize.set(undefined);
      this.step.set(1);
    } else {
      // Without cropping the empty array leaves both values undefined.
      const [croppedArea, originalSize] = this.canCrop ? [this.croppedArea(), this.originalSize()] : [];
      this.dialog.close({ selectedFiles: [...(this.selectedIndices() ?? [])], croppedArea, originalSize });
    }
  }
}
