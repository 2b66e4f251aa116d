import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input, output } from '@angular/core';
import { FileSelectionService } from '../../../core/media/files/file-selection.service';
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

  readonly images = input.required<readonly ImageEntry[]>();
  readonly readonly = input(false, { transform: booleanAttribute });
  /** With its new picture, under an address of its own. */
  readonly imageChanged = output<ImageEntry>();

  protected async choose(entry: ImageEntry): Promise<void> {
    this.replace(entry, await this.fileSelectionService.selectFiles('', false));
  }

  protected replace(entry: ImageEntry, [image]: readonly File[]): void {
    if (image) this.imageChanged.emit({ ...entry, image, url: URL.createObjectURL(image) });
  }
}
