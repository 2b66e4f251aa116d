import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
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
import { ContentManagementService } from '../contents/content-management.service';
import { EditorSession } from '../editor-session';
import { type PageRecognitionData, cropRecognition, toRecognitionData } from '../pdf/page-recognition';
import type { PdfPagePickData, PdfPagePickResult, PdfVoiceOverSettings } from '../pdf/pdf-dialogs';
import { PdfVoiceOver } from '../pdf/pdf-voice-over';
import type { PdfService } from '../pdf/pdf.service';
import { EditorMenuService } from './editor-menu.service';

/** Puts PDF documents onto pages: as they are, page by page, or as pictures. */
@Injectable()
export class PdfInsertion {
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly session = inject(EditorSession);
  private readonly menuService = inject(EditorMenuService);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly pdfVoiceOver = inject(PdfVoiceOver);
  private readonly pictureService = inject(PictureService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly featureService = inject(FeatureService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  /** Gives nothing when it can't be had; people are told. */
  async download({ fileId, filename }: StoredFile): Promise<File | undefined> {
    return this.tell('Die PDF konnte nicht geladen werden.', async () => {
      const bytes = await (await this.load()).downloadPdfBlob(fileId);
      return new File([bytes], filename, { type: bytes.type });
    });
  }

  /** @param replaced what goes as soon as the document is there */
  async addPdf(file: File | undefined, replaced?: EditorContent): Promise<void> {
    const added = await this.tell('Die PDF konnte nicht hinzugefügt werden.', async () => {
      const files = file ? await this.takeApart(file) : [];
      return { files, pages: await this.addFiles(files, 'pdf', replaced) };
    });
    if (!added?.pages.length || !this.session.pageMode()) return;
    await this.tell('Die PDF konnte nicht versprachlicht werden.', () => this.speak(added.files, added.pages));
  }

  /** @param replaced what goes as soon as the pictures are there */
  async insertPdfAsImages(file: File, replaced?: EditorContent): Promise<void> {
    const failure = { summary: 'Einfügen fehlgeschlagen', detail: 'Beim Einfügen der PDF als Bild ist ein Fehler aufgetreten' };
    await this.tell(failure, async () => {
      const pdfService = await this.load();
      const elements = await this.whileWaiting(() => pdfService.convertToImages(file));
      const picked = await this.pickPictures(file, elements);
      const pages = await this.addFiles(await this.cropped(elements, picked), 'picture', replaced);
      if (!pages.length || !this.session.pageMode()) return;

      const [cellIndex, panelSettings] = [this.session.cellIndex(), this.session.settings()];
      const showAiContentDetection = this.featureService.checkFeature(FeatureFlag.isAiConfigured);
      const question = { onlyFullText: false, showAiContentDetection, showAdditionalOptions: true, panelSettings };
      const settings = await this.pdfVoiceOver.ask(question);
      if (!settings) return;
      const { boxedContentAutoplay, enableFullText } = settings;
      if (boxedContentAutoplay !== undefined) this.session.settings.update((old) => old && { ...old, boxedContentAutoplay });
      const found = await this.whileWaiting(() => this.recognise(file, settings));
      const { croppedArea, originalSize } = picked;
      const recognised = pages.flatMap((page, index) => {
        const recognition = found.find(({ pageIndex }) => pageIndex === picked.selectedFiles[index]);
        if (!recognition) return []; // the AI service may leave out pages without text
        const isCropped = croppedArea && originalSize;
        return { page, cellIndex, recognition: isCropped ? cropRecognition(recognition, croppedArea, originalSize) : recognition };
      });
      const texts = recognised.map(({ page, recognition: { fullText } }) => ({ page, fullText }));
      if (enableFullText) await this.pdfVoiceOver.speakPages(texts, settings);
      await this.pdfVoiceOver.addBoxes(recognised, settings);
    });
  }

  /** Puts pictures in the place of a document that stands on the page. */
  async convertPdfToImages({ content, cellIndex, id }: EditorContent<'PdfContent'>): Promise<void> {
    const cell = this.session.currentContentPage()?.layout.cells[cellIndex];
    const replaced = cell?.contents.find((other) => other.id === id);
    const filename = cell?.cloneFiles[id]?.filename ?? `${cell?.fileInfos[id]?.fileName ?? 'Dokument'}.pdf`;
    const file = cell?.newFiles[id]?.file ?? (await this.download({ fileId: content.file, filename }));
    if (!file || !replaced) return;
    this.session.switchCell(cellIndex);
    await this.insertPdfAsImages(file, replaced);
  }

  /** One file goes into the current area, several get pages of their own. Gives the pages that show them. */
  private async addFiles(files: readonly File[], type: 'pdf' | 'picture', replaced?: EditorContent): Promise<ContentPage[]> {
    const page = this.session.currentContentPage();
    if (files.length > 1) {
      // An empty page makes room for the new ones.
      if (page && replaced) this.contentManagementService.removeContent(page, replaced, this.session.canvasOf(page));
      return this.menuService.onMultipleFilesSelect(files);
    }
    if (!files.length || !page) return [];
    await this.menuService.addFile({ file: files[0], type }, { replaced });
    return [page];
  }

  /** A tile has room for one page. */
  private async takeApart(file: File): Promise<File[]> {
    const pdfService = await this.load();
    if (await pdfService.hasOnePage(file)) return [file];
    const isPage = this.session.pageMode();
    if (isPage && !(await this.askToSplit())) return [file];
    const elements = await pdfService.splitPdf(file);
    const picked = await this.pick({ elements, elementType: 'PDF', allowOnlyOneImage: !isPage });
    return picked?.selectedFiles.map((index) => elements[index]) ?? [];
  }

  private async pickPictures(pdfFile: File, elements: readonly File[]): Promise<PdfPagePickResult> {
    if (elements.length < 2) return { selectedFiles: [0] };
    const { columnTemplate, rowTemplate, cells } = this.session.currentContentPage()?.layout ?? { cells: [] };
    const isModifiedLayout = cells.length > 1 || columnTemplate !== '1fr' || rowTemplate !== '1fr';
    const allowOnlyOneImage = !this.session.pageMode() || isModifiedLayout;
    return (await this.pick({ elements, elementType: 'Image', allowOnlyOneImage, pdfFile })) ?? { selectedFiles: [] };
  }

  /** @param pages show the files one by one */
  private async speak(files: readonly File[], pages: readonly ContentPage[]): Promise<void> {
    const settings = await this.pdfVoiceOver.ask({ onlyFullText: true });
    if (!settings?.enableFullText) return;
    const pdfService = await this.load();
    const spoken = pages.map(async (page, index) => {
      const texts = await pdfService.convertToBoxes(files[index]);
      return { page, fullText: texts.map(({ fullText }) => fullText).join('\n') };
    });
    await this.pdfVoiceOver.speakPages(await Promise.all(spoken), settings);
  }

  private async recognise(file: File, settings: PdfVoiceOverSettings): Promise<PageRecognitionData[]> {
    const pdfService = await this.load();
    if (settings.enableAiContentDetection) return toRecognitionData(await pdfService.analyzePdf(file));
    return pdfService.convertToBoxesNew(file, settings.additionalOptions);
  }

  private cropped(elements: readonly File[], { selectedFiles, croppedArea, originalSize }: PdfPagePickResult): Promise<File[]> {
    const pictures = selectedFiles.map((index) => elements[index]);
    if (!croppedArea || !originalSize) return Promise.resolve(pictures);
    return Promise.all(pictures.map((picture) => firstValueFrom(this.pictureService.cropPictureFile(picture, croppedArea, originalSize))));
  }

  private pick(data: PdfPagePickData): Promise<PdfPagePickResult | undefined> {
    const load = () => import('../pdf/split-pdf-dialog.component').then((m) => m.SplitPdfDialogComponent);
    const header = data.allowOnlyOneImage ? 'Seite auswählen' : 'Seiten auswählen';
    const picked$ = this.dialogs.open<PdfPagePickResult>(load, { header, data });
    return firstValueFrom<PdfPagePickResult, undefined>(picked$, { defaultValue: undefined });
  }

  private askToSplit(): Promise<boolean> {
    const answer$ = this.confirmationHelper.getConfirmation('Soll die PDF in einzelne Seiten geteilt werden?', 'PDF teilen');
    return firstValueFrom(answer$, { defaultValue: false });
  }

  /** The reader of documents is large. */
  private async load(): Promise<PdfService> {
    return this.injector.get((await import('../pdf/pdf.service')).PdfService);
  }

  private async whileWaiting<Result>(work: () => Promise<Result>): Promise<Result> {
    const endWaiting = showWaitCursor(this.document);
    return work().finally(endWaiting);
  }

  private async tell<Result>(failure: Failure, work: () => Promise<Result>): Promise<Result | undefined> {
    try {
      return await work();
    } catch (error) {
      showFailure(this.toastService, failure, error);
      return undefined;
    }
  }
}
