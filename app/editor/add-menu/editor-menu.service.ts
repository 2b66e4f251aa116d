import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import type { PickedPoolFile } from '../../core/media/files/media-pool-insert.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import { TtsService } from '../../core/media/sound/tts.service';
import type { ContentPage } from '../../model/editor/content-page';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { StoredFile, TaskContentFiles } from '../../model/editor/pending-files';
import type { LocationRecord } from '../../model/mappers/records/boxed-content.record';
import type { TranscriptionDataRecord, WebContentRecord } from '../../model/mappers/records/media.record';
import { ContentManagementService } from '../contents/content-management.service';
import { EditorSelectionService } from '../contents/editor-selection.service';
import { type FileBoxType, KonvaDataService, type VideoSize } from '../contents/konva-data.service';
import { EditorSession } from '../editor-session';
import { FileService, type FilePages, type FileSelection, type MediaFileKind } from '../../editing/files/file.service';
import { PoolPictures } from '../../editing/files/pool-pictures';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { mainContentOf } from './button-rules';
import { VideoSizes } from './video-sizes.service';

/** Where a file goes and what is known of it. */
export interface FilePlace {
  /** Onto the picture of the area. */
  asBox?: boolean;
  /** Where somebody has drawn the box. */
  location?: LocationRecord;
  /** From which the sound was spoken. */
  transcriptionData?: TranscriptionDataRecord;
  /** Without them the current ones. The sound of a page always stands in its first area. */
  page?: ContentPage;
  cellIndex?: number;
}

/** An area of a page. */
export interface Target {
  page: ContentPage;
  cellIndex: number;
}

const boxTypes: Record<Exclude<MediaFileKind, 'pdf'>, FileBoxType> = {
  picture: 'BoxedPictureContent',
  video: 'BoxedVideoContent',
  audio: 'BoxedAudioContent',
};

/** What people read until the file is there. */
const texts: Record<MediaFileKind, string> = {
  picture: 'Das Bild wird geladen ...',
  video: 'Das Video wird geladen ...',
  audio: 'Das Audio wird geladen ...',
  pdf: 'Die PDF wird geladen ...',
};

/** Puts contents onto the pages of an open editor, whose screen provides it. What was added is selected. */
@Injectable()
export class EditorMenuService {
  private readonly session = inject(EditorSession);
  private readonly konvaDataService = inject(KonvaDataService);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly fileService = inject(FileService);
  private readonly pictureService = inject(PictureService);
  private readonly poolPictures = inject(PoolPictures);
  private readonly videoSizes = inject(VideoSizes);
  private readonly ttsService = inject(TtsService);
  private readonly toastService = inject(ToastService);
  private readonly work = inject(WorkUnderWay);

  /** Adds nothing when the file isn't of the kind that was asked for, or can't be opened. */
  async addFile({ file, type }: FileSelection, place: FilePlace = {}): Promise<void> {
    if (!this.fileService.isOfKind(file, type)) return this.showFileNotSupportedMessage();
    const read = async () => (type === 'picture' ? this.pictureService.loadPicture(file, file.name) : file);
    await this.readAndInsert(type, file.name, place, read, () => this.videoSizes.ofFile(file));
  }

  /** The same for a file of the media pool. */
  async addFileClone(picked: PickedPoolFile, place: FilePlace = {}): Promise<void> {
    const { fileId, filename, type } = picked;
    if (type === 'document') throw new Error('Document not supported');
    await this.readAndInsert(
      type,
      filename,
      place,
      () => this.poolPictures.take(picked),
      () => this.videoSizes.ofStored(fileId),
    );
  }

  /**
   * Makes a page of each file and turns to the first one.
   * @param page behind which they come, as a rule the current one
   */
  async onMultipleFilesSelect(files: readonly File[], page = this.session.currentContentPage()): Promise<ContentPage[]> {
    if (!files.length) return [];
    const made = await this.work.run({ text: 'Seiten werden erstellt ...' }, () => this.fileService.addMultipleFiles(files, this.stage));
    this.tellLeftOut(made);
    this.session.addPages(made.pages, page);
    return made.pages;
  }

  /** The same with files of the media pool, whose pages come last. */
  async onMultipleCloneFilesSelect(files: readonly PickedPoolFile[], page = this.session.currentContentPage()): Promise<void> {
    const made = await this.work.run({ text: 'Seiten werden erstellt ...' }, () =>
      this.fileService.addMultipleCloneFiles(files, this.stage),
    );
    this.tellLeftOut(made);
    this.session.appendPages(made.pages, page);
  }

  showFileNotSupportedMessage(): void {
    showWrongFileType(this.toastService);
  }

  /**
   * What a dialog has made.
   * @param files of a task, still to be stored
   */
  addContent<Type extends MainType>(type: Type, record: ContentRequests[Type], target: Target, files?: TaskContentFiles): void {
    this.add(({ page, cellIndex }) => {
      const { id } = this.konvaDataService.add(type, record, page, this.session.canvasOf(page), cellIndex);
      if (files) page.layout.cells[cellIndex].newTaskContentFiles[id] = { type, files };
    }, target);
  }

  /** A document that is still to be stored. */
  addHtmlPage(file: File, target: Target): void {
    this.add(({ page, cellIndex }) => this.konvaDataService.addHtmlFile(file, page, this.session.canvasOf(page), cellIndex), target);
  }

  /** @param target whose usual font the text takes */
  addText(target: 'page' | 'panel'): void {
    this.add(({ page, cellIndex }) => this.konvaDataService.addText(page, this.session.canvasOf(page), target, cellIndex));
    this.startWriting();
  }

  /** A clip of another site, on the picture. */
  addBoxedWebVideoContent(video: WebContentRecord, target: Target): void {
    this.add(({ page, cellIndex }) => {
      const canvas = this.session.canvasOf(page);
      this.konvaDataService.addBoxedWebVideoContent(page, canvas, video, false, false, cellIndex, this.session.settings());
    }, target);
  }

  addCheckbox(): void {
    this.add(({ page, cellIndex }) => this.konvaDataService.addCheckboxContent(page, this.session.canvasOf(page), cellIndex, this.box));
  }

  addInputbox(): void {
    this.add(({ page, cellIndex }) => this.konvaDataService.addInputboxContent(page, this.session.canvasOf(page), cellIndex, this.box));
  }

  addBoxedLink(): void {
    this.add(({ page, cellIndex }) =>
      this.konvaDataService.addBoxedLinkContent(page, this.session.canvasOf(page), cellIndex, undefined, undefined, this.box),
    );
    this.startWriting();
  }

  /**
   * Speaks texts, one after the other, as the sound of a page, in place of its former one. Gives nothing when there is nothing to
   * say.
   */
  async createTTSAudio(
    { speed, selectedVoice }: { speed: number; selectedVoice: string },
    items: readonly { fullText: string }[],
    page: ContentPage,
  ): Promise<EditorContent<'AudioContent'> | undefined> {
    const transcriptionData = { speed, voice: selectedVoice, text: items.map(({ fullText }) => fullText).join('\n') };
    if (!this.ttsService.isValidText(transcriptionData.text)) return undefined;
    const soundNow = () => page.layout.cells[0].mainAudio;
    const [former, formerFile] = [soundNow(), soundNow()?.content.file];
    const speech = await this.work.whileOpen(firstValueFrom(this.ttsService.createTTSAudio(transcriptionData)));
    if (soundNow() !== former || former?.content.file !== formerFile) return undefined; // somebody was quicker
    if (former) this.makeRoom({ page, cellIndex: 0 }, former);
    const file = new File([speech], this.ttsService.getFileName(transcriptionData.text), { type: 'audio/mpeg' });
    const audio = this.konvaDataService.addAudioFile(file, page, 0, transcriptionData);
    this.session.contentUpdate$.next();
    return audio;
  }

  private get stage(): HTMLElement | undefined {
    return this.session.konvaData()?.stage.container();
  }

  /** Where people are at work. Whoever asks them something first remembers it: other pages may be shown when they answer. */
  get current(): Target | undefined {
    const page = this.session.currentContentPage();
    return page && { page, cellIndex: this.session.cellIndex() };
  }

  private get box() {
    return { panelSettings: this.session.settings() };
  }

  private targetOf(type: MediaFileKind, { page = this.session.currentContentPage(), cellIndex, asBox }: FilePlace): Target | undefined {
    const isSoundOfPage = type === 'audio' && !asBox;
    return page && { page, cellIndex: isSoundOfPage ? 0 : (cellIndex ?? this.session.cellIndex()) };
  }

  private tellLeftOut({ incompatibleFiles, unreadableFiles }: FilePages): void {
    const textFor = (name: string) => `Die Datei "${name}" konnte nicht hinzugefügt werden.`;
    for (const { name } of incompatibleFiles) this.toastService.error('Unbekannter Datentyp', textFor(name), 15_000);
    for (const { name, error } of unreadableFiles) showFailure(this.toastService, textFor(name), error);
  }

  private async readAndInsert(
    type: MediaFileKind,
    name: string,
    place: FilePlace,
    read: () => Promise<File | StoredFile>,
    sizeOfVideo: () => Promise<VideoSize>,
  ): Promise<void> {
    const target = this.targetOf(type, place);
    if (!target) return;
    try {
      await this.work.run({ text: texts[type], ...target }, async () => {
        const file = await this.work.whileOpen(read());
        const videoSize = type === 'video' && place.asBox ? await this.work.whileOpen(sizeOfVideo()) : undefined;
        this.insert(type, file, target, place, videoSize);
      });
    } catch (error) {
      showFailure(this.toastService, `Das Bild "${name}" konnte nicht geöffnet werden.`, error);
    }
  }

  private insert(
    type: MediaFileKind,
    file: File | StoredFile,
    { page, cellIndex }: Target,
    { asBox, location, transcriptionData }: FilePlace,
    videoSize?: VideoSize,
  ): void {
    const { konvaDataService: data, session } = this;
    const canvas = session.canvasOf(page);
    if (asBox && type !== 'pdf') {
      data.addFileAsBoxedContent(file, page, canvas, cellIndex, boxTypes[type], { ...this.box, location, transcriptionData, videoSize });
    } else if (type === 'audio') {
      const { mainAudio } = page.layout.cells[cellIndex];
      if (mainAudio) this.makeRoom({ page, cellIndex }, mainAudio);
      const audio = data.addAudioFile(file, page, cellIndex, transcriptionData);
      if (page === session.currentContentPage()) session.expandContentEvent.next(audio);
    } else {
      this.makeRoom({ page, cellIndex });
      const add = { picture: data.addPictureFile, video: data.addVideoFile, pdf: data.addPdfFile }[type];
      add(file, page, canvas, cellIndex);
    }
    this.finish({ page, cellIndex });
  }

  /** What an area shows goes as soon as the new content is there, and not before. */
  makeRoom({ page, cellIndex }: Target, present: EditorContent | undefined = mainContentOf(page.layout.cells[cellIndex])): void {
    if (present) this.contentManagementService.removeContent(page, present, this.session.canvasOf(page));
  }

  private add(addTo: (target: Target) => void, target = this.current): void {
    if (!target) return;
    addTo(target);
    this.finish(target);
    // Pages that have arrived while a window was open are shown by now: people see what they have made there.
    const { session } = this;
    if (target.page === session.currentContentPage() || !session.contentPages().includes(target.page)) return;
    session.switchPage(target.page);
    session.switchCell(target.cellIndex);
  }

  /** Whoever has added a text types at once. */
  private startWriting(): void {
    const added = this.session.currentContentPageLayoutCell()?.contents.at(-1);
    if (!added) return;
    this.session.writeEvent.next();
    this.session.expandContentEvent.next(added);
  }

  /** The canvas has its handles around what is new. On another page people keep what they have selected. */
  private finish({ page, cellIndex }: Target): void {
    this.session.bringBack(page);
    const canvas = this.session.canvasOf(page);
    if (canvas) this.editorSelectionService.selectElement(canvas, page, true, cellIndex);
    this.session.contentUpdate$.next();
  }
}
