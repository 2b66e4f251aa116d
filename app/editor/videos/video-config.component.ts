/*
 * Changes the volume of a video record or takes the video off its page, and tells the parent so
 * through outputs. Since the record is written in place, Angular sees no new input value;
 * `changedEvent` is what makes a change known. Removal either goes to the parent as a whole or is
 * done here, depending on `forwardDeletion`.
 */
import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { InputText } from 'primeng/inputtext';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import { PanelNameService } from '../../core/boards/panel-name.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { VideoContentRecord } from '../../model/mappers/records/media.record';
import { ContentManagementService } from '../contents/content-management.service';

/** Edits one video of a page. It changes the video's record in place; its parent has files chosen, and stores them. */
@Component({
  selector: 'frontend-editor-video-config',
  imports: [Button, FormsModule, InputNumber, InputText, Slider, Tooltip],
  templateUrl: './video-config.component.html',
  styleUrl: './video-config.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoConfigComponent {
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly panelNameService = inject(PanelNameService);

  readonly content = input<VideoContentRecord>();
  readonly currentContentPage = input<ContentPage>();
  readonly cellIndex = input<number>();
  readonly konvaData = input<CanvasEditorState>();
  readonly fileName = input('');
  /** The parent removes the video. */
  readonly forwardDeletion = input(false);

  readonly changedEvent = output<void>();
  readonly forwardedDeletion = output<void>();
  readonly forwardedSelection = output<void>();
  /** Somebody wants to record a video. */
  readonly videoCapture = output<void>();

  /** Percent. */
  protected readonly volume = linkedSignal(() => Math.round((this.content()?.volume ?? 0) * 100));

  /** An empty field changes nothing. */
  protected setVolume(percent: number | null | undefined): void {
    const content = this.content();
    if (!content || percent == null) return;
    // The record keeps its identity when its volume changes, so the linked signal would not
    // compute anew and has to be set by hand.
    this.volume.set(percent);
    // The record holds a fraction: 29 percent is stored as 0.29. The way back needs rounding,
    // because 0.29 * 100 gives 28.999999999999996.
    content.volume = percent / 100;
    this.changedEvent.emit();
  }

  protected remove(): void {
    // The parent then does everything: neither the page nor the panel's name is touched here, and
    // `changedEvent` stays silent.
    if (this.forwardDeletion()) return this.forwardedDeletion.emit();
    const [page, canvas] = [this.currentContentPage(), this.konvaData()];
    // The record is found by identity, so a copy of it would not match. Without a cell index, -1
    // finds no cell and nothing is removed from the page.
    const own = page?.layout.cells[this.cellIndex() ?? -1]?.contents.find(({ content }) => content === this.content());
    if (page && own) this.contentManagementService.removeContent(page, own, canvas);
    canvas?.transformer?.nodes([]);
    this.panelNameService.setVideoContentName(undefined);
    this.changedEvent.emit();
  }
}
