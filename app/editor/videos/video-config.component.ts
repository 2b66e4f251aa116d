import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { InputText } from 'primeng/inputtext';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { FileTypeService } from '../../core/media/files/file-type.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { VideoContentRecord } from '../../model/mappers/records/media.record';
import { ContentManagementService } from '../contents/content-management.service';
import { LocalFiles } from '../../editing/media/local-files';

/** Edits one video of a page. It changes the video's record in place; new files go to whoever stores them. */
@Component({
  selector: 'frontend-editor-video-config',
  imports: [Button, FormsModule, InputNumber, InputText, Slider, Tooltip],
  templateUrl: './video-config.component.html',
  styleUrl: './video-config.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoConfigComponent {
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly fileTypesService = inject(FileTypeService);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly localFiles = inject(LocalFiles);
  private readonly toastService = inject(ToastService);

  readonly content = input<VideoContentRecord>();
  readonly currentContentPage = input<ContentPage>();
  readonly cellIndex = input<number>();
  readonly konvaData = input<CanvasEditorState>();
  readonly fileName = input('');
  /** The parent removes the video. */
  readonly forwardDeletion = input(false);
  /** The parent has a file chosen. */
  readonly forwardSelection = input(false);

  readonly fileChangedEvent = output<File>();
  readonly changedEvent = output<void>();
  readonly forwardedDeletion = output<void>();
  readonly forwardedSelection = output<void>();
  /** Somebody wants to record a video. */
  readonly videoCapture = output<void>();

  protected readonly shownName = linkedSignal(() => this.fileName());
  /** Percent. */
  protected readonly volume = linkedSignal(() => Math.round((this.content()?.volume ?? 0) * 100));

  protected async chooseFile(): Promise<void> {
    if (this.forwardSelection()) return this.forwardedSelection.emit();
    const [file] = await this.fileSelectionService.selectFiles(this.acceptAttributeFactory.generateAcceptAttribute('Video'), false);
    if (!file) return;
    if (this.fileTypesService.checkVideoFile(file.name)) this.applyFile(file);
    else showWrongFileType(this.toastService);
  }

  /** An empty field changes nothing. */
  protected setVolume(percent: number | null | undefined): void {
    const content = this.content();
    if (!content || percent == null) return;
    this.volume.set(percent);
    content.volume = percent / 100;
    this.changedEvent.emit();
  }

  protected remove(): void {
    if (this.forwardDeletion()) return this.forwardedDeletion.emit();
    const [page, canvas] = [this.currentContentPage(), this.konvaData()];
    const own = page?.layout.cells[this.cellIndex() ?? -1]?.contents.find(({ content }) => content === this.content());
    if (page && own) this.contentManagementService.removeContent(page, own, canvas);
    canvas?.transformer?.nodes([]);
    this.panelNameService.setVideoContentName(undefined);
    this.changedEvent.emit();
  }

  private applyFile(file: File): void {
    const content = this.content();
    if (content) content.manifestFile = this.localFiles.addressOf(file);
    this.shownName.set(file.name);
    this.panelNameService.setVideoContentName(file.name.replace(/\.[^.]*$/, ''));
    this.fileChangedEvent.emit(file);
    this.changedEvent.emit();
  }
}
