/*
 * Offers two ways to a picture, both of which end in the `files` output. The button itself and the
 * first menu entry open the file selection, the second entry takes a photo. Nothing is kept here:
 * whoever listens decides what becomes of the files.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { SplitButton } from 'primeng/splitbutton';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { NewMediaService } from '../../editing/media/new-media.service';

/** Has people choose a picture on their computer, or take a photo. */
@Component({
  selector: 'frontend-picture-source',
  imports: [SplitButton],
  template: `<p-splitbutton icon="custom-icon-picture" [label]="label()" [model]="ways" (onClick)="choose()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureSourceComponent {
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly newMediaService = inject(NewMediaService);
  private readonly accept = inject(AcceptAttributeFactory).generateAcceptAttribute('Image');

  readonly label = input.required<string>();
  readonly files = output<File[]>();

  protected readonly ways: MenuItem[] = [
    { label: 'Datei auswählen', icon: 'custom-icon-upload-file', command: () => this.choose() },
    {
      label: 'Foto aufnehmen',
      icon: 'custom-icon-image-cam-add',
      // A photo is wrapped in an array, so that listeners get the same shape from both ways.
      command: () => this.newMediaService.takePhoto().subscribe((photo) => this.files.emit([photo])),
    },
  ];

  protected async choose(): Promise<void> {
    const files = await this.fileSelectionService.selectFiles(this.accept, false);
    // An empty selection emits nothing, so a listener can count on at least one file.
    if (files.length) this.files.emit(files);
  }
}
