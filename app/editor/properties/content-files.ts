import { Injectable, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type Konva from 'konva';
import { Subject, firstValueFrom, map, startWith } from 'rxjs';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { EditorDialogs } from '../../core/dialogs/editor-dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AcceptAttributeFactory, type AcceptKind } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { MediaPoolInsertService, type PickedFile, type PickedPoolFile } from '../../core/media/files/media-pool-insert.service';
import type { Area } from '../../core/media/pictures/crop-area';
import { PictureService } from '../../core/media/pictures/picture.service';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import type { ContentType } from '../../model/contents/content-type';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { MediaKind } from '../../model/media-pool/media-kind';
import { VideoSizes } from '../add-menu/video-sizes.service';
import { ContentManagementService } from '../contents/content-management.service';
import { shapeOf } from '../contents/content-shape';
import type { VideoSize } from '../contents/konva-data.service';
import { EditorSession } from '../editor-session';
import { FileChangeService } from '../files/file-change.service';
import { croppedLocation, turnedLocation } from './box-places';
import { type DialogName, contentDialogs } from './content-dialogs';
import { getFileName } from './file-names';

type WithPicture = EditorContent<'PictureContent' | 'BoxedPictureContent'>;

/** What can be chosen for a content: on this machine, and in the media pool. */
const fileKinds: { [Kind in ContentType]?: { accept: AcceptKind; pool: MediaKind } } = {
  PictureContent: { accept: 'Image', pool: 'picture' },
  BoxedPictureContent: { accept: 'Image', pool: 'picture' },
  AudioContent: { accept: 'Audio', pool: 'audio' },
  BoxedAudioContent: { accept: 'Audio', pool: 'audio' },
  VideoContent: { accept: 'Video', pool: 'video' },
  BoxedVideoContent: { accept: 'BoxedVideo', pool: 'video' },
  PdfContent: { accept: 'Pdf', pool: 'pdf' },
};

/** Gives the contents of the open page other files. */
@Injectable()
export class ContentFiles {
  private readonly session = inject(EditorSession);
  private readonly fileChangeService = inject(FileChangeService);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly dialogs = inject(Dialogs);
  private readonly editorDialogs = inject(EditorDialogs);
  private readonly videoSizes = inject(VideoSizes);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly pictureService = inject(PictureService);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly mediaPoolInsertService = inject(MediaPoolInsertService);
  private readonly userSettingsService = inject(UserSettingsService);
  private readonly toastService = inject(ToastService);

  /** Contents that somebody wants to take a photo for. */
  readonly photoRequests$ = new Subject<WithPicture>();
  /** Staff choose files from the media pool. */
  readonly useMediapool = toSignal(
    this.userSettingsService.settingsUpdated$.pipe(
      startWith(undefined),
      map(() => this.userSettingsService.get('UseMediaPoolForFileSelection') ?? false),
    ),
    { requireSync: true },
  );

  /** @param part of a picture box: its picture or its sound */
  async chooseFile(content: EditorContent, part: 'Image' | 'Audio' = 'Image'): Promise<void> {
    const isSound = part === 'Audio' && content.type === 'BoxedPictureContent';
    const kind = fileKinds[isSound ? 'AudioContent' : content.type];
    if (!kind) throw new Error('ContentType not supported');
    if (!this.useMediapool()) {
      const accept = this.acceptAttributeFactory.generateAcceptAttribute(kind.accept);
      const [file] = await this.fileSelectionService.selectFiles(accept, false);
      if (file) await this.onFileChanged(file, content);
      return;
    }
    const nothing: PickedFile = {};
    const { mediaPoolFile, localFile } = await firstValueFrom(this.mediaPoolInsertService.getFile(kind.pool), { defaultValue: nothing });
    if (localFile) await this.onFileChanged(localFile.file, content);
    else if (mediaPoolFile) await this.onFileChangedMediapool(mediaPoolFile, content);
  }

  async onFileChanged(file: File, content: EditorContent): Promise<void> {
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    if (!page) return;
    try {
      const isTaken = await this.fileChangeService.changeFile(file, content, page, canvas);
      if (isTaken && content.type === 'BoxedVideoContent') this.applyAspectRatio(page, content, await this.videoSizes.ofFile(file));
      this.finish(isTaken);
    } catch (error) {
      showFailure(this.toastService, `Das Bild "${file.name}" konnte nicht geöffnet werden.`, error);
    }
  }

  /** By a quarter. What lies on the picture turns with it. */
  async rotate(content: EditorContent<'PictureContent'>, direction: 'left' | 'right'): Promise<void> {
    const page = this.session.currentContentPage();
    if (!page) return;
    const pending = page.layout.cells[content.cellIndex].newFiles[content.id]?.file;
    const turn = direction === 'right' ? 'turnPictureClockwise' : 'turnPictureCounterClockwise';
    try {
      const source = pending ? URL.createObjectURL(pending) : content.content.file;
      const turned = await this.pictureService[turn](source, getFileName(page, content) || 'picture.png');
      for (const box of content.childrenContents) Object.assign(box.content.location, turnedLocation(box.content.location, direction));
      await this.onFileChanged(turned, content);
    } catch (error) {
      showFailure(this.toastService, 'Das Bild konnte nicht gedreht werden.', error);
    }
  }

  /** Boxes stay over the same spots; those beside the cut go. */
  async onCrop(content: EditorContent<'PictureContent'>): Promise<void> {
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    if (!page) return;
    const data = { image: content.konvaNode, fileName: getFileName(page, content), imageEditingService: this.pictureService };
    const cut = await this.openDialog<{ file: File; oldArea: Area; area: Area }>('crop', 'Bild zuschneiden', data);
    if (!cut) return;
    for (const box of [...content.childrenContents]) {
      const location = croppedLocation(box.content.location, cut.oldArea, cut.area);
      if (location) Object.assign(box.content.location, location);
      else this.contentManagementService.removeContent(page, box, canvas);
    }
    await this.onFileChanged(cut.file, content);
  }

  /** The picture as it is drawn, without the line that marks it. */
  async onEditPicture(content: EditorContent<'PictureContent'>): Promise<void> {
    const page = this.session.currentContentPage();
    const shape = content.konvaNode as Konva.Image | undefined;
    if (!page || !shape) return;
    const isMarked = shape.strokeEnabled();
    shape.strokeEnabled(false);
    const picture = (await shape.toBlob({ pixelRatio: 4 })) as Blob;
    shape.strokeEnabled(isMarked);
    const url = URL.createObjectURL(picture);
    const data = { fileName: getFileName(page, content), url };
    const result = await this.openDialog<{ editedImage?: File }>('pictureEditor', 'Bild bearbeiten', data);
    URL.revokeObjectURL(url);
    if (result?.editedImage) await this.onFileChanged(result.editedImage, content);
  }

  takePhoto(content: WithPicture): void {
    this.photoRequests$.next(content);
  }

  /** The picture box keeps its picture. */
  removeSound(box: EditorContent<'BoxedPictureContent'>): void {
    const cell = this.session.currentContentPage()?.layout.cells[box.cellIndex];
    if (!cell) return;
    box.content.audioContent = null;
    for (const files of [cell.newFiles, cell.cloneFiles]) {
      for (const [key, { referenceId }] of Object.entries(files)) if (referenceId === box.id) delete files[key];
    }
    this.session.contentUpdate$.next();
  }

  private async openDialog<Result>(name: DialogName, header: string, data: unknown): Promise<Result | undefined> {
    const load = contentDialogs[name];
    if (!load) return undefined;
    this.editorDialogs.dialogOpened = true;
    try {
      return await firstValueFrom<Result, undefined>(this.dialogs.open<Result>(load, { header, data }), { defaultValue: undefined });
    } finally {
      this.editorDialogs.dialogOpened = false;
    }
  }

  private async onFileChangedMediapool(file: PickedPoolFile, content: EditorContent): Promise<void> {
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    if (!page) return;
    const isTaken = this.fileChangeService.changeFileFromMediaPool(file, content, page, canvas);
    if (isTaken && content.type === 'BoxedVideoContent') {
      this.applyAspectRatio(page, content, await this.videoSizes.ofStored(file.fileId));
    }
    this.finish(isTaken);
  }

  /** The box stays where it is. */
  private applyAspectRatio({ layout }: ContentPage, content: EditorContent<'BoxedVideoContent'>, video: VideoSize): void {
    const page = this.session.currentContentPage();
    if (page?.layout !== layout || !layout.cells[content.cellIndex].mainPicture?.konvaNode) return;
    const { width, height } = this.konvaScalingService.calculateBoxedVideoScaling(page, { ...video }, content.cellIndex);
    Object.assign(content.content.location, { width, height });
    const frame = shapeOf(content) as Konva.Rect | undefined;
    if (frame) this.konvaScalingService.rescaleBoxedContent(frame, content);
    frame?.fire('transformend');
  }

  private finish(isTaken: boolean): void {
    if (isTaken) this.session.contentUpdate$.next();
    else this.toastService.error('Falscher Datentyp', 'Das Format der ausgewählten Datei wird von uns nicht unterstützt.', 5000);
  }
}
