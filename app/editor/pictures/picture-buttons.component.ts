/*
 * Offers four buttons for the picture of one content: a new photo, a quarter turn to either side,
 * and a cut. The content comes in as an input, and clicks hand it straight to ContentFiles or
 * PictureChanges, so no state of the work is kept here. The photo button waits while work is under
 * way for this content. The other three ask PictureChanges.isChanging, which also answers yes
 * while another picture is being turned or taken over, and they stay off for fixed pictures.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { EditorSession } from '../editor-session';
import { ContentFiles, type WithPicture } from '../properties/content-files';
import { isFixedPicture } from '../properties/file-names';
import { PictureChanges } from './picture-changes';

/** What can be done with the picture of a content, wherever it stands. */
@Component({
  selector: 'frontend-picture-buttons',
  imports: [Button, Tooltip],
  template: `
    <p-button
      icon="custom-icon-image-cam-add"
      severity="secondary"
      pTooltip="Foto aufnehmen"
      tooltipPosition="left"
      ariaLabel="Foto aufnehmen"
      [disabled]="work.isFor(content())"
      [outlined]="true"
      (onClick)="files.takePhoto(content())"
    />
    <p-button
      icon="custom-icon-rotate-left"
      severity="secondary"
      pTooltip="Bild um 90° links herum drehen"
      ariaLabel="Bild um 90° links herum drehen"
      [disabled]="isFixed() || pictures.isChanging(content())"
      [loading]="pictures.rotateLeft.isRunning()"
      [outlined]="true"
      (onClick)="pictures.rotateLeft.run(content())"
    />
    <p-button
      icon="custom-icon-rotate-right"
      severity="secondary"
      pTooltip="Bild um 90° rechts herum drehen"
      ariaLabel="Bild um 90° rechts herum drehen"
      [disabled]="isFixed() || pictures.isChanging(content())"
      [loading]="pictures.rotateRight.isRunning()"
      [outlined]="true"
      (onClick)="pictures.rotateRight.run(content())"
    />
    <p-button
      icon="custom-icon-crop"
      severity="secondary"
      pTooltip="Bild zuschneiden"
      ariaLabel="Bild zuschneiden"
      [disabled]="isFixed() || pictures.isChanging(content())"
      [outlined]="true"
      (onClick)="pictures.crop(content())"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureButtonsComponent {
  private readonly session = inject(EditorSession);
  protected readonly files = inject(ContentFiles);
  protected readonly pictures = inject(PictureChanges);
  protected readonly work = inject(WorkUnderWay);

  readonly content = input.required<WithPicture>();
  /**
   * Angular throws when a required input is read before it is set, so the content is read inside
   * the callback and not while the class is being built. A fixed picture can't be turned or cut,
   * but the photo button doesn't ask for this.
   */
  protected readonly isFixed = this.session.asItIsNow(() => isFixedPicture(this.session.currentContentPage(), this.content()));
}
