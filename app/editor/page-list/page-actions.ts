import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UploadService } from '../../core/media/files/upload.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { type ContentPage, createEditorPage, hasAnyContent } from '../../model/editor/content-page';
import { openEndedQuestionKind } from '../../editing/content-kinds/open-ended-question/open-ended-question-kind';
import { h5pKind } from '../../editing/content-kinds/h5p/h5p-kind';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { EditorSelectionService } from '../contents/editor-selection.service';
import { EditorSession } from '../editor-session';
import type { PageSettingsData } from '../page-settings/page-settings-dialog.component';
import type { PageTemplateDialogData } from '../page-templates/page-template-dialog.component';
import type { PageTemplateSelectionData } from '../page-templates/page-template-selection-dialog.component';
import { type PageTemplateCreateRequest, PageTemplateService } from '../page-templates/page-template.service';
import { duplicatePage } from '../pages/copy-page';
import { EditorLoading, surveysIn } from '../screen/editor-loading';
import { EditorSaving } from '../screen/editor-saving';
import { followUpPeriod } from './page-period';

/** Answers keep no more of a survey's name. */
const NAME_LENGTH = 50;
const IS_COPIED = 'Die Seite wird kopiert ...';

/** What people do with whole pages. The page that comes of it is shown next. */
@Injectable()
export class PageActions {
  private readonly session = inject(EditorSession);
  private readonly loading = inject(EditorLoading);
  private readonly saving = inject(EditorSaving);
  private readonly work = inject(WorkUnderWay);
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly pageTemplateService = inject(PageTemplateService);
  private readonly uploadService = inject(UploadService);
  private readonly surveyService = inject(SurveyService);
  private readonly panelService = inject(PanelService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  /** Somebody may paste before it is done. */
  private copying?: Promise<void>;

  onNewPage(): void {
    this.addPage(createEditorPage(), this.session.currentContentPage());
  }

  movePageToStart(page: ContentPage): void {
    this.movePage(page, 0);
  }

  movePageToEnd(page: ContentPage): void {
    this.movePage(page, this.session.contentPages().length - 1);
  }

  movePage(page: ContentPage, index: number): void {
    this.session.movePage(page, index);
    this.session.switchPage(page);
  }

  removePageContent(page: ContentPage): void {
    for (const { mainSurvey } of page.layout.cells) this.surveyService.removeLink(mainSurvey?.content);
    this.session.removePage(page);
  }

  /** The copy stands behind the original. */
  async duplicatePage(page: ContentPage): Promise<void> {
    this.session.switchPage(page);
    await this.addCopyOf(page, page);
  }

  /** For the clipboard, which also reaches other panels. */
  async copyPage(page: ContentPage): Promise<void> {
    const { session } = this;
    session.switchPage(page);
    this.copying = this.work.run({ text: IS_COPIED }, async () => {
      await this.work.whileOpen(this.work.finishFor(page));
      await this.editorSelectionService.copyPage(page, session.contentPages().indexOf(page));
    });
    await this.copying;
  }

  /** @param page behind which the copied one comes, or in whose place if it is empty */
  async pastePage(page: ContentPage): Promise<void> {
    this.session.switchPage(page);
    await this.copying;
    const { copiedContentPage } = this.editorSelectionService;
    if (!copiedContentPage) {
      this.toastService.error('Fehler', 'Kein Seite zum Einfügen ausgewählt', 5000);
      return;
    }
    if (!(await this.addCopyOf(copiedContentPage, page, true))) return;
    this.toastService.success('Eingefügt', 'Die Seite wurde erfolgreich eingefügt');
    await this.warnOfForeignAttachments(copiedContentPage);
  }

  /** Viewers only see links to documents of the panel itself. */
  private async warnOfForeignAttachments({ layout }: ContentPage): Promise<void> {
    const links = layout.cells.flatMap(({ contents }) =>
      contents.flatMap((each) => (each.type === 'BoxedLinkContent' ? each.content : [])),
    );
    const documents = links.flatMap(({ attachmentId }) => attachmentId ?? []);
    if (!documents.length) return;
    const { attachments } = await firstValueFrom(this.panelService.getById(this.session.panel()!.id));
    if (documents.every((document) => attachments.some(({ id }) => id === document))) return;
    const detail = 'Ein Link führt zu einem Anhang einer anderen Taste. Wählen Sie für ihn einen Anhang dieser Taste aus.';
    this.toastService.warn('Link ist für Betrachter unsichtbar', detail, 15_000);
  }

  openPageSettingsDialog(contentPage: ContentPage): void {
    const settings = this.session.settings();
    if (!settings) return;
    this.dialogs
      .open<PageSettingsData, PageSettingsData>(
        () => import('../page-settings/page-settings-dialog.component').then((m) => m.PageSettingsDialogComponent),
        { header: 'Seiteneinstellungen', width: '44rem', data: { settings, contentPage } },
      )
      .subscribe(() => this.session.contentUpdate$.next());
  }

  /** The service copies the stored page, so the editor saves before. */
  async openTemplateCreationDialog(page: ContentPage): Promise<void> {
    const data: PageTemplateDialogData = { panelId: this.session.panel()!.id, index: this.session.contentPages().indexOf(page) };
    const request = await this.askFor<PageTemplateCreateRequest>(
      this.dialogs.open(() => import('../page-templates/page-template-dialog.component').then((m) => m.PageTemplateDialogComponent), {
        header: 'Seitenvorlage erstellen',
        data,
      }),
    );
    if (!request) return;
    await this.saving.saveAndStay(async (sent) => {
      const index = sent.indexOf(page); // pages that were still being made may have come before it
      if (index >= 0) await this.createTemplate({ ...request, index });
    });
  }

  private async createTemplate(request: PageTemplateCreateRequest): Promise<void> {
    try {
      await firstValueFrom(this.pageTemplateService.createTemplate(request));
      this.toastService.success('Vorlage erstellt', `Die Vorlage ${request.name} wurde erfolgreich erstellt`);
      const stored = this.session.contentPages()[request.index];
      if (stored && (await this.separateExercises(stored))) await this.saving.storePages();
    } catch (error) {
      showFailure(this.toastService, { summary: 'Erstellung fehlgeschlagen', detail: 'Vorlage konnte nicht erstellt werden' }, error);
    }
  }

  /** Inserts a template behind the current page, and in the place of an empty last one. */
  onOpenTemplates(): void {
    const { session } = this;
    const current = session.currentContentPage();
    const isReplaced = !!current && current === this.emptyLastPage;
    // Others that are still being made may arrive among them.
    let pagesBefore = session.contentPages().slice(0, session.currentContentPageIndex() + 1);
    const displayTime = isReplaced ? (current.displayTimeString ?? null) : followUpPeriod(current?.displayTimeString);
    const data: PageTemplateSelectionData = {
      panelId: session.panel()!.id,
      initiateSave: (insert) =>
        this.saveWithoutEmptyEnd(async (sent) => {
          const position = Math.max(-1, ...pagesBefore.map((page) => sent.indexOf(page))) + 1;
          pagesBefore = session.contentPages().slice(0, position); // read anew: people may have to try again
          if (await insert(position)) await this.showInserted(position, displayTime);
        }),
    };
    this.dialogs
      .open(
        () => import('../page-templates/page-template-selection-dialog.component').then((m) => m.PageTemplateSelectionDialogComponent),
        { header: 'Vorlagen', width: '56rem', data },
      )
      .subscribe();
  }

  private async showInserted(position: number, displayTime: string | null): Promise<void> {
    const { session } = this;
    if (!(await this.loading.reload())) return;
    const inserted = session.contentPages()[position];
    if (!inserted) return;
    session.switchPage(inserted);
    // Stored at once: whoever leaves without saving would leave a page to viewers that nobody meant to make.
    const isRenamed = this.nameSurveys(inserted);
    const isChanged = (await this.separateExercises(inserted)) || isRenamed;
    // When and how long it was shown belongs to the page of which the template was made.
    const isTimed = (inserted.displayTimeString ?? null) !== displayTime || inserted.interval != null;
    if (isTimed) Object.assign(inserted, { displayTimeString: displayTime, interval: undefined });
    if (isChanged || isTimed) await this.saving.storePages();
    await this.warnOfForeignAttachments(inserted);
  }

  private get emptyLastPage(): ContentPage | undefined {
    const last = this.session.contentPages().at(-1);
    return last && !hasAnyContent(last.layout) ? last : undefined;
  }

  /** Viewers would get an empty last page to see. It comes back when nothing could be saved. */
  private async saveWithoutEmptyEnd(next: (sent: readonly ContentPage[]) => Promise<void>): Promise<void> {
    const { session, emptyLastPage: empty } = this;
    const current = session.currentContentPage();
    if (empty) session.removeIfEmpty(empty);
    const outcome = await this.saving.saveAndStay(next);
    if (empty && outcome !== 'saved') {
      session.bringBack(empty);
      session.switchPage(current);
    }
  }

  /** The service gives the copy of a page the same exercises and questions: whoever changed or answered one would do so to both. */
  private async separateExercises({ layout }: ContentPage): Promise<boolean> {
    const exercises = layout.cells.flatMap(({ mainH5pTask }) => mainH5pTask?.content ?? []);
    try {
      for (const exercise of exercises) await h5pKind.becomeCopy!(exercise, this.uploadService);
    } catch (error) {
      const detail = 'Wer sie ändert, ändert auch die andere Seite.';
      showFailure(this.toastService, { summary: 'Die Übung konnte nicht kopiert werden', detail }, error);
    }
    const questions = layout.cells.flatMap(({ mainOpenEndedQuestionTask }) => mainOpenEndedQuestionTask?.content ?? []);
    for (const task of questions) await openEndedQuestionKind.becomeCopy!(task, this.uploadService);
    return exercises.length + questions.length > 0;
  }

  /** Answers to a survey are told apart by this name alone: each copy needs its own. */
  private nameSurveys(page: ContentPage): boolean {
    const others = surveysIn(this.session.contentPages().filter((other) => other !== page));
    let isChanged = false;
    for (const survey of surveysIn([page])) {
      const nameWith = (end: string) => survey.name.slice(0, NAME_LENGTH - end.length) + end;
      const isTaken = (name: string) =>
        others.some((other) => other.surveyId === survey.surveyId && other.name.slice(0, NAME_LENGTH) === name);
      let name = nameWith('');
      for (let number = 2; isTaken(name); number++) name = nameWith(` ${number}`);
      isChanged ||= name !== survey.name;
      survey.name = name;
    }
    this.surveyService.existingLinks = [...others, ...surveysIn([page])].map(({ surveyId, name }) => ({ surveyId, name }));
    return isChanged;
  }

  private askFor<Result>(answer$: Parameters<typeof firstValueFrom<Result>>[0]): Promise<Result | undefined> {
    return firstValueFrom<Result, undefined>(answer$, { defaultValue: undefined });
  }

  /** Exercises are copied by their service, which may take a while. */
  private async addCopyOf(source: ContentPage, place: ContentPage, isPasted = false): Promise<boolean> {
    try {
      await this.work.run({ text: IS_COPIED }, async () => {
        await this.work.whileOpen(this.work.finishFor(source));
        const copy = await this.work.whileOpen(duplicatePage(source, this.uploadService));
        copy.layout.id = place.layout.id; // that of another panel means nothing here
        this.nameSurveys(copy);
        if (isPasted && !hasAnyContent(place.layout)) this.session.addPages([copy], place);
        else this.addPage(copy, place);
      });
      return true;
    } catch (error) {
      showFailure(this.toastService, 'Die Seite konnte nicht kopiert werden.', error);
      return false;
    }
  }

  /** A page behind one that is shown for a certain time only is shown after that. */
  private addPage(page: ContentPage, place: ContentPage | undefined): void {
    page.displayTimeString = followUpPeriod(place?.displayTimeString);
    this.session.addPage(page, place);
  }
}
