import { HttpErrorResponse } from '@angular/common/http';
import { DOCUMENT, DestroyRef, Injectable, Injector, afterNextRender, computed, inject, signal } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { EditingHistoryService } from '../../core/boards/editing-history.service';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { PanelService } from '../../core/boards/panel.service';
import { ParentGridCache } from '../../core/boards/parent-grid-cache';
import { Dialogs } from '../../core/dialogs/dialogs';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { BackgroundAudioService } from '../../core/media/sound/background-audio.service';
import { SpeechRenewal } from '../../core/media/sound/speech-renewal';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { NavigationService } from '../../core/navigation/navigation.service';
import { UserService } from '../../core/session/current-user/user.service';
import { displayName } from '../../model/board/meta-info-display';
import type { Panel } from '../../model/board/panel';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorSession } from '../editor-session';
import { EditorService } from '../editor.service';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { forgetStoredFiles } from '../../editing/files/transfers';
import { EditorExitService } from '../saving/editor-exit.service';
import { NewBoxSizes } from '../saving/new-box-sizes.service';
import { CopyFailure, PageUploadService } from '../../editing/pages/page-upload.service';
import { soundsOf } from '../saving/page-speech';
import type { SaveRequest } from '../saving/save-request';
import { EditorLoading } from './editor-loading';
import { EditorOrigin } from './editor-origin';
import { EditorRights } from './editor-rights';
import { LinkedPanels } from './linked-panels';
import { TileColors } from './tile-colors';

const isGone = 'Vielleicht wurde die Taste inzwischen gelöscht. Im Papierkorb der Ebene können Sie sie wiederherstellen.';
const changesKept = 'Ihre Änderungen sind noch da.';
const settingsStored = `${changesKept} Die Einstellungen der Taste gelten schon für alle.`;
const isFileGone = 'Sie wurde inzwischen gelöscht: Bitte wählen Sie eine andere.';

/** Milliseconds in which nobody else is likely to save the same panel. */
const SOON = 5000;

/** - `declined`: somebody has answered a question with no, or a save is under way. Nothing was stored. */
export type SaveOutcome = 'saved' | 'declined' | 'failed';

/** Stores all that was changed in the page editor. After a failure everything is still there, and can be saved again. */
@Injectable()
export class EditorSaving {
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly document = inject(DOCUMENT);
  private readonly session = inject(EditorSession);
  private readonly loading = inject(EditorLoading);
  private readonly origin = inject(EditorOrigin);
  private readonly rights = inject(EditorRights);
  private readonly tileColors = inject(TileColors);
  private readonly linkedPanels = inject(LinkedPanels);
  private readonly editorService = inject(EditorService);
  private readonly audioService = inject(AudioService);
  private readonly work = inject(WorkUnderWay);
  private readonly newBoxSizes = inject(NewBoxSizes);
  private readonly editorExitService = inject(EditorExitService);
  private readonly pageUploadService = inject(PageUploadService);
  private readonly navigationService = inject(NavigationService);
  private readonly panelService = inject(PanelService);
  private readonly editingHistoryService = inject(EditingHistoryService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly parentGridCache = inject(ParentGridCache);
  private readonly backgroundAudioService = inject(BackgroundAudioService);
  private readonly ttsService = inject(TtsService);
  private readonly speechRenewal = inject(SpeechRenewal);
  private readonly userService = inject(UserService);
  private readonly dialogs = inject(Dialogs);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly toastService = inject(ToastService);

  private readonly stage = signal<'storing' | 'leaving' | undefined>(undefined);
  /** People read that the last try has failed. */
  private hasFailed = false;
  /** They count for everybody already, also when the pages can't be stored or somebody leaves without them. */
  private hasStoredSettings = false;
  /** Nobody can use the editor: what he began would be lost when the next screen opens, or the stored pages are read anew. */
  readonly startSave = computed(() => !!this.stage());
  readonly isStoring = computed(() => this.stage() === 'storing');
  /** Learning units lead back to their own screen. */
  isLearningUnit = false;

  /** Saves, and leads people on when that has succeeded. */
  save(target: EditorExitTarget): Promise<SaveOutcome> {
    return this.hold(async () => {
      const { outcome, request } = await this.storeAll(target);
      const isLeaving = this.navigationService.isLeaving(); // to where he likes, once all is stored
      this.stage.set('leaving');
      if (request && outcome === 'saved' && !isLeaving) await this.editorExitService.changePage(request);
      return outcome;
    });
  }

  /**
   * For what the service does with the stored pages. The editor goes on with them as they are stored.
   * @param next what is done with them, before anybody can use the editor again; it may fail. It gets the pages as they were
   * sent: their records are no longer those of the session, but stand in the same order.
   */
  saveAndStay(next: (sent: readonly ContentPage[]) => Promise<unknown>): Promise<SaveOutcome> {
    return this.hold(async () => {
      const { outcome, request } = await this.storeAll(EditorExitTarget.None);
      if (request && outcome === 'saved' && (await this.loading.reload())) await next(request.contentPages);
      return outcome;
    });
  }

  private async hold(work: () => Promise<SaveOutcome>): Promise<SaveOutcome> {
    if (this.startSave()) return 'declined';
    const returnFocus = rememberFocus(this.document);
    const releaseKeys = this.dialogs.noteOpen();
    this.destroyRef.onDestroy(releaseKeys);
    this.stage.set('storing');
    try {
      return await work();
    } finally {
      releaseKeys();
      this.stage.set(undefined);
      if (!this.destroyRef.destroyed) afterNextRender(returnFocus, { injector: this.injector });
    }
  }

  private async storeAll(target: EditorExitTarget): Promise<{ outcome: SaveOutcome; request?: SaveRequest }> {
    const panel = this.session.panel();
    if (!panel) return { outcome: 'declined' };
    if (this.hasFailed) this.toastService.clear(); // the former try no longer counts
    this.hasFailed = false;
    let outcome: SaveOutcome = 'declined';
    let request: SaveRequest | undefined;
    try {
      // What is still being made belongs to the pages, too.
      if (await this.work.finish()) {
        request = this.createRequest(panel, target);
        if (await this.store(panel, request)) outcome = 'saved';
        else if (this.hasStoredSettings) this.toastService.warn('Nicht alles gespeichert', settingsStored, 10_000);
      }
    } catch (error) {
      this.tell(error);
      this.hasFailed = true;
      outcome = 'failed';
    }
    return { outcome, request };
  }

  private tell(error: unknown): void {
    const [summary, kept] = ['Nicht gespeichert', this.hasStoredSettings ? settingsStored : changesKept];
    if (error instanceof CopyFailure) {
      showFailure(this.toastService, { summary, detail: `${kept} ${error.message}` }, error.cause, { 404: isFileGone });
    } else {
      showFailure(this.toastService, { summary, detail: kept }, error, { 404: isGone });
    }
  }

  /** What the editor itself had to change. Nobody is asked, since nobody has done anything. */
  async storePages(): Promise<void> {
    const { session } = this;
    const [panel, contentPages, pageMode] = [session.panel(), session.contentPages(), session.pageMode()];
    if (!panel) return;
    try {
      const request = { panelId: panel.id, contentPages, pageMode, hasSignificantChange: false };
      await firstValueFrom(this.pageUploadService.uploadDescriptors(request));
      this.loading.noteStored();
      this.panelService.invalidateCacheForPanel(panel.id);
      this.loading.noteAccess(await firstValueFrom(this.panelService.getById(panel.id)));
    } catch (error) {
      showFailure(this.toastService, 'Die Seiten sind noch nicht gespeichert.', error);
    }
  }

  /** Ends with the editor: whoever didn't want to wait has given up the rest, and names and sounds are the next panel's by then. */
  private async store(panel: Panel, request: SaveRequest): Promise<boolean> {
    const whileOpen = <T>(step: Promise<T>) => this.work.whileOpen(step);
    await whileOpen(this.newBoxSizes.complete(request.contentPages));
    this.session.resetSelectedContents();
    void this.audioService.stopAudio();
    if (!(await whileOpen(this.mayOverwrite(panel.id)))) return false;
    this.parentGridCache.invalidate();
    const { settings: present } = await whileOpen(firstValueFrom(this.panelService.getById(panel.id)));
    this.session.settings.update(
      (settings) => settings && this.tileColors.withoutInherited(this.loading.withOthersChanges(settings, present)),
    );

    const mayDiffer = !this.session.pageMode() && (this.loading.hasChanges() || this.linkedPanels.isIncomplete(panel.id));
    const linkedPanels = mayDiffer ? await whileOpen(this.linkedPanels.choose(panel.id)) : undefined;
    // This question, too, may have stood there for long.
    if (linkedPanels && !(await whileOpen(this.mayOverwrite(panel.id)))) return false;
    const checkedAt = Date.now();
    const isNews = () => {
      const pages = this.loading.hasOnlyBlankPage() ? [] : this.session.contentPages();
      return whileOpen(firstValueFrom(this.panelService.hasSignificantChanges(panel, pages, this.loading.pagesFromService)));
    };
    // That a page says its corrected text is no news.
    const isNewPage = this.session.pageMode() && (await isNews());
    await whileOpen(Promise.all([this.storeSettings(panel.id), this.renewSpeech()]));

    const isWorthMarking = this.session.pageMode() ? isNewPage : await isNews();
    const hasSignificantChange =
      isWorthMarking && (await whileOpen(this.ask('Soll die Taste für neue Inhalte markiert werden?', 'Taste markieren')));
    const marked = { ...request, hasSignificantChange, switchTo: EditorExitTarget.None };
    // The other one may have stood there for long, and films take minutes to arrive.
    const mayStore = async () => {
      const isFree = Date.now() - checkedAt < SOON || (await this.mayOverwrite(panel.id));
      if (isFree) this.loading.readPagesBefore = undefined; // from here on they may be ours, also when no answer comes
      return isFree;
    };
    const storing$ = this.editorService.save(marked, mayStore).pipe(takeUntilDestroyed(this.destroyRef));
    if (!(await whileOpen(firstValueFrom(storing$, { defaultValue: false })))) return false;
    this.hasStoredSettings = false;
    this.panelService.markPanelAsSaved(panel.id);
    forgetStoredFiles(request.contentPages);
    this.loading.noteStored();
    try {
      if (linkedPanels) await this.linkedPanels.overwrite(linkedPanels, marked);
    } catch (error) {
      const failure = { summary: 'Nicht alle verlinkten Tasten aktualisiert', detail: 'Diese Taste selbst ist gespeichert.' };
      showFailure(this.toastService, failure, error);
    }
    return true;
  }

  private createRequest(panel: Panel, target: EditorExitTarget): SaveRequest {
    const { session, origin, isLearningUnit } = this;
    // Viewers who touch the panel would see nothing else.
    const isBlank = target !== EditorExitTarget.None && session.pageMode() && this.loading.hasOnlyBlankPage();
    return {
      panelId: panel.id,
      parentGridId: panel.parentGridId,
      contentPages: isBlank ? [] : session.contentPages(),
      currentContentPage: Math.max(session.currentContentPageIndex(), 0),
      pageMode: session.pageMode(),
      hasSignificantChange: false,
      switchTo: origin.exitTarget(target, isLearningUnit),
      isLearningUnit,
      isCalendarManagement: origin.isCalendarManagement,
      calendarId: origin.calendarId,
      gridId: origin.gridId,
      navigationDate: origin.navigationDate,
    };
  }

  /** Somebody else may have changed the panel since it was opened here. */
  private async mayOverwrite(panelId: number): Promise<boolean> {
    this.panelService.invalidateCacheForPanel(panelId);
    const [panel, { wasEdited, meta }, ownId] = await Promise.all([
      firstValueFrom(this.panelService.getById(panelId)), // one request with the next
      firstValueFrom(this.panelService.wasEditedSinceAccess(panelId, this.loading.accessTime)),
      this.userService.getGuid(),
    ]);
    if (!wasEdited) return true;
    // Not by his name, which may have changed since he logged in.
    const isOwnChange =
      panel.meta?.lastEditInformation.editorId === ownId &&
      this.loading.hasChangedPanel(panel) &&
      (await this.loading.hasPagesAsRead(panel));
    const editor = isOwnChange ? await this.findOtherEditor(panelId, meta.editorName) : meta.editorName;
    if (!editor) return true;
    const question = `Seit ihrem Aufruf wurde die Taste bereits von ${editor} bearbeitet. Trotzdem Speichern?`;
    if (!(await this.ask(question, 'Änderungen überschreiben'))) return false;
    this.loading.noteAccess(panel); // should saving fail, nobody is asked again
    return this.mayOverwrite(panelId); // the question may have stood there for long
  }

  /** Somebody who has changed the panel before it was changed from here, as by a new attachment. */
  private async findOtherEditor(panelId: number, name: string): Promise<string | undefined> {
    // The change that was known already may be noted a moment later than it was made.
    const start = this.loading.accessTime.getTime() + 1000;
    try {
      const changes = await firstValueFrom(this.editingHistoryService.getPanelHistory(panelId));
      const editors = changes.filter(({ timestamp }) => timestamp.getTime() > start).map(({ user }) => displayName(user));
      return editors.find((editor) => editor !== name);
    } catch {
      return undefined; // logged with the request
    }
  }

  /** People who may not change the settings save the contents all the same. */
  private async storeSettings(panelId: number): Promise<void> {
    if (!(await this.rights.mayChangeSettings())) return;
    const audio = this.backgroundAudioService;
    const changes: Partial<PanelSettings> = {};
    // Else somebody else may have chosen another one meanwhile.
    if (audio.updateInfo) changes.backgroundAudio = await this.work.whileOpen(audio.manageBackgroundAudio());
    if (audio.loopEnabled !== undefined) changes.enableBackgroundAudioLoop = audio.loopEnabled;
    this.session.settings.update((settings) => settings && { ...settings, ...changes });
    audio.loopEnabled = undefined;
    try {
      await firstValueFrom(this.panelService.updateSettings(panelId, this.session.settings()));
      if (this.loading.noteSettings()) this.hasStoredSettings = true;
    } catch (error) {
      if (error instanceof HttpErrorResponse && error.status === 403) return;
      throw error;
    }
  }

  /** Pages and tiles say the text that stands there; a tile may say its name instead. What it said before is better than nothing. */
  private async renewSpeech(): Promise<void> {
    const page = this.session.currentContentPage();
    if (this.session.pageMode() || !page || !this.session.settings()?.isAutomaticTransitionAudio)
      return this.speechRenewal.renew(this.session.contentPages().flatMap(soundsOf));
    const said = page.layout.cells[0].mainAudio?.content.transcriptionData?.text ?? '';
    try {
      await this.ttsService.updateTransitionTTSAudio(page, this.panelNameService.nameToSay(said));
    } catch (error) {
      if (error instanceof TtsLimitReachedError) return; // people have been told
      showFailure(this.toastService, 'Die Taste behält ihre bisherige Ansage: Der neue Name konnte nicht gesprochen werden.', error);
    }
  }

  private ask(message: string, header: string): Promise<boolean> {
    return firstValueFrom(this.confirmationHelper.getConfirmation(message, header), { defaultValue: false });
  }
}
