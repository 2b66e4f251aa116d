/*
 * Carries out what a user does to one content of the open page: removing, copying, changing it,
 * editing it in a dialog, or having a PDF spoken. Changes go straight into the content's record,
 * and session.contentUpdate$ is sent after them, so that whoever listens finds the new state.
 * Answers from ContentDialogs arrive through subscribe; a cancelled dialog ends without a value,
 * and nothing changes. Copying and speaking may have to wait for files, so they take hold of their
 * page before they wait and end on that one, whichever is open by then.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom } from 'rxjs';
import { locationOfCopy } from '../../canvas/geometry/content-fitting';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import { KonvaService } from '../../canvas/konva.service';
import { TransformerService } from '../../canvas/transformer.service';
import { action } from '../../core/dialogs/action';
import { lazyInstance } from '../../core/platform/lazy-instance';
import type { BoxType, WithThumbnail } from '../../model/editor/content-requests';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { playOrder } from '../../editing/content-kinds/shared/new-box';
import { BoxedContentService } from '../contents/boxed-content.service';
import { ContentManagementService } from '../contents/content-management.service';
import { EditorSession } from '../editor-session';
import { FileChangeService } from '../files/file-change.service';
import { copyBox } from '../pages/copy-page';
import { PdfVoiceOver } from '../pdf/pdf-voice-over';
import type { BoxedContentPlayOptions } from '../pictures/boxes/boxed-content-play-dialog.component';
import type { BoxedContentStyleChange, BoxedContentStyleData } from '../pictures/boxes/boxed-content-style-dialog.component';
import { type EditedTaskType, TaskEditors, isEditedTask } from '../task-editors/task-editors';
import { WebPages } from '../web-pages/web-pages';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { ContentDialogs, type DialogName } from './content-dialogs';
import { isOrderedBox, nextOrder } from './play-order';

type Framed = EditorContent<BoxType>;

/** What the rows of the property table do with their contents. All of it changes the open page; the editor stores it. */
@Injectable()
export class ContentActions {
  private readonly session = inject(EditorSession);
  private readonly konvaService = inject(KonvaService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly transformerService = inject(TransformerService);
  private readonly boxedContentService = inject(BoxedContentService);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly fileChangeService = inject(FileChangeService);
  /**
   * Loaded by a dynamic import, so the PDF code is fetched when a document is first read and not
   * with the editor.
   */
  private readonly pdfService$ = lazyInstance(() => import('../pdf/pdf.service').then((m) => m.PdfService));
  private readonly pdfVoiceOver = inject(PdfVoiceOver);
  private readonly work = inject(WorkUnderWay);
  private readonly contentDialogs = inject(ContentDialogs);
  private readonly taskEditors = inject(TaskEditors);
  private readonly webPages = inject(WebPages);

  /** Has the texts of a document spoken, as the sound of its page. */
  readonly transcribePdf = action((content: EditorContent<'PdfContent'>) => this.speakPdf(content), {
    failure: 'Das Dokument konnte nicht gelesen werden.',
  });

  removeContent(content: EditorContent): void {
    const { session } = this;
    const [page, canvas] = [session.currentContentPage(), session.konvaData()];
    if (!page) return;
    // Deselected before the removal, while the content is still on the canvas, so the transformer
    // doesn't keep hold of something that is gone.
    if (canvas?.transformer) this.transformerService.deselectAll(canvas.transformer);
    this.contentManagementService.removeContent(page, content, canvas);
    this.konvaService.currentContent = undefined;
    session.contentUpdate$.next();
  }

  /** Copies of fields lie beside their original, others over it. Links and clips aren't copied. */
  duplicateContent(content: EditorContent): void {
    // There is no default: a kind that isn't listed is passed over silently, so a new kind of box
    // has to be added here before it can be copied.
    switch (content.type) {
      case 'BoxedAudioContent':
      case 'BoxedVideoContent':
      case 'BoxedPictureContent':
        return this.duplicate(content);
      case 'CheckboxContent':
      case 'InputboxContent':
        return this.duplicate(content, true);
    }
  }

  onTextContentChange(content: EditorContent<'TextContent'>): void {
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    // Without a canvas there is nothing to redraw, but the update is sent all the same, because
    // the record has changed.
    if (page && canvas) this.konvaService.updateTextContent(canvas, page, content);
    this.session.contentUpdate$.next();
  }

  onCheckboxContentChange(content: EditorContent<'CheckboxContent'>): void {
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    if (page && canvas) this.konvaService.updateCheckboxContent(canvas, page, content);
    this.session.contentUpdate$.next();
  }

  /** The boxes on the picture follow it. */
  onPictureContentChange(content: EditorContent<'PictureContent'>): void {
    // Pictures from the media pool were once stored without a size; nobody would see them when they are scaled.
    content.content.style.size ||= 100;
    // Comes after the default above, as the scaling reads the content. A size of 0 counts as
    // missing there, too, and becomes 100.
    this.konvaScalingService.rescalePanelPicture(this.session.konvaData(), content);
    this.session.contentUpdate$.next();
  }

  setAutomaticTransitionAudio(isAutomaticTransitionAudio: boolean): void {
    // A new object, not a changed one: a signal tells its readers only when the reference differs.
    // Settings that aren't there yet stay as they are.
    this.session.settings.update((settings) => settings && { ...settings, isAutomaticTransitionAudio });
  }

  /** A frame of null is the panel's. */
  onOpenBoxedStyleDialog(content: EditorContent): void {
    const box = content as Framed;
    const panelSettings = this.session.settings();
    const data: BoxedContentStyleData = { style: box.content.style, panelSettings };
    this.contentDialogs
      .open<BoxedContentStyleChange>('frame', { header: 'Rahmeneinstellungen', data, closable: false })
      .subscribe(({ style }) => {
        // The style has to be in the record before updateBoxDesign runs, since that is handed the
        // box and not the style.
        box.content.style = style;
        this.boxedContentService.updateBoxDesign(box, false, panelSettings);
        this.session.contentUpdate$.next();
      });
  }

  onOpenBoxedPlayDialog(content: EditorContent): void {
    if (!isOrderedBox(content)) return;
    // Just the two options go to the dialog, in an object of their own, so nothing reaches the
    // record until change() merges the answer.
    const { playWithPreviousSimultaneously, playAfterDelay } = content.content;
    const data: BoxedContentPlayOptions = { playWithPreviousSimultaneously, playAfterDelay };
    this.contentDialogs
      .open<BoxedContentPlayOptions>('playOrder', { header: 'Abspielreihenfolge', data, closable: false })
      .subscribe((changes) => this.change(content, changes));
  }

  /** In the dialog of its kind, which gives the new record. */
  edit(content: EditorContent, dialog: DialogName): void {
    // Tasks and web contents have editors of their own, and for them the dialog's name is ignored.
    // They must be sorted out first, or they would end up in the general dialog below, whose
    // answer is merely merged into the record.
    if (isEditedTask(content)) return this.editTask(content);
    if (content.type === 'WebContent') return void this.webPages.change(content);
    const { session } = this;
    const data = {
      content: content.content,
      page: session.currentContentPage(),
      cellIndex: content.cellIndex,
      pageMode: session.pageMode(),
    };
    this.open<object>(dialog, 'Bearbeiten', data).subscribe((record) => this.change(content, record));
  }

  private editTask<Type extends EditedTaskType>(content: EditorContent<Type>): void {
    const { session } = this;
    // Page and cell are looked up before the editor opens, and the answer is written to these, not
    // to whatever is open when it comes.
    const page = session.currentContentPage();
    const cell = page?.layout.cells[content.cellIndex];
    if (!cell) return;
    this.taskEditors
      .open<EditedTaskType>(content.type, {
        content: content.content,
        files: cell.newTaskContentFiles[content.id]?.files,
        enablePictureZoom: page.enableTaskPictureZoom,
        panelSettings: session.settings(),
      })
      .subscribe((result) => {
        // The record is replaced here, not merged as in change(), so a reference to the old
        // content.content is out of date from now on. The files are kept under the content's id,
        // where the next opening of the editor finds them again.
        content.content = result.content as typeof content.content;
        cell.newTaskContentFiles[content.id] = { type: content.type, files: result.files };
        // An answer without this key leaves the page's setting alone; a plain assignment would
        // overwrite it with undefined.
        if ('enablePictureZoom' in result) page.enableTaskPictureZoom = result.enablePictureZoom;
        // Has to follow the assignment above, since it reads the thumbnail from the new record.
        this.showThumbnail(content);
        session.contentUpdate$.next();
      });
  }

  /** On the canvas stands what the task looks like now. */
  private showThumbnail(task: EditorContent<EditedTaskType>): void {
    // An open question has its thumbnail at the answer of its first question, the other tasks at
    // their own record. Either can be missing, and then the canvas keeps what it shows.
    const shown: WithThumbnail | null | undefined =
      task.type === 'OpenEndedQuestionTaskContent' ? task.content.questions[0]?.answer : task.content;
    const picture = shown?.thumbnailObject;
    if (picture) void this.fileChangeService.loadPicture(picture, task as EditorContent, this.session.konvaData());
  }

  private async speakPdf(pdfContent: EditorContent<'PdfContent'>): Promise<void> {
    const { id, cellIndex, content } = pdfContent;
    const page = this.session.pageOf(pdfContent as EditorContent);
    if (!page) return;
    const voice = await this.pdfVoiceOver.ask({ onlyFullText: true });
    // No voice means that nobody chose one; the settings are still untouched at this point.
    if (!voice) return;
    if (!this.session.pageMode()) this.setAutomaticTransitionAudio(false); // else saving would speak the tile's name instead
    await this.work.run({ text: 'Die PDF wird versprachlicht ...', page, cellIndex: 0 }, async () => {
      const pdfService = await firstValueFrom(this.pdfService$);
      // A file that was chosen but isn't stored yet comes first; otherwise the stored one is
      // downloaded.
      const pdf = page.layout.cells[cellIndex].newFiles[id]?.file ?? (await pdfService.downloadPdfBlob(content.file));
      const texts = await pdfService.convertToBoxes(pdf);
      // Boxes with "A" and "B" give "A\nB". ContentFiles joins them in the same way when it looks
      // for this text in the page's sounds, so the two have to stay alike.
      await this.pdfVoiceOver.speakPages([{ page, fullText: texts.map(({ fullText }) => fullText).join('\n') }], voice);
    });
  }

  /** What a dialog changes is seen at once, also on the canvas. */
  private change(content: EditorContent, changes: object): void {
    // Merges into the existing record: fields that the answer doesn't name keep their values, and
    // references to the record stay valid.
    Object.assign(content.content, changes);
    this.session.contentUpdate$.next();
  }

  private open<Result>(name: DialogName, header: string, data: unknown): Observable<Result> {
    // The header is only a default, because ContentDialogs spreads its own windows last:
    // "Bearbeiten" for GameContent becomes "Spielauswahl".
    return this.contentDialogs.open<Result>(name, { header, data });
  }

  /** A new file that is still being read belongs to the copy, too. */
  private duplicate(content: Framed, isBelow = false): void {
    const [{ session, work }, page] = [this, this.session.currentContentPage()];
    if (!page) return;
    // With no work under way for the box it is copied at once. Otherwise the copy would lack the
    // file that is still being read, so it waits for that to finish.
    if (!work.isFor(content)) return this.addCopy(content, page, isBelow);
    void work.run({ text: 'Die Box wird kopiert ...' }, async () => {
      await work.whileOpen(work.finishFor(content));
      // The box may have been deleted during the wait; then no page has it any more, and nothing
      // is copied.
      if (session.pageOf(content)) this.addCopy(content, page, isBelow);
    });
  }

  private addCopy(content: Framed, page: ContentPage, isBelow: boolean): void {
    const { session } = this;
    const canvas = session.canvasOf(page);
    // Asked before the copy exists, so the copy's own order can't count towards it.
    const order = nextOrder(page, content.cellIndex);
    const copy = copyBox(page, content);
    if (isBelow) {
      // The places of all boxes on the same picture go along, the original's included, so that
      // locationOfCopy can take them into account. Without a parent there are none.
      const others = content.parentContent?.childrenContents.map((box) => box.content.location);
      copy.content.location = locationOfCopy(copy.content.location, others);
    }
    if (isOrderedBox(copy)) {
      // It plays at the end, and as new boxes do.
      Object.assign(copy.content, playOrder(), { order });
      // Only some kinds have these two fields. The checks keep them from being added to a record
      // that doesn't know them.
      if ('transparencyMode' in copy.content) copy.content.transparencyMode = false;
      if ('scaling' in copy.content) copy.content.scaling = 0.25;
    }
    // The old selection is cleared before the copy is added, or the reset would take away the
    // selection of the new box as well. A page without a canvas gets its copy without any drawing.
    if (canvas) session.resetSelectedContents();
    if (canvas) this.konvaService.addSelectedBox(canvas, copy, page, session.settings());
    session.contentUpdate$.next();
  }
}
