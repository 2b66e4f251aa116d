/*
 * Offers the tools for a picture and sorts what is chosen: position is dealt with here by toggling
 * a second overlay, and the rest goes out as a request for others to carry out. Both managers are
 * handed in, so this component decides neither how the overlays are placed nor when they are
 * created.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { PictureContent } from '../../model/contents/picture-content';
import { OverlayBaseComponent } from '../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../shell/overlays/overlay-manager';
import type { PictureRequest, Tool } from './requests';
import { ToolbarComponent } from './toolbar.component';

/**
 * Position is added to the type because it is no PictureRequest: it changes no file and must not
 * reach the listeners of the output.
 */
const tools: readonly Tool<PictureRequest | 'position'>[] = [
  { action: 'file', label: 'Datei hochladen', name: 'Bilddatei hochladen', icon: 'custom-icon-upload-file' },
  { action: 'photo', label: 'Bild machen', icon: 'custom-icon-image-cam-add' },
  { action: 'turn-anticlockwise', label: '90° gg. den Uhrzeigersinn drehen', icon: 'custom-icon-rotate-left' },
  { action: 'turn-clockwise', label: '90° im Uhrzeigersinn drehen', icon: 'custom-icon-rotate-right' },
  { action: 'position', label: 'Position anpassen', icon: 'custom-icon-position' },
  { action: 'remove', label: 'Bild entfernen', icon: 'custom-icon-delete' },
];

/** Replaces, turns, moves and removes a picture. */
@Component({
  selector: 'dadez-ui-picture-content-editor-overlay',
  imports: [OverlayBaseComponent, ToolbarComponent],
  template: `
    <frontend-overlay-base [manager]="manager()">
      <frontend-toolbar [tools]="tools" (use)="use($event.action, $event.event)" />
    </frontend-overlay-base>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureContentEditorOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  readonly content = input.required<PictureContent>();
  /** Opens the choice of the picture's place. */
  readonly positionOverlay = input.required<OverlayManager>();
  readonly action = output<PictureRequest>();

  /**
   * Templates can read only members of the class, not constants of the module.
   */
  protected readonly tools = tools;

  protected use(action: PictureRequest | 'position', event: Event): void {
    // The toolbar's event is passed along because toggle takes it. After this check the type is
    // narrowed to PictureRequest, which is what the output accepts.
    if (action === 'position') this.positionOverlay().toggle(event);
    else this.action.emit(action);
  }
}
