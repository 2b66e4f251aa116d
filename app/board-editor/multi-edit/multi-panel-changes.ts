/*
 * Loads the chosen panels and writes settings, text style and voice into them. A write runs in a
 * fixed order: panel settings first, then a fresh reading of the panels, then the changes to their
 * contents, the making of speech files, and last the saving of tiles and pages. Each step hands
 * its panels or files to the next, and a panel that fails on the way is dropped from the list and
 * reported as a task in the progress dialog. Placeholders stand in the contents until the speech
 * files are there.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, combineLatest, defer, finalize, forkJoin, map, of, switchMap, tap } from 'rxjs';
import type { BulkContents, SpeechJob } from '../../core/boards/bulk-changes';
import { PanelService } from '../../core/boards/panel.service';
import { type RefusedChange, SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { ProgressTaskStatus } from '../../core/dialogs/progress/progress-task';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { TtsService } from '../../core/media/sound/tts.service';
import { RequestMapperService } from '../../core/resources/mappers/request-mapper.service';
import type { Grid } from '../../model/board/grid';
import type { Panel } from '../../model/board/panel';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import { forEachAudioContent } from '../../model/mappers/content-audio-walker';
import { showWaitCursor } from '../../shell/wait-cursor';
import type { MultiEditSettings, MultiEditSwitches } from './multi-edit-settings';
import { putSpeechIn } from './put-speech-in';

/** The contents of one kind, of all panels. */
interface WorkList {
  kind: 'panelcontent' | 'pagecontent';
  /**
   * The entries are changed in place between toContents and save, so both steps must get the same
   * objects.
   */
  contents: BulkContents[];
  jobs: SpeechJob[];
}

/** Writes the same changes into several panels. Whatever becomes of one, the others get theirs. */
@Injectable({ providedIn: 'root' })
export class MultiPanelChanges {
  private readonly panelService = inject(PanelService);
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  private readonly requestMapper = inject(RequestMapperService);
  private readonly ttsService = inject(TtsService);
  private readonly progressDialogService = inject(ProgressDialogService);
  private readonly toastService = inject(ToastService);
  private readonly document = inject(DOCUMENT);

  /** The panels with all that their pages hold, also what viewers don't see. */
  loadPages({ panels }: Grid, ids: readonly number[]): Observable<Panel[]> {
    // A view may show a panel a second time.
    const chosen = ids.flatMap((id) => panels.find((panel) => panel.id === id) ?? []);
    // combineLatest of an empty list would complete without a value, and the caller would never
    // get its panels.
    if (!chosen.length) return of([]);
    // Answers are matched to panels by position. With ids 7 and 9 and no panel 9 in the grid, only
    // 7 is asked for and answers[0] belongs to it.
    return combineLatest(this.panelService.getPageContentsForIds(chosen.map(({ id }) => id))).pipe(
      map((answers) => chosen.map((panel, index) => panel.withPageContentDescriptors(answers[index].pageContents))),
    );
  }

  /** Gives a value when all has been tried. Ends without one when settings were refused: then it can be called again. */
  write(panels: readonly Panel[], settings: MultiEditSettings, activate: MultiEditSwitches): Observable<true> {
    // The wait cursor starts with the subscription, not with the call, so each new attempt gets
    // its own and ends it on success, error, refusal or unsubscribing.
    return defer(() => {
      const endWaiting = showWaitCursor(this.document);
      // Settings go first because a refusal stops the write before any contents are touched.
      return this.selectedPanelsService.updatePanelSettings(settings.panelSettings, panels, activate.panelSettings).pipe(
        switchMap((refused) => (refused.length ? this.tellRefused(refused) : this.readAnew(panels, activate))),
        switchMap((current) => this.writeContents(current, settings, activate)),
        finalize(endWaiting),
      );
    });
  }

  /**
   * Needs at least one refusal, as the first one's error stands for the rest in the message.
   */
  private tellRefused(refused: readonly RefusedChange[]): Observable<never> {
    const names = refused.map(({ panel }) => `„${panel.name}“`).join(', ');
    showFailure(
      this.toastService,
      { summary: 'Nicht alle Tasten geändert', detail: `Es fehlen: ${names}. Speichern Sie bitte noch einmal.` },
      refused[0].error,
    );
    // Completing without a value keeps writeContents from running.
    return EMPTY;
  }

  /** Contents are written whole: what colleagues have changed since the board was opened must be among them. */
  private readAnew(panels: readonly Panel[], { style, audio }: MultiEditSwitches): Observable<readonly Panel[]> {
    // Fresh contents are needed only when text or voice is written. The check for no panels also
    // matters because forkJoin of an empty list gives no value.
    if (!panels.length || ![style, audio].some((switches) => Object.values(switches).some(Boolean))) return of(panels);
    const readings = panels.map(({ id, name }) => {
      // Without this the reading could come from the cache and miss what colleagues have saved.
      this.panelService.invalidateCacheForPanel(id);
      const [pages] = this.panelService.getPageContentsForIds([id]);
      return forkJoin([this.panelService.getById(id), pages]).pipe(
        map(([panel, { pageContents }]) => [panel.withPageContentDescriptors(pageContents)]),
        catchError((error: unknown) => {
          console.error(error);
          this.leaveOut(name, 'Die Taste konnte nicht gelesen werden und bleibt, wie sie ist.');
          // An empty list instead of an error keeps forkJoin going for the other panels. Three
          // readings of [a], [] and [c] flatten to a and c.
          return of([]);
        }),
      );
    });
    return forkJoin(readings).pipe(map((current) => current.flat()));
  }

  private leaveOut(name: string, reason: string): void {
    // The task is completed as soon as it is added, so it serves only to show the reason.
    this.progressDialogService.addTask(`Inhalte von Taste '${name}' lesen`).complete(false, reason);
  }

  private writeContents(panels: readonly Panel[], { style, audio }: MultiEditSettings, activate: MultiEditSwitches): Observable<true> {
    // Text style concerns tiles alone, a voice both tiles and pages. With only the color ticked,
    // pages stay empty and none are sent.
    const isTextChanged = Object.values(activate.style).some(Boolean);
    const isVoiceChanged = Object.values(activate.audio).some(Boolean);
    const tiles = isTextChanged || isVoiceChanged ? this.toContents(panels, (panel) => panel.panelContentDescriptors) : [];
    const pages = isVoiceChanged ? this.toContents(panels, (panel) => panel.pageContentDescriptors) : [];
    // The result isn't used: the change has to arrive in the tiles themselves, which save sends
    // later.
    this.selectedPanelsService.updateTextStyleForPanels(tiles, style, activate.style);
    // The order of this list is the order of the speech results too; files[index] below belongs to
    // the list with the same index.
    const lists = (
      [
        ['panelcontent', tiles],
        ['pagecontent', pages],
      ] as const
    ).map(([kind, contents]) => ({
      kind,
      contents,
      jobs: this.selectedPanelsService.updateAudioForPanels(contents, audio, activate.audio),
    }));
    const speech = lists.map(({ jobs }) => this.speak(jobs));
    this.showProgress();
    // Both lists give a map even without jobs. Otherwise forkJoin would end early and nothing
    // would be saved, not even a mere change of color.
    return forkJoin(speech).pipe(
      switchMap((files) =>
        this.findChanged(files.some(({ size }) => size > 0) ? panels : []).pipe(
          switchMap((changed) => forkJoin(lists.map((list, index) => this.save(list, files[index], changed)))),
        ),
      ),
      map(() => true as const),
      tap(() => {
        // What has failed stays to be read.
        const hasFailed = this.progressDialogService.tasks.some(({ status }) => status === ProgressTaskStatus.Failed);
        // The dialog closes by itself only on full success; the note about silent tiles is held
        // back as soon as a task has failed.
        if (this.progressDialogService.overallStatus === ProgressTaskStatus.Success) this.progressDialogService.close();
        if (isVoiceChanged && !hasFailed) this.tellSilent(tiles, pages);
      }),
    );
  }

  /** Only speech that exists gets another voice. */
  private tellSilent(tiles: readonly BulkContents[], pages: readonly BulkContents[]): void {
    // One audio content with a transcription is enough for the whole entry to count as speaking.
    const doSpeak = ({ requests }: BulkContents) => {
      let speaks = false;
      for (const request of requests) forEachAudioContent(request, ({ transcriptionData }) => (speaks ||= !!transcriptionData));
      return speaks;
    };
    // A tile counts as speaking if its pages do, even when it is silent itself. With five tiles,
    // two speaking and a third with speaking pages, the message says 3 of 5.
    const speakingPages = new Set(pages.filter(doSpeak).map(({ id }) => id));
    const speaking = tiles.filter((tile) => doSpeak(tile) || speakingPages.has(tile.id));
    if (speaking.length === tiles.length) return;
    const summary = `${speaking.length} von ${tiles.length} Tasten sprechen jetzt so`;
    this.toastService.info(summary, 'Die anderen haben noch keine Versprachlichung.', 10_000);
  }

  /** The contents as they are sent. A panel of which something could not be read must not be saved. */
  private toContents(panels: readonly Panel[], descriptorsOf: (panel: Panel) => PanelContentDescriptor[]): BulkContents[] {
    // One descriptor that can't be mapped drops the panel's whole entry from this list, since
    // requests replace the contents as a whole.
    return panels.flatMap((panel) => {
      const { id, parentGridId, name } = panel;
      try {
        const requests = descriptorsOf(panel).map((descriptor) => this.requestMapper.fromContentDescriptor(descriptor));
        // Starts as unchanged; save passes over entries for which this is still false.
        return { id, parentGridId, name, requests, changes: false };
      } catch (error) {
        console.error(error);
        this.leaveOut(name, 'Ein Inhalt ist nicht lesbar. Die Taste bleibt, wie sie ist.');
        return [];
      }
    });
  }

  /** What takes the place of each placeholder. */
  private speak(jobs: readonly SpeechJob[]): Observable<ReadonlyMap<string, string | undefined>> {
    // A failed file keeps its placeholder with undefined as the value. For a and b with b failing,
    // the map holds both, and putSpeechIn then refuses the contents that contain b.
    const speech = jobs.map(({ placeholder, request }) =>
      this.progressDialogService
        .addTaskOfObservable(`Versprachlichung für '${request.text}' erstellen`, this.ttsService.createTtsFileReference(request))
        .pipe(
          catchError(() => of(undefined)), // the progress dialog tells
          map((file) => [placeholder, file] as const),
        ),
    );
    // Without jobs an empty map is given, as forkJoin would complete without any value.
    return (speech.length ? forkJoin(speech) : of([])).pipe(map((files) => new Map(files)));
  }

  /** Speaking takes minutes: what a colleague has saved meanwhile stays. */
  private findChanged(panels: readonly Panel[]): Observable<number[]> {
    // Called with no panels when there was no speech to make, as then no long wait lies between
    // reading and saving.
    if (!panels.length) return of([]);
    const checks = panels.map(({ id, name, meta }) => {
      // The answer must come from the server's present state, so the cached panel goes first.
      this.panelService.invalidateCacheForPanel(id);
      // A panel without an edit time is compared with the start of 1970, so any later edit counts
      // as a change. A check that fails counts as a change too: the panel is rather left out than
      // overwritten.
      return this.panelService.wasEditedSinceAccess(id, meta?.lastEditInformation.editedAt ?? new Date(0)).pipe(
        map(({ wasEdited }) => wasEdited),
        catchError(() => of(true)), // logged with the request
        map((isChanged) => {
          if (isChanged) this.leaveOut(name, 'Jemand hat die Taste inzwischen geändert. Sie bleibt, wie sie ist.');
          return isChanged ? [id] : [];
        }),
      );
    });
    // Turns [[4], [], [9]] into the ids 4 and 9 that save leaves out.
    return forkJoin(checks).pipe(map((ids) => ids.flat()));
  }

  private save(
    { kind, contents }: WorkList,
    fileOf: ReadonlyMap<string, string | undefined>,
    changed: readonly number[],
  ): Observable<unknown> {
    // putSpeechIn comes last because it alters the requests: it runs only for entries that are
    // changed and not edited by others. When it returns false, a placeholder is left without a
    // file and the entry must not be sent.
    const finished = contents.filter(({ id, changes, requests }) => changes && !changed.includes(id) && putSpeechIn(requests, fileOf));
    // Renames id to panelId and requests to request; the remaining fields go along as they are.
    const items = finished.map(({ id, requests, ...panel }) => ({ ...panel, panelId: id, request: requests }));
    const saving = this.selectedPanelsService.updateContents(items, kind);
    this.showProgress();
    return saving;
  }

  /**
   * Does nothing while there are no tasks, so a quick write without any doesn't flash a dialog.
   */
  private showProgress(): void {
    if (this.progressDialogService.tasks.length) this.progressDialogService.show('Änderungen werden durchgeführt');
  }
}
