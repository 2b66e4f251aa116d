import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, signal, viewChild } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AudioRecorderDialogComponent } from '../../../audio/recorder/audio-recorder-dialog.component';
import { TtsDialogComponent } from '../../../audio/speech/tts-dialog.component';
import { ConfirmDialogResult } from '../../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../../core/dialogs/dialogs';
import { showFailure } from '../../../core/dialogs/toast/request-failure';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { type AcceptKind, AcceptAttributeFactory } from '../../../core/media/files/accept-attribute-factory';
import { FileInfoService } from '../../../core/media/files/file-info.service';
import { FileSelectionService } from '../../../core/media/files/file-selection.service';
import { PictureService } from '../../../core/media/pictures/picture.service';
import type { SpokenText } from '../../../core/resources/learning-paths/bridge-audio';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { ContextMenus } from '../../../shell/admin/context-menu/context-menus';
import { OverlayManager } from '../../../shell/overlays/overlay-manager';
import { OverlaySupervisor } from '../../../shell/overlays/overlay-supervisor';
import { PhotoCaptureDialogComponent } from '../../../shell/photo/photo-capture-dialog.component';
import { createText } from '../../content-kinds/text/text-kind';
import { AudioContentEditOverlayComponent } from '../overlays/audio-content-edit-overlay.component';
import { ContentPositionEditOverlayComponent } from '../overlays/content-position-edit-overlay.component';
import { PictureContentEditOverlayComponent } from '../overlays/picture-content-edit-overlay.component';
import { TextContentEditOverlayComponent } from '../overlays/text-content-edit-overlay.component';
import type { TaskDraft } from '../task-draft';

/**
 * Gives the parts of a task their pictures, texts and sounds. It stands once in the window of a task editor, whose panels ask
 * it; one part is worked on at a time.
 */
@Component({
  selector: 'frontend-task-part-tools',
  imports: [
    AudioContentEditOverlayComponent,
    AudioRecorderDialogComponent,
    ContentPositionEditOverlayComponent,
    PhotoCaptureDialogComponent,
    PictureContentEditOverlayComponent,
    TextContentEditOverlayComponent,
    TtsDialogComponent,
  ],
  templateUrl: './task-part-tools.component.html',
  styles: ':host { position: absolute; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskPartToolsComponent {
  private readonly contextMenus = inject(ContextMenus);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly pictureService = inject(PictureService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);

  readonly draft = input.required<TaskDraft>();

  /** The part under work. */
  protected readonly target = signal<TaskMediaRecord | undefined>(undefined);
  protected readonly positionToEdit = signal<'main' | 'text'>('main');
  protected readonly currentFileName = signal('');
  protected readonly managers = {
    audio: new OverlayManager(),
    picture: new OverlayManager(),
    position: new OverlayManager(),
    text: new OverlayManager(),
  };

  private readonly photoDialog = viewChild.required(PhotoCaptureDialogComponent);
  private readonly ttsDialog = viewChild.required(TtsDialogComponent);
  private readonly recorderDialog = viewChild.required(AudioRecorderDialogComponent);

  constructor() {
    const { audio, picture, position, text } = this.managers;
    picture.addChild(position);
    text.addChild(position);
    const supervisor = inject(OverlaySupervisor);
    supervisor.register(audio, picture, text);
    inject(DestroyRef).onDestroy(() => supervisor.deregister(audio, picture, text));
  }

  addPicture(event: Event, part: TaskMediaRecord): void {
    this.target.set(part);
    this.contextMenus.open(placed(event), [
      { label: 'Datei', icon: 'custom-icon-upload-file', command: () => void this.choosePicture() },
      { label: 'Foto', icon: 'custom-icon-image-cam-add', command: () => this.takePhoto() },
    ]);
  }

  addText(part: TaskMediaRecord): void {
    part.textContent = createText();
    this.draft().changed();
  }

  addAudio(event: Event, part: TaskMediaRecord): void {
    this.target.set(part);
    this.contextMenus.open(placed(event), [
      { label: 'Datei', icon: 'custom-icon-audio-file', command: () => void this.chooseAudio() },
      { label: 'Versprachlichung', icon: 'custom-icon-transcribe', command: () => this.openTTS(part.textContent?.text) },
      { label: 'Aufnahme', icon: 'custom-icon-mic', command: () => this.recorderDialog().open() },
    ]);
  }

  editPicture(event: Event, part: TaskMediaRecord, panel: HTMLElement): void {
    this.edit('picture', event, part, panel);
  }

  editText(event: Event, part: TaskMediaRecord, panel: HTMLElement): void {
    this.edit('text', event, part, panel);
  }

  async editAudio(event: Event, part: TaskMediaRecord, panel: HTMLElement): Promise<void> {
    this.target.set(part);
    const { files } = this.draft();
    const place = this.draft().placeOf(part);
    const [index, kind] = place && 'categoryIndex' in place ? [place.categoryIndex, 'category'] : [place?.answerIndex];
    this.currentFileName.set(await this.fileInfoService.getCurrentContentFileName(part, files, index, kind));
    if (this.target() === part) this.edit('audio', event, part, panel);
  }

  protected editPosition(event: Event, position: 'main' | 'text'): void {
    this.positionToEdit.set(position);
    this.managers.position.toggle(event);
  }

  protected async choosePicture(): Promise<void> {
    const [file] = await this.chooseFile('Image');
    if (!file) return;
    try {
      this.setPicture(await this.pictureService.loadPicture(file, file.name));
    } catch (error) {
      showFailure(this.toastService, `Das Bild „${file.name}“ kann nicht gelesen werden.`, error);
    }
  }

  protected takePhoto(): void {
    void this.photoDialog().open();
  }

  protected openTTS(text?: string): void {
    const { speed, voice } = this.target()?.audioContent?.transcriptionData ?? {};
    this.ttsDialog().open(text, voice, speed);
  }

  protected setPicture(file: File): void {
    const part = this.target();
    if (part) this.draft().setPicture(part, file);
  }

  protected setAudio(file: File): void {
    const part = this.target();
    if (part) this.draft().setAudio(part, file);
  }

  protected async applySpeech({ audio, transcription }: SpokenText): Promise<void> {
    const part = this.target();
    if (!part || (part.audioContent && !(await this.mayReplaceAudio()))) return;
    this.draft().setAudio(part, audio, transcription);
  }

  protected remove(medium: 'pictureContent' | 'audioContent' | 'textContent'): void {
    const part = this.target();
    if (part) this.draft().removeMedium(part, medium);
    for (const manager of Object.values(this.managers)) manager.hide();
  }

  private edit(overlay: 'audio' | 'picture' | 'text', event: Event, part: TaskMediaRecord, panel: HTMLElement): void {
    this.target.set(part);
    this.managers[overlay].show(event, panel);
  }

  private async chooseAudio(): Promise<void> {
    const [file] = await this.chooseFile('Audio');
    if (file) this.setAudio(file);
  }

  private chooseFile(kind: AcceptKind): Promise<File[]> {
    return this.fileSelectionService.selectFiles(this.acceptAttributeFactory.generateAcceptAttribute(kind), false);
  }

  private async mayReplaceAudio(): Promise<boolean> {
    const answer = await firstValueFrom(
      this.dialogs.ask({
        caption: 'Audio überschreiben',
        description: 'Durch das Erstellen der Versprachlichung wird die vorherige Audio überschrieben. Möchten Sie fortfahren?',
      }),
      { defaultValue: ConfirmDialogResult.CANCEL },
    );
    return answer === ConfirmDialogResult.ACCEPT;
  }
}

/** A press of a key happens nowhere: then the menu opens at the button. */
function placed(event: Event): MouseEvent {
  if (event instanceof MouseEvent && event.detail > 0) return event;
  const { left = 0, bottom = 0 } = event.target instanceof Element ? event.target.getBoundingClientRect() : {};
  return new MouseEvent('click', { clientX: left, clientY: bottom, cancelable: true });
}
