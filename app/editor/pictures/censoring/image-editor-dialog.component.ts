/*
 * Shows a picture under a canvas on which parts of it can be covered, by hand from a menu or by
 * face detection, and closes with the result as a file. The drawing itself is left to the image
 * editor service, which this component provides, so that the dialog, its popover and the shape
 * settings share one canvas. First start has to prepare that canvas; after it, menu entries and
 * detected faces add shapes, and the service reports selection and movement back through signals.
 * Saving exports the canvas and hands the file to whoever opened the dialog.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, DestroyRef, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { Menu } from 'primeng/menu';
import { finalize, map } from 'rxjs';
import { action } from '../../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../../core/dialogs/dialogs';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import type { Area } from '../../../core/media/pictures/crop-area';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import { showWaitCursor } from '../../../shell/wait-cursor';
import { CensorSettingsService, censorTypes } from './censor-settings.service';
import { HumanDetectionService } from './human-detection.service';
import { ImageEditorPopoverComponent } from './image-editor-popover.component';
import { ImageEditorService } from './image-editor.service';
import { ShapeSettingsComponent } from './shape-settings.component';

export interface ImageEditorData {
  /** Of the picture; whoever opened the dialog frees it. */
  url: string;
  /** Of the new picture, whose extension becomes ".png". */
  fileName: string;
}

export interface ImageEditorResult {
  /**
   * A PNG with the covers drawn into it, named after the given file name.
   */
  editedImage: File;
}

/** Covers faces, and what else nobody is to see, before a picture is stored. */
@Component({
  selector: 'frontend-image-editor-dialog',
  imports: [Button, DialogFrameComponent, ImageEditorPopoverComponent, Menu, ShapeSettingsComponent],
  templateUrl: './image-editor-dialog.component.html',
  styleUrl: './image-editor-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [ImageEditorService],
  host: { '(document:keydown.delete)': 'removeByKey($event)' },
})
export class ImageEditorDialogComponent {
  /**
   * Comes from this component's own providers, so it is destroyed with the dialog, and its canvas
   * with it.
   */
  protected readonly imageEditorService = inject(ImageEditorService);
  private readonly dialog = injectDialog<ImageEditorData, ImageEditorResult>('Missing Dialog Data for ImageEditorDialog');
  private readonly dialogs = inject(Dialogs);
  private readonly document = inject(DOCUMENT);
  private readonly toastService = inject(ToastService);
  private readonly censorSettings = inject(CensorSettingsService);
  private readonly humanDetectionService = inject(HumanDetectionService);

  private readonly picture = viewChild.required<ElementRef<HTMLImageElement>>('picture');
  private readonly container = viewChild.required<ElementRef<HTMLDivElement>>('container');

  protected readonly data = this.dialog.data;
  /**
   * Stays at "loading" until start has ended, and becomes "failed" when the canvas or its first
   * effects could not be made.
   */
  protected readonly state = signal<'loading' | 'ready' | 'failed'>('loading');
  /**
   * The service holds a current selection from the beginning, so the signal has a value at once
   * and needs no undefined.
   */
  protected readonly selection = toSignal(this.imageEditorService.selectedShape$, { requireSync: true });
  /**
   * Konva's stage is no signal, so its position is asked again at each reported transformation.
   * Before the first one the value is undefined, which counts as not moved.
   */
  protected readonly isMoved = toSignal(this.imageEditorService.transform$.pipe(map(() => this.isStageMoved())));
  /**
   * The Delete key is listened for on the whole document, so it also arrives while the settings
   * lie above this dialog.
   */
  private areSettingsOpen = false;

  protected readonly findFaces = action(() => this.detectFaces(), {
    failure: {
      summary: 'Fehler bei Gesichtserkennung',
      detail: 'Die Gesichtserkennung konnte nicht erfolgreich durchgeführt werden',
    },
    done: (faces) => this.cover(faces),
  });

  protected readonly save = action(() => this.imageEditorService.export(this.data.fileName), {
    failure: 'Das bearbeitete Bild konnte nicht erstellt werden.',
    done: (editedImage) => this.dialog.close({ editedImage }),
  });

  protected readonly entries: MenuItem[] = [
    { label: 'Einstellungen', icon: 'custom-icon-settings', command: () => this.openSettings() },
    { separator: true },
    ...censorTypes.map(({ value, description, icon }) => ({
      label: description,
      icon: `custom-icon-${icon}`,
      // Without a box the service puts the new shape in the middle of the picture.
      command: () => this.imageEditorService.addShape('ellipse', value),
    })),
    { label: 'Gesichtserkennung', icon: 'custom-icon-face', command: () => this.findFaces.run() },
  ];

  /** The picture fits into the window, also after somebody has turned the device. */
  private readonly sizes = new ResizeObserver(() => this.imageEditorService.fit(this.picture().nativeElement.width));

  constructor() {
    // A single cover is enough to count as an unsaved change; once all are removed there is
    // nothing to lose.
    protectChanges(() => this.imageEditorService.hasShapes);
    inject(DestroyRef).onDestroy(() => this.sizes.disconnect());
  }

  /**
   * Needs the picture laid out, because the canvas takes over the size at which the image element
   * is shown.
   */
  protected async start(): Promise<void> {
    const picture = this.picture().nativeElement;
    try {
      await this.imageEditorService.init(this.container().nativeElement, picture);
      // Observing comes after init because fit needs a canvas. The observer reports once right at
      // the beginning, so a size that changed while the effects were drawn is still taken up.
      this.sizes.observe(picture);
      this.state.set('ready');
    } catch (error) {
      console.error('The picture could not be prepared:', error);
      this.state.set('failed');
    }
  }

  protected removeByKey({ target }: Event): void {
    // In a text field the key deletes text, and must not take a shape with it.
    const isTyping = target instanceof Element && !!target.closest('input, textarea, [contenteditable]');
    // Export waits for the effects before it draws. A shape removed during that wait would be
    // missing from the stored picture, so the key does nothing while saving.
    if (!isTyping && !this.areSettingsOpen && !this.save.isRunning()) this.imageEditorService.removeSelectedShapes();
  }

  private isStageMoved(): boolean {
    const stage = this.imageEditorService.currentStage;
    // Zooming sets both scales to the same value, so one of them is enough. Dragging the stage
    // changes only its position.
    return !!stage && (stage.scaleX() !== 1 || stage.x() !== 0 || stage.y() !== 0);
  }

  private openSettings(): void {
    this.areSettingsOpen = true;
    this.dialogs
      .open(() => import('./filter-settings-dialog.component').then((m) => m.FilterSettingsDialogComponent), {
        header: 'Einstellungen Filter',
        dismissable: true,
      })
      .pipe(finalize(() => (this.areSettingsOpen = false)))
      .subscribe();
  }

  private async detectFaces(): Promise<Area[]> {
    const endWaiting = showWaitCursor(this.document);
    try {
      // The await matters: without it the finally block would take the wait cursor away before the
      // detection has ended.
      return await this.humanDetectionService.detectFaces(this.picture().nativeElement);
    } finally {
      endWaiting();
    }
  }

  private cover(faces: readonly Area[]): void {
    if (!faces.length) {
      this.toastService.warn('Keine Gesichter gefunden', 'Es konnten keine Gesichter auf dem Bild erkannt werden');
    }
    // Detected faces get the form and the effect chosen in the settings, whereas the menu entries
    // begin with an ellipse.
    const [shape, kind] = [this.censorSettings.shape$.value.value, this.censorSettings.censorType$.value.value];
    for (const face of faces) {
      // Faces come as fractions of the picture. On a canvas of 800 by 600, x 0.25, y 0.5, width
      // 0.1 and height 0.2 become a box at 200, 300 that is 80 wide and 120 high.
      this.imageEditorService.addShape(shape, kind, this.imageEditorService.convertToAbsoluteBox(face));
    }
  }
}
