/*
 * Shows a picture as one large button and keeps a pop-up with the tools for it. A click toggles
 * the pop-up through the manager, and what is picked there goes to the holder as a request:
 * nothing here changes the content. The manager has to be made while the component is constructed,
 * but gets its child only once the inputs are there.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, input, output } from '@angular/core';
import type { PictureContent } from '../../model/contents/picture-content';
import type { OverlayManager } from '../../shell/overlays/overlay-manager';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { pictureAddress } from './picture-address';
import { PictureContentEditorOverlayComponent } from './picture-content-editor-overlay.component';
import type { PictureRequest } from './requests';
import { supervisedOverlay } from './supervised-overlay';

/** A picture that offers what can be done with it when it is touched. */
@Component({
  selector: 'dadez-ui-picture-content-editor',
  imports: [PictureContentEditorOverlayComponent, SecureSrcDirective],
  template: `
    <button type="button" aria-label="Bild bearbeiten" (click)="manager.toggle($event)"><img alt="" [secureSrc]="address()" /></button>
    <dadez-ui-picture-content-editor-overlay
      [manager]="manager"
      [content]="content()"
      [positionOverlay]="positionOverlay()"
      (action)="requestAction.emit($event)"
    />
  `,
  styles: `
    :host,
    button,
    img {
      display: block;
      width: 100%;
      height: 100%;
      min-height: 0;
    }
    img {
      object-fit: contain;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureContentEditorComponent implements OnInit {
  readonly content = input.required<PictureContent>();
  /** Where pictures lie that have no whole address of their own. */
  readonly basePath = input.required<string>();
  readonly positionOverlay = input.required<OverlayManager>();
  readonly requestAction = output<PictureRequest>();

  protected readonly manager = supervisedOverlay();
  /**
   * Worked out again when the holder passes another content object or base path; a path changed
   * inside the same object would go unnoticed.
   */
  protected readonly address = computed(() => pictureAddress(this.content().filePath, this.basePath()));

  ngOnInit(): void {
    // Not possible in the constructor: a required input throws when it is read before it has been
    // set.
    this.manager.addChild(this.positionOverlay());
  }
}
