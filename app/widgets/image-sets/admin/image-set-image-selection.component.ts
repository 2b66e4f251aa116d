/*
 * Shows the entries it is given and checks each file that is to replace one of their pictures. A
 * file picked through choose ends up in replace, which tests its name, gives it an address and
 * tries to decode it. Only then is the changed entry emitted; the parent has to pass it back
 * through images for it to appear.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { AcceptAttributeFactory } from '../../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../../core/media/files/file-selection.service';
import { FileTypeService } from '../../../core/media/files/file-type.service';
import { DragAndDropDirective } from '../../../shell/file-drop/drag-and-drop.directive';
import type { ImageEntry } from '../image-set';

/** The pictures of a set with their names; each can be replaced by a file of one's own. */
@Component({
  selector: 'widget-image-set-image-selection',
  imports: [DragAndDropDirective, NgTemplateOutlet],
  templateUrl: './image-set-image-selection.component.html',
  styleUrl: './image-set-image-selection.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageSetImageSelectionComponent {
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly fileTypeService = inject(FileTypeService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);

  readonly images = input.required<readonly ImageEntry[]>();
  /**
   * The bare attribute, as the preview writes it, counts as true.
   */
  readonly readonly = input(false, { transform: booleanAttribute });
  /** With its new picture, under an address of its own. */
  readonly imageChanged = output<ImageEntry>();
  /**
   * A count and not a flag, since several pictures can be read at once: with two under way, the
   * first to finish leaves 1, and isReading stays true.
   */
  private readonly readings = signal(0);
  /** Somebody has chosen a picture that isn't there yet. */
  readonly isReading = computed(() => this.readings() > 0);

  protected async choose(entry: ImageEntry): Promise<void> {
    await this.replace(
      entry,
      await this.fileSelectionService.selectFiles(this.acceptAttributeFactory.generateAcceptAttribute('Image'), false),
    );
  }

  /**
   * Uses the first file; an empty list changes nothing. The new address passes to the listener
   * with the emitted entry, and on the other ways out it is revoked here.
   */
  protected async replace(entry: ImageEntry, [image]: readonly File[]): Promise<void> {
    if (!image) return;
    if (!this.fileTypeService.checkImageFile(image.name)) {
      return this.toastService.warn('Diese Art von Datei passt hier nicht', `"${image.name}" ist kein Bild.`, 10_000);
    }
    const url = URL.createObjectURL(image);
    const isHeic = /\.heic$/i.test(image.name); // browsers can't show it
    this.readings.update((count) => count + 1);
    // Decoding would turn away a sound HEIC picture as damaged wherever the browser can't show
    // that format.
    const isWhole = isHeic || (await canBeShown(url));
    this.readings.update((count) => count - 1);
    // Emitting from a destroyed component throws, so a picture that is ready too late is dropped
    // and its address freed.
    if (isWhole && !this.destroyRef.destroyed) return this.imageChanged.emit({ ...entry, image, url });
    URL.revokeObjectURL(url);
    if (isWhole || this.destroyRef.destroyed) return; // somebody has left while it was read
    this.toastService.warn('Diese Datei ist beschädigt', `"${image.name}" konnte nicht geöffnet werden.`, 10_000);
  }
}

/**
 * Turns a failed decoding into false instead of a rejection, so that replace gets past its await
 * and lowers the count of readings again.
 */
function canBeShown(url: string): Promise<boolean> {
  return Object.assign(new Image(), { src: url })
    .decode()
    .then(
      () => true,
      () => false,
    );
}
