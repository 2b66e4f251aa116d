/*
 * Loads the pages' pictures and keeps one frame, measured in their pixels, that is emitted at each
 * change. New pictures set the frame back to the whole first page. Cropping to the contents is
 * asked for through isCropping and carried out by an effect as soon as the bounds and the pictures
 * are there.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  output,
  resource,
  signal,
  untracked,
} from '@angular/core';
import Konva from 'konva';
import { Button } from 'primeng/button';
import { type CropArea, wholePicture } from '../pictures/crop/crop-area';
import { ImageCropComponent } from '../pictures/crop/image-crop.component';
import { contentArea, padded } from './content-crop';
import { PdfService } from './pdf.service';

export interface PdfPageSource {
  file: File;
  url: string;
}

/** Room left around the contents, in pixels of the page's picture. */
const autoCropPadding = 5;

/** Sets one frame for all picked pages of a PDF: by hand, or around what is printed on them. */
@Component({
  selector: 'frontend-pdf-crop',
  imports: [Button, ImageCropComponent],
  templateUrl: './pdf-crop.component.html',
  styleUrl: './pdf-crop.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfCropComponent {
  private readonly pdfService = inject(PdfService);

  readonly source = input.required<readonly PdfPageSource[]>();
  readonly pdfFile = input.required<File>();
  readonly selectedPageIndices = input.required<readonly number[]>();
  readonly croppingArea = output<CropArea>();
  /** The size in which the area is measured; never told where the pages can't be cut alike. */
  readonly oldArea = output<CropArea>();

  /**
   * One picture that can't be loaded fails the whole set, and pictures is then empty.
   */
  protected readonly pages = resource({
    params: () => this.source(),
    loader: ({ params }) => Promise.all(params.map(({ url }) => loadPicture(url))),
  });
  /**
   * The check comes first because reading the value of a failed resource throws.
   */
  protected readonly pictures = computed(() => (this.pages.hasValue() ? this.pages.value() : []));
  /**
   * True for no picture and for a single one, since there are no others to compare and first isn't
   * touched.
   */
  protected readonly haveSameSize = computed(() => {
    const [first, ...others] = this.pictures();
    return others.every((page) => page.width() === first.width() && page.height() === first.height());
  });
  protected readonly area = signal<CropArea>({ x: 0, y: 0, width: 0, height: 0 });
  protected readonly index = signal(0);
  protected readonly isCropping = signal(false);
  /**
   * Loads as soon as the inputs are set, without waiting for isCropping, and again when the file
   * or the picked pages change.
   */
  private readonly contentBounds = resource({
    params: () => ({ pdf: this.pdfFile(), indices: this.selectedPageIndices() }),
    loader: ({ params: { pdf, indices } }) => this.pdfService.getContentBounds(pdf, indices),
  });
  /**
   * Emitting from an output after its component was destroyed throws, so setArea() asks this
   * first.
   */
  private isDestroyed = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.isDestroyed = true));
    effect(() => {
      const [first] = this.pictures();
      if (!first) return;
      // Leaves the pictures as the effect's sole trigger, so a frame set by hand isn't reset.
      untracked(() => {
        this.index.set(0);
        this.setArea(wholePicture(first.size()));
      });
    });
    effect(() => {
      // Somebody waits for it.
      if (!this.isCropping() || this.contentBounds.isLoading() || !this.pictures().length) return;
      // Untracked, as cropToContent() also reads the page index, and turning pages shouldn't run
      // the effect.
      untracked(() => this.cropToContent());
    });
  }

  protected setArea(area: CropArea): void {
    this.area.set(area);
    if (!this.isDestroyed) this.croppingArea.emit(area);
  }

  protected turn(step: number): void {
    const count = this.pictures().length;
    // Adding the count keeps the remainder from going negative: with 5 pages, a step of -1 from
    // page 0 gives (0 - 1 + 5) % 5 = 4.
    this.index.update((index) => (index + step + count) % count);
  }

  /** Where the contents can't be found, the frame can still be set by hand. */
  private cropToContent(): void {
    // Taken back before anything can fail, so each request is tried once and the effect doesn't
    // repeat it.
    this.isCropping.set(false);
    if (!this.contentBounds.hasValue()) return;
    const size = this.pictures()[this.index()].size();
    try {
      this.setArea(padded(contentArea(this.contentBounds.value(), this.pictures()[0].size()), autoCropPadding, size));
    } catch (error) {
      // contentArea() throws for a picture of another shape than the page. The frame then stays as
      // it was.
      console.error(error);
    }
  }
}

async function loadPicture(url: string): Promise<Konva.Image> {
  const image = new Image();
  image.src = url;
  // The natural size is known once decoding is done; before that it could be 0. A broken picture
  // rejects here.
  await image.decode();
  return new Konva.Image({ image, width: image.naturalWidth, height: image.naturalHeight });
}
