import { DestroyRef, Injectable, inject } from '@angular/core';
import {
  type Observable,
  Subject,
  catchError,
  defer,
  firstValueFrom,
  forkJoin,
  from,
  map,
  of,
  switchMap,
  takeUntil,
  tap,
  throwError,
} from 'rxjs';
import { type Place, isFree } from '../../core/boards/empty-places';
import { GridService } from '../../core/boards/grid.service';
import { HalfMadePanels } from '../../core/boards/half-made-panels';
import { isEmpty } from '../../core/boards/panel-changes';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { AudioService } from '../../core/media/sound/audio.service';
import { isMissing } from '../../core/platform/http/is-missing';
import { isUnreachable } from '../../core/platform/http/until-connected';
import { NavigationService } from '../../core/navigation/navigation.service';
import { UserService } from '../../core/session/current-user/user.service';
import { ContentRequestFactory } from '../../editing/content-kinds/content-request-factory';
import { fileRecords } from '../../editing/files/file.service';
import { PanelPositionDialogUtility } from '../../grid/position-dialog/panel-position-dialog-utility';
import type { Panel } from '../../model/board/panel';
import { createPanelSettings } from '../../model/board/panel-settings';
import { addContent } from '../../model/editor/add-content';
import { type ContentPage, createEditorPage } from '../../model/editor/content-page';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import { removeContent } from '../../model/editor/remove-content';
import type { AudioContentRecord, WebContentRecord, YouTubeContentRecord } from '../../model/mappers/records/media.record';
import { NavigationMode } from '../../model/options/navigation-mode';
import { framedPage } from './framed-page';
import { PanelTemplateOperators } from './panel-template-operators';

export interface NewPanelPlace extends Place {
  parentGridId: number;
}

/** A sound with its file, which is still to be stored. */
export interface ChosenSound {
  file: File;
  content: AudioContentRecord;
}

/** Where links of a web page may lead. */
type WebAccess = Pick<WebContentRecord, 'restrictionType' | 'whitelist'>;

/** In place of the id that a file will get: it isn't stored yet. */
const toBeStored = 'blob:';

/**
 * Puts a new panel together from what was entered into a template, and makes it. The templates' screen provides it: whatever
 * was collected, or is only half made, goes with that.
 */
@Injectable()
export class PanelTemplateService {
  private readonly operators = inject(PanelTemplateOperators);
  private readonly panelService = inject(PanelService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly halfMadePanels = inject(HalfMadePanels);
  private readonly gridService = inject(GridService);
  private readonly navigationService = inject(NavigationService);
  private readonly audioService = inject(AudioService);
  private readonly fileTypeService = inject(FileTypeService);
  private readonly contentRequestFactory = inject(ContentRequestFactory);
  private readonly userService = inject(UserService);
  private readonly dialogs = inject(Dialogs);
  private readonly progressDialogService = inject(ProgressDialogService);

  readonly creationState = this.operators.creationState;

  private panelToCreate?: NewPanelPlace;
  private panelSettings = createPanelSettings();
  /** The panel's tile. */
  private panelContent = createEditorPage();
  private panelText?: string;
  private pageContents: ContentPage[] = [];
  private backgroundAudio?: ChosenSound;
  /** Under way or done: the panel itself, still without anything on it. */
  private emptyPanel?: Promise<Panel>;
  private halfMadePanelId?: number;
  /** Where one may stand although the request has failed: its answer got lost. */
  private uncertainPlace?: NewPanelPlace;
  private readonly abandoned$ = new Subject<void>();

  constructor() {
    this.contentRequestFactory.fetchFontStyle();
    inject(DestroyRef).onDestroy(() =>
      this.abandon().subscribe(() => {
        const id = this.halfMadePanelId;
        if (id === undefined) return;
        // The service can't be reached. Closing the page later mustn't delete what somebody has made of the panel by then.
        this.forgetHalfMade();
        this.panelService.takeAway(id);
      }),
    );
  }

  setPosition(parentGridId: number, column: number, row: number): void {
    this.panelToCreate = { parentGridId, column, row };
  }

  /** Forgets all but the place. */
  discard(): void {
    this.panelSettings = createPanelSettings();
    this.panelContent = createEditorPage();
    this.panelText = undefined;
    this.pageContents = [];
    this.backgroundAudio = undefined;
  }

  navigateBack(): Promise<boolean> {
    const gridId = this.panelToCreate?.parentGridId;
    return gridId
      ? this.navigationService.navigateToGrid(gridId, NavigationMode.NAVIGATION_SLEEP)
      : this.navigationService.navigateToHome();
  }

  // The tile

  setImageForPanel(file: File): void {
    setContent(this.panelContent, 'PictureContent', fileRecords.PictureContent(toBeStored), file);
  }

  setVideoForPanel(file: File): void {
    setContent(this.panelContent, 'VideoContent', fileRecords.VideoContent(toBeStored), file);
  }

  /** Also names the panel. */
  setPanelText(text: string): void {
    this.panelText = text;
    setContent(this.panelContent, 'TextContent', this.contentRequestFactory.createTextContentRequest(text, 'panel'));
  }

  /** @param text a whole document */
  setPanelHTML(text: string): void {
    addHtmlToContentPage(text, this.panelContent);
  }

  /** On the tile a clip is silent, and starts when somebody touches it. */
  setYtVideoForPanel(videoId: string, enhancedPrivacyMode: boolean): void {
    setContent(this.panelContent, 'YouTubeContent', {
      videoId,
      enhancedPrivacyMode,
      autoplay: false,
      mute: true,
      showControls: false,
      forceClosedCaptions: false,
    });
  }

  // The pages

  /** One for each file. */
  addFilesAsPages(files: readonly File[]): void {
    for (const file of files) {
      const page = createEditorPage();
      const type = this.fileTypeService.checkVideoFile(file.name) ? 'VideoContent' : 'PictureContent';
      setContent(page, type, fileRecords[type](toBeStored), file);
      this.pageContents.push(page);
    }
  }

  addPageText(text: string): void {
    setContent(this.firstPage(), 'TextContent', this.contentRequestFactory.createTextContentRequest(text, 'page'));
  }

  setAudioForPage({ file, content }: ChosenSound): void {
    setContent(this.firstPage(), 'AudioContent', { ...content, file: toBeStored }, file);
  }

  /** @param text a whole document, or the address of a page that one is to show */
  setPageHTML(text: string, isDocument = true, access: WebAccess = {}): void {
    addHtmlToContentPage(text, this.firstPage(), isDocument, access);
  }

  setPageURL(page: WebContentRecord): void {
    setContent(this.firstPage(), 'WebContent', page);
  }

  setYtVideoForPage(clip: YouTubeContentRecord): void {
    setContent(this.firstPage(), 'YouTubeContent', clip);
  }

  /** @param seconds until the next page; 0: never */
  setInterval(seconds: number): void {
    this.panelSettings.pageInterval = seconds;
  }

  setBackgroundAudio(audio: ChosenSound | undefined): void {
    this.backgroundAudio = audio;
  }

  // Making it

  /**
   * Makes the panel step by step. Gives it once it is complete, and ends without one when there is no place for it. After a
   * failure nothing of it stays on the board.
   */
  save(): Observable<unknown> {
    return defer(() => {
      void this.audioService.stopAudio();
      return this.takeBack();
    }).pipe(
      switchMap(() => this.findPlace()),
      switchMap((place) => this.make(place)),
      takeUntil(this.abandoned$),
    );
  }

  /** Ends the making of the panel. Answers when nothing of it is left on the board. */
  abandon(): Observable<void> {
    this.abandoned$.next();
    // It would stand before the next screen, and say that the files have failed.
    if (this.halfMadePanelId !== undefined) this.progressDialogService.close();
    return from(this.emptyPanel ?? [undefined]).pipe(
      catchError(() => of(undefined)),
      switchMap(() => this.takeBack()),
    );
  }

  private make(place: NewPanelPlace): Observable<unknown> {
    const { operators, panelSettings, panelContent, pageContents, backgroundAudio } = this;
    this.panelToCreate = place;
    return this.createPanel(place).pipe(
      operators.explain('Die Taste konnte nicht angelegt werden.'),
      operators.updateCreationState(),
      map(({ id }) => ({ panelId: id })),
      operators.createBackgroundAudio(backgroundAudio?.file),
      operators.createAudioContent(backgroundAudio?.content),
      operators.updateSettings(panelSettings),
      operators.createDescriptors([panelContent], false),
      operators.createDescriptors(pageContents, true),
      tap(() => this.forgetHalfMade()),
      catchError((error: unknown) => this.takeBack().pipe(switchMap(() => throwError(() => error)))),
    );
  }

  /** Isn't given up with the rest: only who knows the panel's id can take it away again. */
  private createPanel(place: NewPanelPlace): Observable<Panel> {
    this.emptyPanel = firstValueFrom(this.panelService.createPanel(place)).then((panel) => {
      this.halfMadePanelId = panel.id;
      this.halfMadePanels.add(panel.id);
      this.panelNameService.open(panel);
      if (this.panelText !== undefined) this.panelNameService.setTextContentName(this.panelText);
      return panel;
    });
    return from(this.emptyPanel).pipe(tap({ error: (error: unknown) => isUnreachable(error) && (this.uncertainPlace = place) }));
  }

  /** Somebody else may have used the place while the template was filled in, or deleted the board: then people choose another. */
  private findPlace(): Observable<NewPanelPlace> {
    const wanted = this.panelToCreate;
    if (!wanted) return throwError(() => new Error('Nobody said where the panel shall stand'));
    const { parentGridId } = wanted;
    return this.gridService.getById(parentGridId, true).pipe(
      map((grid) => (isFree(grid, wanted) ? of(wanted) : this.choosePlace(parentGridId, 'Der Platz ist inzwischen belegt'))),
      catchError((error: unknown) => {
        if (!isMissing(error)) throw error;
        return this.gridService.getRootGridId().pipe(map((home) => this.choosePlace(home, 'Die Ebene wurde inzwischen gelöscht')));
      }),
      this.operators.explain('Die Ebene konnte nicht geladen werden.'),
      switchMap((place$) => place$),
    );
  }

  private choosePlace(gridId: number, reason: string): Observable<NewPanelPlace> {
    return new PanelPositionDialogUtility(this.dialogs, this.gridService)
      .open(gridId, reason)
      .pipe(map(({ gridId: parentGridId, ...place }) => ({ ...place, parentGridId })));
  }

  /** When that fails, too, the next try begins with it. */
  private takeBack(): Observable<void> {
    return this.findHalfMade().pipe(
      switchMap((id) => (id === undefined ? of(undefined) : this.panelService.deletePanelByID(id))),
      tap(() => {
        this.forgetHalfMade();
        this.uncertainPlace = undefined;
      }),
      catchError((error: unknown) => {
        console.error("A panel is only half made, and couldn't be deleted", error);
        return of(undefined);
      }),
    );
  }

  private forgetHalfMade(): void {
    this.halfMadePanels.remove(this.halfMadePanelId);
    this.halfMadePanelId = undefined;
  }

  /** The place was free before: an empty panel of one's own that stands there now is the one whose answer got lost. */
  private findHalfMade(): Observable<number | undefined> {
    const place = this.uncertainPlace;
    if (this.halfMadePanelId !== undefined || !place) return of(this.halfMadePanelId);
    const isThere = ({ row, column }: Panel) => row === place.row && column === place.column;
    return this.gridService.getById(place.parentGridId, true).pipe(
      map(({ panels }) => panels.find((panel) => isThere(panel) && isEmpty(panel))),
      switchMap((found) => (found ? forkJoin([this.panelService.getById(found.id), this.userService.getGuid()]) : of([]))),
      map(([panel, userId]) => (panel?.meta?.createInformation.creatorId === userId ? panel?.id : undefined)),
    );
  }

  private firstPage(): ContentPage {
    if (!this.pageContents.length) this.pageContents.push(createEditorPage());
    return this.pageContents[0];
  }
}

function addHtmlToContentPage(text: string, page: ContentPage, isDocument = true, access: WebAccess = {}): void {
  const [name, html] = isDocument ? ['YoutubeVideo.html', text] : ['Code.html', framedPage(text)];
  const file = new File([html], name, { type: 'text/html' });
  setContent(page, 'WebContent', { ...fileRecords.WebContent(toBeStored), ...access }, file);
}

/** Takes the place of another content of its kind. */
function setContent<Type extends MainType>(page: ContentPage, type: Type, record: ContentRequests[Type], file?: File): void {
  const [cell] = page.layout.cells;
  const former = cell.first(type);
  if (former) removeContent(page, former);
  const content = addContent(page, 0, type, record);
  if (file) cell.setFile(content, file);
}
