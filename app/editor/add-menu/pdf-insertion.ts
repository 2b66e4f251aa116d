/*
 * Reads PDF documents and brings them onto pages of the open editor, either as documents or as
 * pictures of their pages. Both ways settle the target area first, fetch the document if it is a
 * stored one, let people pick pages and pass the resulting files to EditorMenuService. In page
 * mode an offer follows to speak the text, and for pictures also to add boxes. Reading steps run
 * with a wait cursor, dialogs without it. A failure is shown as a message and ends the step it
 * happened in.
 */
import { DOCUMENT, Injectable, Injector, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { FeatureService } from '../../core/boards/feature.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { type Failure, showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { StoredFile } from '../../model/editor/pending-files';
import { FeatureFlag } from '../../model/options/feature-flag';
import { showWaitCursor } from '../../shell/wait-cursor';
import { EditorSession } from '../editor-session';
import { type PageRecognitionData, cropRecognition, toRecognitionData } from '../pdf/page-recognition';
import type { PdfPagePickData, PdfPagePickResult, PdfVoiceOverSettings } from '../pdf/pdf-dialogs';
import { PdfVoiceOver } from '../pdf/pdf-voice-over';
import type { PdfService } from '../pdf/pdf.service';
import { type Work, WorkUnderWay } from '../../editing/under-way/work-under-way';
import { EditorMenuService, type Target } from './editor-menu.service';

const IS_READ = 'Die PDF wird gelesen ...';

/** Puts PDF documents onto pages: as they are, page by page, or as pictures. */
@Injectable()
export class PdfInsertion {
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly session = inject(EditorSession);
  private readonly menuService = inject(EditorMenuService);
  private readonly work = inject(WorkUnderWay);
  private readonly pdfVoiceOver = inject(PdfVoiceOver);
  private readonly pictureService = inject(PictureService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly featureService = inject(FeatureService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  /** @param place the current area, unless somebody had to wait */
  async addPdf(document: File | StoredFile, place?: Target): Promise<void> {
    await this.insert(async (target) => {
      const added = await this.tell('Die PDF konnte nicht hinzugefügt werden.', async () => {
        const files = await this.takeApart(await this.read(document));
        return { files, pages: await this.addFiles(files, 'pdf', target) };
      });
      // Undefined after a failure, empty when nobody has picked a page. Speaking is told
      // separately, so the document stays on the page if that goes wrong.
      if (!added?.pages.length || !this.session.pageMode()) return;
      await this.tell('Die PDF konnte nicht versprachlicht werden.', () => this.speak(added.files, added.pages));
    }, place);
  }

  async insertPdfAsImages(document: File | StoredFile, place?: Target): Promise<void> {
    const failure = { summary: 'Einfügen fehlgeschlagen', detail: 'Beim Einfügen der PDF als Bild ist ein Fehler aufgetreten' };
    // Covers the pictures and the voice-over alike. Nothing is taken back: pictures already on the
    // page stay when a later step fails.
    await this.insert((target) => this.tell(failure, () => this.insertPictures(document, target)), place);
  }

  /** Puts pictures in the place of a document that stands on the page. */
  async convertPdfToImages({ content, cellIndex, id }: EditorContent<'PdfContent'>): Promise<void> {
    const cell = this.session.currentContentPage()?.layout.cells[cellIndex];
    if (!cell) return;
    // A file info lends its name without the ending: "Plan" becomes "Plan.pdf". With neither name
    // known it is "Dokument.pdf".
    const filename = cell.cloneFiles[id]?.filename ?? `${cell.fileInfos[id]?.fileName ?? 'Dokument'}.pdf`;
    // No place is passed on below, so insert takes the selected area. Without this switch the
    // pictures could land in another one.
    this.session.switchCell(cellIndex);
    // A file still to be stored is used directly, any other is fetched by its id.
    await this.insertPdfAsImages(cell.newFiles[id]?.file ?? { fileId: content.file, filename });
  }

  /** Whatever comes of a document belongs to the area for which it was chosen. */
  private async insert(task: (target: Target) => Promise<void>, place?: Target): Promise<void> {
    // Settled before the first wait, because people may turn to another page while the document is
    // read.
    const target = place ?? this.menuService.current;
    if (target) await this.work.run({ ...target }, () => task(target));
  }

  private async insertPictures(document: File | StoredFile, target: Target): Promise<void> {
    const { cellIndex } = target;
    const file = await this.read(document);
    const progress = signal(IS_READ);
    // The signal lets the text change while the work runs, for example to "Die PDF wird gelesen
    // ... Seite 2 von 5".
    const tell = (page: number, count: number) => progress.set(`${IS_READ} Seite ${page} von ${count}`);
    const previews = await this.whileWaiting(async () => (await this.load()).convertToPreviews(file, tell), progress);
    const picked = await this.pickPictures(file, previews, target);
    // Nobody has picked anything, or the dialog was closed.
    if (!picked.selectedFiles.length) return;
    // The document goes along as the source, so that addFiles can recognise a sound that speaks
    // it.
    const pages = await this.addFiles(await this.whileWaiting(() => this.draw(file, picked)), 'picture', target, file);
    if (!pages.length || !this.session.pageMode()) return;

    const panelSettings = this.session.settings();
    const showAiContentDetection = this.featureService.checkFeature(FeatureFlag.isAiConfigured);
    const question = { onlyFullText: false, showAiContentDetection, showAdditionalOptions: true, panelSettings };
    const settings = await this.pdfVoiceOver.ask(question);
    if (!settings) return;
    const { boxedContentAutoplay, enableFullText } = settings;
    // An undefined answer leaves the setting as it is, and missing settings stay missing.
    if (boxedContentAutoplay !== undefined) this.session.settings.update((old) => old && { ...old, boxedContentAutoplay });
    const found = await this.whileWaiting(() => this.recognise(file, settings));
    const { croppedArea, originalSize } = picked;
    const recognised = pages.flatMap((page, index) => {
      // The whole document is recognised, not just the picked pages, so results are found by their
      // page index. With 1 and 4 picked, the second page takes the result for index 4. This counts
      // on pages and picks being in the same order.
      const recognition = found.find(({ pageIndex }) => pageIndex === picked.selectedFiles[index]);
      if (!recognition) return []; // the AI service may leave out pages without text
      const isCropped = croppedArea && originalSize;
      // Each of several pictures has a page of its own.
      const place = { page, cellIndex: page === target.page ? cellIndex : 0 };
      // The same condition as in draw: the boxes have to be cropped exactly when the pictures
      // were, or they would sit in the wrong places.
      return { ...place, recognition: isCropped ? cropRecognition(recognition, croppedArea, originalSize) : recognition };
    });
    const texts = recognised.map(({ page, recognition: { fullText } }) => ({ page, fullText }));
    if (enableFullText) await this.pdfVoiceOver.speakPages(texts, settings);
    await this.pdfVoiceOver.addBoxes(recognised, settings);
  }

  private async read(document: File | StoredFile): Promise<File> {
    if (document instanceof File) return document;
    const bytes = await this.whileWaiting(async () => (await this.load()).downloadPdfBlob(document.fileId));
    // A download has no name, so it takes that of the stored file.
    return new File([bytes], document.filename, { type: bytes.type });
  }

  /**
   * One file goes into the area, several get pages of their own. Gives the pages that show them.
   * @param source of the files: a page that showed it and spoke its text has nothing left to say
   */
  private async addFiles(files: readonly File[], type: 'pdf' | 'picture', target: Target, source?: File): Promise<ContentPage[]> {
    if (files.length > 1) {
      // Asked before anything is removed: if reading the document fails, the page is still as it
      // was.
      const speech = source && (await this.speechOf(source, target));
      // An empty page makes room for the new ones.
      this.menuService.makeRoom(target);
      // Counted over all areas once the main content is gone. The speech goes too if it is all
      // that is left; next to a checkbox, say, it stays.
      const left = target.page.layout.cells.flatMap(({ contents }) => contents);
      if (speech && left.length === 1 && left[0] === speech) this.menuService.makeRoom(target, speech);
      return this.menuService.onMultipleFilesSelect(files, target.page);
    }
    if (!files.length) return [];
    // No makeRoom here: addFile does that itself once the file has been read.
    await this.menuService.addFile({ file: files[0], type }, target);
    return [target.page];
  }

  /** The sound of the page, if it says the document and no sentence of somebody's own. */
  private async speechOf(document: File, { page }: Target): Promise<EditorContent | undefined> {
    const sound = page.layout.cells[0].mainAudio;
    // A sound without transcription data wasn't spoken from a text, so there is nothing to
    // compare.
    if (!sound?.content.transcriptionData) return undefined;
    const texts = await this.whileWaiting(async () => (await this.load()).convertToBoxes(document));
    // Joined by line breaks just as in speak, and compared exactly: pages "A" and "B" match
    // "A\nB", while one changed letter makes it somebody's own text.
    return sound.content.transcriptionData.text === texts.map(({ fullText }) => fullText).join('\n') ? sound : undefined;
  }

  /** A tile has room for one page. */
  private async takeApart(file: File): Promise<File[]> {
    if (await this.whileWaiting(async () => (await this.load()).hasOnePage(file))) return [file];
    const isPage = this.session.pageMode();
    // Only pages are asked. Whoever declines keeps the document whole, with all its pages in one
    // file.
    if (isPage && !(await this.askToSplit())) return [file];
    const elements = await this.whileWaiting(async () => (await this.load()).splitPdf(file));
    const picked = await this.pick({ elements, elementType: 'PDF', allowOnlyOneImage: !isPage });
    // Picks are indexes into the split pages: [0, 2] gives the first and the third. A closed
    // dialog gives no files, and addPdf then ends quietly.
    return picked?.selectedFiles.map((index) => elements[index]) ?? [];
  }

  private async pickPictures(pdfFile: File, elements: readonly File[], { page }: Target): Promise<PdfPagePickResult> {
    // There is nothing to choose from a single page, so the dialog is left out.
    if (elements.length < 2) return { selectedFiles: [0] };
    const { columnTemplate, rowTemplate, cells } = page.layout;
    // An untouched page has one area with '1fr' both ways. Anything else was arranged by somebody
    // and takes one picture instead of being spread over new pages.
    const isModifiedLayout = cells.length > 1 || columnTemplate !== '1fr' || rowTemplate !== '1fr';
    const allowOnlyOneImage = !this.session.pageMode() || isModifiedLayout;
    return (await this.pick({ elements, elementType: 'Image', allowOnlyOneImage, pdfFile })) ?? { selectedFiles: [] };
  }

  /** @param pages show the files one by one */
  private async speak(files: readonly File[], pages: readonly ContentPage[]): Promise<void> {
    const settings = await this.pdfVoiceOver.ask({ onlyFullText: true });
    if (!settings?.enableFullText) return;
    const texts = await this.whileWaiting(async () => {
      const pdfService = await this.load();
      const found: PageRecognitionData[][] = [];
      // One after the other: each has a reader of its own, and scans are large.
      for (const file of files) found.push(await pdfService.convertToBoxes(file));
      return found;
    });
    // Texts and pages belong together by index. A file of three pages that was kept whole gives
    // one text with its parts joined by line breaks.
    const spoken = pages.map((page, index) => ({ page, fullText: texts[index].map(({ fullText }) => fullText).join('\n') }));
    await this.pdfVoiceOver.speakPages(spoken, settings);
  }

  private async recognise(file: File, settings: PdfVoiceOverSettings): Promise<PageRecognitionData[]> {
    const pdfService = await this.load();
    // Both ways give the same kind of data, so insertPictures needn't know which one was chosen.
    if (settings.enableAiContentDetection) return toRecognitionData(await pdfService.analyzePdf(file));
    return pdfService.convertToBoxesNew(file, settings.additionalOptions);
  }

  private async draw(file: File, { selectedFiles, croppedArea, originalSize }: PdfPagePickResult): Promise<File[]> {
    const pictures = await (await this.load()).convertToImages(file, selectedFiles);
    // Cropping needs the area as well as the size it was measured on. One area applies to all
    // picked pages.
    if (!croppedArea || !originalSize) return pictures;
    const cropped: File[] = [];
    for (const picture of pictures)
      cropped.push(await firstValueFrom(this.pictureService.cropPictureFile(picture, croppedArea, originalSize)));
    return cropped;
  }

  private pick(data: PdfPagePickData): Promise<PdfPagePickResult | undefined> {
    const load = () => import('../pdf/split-pdf-dialog.component').then((m) => m.SplitPdfDialogComponent);
    const header = data.allowOnlyOneImage ? 'Seite auswählen' : 'Seiten auswählen';
    const picked$ = this.dialogs.open<PdfPagePickResult>(load, { header, data });
    // Closing the dialog without a choice ends the stream without a value. The default turns that
    // into undefined, where firstValueFrom would otherwise reject.
    return this.work.whileOpen(firstValueFrom<PdfPagePickResult, undefined>(picked$, { defaultValue: undefined }));
  }

  private askToSplit(): Promise<boolean> {
    const answer$ = this.confirmationHelper.getConfirmation('Soll die PDF in einzelne Seiten geteilt werden?', 'PDF teilen');
    // Closing the question counts as a no.
    return this.work.whileOpen(firstValueFrom(answer$, { defaultValue: false }));
  }

  /** The reader of documents is large. */
  private async load(): Promise<PdfService> {
    // Loaded on first use, which is why the import above is for the type alone. After the await
    // inject() no longer works, so the injector was kept for this.
    return this.injector.get((await import('../pdf/pdf.service')).PdfService);
  }

  private async whileWaiting<Result>(work: () => Promise<Result>, text: Work['text'] = IS_READ): Promise<Result> {
    const endWaiting = showWaitCursor(this.document);
    // The cursor goes back in either case, also when the work fails.
    return this.work.run({ text }, () => work().finally(endWaiting));
  }

  private async tell<Result>(failure: Failure, work: () => Promise<Result>): Promise<Result | undefined> {
    try {
      return await work();
    } catch (error) {
      showFailure(this.toastService, failure, error);
      // The error goes no further, so the work around it ends normally and has to be told of the
      // failure here. Callers just see undefined.
      this.work.noteFailure();
      return undefined;
    }
  }
}
