import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom } from 'rxjs';
import { deepEqual } from '../../core/platform/deep-equal';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { PanelService } from '../../core/boards/panel.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { BackgroundAudioService } from '../../core/media/sound/background-audio.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { RequestMapperService } from '../../core/resources/mappers/request-mapper.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import type { Panel } from '../../model/board/panel';
import { type PanelSettings, clonePanelSettings } from '../../model/board/panel-settings';
import type { ContentPage } from '../../model/editor/content-page';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import { EditorSession } from '../editor-session';
import { EditorPCDService } from '../pages/editor-pcd.service';
import { boxesInOrder, numberBoxes } from '../properties/play-order';
import { PageUploadService } from '../../editing/pages/page-upload.service';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { TranscodingProgressionService } from '../transcoding-progression.service';
import { EditorCanvas } from './editor-canvas';

/** Reads the panel that is open in the page editor, and knows what of it has been changed since. */
@Injectable()
export class EditorLoading {
  private readonly session = inject(EditorSession);
  private readonly work = inject(WorkUnderWay);
  private readonly editorCanvas = inject(EditorCanvas);
  private readonly panelService = inject(PanelService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly backgroundAudioService = inject(BackgroundAudioService);
  private readonly surveyService = inject(SurveyService);
  private readonly requestMapper = inject(RequestMapperService);
  private readonly editorPCDService = inject(EditorPCDService);
  private readonly pageUploadService = inject(PageUploadService);
  private readonly transcodingProgressionService = inject(TranscodingProgressionService);
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);

  /**
   * The last change that is known here; whoever has changed the panel later may not know of what is done here. By the clock of
   * the service: that of this computer may be wrong.
   */
  accessTime = new Date(0);
  private changesAtAccess = 0;

  /** The requests that would have stored the pages as they were read. */
  storedPages: readonly ContentDescriptorRequest[] = [];
  /** As the service gave them; absent once others may have been stored from here. */
  readPagesBefore?: readonly ContentDescriptorRequest[];
  /** With which a panel is opened that has no pages. */
  private blankPages?: readonly ContentDescriptorRequest[];
  private storedSettings?: PanelSettings;
  private storedName?: string;
  private readonly name = toSignal(this.panelNameService.name$);

  constructor() {
    const { session, panelNameService } = this;
    panelNameService.isAutomaticName$
      .pipe(
        filter((isAutomaticName) => isAutomaticName !== undefined),
        takeUntilDestroyed(),
      )
      .subscribe((isAutomaticName) => session.settings.update((settings) => settings && { ...settings, isAutomaticName }));
    session.contentUpdate$.pipe(takeUntilDestroyed()).subscribe(() => {
      const [page] = session.contentPages();
      if (!session.pageMode() && page) this.updateName(page);
    });
    inject(DestroyRef).onDestroy(() => {
      this.surveyService.existingLinks = [];
      this.backgroundAudioService.edit(undefined);
    });
  }

  /**
   * Where the panel can't be had, people are led home. Gives whether it is open.
   * @param index the page to begin with
   */
  async open(panelId: number, index = 0): Promise<boolean> {
    try {
      await this.load(panelId, index);
      return true;
    } catch (error) {
      const failure = { summary: 'Taste konnte nicht geladen werden', detail: 'Sie werden zur Startseite zurückgeleitet' };
      showFailure(this.toastService, failure, error);
      void this.navigationService.navigateToHome();
      return false;
    }
  }

  /** After the stored pages have changed. The current page stays in its place. */
  async reload(): Promise<boolean> {
    const panelId = this.session.panel()!.id;
    this.panelService.invalidateCacheForPanel(panelId);
    return this.open(panelId, this.session.currentContentPageIndex());
  }

  private async load(panelId: number, index: number): Promise<void> {
    const { session } = this;
    // Somebody may have opened another panel when the answer comes.
    const panel = await this.work.whileOpen(firstValueFrom(this.panelService.getById(panelId)));
    const descriptors = await this.work.whileOpen(this.readPages(panel));
    const requests = descriptors.map((page) => this.requestMapper.fromContentDescriptor(page));
    const asRead = structuredClone(requests);
    const pages = this.editorPCDService.processContentDescriptors(requests, this.editorCanvas.stage() ?? document.body);
    for (const page of pages) numberBoxes(boxesInOrder(page));

    // What was chosen for another panel must not be stored with this one.
    this.backgroundAudioService.edit(panel.settings.backgroundAudio ?? undefined);
    this.surveyService.existingLinks = surveysIn(pages).map(({ surveyId, name }) => ({ surveyId, name }));
    session.settings.set(clonePanelSettings(panel.settings));
    session.panel.set(panel);
    this.noteAccess(panel);
    this.panelNameService.open(panel);
    session.open(pages, index);
    this.noteStored();
    this.readPagesBefore = asRead;
    this.blankPages = requests.length ? undefined : this.storedPages;

    if (session.pageMode()) this.panelNameService.overrideName(panel.name);
    else this.updateName(pages[0]);
    this.transcodingProgressionService.setupProgressUpdater();
  }

  private updateName(page: ContentPage): void {
    this.panelNameService.updateNameFromContentPage(page, this.session.settings()?.isAutomaticTransitionAudio);
  }

  /** Whether the panel was made or changed from here since, as by a save that has failed half way. */
  hasChangedPanel({ id }: Panel): boolean {
    return this.panelService.isMadeHere(id) || this.panelService.changesFromHere !== this.changesAtAccess;
  }

  /** Else he who works here has changed them himself in another tab, which is news here. */
  async hasPagesAsRead(panel: Panel): Promise<boolean> {
    if (!this.readPagesBefore) return true;
    const descriptors = await this.readPages(panel);
    return deepEqual(
      descriptors.map((page) => this.requestMapper.fromContentDescriptor(page)),
      this.readPagesBefore,
    );
  }

  noteAccess({ meta }: Panel): void {
    this.accessTime = meta?.lastEditInformation.editedAt ?? new Date(0);
    this.changesAtAccess = this.panelService.changesFromHere;
    this.readPagesBefore = undefined; // what has been seen, or is to be overwritten, is no news
  }

  /** What is open now is what the service has. */
  noteStored(): void {
    this.storedPages = structuredClone(this.currentPages());
    this.noteSettings();
    this.storedName = this.name();
  }

  /** Says whether they differ from those that the service had. */
  noteSettings(): boolean {
    const [settings, former] = [structuredClone(this.session.settings()), this.storedSettings];
    this.storedSettings = settings;
    return !deepEqual(settings, former);
  }

  /** Settings that weren't changed here are what somebody else has made of them meanwhile. */
  withOthersChanges(settings: PanelSettings, present: PanelSettings): PanelSettings {
    const stored = this.storedSettings;
    // A tile's name and sound go out as they are here, and with them what is said of them.
    const own = this.session.pageMode() ? [] : ['isAutomaticName', 'isAutomaticTransitionAudio'];
    const changed = Object.entries(settings).filter(
      ([name, value]) => own.includes(name) || !deepEqual(value ?? undefined, stored?.[name as keyof PanelSettings] ?? undefined),
    );
    return { ...clonePanelSettings(present), ...Object.fromEntries(changed) };
  }

  hasChanges(): boolean {
    if (!this.storedSettings) return false;
    const storedLoop = this.storedSettings.enableBackgroundAudioLoop ?? true;
    const { updateInfo, loopEnabled = storedLoop } = this.backgroundAudioService;
    if (updateInfo || loopEnabled !== storedLoop || this.hasNewName()) return true;
    return this.panelService.hasAnyChanges(this.currentPages(), this.storedPages, this.session.settings(), this.storedSettings);
  }

  /** Without the blank page that a panel without pages is opened with. Tiles have one face, which is none of them. */
  get pagesFromService(): readonly ContentDescriptorRequest[] {
    return this.session.pageMode() && this.blankPages === this.storedPages ? [] : this.storedPages;
  }

  /** Nobody has done anything with it yet. */
  hasOnlyBlankPage(): boolean {
    return !!this.blankPages && deepEqual(this.currentPages(), this.blankPages);
  }

  /** Other names follow from the contents. */
  private hasNewName(): boolean {
    return !this.session.pageMode() && !this.panelNameService.isAutomaticName && this.name() !== this.storedName;
  }

  private currentPages(): ContentDescriptorRequest[] {
    return this.pageUploadService.buildUploadRequests(this.session.contentPages(), false);
  }

  /** With all their links: players leave out those to documents that nobody may open, but they must not get lost here. */
  private async readPages(panel: Panel): Promise<Panel['pageContentDescriptors']> {
    if (!this.session.pageMode()) return panel.panelContentDescriptors;
    const [pages$] = this.panelService.getPageContentsForIds([panel.id]);
    return (await firstValueFrom(pages$)).pageContents;
  }
}

export function surveysIn(pages: readonly ContentPage[]) {
  return pages.flatMap(({ layout }) => layout.cells.flatMap(({ mainSurvey }) => mainSurvey?.content ?? []));
}
