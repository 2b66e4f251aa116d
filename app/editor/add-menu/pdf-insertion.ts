import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { Dialogs } from '../../core/dialogs/dialogs';
import { type Failure, showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { PickedPoolFile } from '../../core/media/files/media-pool-insert.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import type { EditorContent } from '../../model/editor/editor-content';
import { showWaitCursor } from '../../shell/wait-cursor';
import { EditorSession } from '../editor-session';
import type { PdfPagePickData, PdfPagePickResult } from '../pdf/pdf-dialogs';
import type { PdfService } from '../pdf/pdf.service';
import { EditorMenuService } from './editor-menu.service';

/** Puts PDF documents onto pages: as they are, page by page, or as pictures. */
@Injectable()
export class PdfInsertion {
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly session = inject(EditorSession);
  private readonly menuService = inject(EditorMenuService);
  private readonly pictureService = inject(PictureService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  /** Gives nothing when it can't be had; people are told. */
  async download({ fileId, filename }: PickedPoolFile): Promise<File | undefined> {
    return this.tell('Die PDF konnte nicht geladen werden.', async () => {
      const bytes = await (await this.load()).downloadPdfBlob(fileId);
      return new File([bytes], filename, { type: bytes.type });
    });
  }

  /** @param replaced what goes as soon as the document is there */
  async addPdf(file: File | undefined, replaced?: EditorContent): Promise<void> {
    const files = file && (await this.tell('Die PDF konnte nicht geöffnet werden.', () => this.takeApart(file)));
    if (files?.length === 1) await this.menuService.addFile({ file: files[0], type: 'pdf' }, { replaced });
    else if (files) await this.menuService.onMultipleFilesSelect(files);
  }

  async insertPdfAsImages(file: File): Promise<void> {
    const failure = { summary: 'Einfügen fehlgeschlagen', detail: 'Beim Einfügen der PDF als Bild ist ein Fehler aufgetreten' };
    const endWaiting = showWaitCursor(this.document);
    try {
      await this.tell(failure, async () => {
        const pictures = await this.pickPictures(file, await (await this.load()).convertToImages(file));
        if (pictures.length === 1) await this.menuService.addFile({ file: pictures[0], type: 'picture' });
        else await this.menuService.onMultipleFilesSelect(pictures);
      });
    } finally {
      endWaiting();
    }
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

  private async pickPictures(pdfFile: File, elements: File[]): Promise<File[]> {
    if (elements.length < 2) return elements;
    const { columnTemplate, rowTemplate, cells } = this.session.currentContentPage()?.layout ?? { cells: [] };
    const isModifiedLayout = cells.length > 1 || columnTemplate !== '1fr' || rowTemplate !== '1fr';
    const allowOnlyOneImage = !this.session.pageMode() || isModifiedLayout;
    const picked = await this.pick({ elements, elementType: 'Image', allowOnlyOneImage, pdfFile });
    if (!picked) return [];
    const { selectedFiles, croppedArea, originalSize } = picked;
    const pictures = selectedFiles.map((index) => elements[index]);
    if (!croppedArea || !originalSize) return pictures;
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

  private async tell<Result>(failure: Failure, work: () => Promise<Result>): Promise<Result | undefined> {
    try {
      return await work();
    } catch (error) {
      showFailure(this.toastService, failure, error);
      return undefined;
    }
  }
}
