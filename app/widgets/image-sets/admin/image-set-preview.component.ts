/*
 * Passes the pictures from the dialog's data to the selection component in its readonly form. It
 * revokes no addresses: they belong to whoever opened the dialog, who must keep them valid until
 * it has closed.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { ImageEntry } from '../image-set';
import { ImageSetImageSelectionComponent } from './image-set-image-selection.component';

/** A dialog that shows the pictures of a set. */
@Component({
  selector: 'widget-image-set-preview',
  imports: [ImageSetImageSelectionComponent],
  template: `<widget-image-set-image-selection readonly [images]="dialog.data.images" />`,
  styles: `
    :host {
      overflow: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageSetPreviewComponent {
  protected readonly dialog = injectDialog<{ images: readonly ImageEntry[] }>('Data for ImageSetPreview is not defined');
}
