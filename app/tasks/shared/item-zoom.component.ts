/*
 * Plays an item's sound and shows its picture in a modal dialog that closes by itself. One signal
 * holds the item to show: setting it makes the template create the dialog, the view query then
 * finds the element, and the effect opens it and starts the countdown. Clearing the signal removes
 * the dialog, so the effect runs once more, and its cleanup stops the timer.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, computed, effect, inject, input, signal, viewChild } from '@angular/core';
import { Dialogs } from '../../core/dialogs/dialogs';
import { AudioService } from '../../core/media/sound/audio.service';
import { Presses } from '../../core/platform/browser/presses';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { TaskMedia } from '../../model/tasks/task-media';
import { IconComponent } from '../../shell/icon/icon.component';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { ReachableDirective } from '../../interaction/reachable.directive';
import { hasMainContent } from './item-content';

/** Seconds. */
const SHOWN_FOR = 10;

/** What happens when somebody touches an item of a task: it is heard, and its picture fills the screen for a while. */
@Component({
  selector: 'frontend-item-zoom',
  imports: [IconComponent, ReachableDirective, SecureSrcDirective],
  template: `
    @if (contentToZoom(); as content) {
      <!-- Who swipes here doesn't mean the page. -->
      <dialog #dialog aria-label="Vergrößertes Bild" animate.leave="leaving" (close)="closeZoom()" (touchstart)="$event.stopPropagation()">
        @if (content.pictureContent; as picture) {
          <img alt="" [secureSrc]="picture.filePath" />
        }
        <button type="button" reachable="Schließen" aria-label="Schließen" [class.low]="wheelchairMode()" (click)="closeZoom()">
          <frontend-icon name="close" color="dadez-blue" hoverColor="dadez-orange" [size]="100" />
          <span aria-hidden="true">{{ zoomDialogTimeLeft() }}</span>
        </button>
      </dialog>
    }
  `,
  styleUrl: './item-zoom.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemZoomComponent {
  private readonly audioService = inject(AudioService);
  private readonly dialogs = inject(Dialogs);
  private readonly presses = inject(Presses);

  /** People in wheelchairs don't reach the top. */
  protected readonly wheelchairMode = inject(AccessibilityService).wheelchairMode;

  readonly panelSettings = input<PanelSettings>();
  /** The page's own setting; absent: the panel's. */
  readonly enablePictureZoom = input<boolean>();

  /**
   * The first setting that is there wins, and `false` counts as one: a page with `false` keeps the
   * zoom off though the panel says `true`. Without either, it is on.
   */
  readonly pictureZoomEnabled = computed(() => this.enablePictureZoom() ?? this.panelSettings()?.enableTaskPictureZoom ?? true);

  protected readonly contentToZoom = signal<TaskMedia | undefined>(undefined);
  protected readonly zoomDialogTimeLeft = signal(SHOWN_FOR);
  private readonly dialog = viewChild<ElementRef<HTMLDialogElement>>('dialog');

  constructor() {
    effect((onCleanup) => {
      const dialog = this.dialog()?.nativeElement;
      if (!dialog) return;
      // Needs the element in the document, so it can't be called in `zoomContent`, where the
      // dialog hasn't been rendered yet.
      dialog.showModal();
      const timer = setInterval(() => this.countDown(), 1000);
      const noteClosed = this.dialogs.noteOpen();
      onCleanup(() => {
        clearInterval(timer);
        noteClosed();
      });
    });
  }

  /**
   * Sound and picture don't depend on each other: with the zoom off the sound is still heard, and
   * the picture doesn't wait for it.
   */
  playEntityContent(entity: TaskMedia): void {
    if (entity.audioContent) void this.audioService.playAudioContent(entity.audioContent);
    if (this.pictureZoomEnabled() && hasMainContent(entity)) this.zoomContent(entity);
  }

  zoomContent(entity: TaskMedia): void {
    this.presses.screenHasChanged();
    // If a dialog is already open, the effect doesn't run again: the same timer goes on, from 10.
    this.zoomDialogTimeLeft.set(SHOWN_FOR);
    this.contentToZoom.set(entity);
  }

  /**
   * The button, the end of the countdown and the dialog's own `close` event, as after Escape, lead
   * here, so the signal doesn't stay set behind a closed dialog.
   */
  closeZoom(): void {
    // Below the button that closes it lies the one that leaves the pages.
    this.presses.screenHasChanged();
    this.contentToZoom.set(undefined);
  }

  /**
   * Leaves the 0 to be seen for a second: ten ticks lead from 10 to 0, and the eleventh closes.
   */
  private countDown(): void {
    if (this.zoomDialogTimeLeft() === 0) this.closeZoom();
    else this.zoomDialogTimeLeft.update((seconds) => seconds - 1);
  }
}
