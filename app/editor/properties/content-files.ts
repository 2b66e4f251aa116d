/*
 * Exchanges the file of a content, be it picked on the machine, taken from the media pool or just
 * recorded, and puts right what depends on it. Each of these ways ends in exchange(), which finds
 * the content's page, reads the old PDF text, swaps the file, has the new text stand in for the
 * old one and then adapts the shapes. That order matters, since the old text is out of reach after
 * the swap and the new proportions are unknown before it. The page needn't be the one on the
 * canvas: records are changed in any case, drawings only where a canvas exists.
 */
import { Injectable, inject } from '@angular/core';
import type Konva from 'konva';
import { CanvasPictures } from '../../canvas/canvas-pictures.service';
import { sizeOfVideoBox } from '../../canvas/geometry/content-fitting';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import type { AcceptKind } from '../../core/media/files/accept-attribute-factory';
import type { PickedPoolFile } from '../../core/media/files/media-pool-insert.service';
import type { MediaFileKind } from '../../editing/files/file.service';
import { NewMediaService } from '../../editing/media/new-media.service';
import type { ContentType } from '../../model/contents/content-type';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { TranscriptionDataRecord } from '../../model/mappers/records/media.record';
import { VideoSizes } from '../add-menu/video-sizes.service';
import { shapeOf } from '../contents/content-shape';
import type { VideoSize } from '../contents/konva-data.service';
import { EditorSession } from '../editor-session';
import { FileChangeService } from '../files/file-change.service';
import { FileChoice } from '../files/file-choice';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { soundsOf } from '../saving/page-speech';
import type { Size } from '../../model/size';
import { photoLocation } from './box-places';
import { ContentDialogs } from './content-dialogs';
import { wordsOf } from '../../core/media/sound/speech-renewal';
import { lazyInstance } from '../../core/platform/lazy-instance';
import { firstValueFrom } from 'rxjs';

/** It shows a picture of its own. */
export type WithPicture = EditorContent<'PictureContent' | 'BoxedPictureContent'>;

/** What can be chosen for a content: on this machine, and in the media pool. */
const fileKinds: { [Kind in ContentType]?: { accept: AcceptKind; pool: MediaFileKind } } = {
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
  private readonly canvasPictures = inject(CanvasPictures);
  private readonly videoSizes = inject(VideoSizes);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly fileChoice = inject(FileChoice);
  private readonly work = inject(WorkUnderWay);
  private readonly newMediaService = inject(NewMediaService);
  private readonly contentDialogs = inject(ContentDialogs);
  private readonly toastService = inject(ToastService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly pdfService$ = lazyInstance(() => import('../pdf/pdf.service').then((m) => m.PdfService));

  /** Staff choose files from the media pool. */
  readonly useMediapool = this.fileChoice.useMediapool;

  /** @param part of a picture box: its picture or its sound */
  async chooseFile(content: EditorContent, part: 'Image' | 'Audio' = 'Image'): Promise<void> {
    // The part matters for picture boxes alone. Their sound is chosen as for an AudioContent;
    // without this they would be offered pictures.
    const isSound = part === 'Audio' && content.type === 'BoxedPictureContent';
    const kind = fileKinds[isSound ? 'AudioContent' : content.type];
    // A kind without an entry in fileKinds, such as GameContent, makes the promise reject before
    // any choice is offered.
    if (!kind) throw new Error('ContentType not supported');
    const { localFiles, mediaPoolFiles } = await this.fileChoice.choose(kind.pool, false, kind.accept);
    // Only the first file counts, and a local one goes before one from the pool. If neither was
    // chosen, nothing is exchanged and no message appears.
    const [localFile, mediaPoolFile] = [localFiles?.[0], mediaPoolFiles?.[0]];
    const isTaken = localFile
      ? await this.onFileChanged(localFile.file, content)
      : !!mediaPoolFile && (await this.onFileChangedMediapool(mediaPoolFile, content));
    // A tile that plays a file no longer says its name.
    if (!isTaken || content.type !== 'AudioContent' || this.session.pageMode()) return;
    this.session.settings.update((settings) => settings && { ...settings, isAutomaticTransitionAudio: false });
  }

  /**
   * Whoever turns to another page meanwhile finds the file here when he comes back. Says whether the content has taken it.
   * @param transcription from which a sound was spoken
   */
  onFileChanged(file: File, content: EditorContent, transcription?: TranscriptionDataRecord): Promise<boolean> {
    // The page is filled in by exchange(), and canvasOf goes along as a function, so the canvas
    // can be looked up when it is needed, not when the loading starts.
    const change = (page: ContentPage) => this.fileChangeService.changeFile(file, content, page, this.canvasOf, transcription);
    return this.exchange(content, file.name, change, () => this.videoSizes.ofFile(file));
  }

  takePhoto(content: WithPicture): void {
    this.newMediaService.takePhoto().subscribe((file) => void this.onFileChanged(file, content));
  }

  recordVideo(content: EditorContent<'VideoContent' | 'BoxedVideoContent'>): void {
    this.contentDialogs
      .open<File>('videoCapture', { header: 'Video Aufnahme' })
      .subscribe((file) => void this.onFileChanged(file, content as EditorContent));
  }

  /** The picture box keeps its picture. */
  removeSound(box: EditorContent<'BoxedPictureContent'>): void {
    // The page is found through the box, so this also works when another one is open. A box that
    // is on no page any more is left alone.
    const cell = this.session.pageOf(box)?.layout.cells[box.cellIndex];
    if (!cell) return;
    box.content.audioContent = null;
    // The sound's files name the box in referenceId. They have to go with the record, or the cell
    // would keep files for a sound that no longer exists. Object.entries makes its list
    // beforehand, so deleting in the loop skips nothing.
    for (const files of [cell.newFiles, cell.cloneFiles]) {
      for (const [key, { referenceId }] of Object.entries(files)) if (referenceId === box.id) delete files[key];
    }
    this.panelNameService.setAudioContentName(undefined);
    this.session.contentUpdate$.next();
  }

  private onFileChangedMediapool(file: PickedPoolFile, content: EditorContent): Promise<boolean> {
    const change = (page: ContentPage) => this.fileChangeService.changeFileFromMediaPool(file, content, page, this.canvasOf);
    // The video is measured by its stored id, as there is no local file here.
    return this.exchange(content, file.filename, change, () => this.videoSizes.ofStored(file.fileId));
  }

  private async exchange(
    content: EditorContent,
    fileName: string,
    change: (page: ContentPage) => Promise<boolean>,
    videoSize: () => Promise<VideoSize>,
  ): Promise<boolean> {
    const page = this.session.pageOf(content);
    // The content was removed in the meantime: it takes nothing, and no message is shown.
    if (!page) return false;
    try {
      // The work is registered for this content, which is how ContentActions knows that a copy of
      // the box has to wait for the new file.
      const isTaken = await this.work.run({ text: 'Die Datei wird geladen ...', page, content }, async () => {
        // Read before the change, because afterwards the content leads to the new file.
        const oldText = content.type === 'PdfContent' ? await this.spokenTextOf(content, page) : undefined;
        // A refused file ends the work here, before any text or shape is touched; finish() then
        // reports the wrong type.
        if (!(await change(page))) return false;
        if (oldText) await this.speakInstead(oldText, content, page);
        // Comes after the change, since it measures the file that the content has now.
        await this.reshape(page, content, videoSize);
        return true;
      });
      this.finish(isTaken);
      return isTaken;
    } catch (error) {
      // An error in any step above ends up here, so callers get false and never a rejection.
      showFailure(this.toastService, `Die Datei "${fileName}" konnte nicht geöffnet werden.`, error);
      return false;
    }
  }

  /** Of a document on a page that speaks; nothing when it can't be read. */
  private async spokenTextOf({ id, cellIndex, type, content }: EditorContent, { layout }: ContentPage): Promise<string | undefined> {
    // Without a transcription at the main sound of the first cell there is no spoken text to
    // replace, and the document needn't be read at all.
    if (type !== 'PdfContent' || !layout.cells[0].mainAudio?.content.transcriptionData) return undefined;
    try {
      const pdfService = await firstValueFrom(this.pdfService$);
      const pdf = layout.cells[cellIndex].newFiles[id]?.file ?? (await pdfService.downloadPdfBlob(content.file));
      // Has to join the boxes just as ContentActions does for speaking, or the old text wouldn't
      // be found in the sounds.
      return (await pdfService.convertToBoxes(pdf)).map(({ fullText }) => fullText).join('\n');
    } catch (error) {
      // An unreadable document mustn't stop the exchange of the file, so the error is only logged.
      // For the new file, speakInstead() warns the user.
      console.error(error);
      return undefined;
    }
  }

  /** Else people would see the new menu, and hear last week's. */
  private async speakInstead(oldText: string, content: EditorContent, page: ContentPage): Promise<void> {
    // Somebody may have the page say something else about its document.
    if (!soundsOf(page).some((sound) => `\n${wordsOf(sound)}\n`.includes(`\n${oldText}\n`))) return;
    // The line breaks in the check above make it match whole lines: "Suppe" is found in
    // "Montag\nSuppe", but not in "Suppentag". From here on the content already has its new file,
    // so the same method gives the new text.
    const newText = await this.spokenTextOf(content, page);
    if (newText) {
      // Earlier exchanges are led on to the newest text. With A to B noted and B now replaced by
      // C, the list becomes A to C and B to C, so no entry ends at a text that is itself outdated.
      const former = page.exchangedTexts.map(([before, now]) => [before, now === oldText ? newText : now] as const);
      page.exchangedTexts = [...former, [oldText, newText]];
      return;
    }
    const detail = 'Zu hören ist noch der alte Text. Bitte löschen Sie das Audio der Seite.';
    this.toastService.warn('Neue PDF nicht gesprochen', detail, 20_000);
  }

  /**
   * An arrow function in a field, so that it keeps its this when it is handed to
   * FileChangeService.
   */
  private readonly canvasOf = (page: ContentPage) => this.session.canvasOf(page);

  /** The photos on a picture keep their proportions when another one comes below them, and stay on it. */
  async fitPhotos({ childrenContents, content }: EditorContent<'PictureContent'>, page: ContentPage): Promise<void> {
    // Locations are percentages, so the same numbers mean another shape on another picture: 50 by
    // 50 is a square on a square picture, but twice as wide as high on one of 400 by 200.
    const photos = childrenContents.filter((box) => box.type === 'BoxedPictureContent');
    // Without photos the picture isn't measured. If its size can't be found, the locations stay as
    // they were.
    const below = photos.length ? await this.canvasPictures.sizeOf(content.file) : undefined;
    if (!below) return;
    for (const photo of photos) await this.fitPhoto(photo, below);
    const canvas = this.canvasOf(page);
    // Drawn once, after all locations are set, and only if the page has a canvas.
    if (canvas) this.konvaScalingService.rescaleAll(canvas);
  }

  /** New ones get their place from the canvas. */
  private async fitPhoto({ content }: EditorContent<'BoxedPictureContent'>, below: Size): Promise<void> {
    const photo = await this.canvasPictures.sizeOf(content.pictureContent?.file);
    // A width of -1 marks a box that has no place yet; working with it as if it were a percentage
    // would give a meaningless location.
    if (photo && content.location.width !== -1) Object.assign(content.location, photoLocation(content.location, photo, below));
  }

  /** A box takes the proportions of its new file, and stays where it is. Nobody needs to look at its page. */
  private async reshape(page: ContentPage, content: EditorContent, videoSize: () => Promise<VideoSize>): Promise<void> {
    if (content.type === 'PictureContent') return this.fitPhotos(content, page);
    if (content.type !== 'BoxedVideoContent' && content.type !== 'BoxedPictureContent') return;
    // The canvas does that for the picture boxes that it shows.
    if (content.type === 'BoxedPictureContent' && this.session.canvasOf(page)) return;
    // The size of the picture below is needed because the box is measured in percent of it.
    // Without a parent or a size the box keeps its shape.
    const below = await this.canvasPictures.sizeOf(content.parentContent?.content.file);
    if (!below) return;
    if (content.type === 'BoxedPictureContent') return this.fitPhoto(content, below);
    // Only here is the video measured, which is why its size comes as a function: pictures, sounds
    // and documents never call it.
    Object.assign(content.content.location, sizeOfVideoBox(below, (await videoSize()).aspectRatio));
    // There is a shape to adapt only if the page has a canvas; otherwise the new location in the
    // record is all that changes.
    const frame = this.session.canvasOf(page) && (shapeOf(content) as Konva.Rect | undefined);
    if (frame) this.konvaScalingService.rescaleBoxedContent(frame, content);
    // Konva sends this event when somebody has finished resizing by hand. Sent here, it makes the
    // same listeners run for the new size, so it has to follow the rescaling.
    frame?.fire('transformend');
  }

  private finish(isTaken: boolean): void {
    // Reached only after a file was offered, so false means here that it was refused or that its
    // content is gone from the page, not that the choice was cancelled.
    if (isTaken) this.session.contentUpdate$.next();
    else showWrongFileType(this.toastService);
  }
}
