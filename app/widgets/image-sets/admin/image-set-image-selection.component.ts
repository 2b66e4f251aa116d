import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input, output } from '@angular/core';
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

  readonly images = input.required<readonly ImageEntry[]>();
  readonly readonly = input(false, { transform: booleanAttribute });
  /** With its new picture, under an address of its own. */
  readonly imageChanged = output<ImageEntry>();

  protected async choose(entry: ImageEntry): Promise<void> {
    await this.replace(
      entry,
      await this.fileSelectionService.selectFiles(this.acceptAttributeFactory.generateAcceptAttribute('Image'), false),
    );
  }

  protected async replace(entry: ImageEntry, [image]: readonly File[]): Promise<void> {
    if (!image) return;
    if (!this.fileTypeService.checkImageFile(image.name)) {
      return this.toastService.warn('Diese Art von Datei passt hier nicht', `"${image.name}" ist kein Bild.`, 10_000);
    }
    const url = URL.createObjectURL(image);
    try {
      if (!/\.heic$/i.test(image.name)) await Object.assign(new Image(), { src: url }).decode(); // browsers can't show HEIC
      this.imageChanged.emit({ ...entry, image, url });
    } catch {
      URL.revokeObjectURL(url);
      this.toastService.warn('Diese Datei ist beschädigt', `"${image.name}" konnte nicht geöffnet werden.`, 10_000);
    }
  }
}
