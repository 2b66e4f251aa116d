import { HttpParams } from '@angular/common/http';
import { Injectable, Injector, inject } from '@angular/core';
import { type Observable, catchError, map, of, shareReplay, switchMap, tap } from 'rxjs';
import { MetaInfoDisplay } from '../../model/board/meta-info-display';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { Panel } from '../../model/board/panel';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { ContentPage } from '../../model/editor/content-page';
import { inOrder } from '../../model/mappers/content-descriptor.mapper';
import { readEach } from '../../model/mappers/reading';
import type { ContentDescriptorRecord } from '../../model/mappers/records/content-descriptor.record';
import type { NameTreeRecord } from '../../model/mappers/records/name-tree.record';
import type { PanelAnswer } from '../../model/mappers/records/panel.record';
import { IdCache } from '../platform/cache/id-cache';
import { mapToVoid } from '../platform/cache/map-to-void';
import { AiHttpService } from '../platform/http/ai-http.service';
import { CoreHttpService } from '../platform/http/core-http.service';
import { givenParams } from '../platform/http/given-params';
import { isMissing } from '../platform/http/is-missing';
import { orGone } from '../platform/http/or-gone';
import { loggedWithRequest } from '../platform/http/logged-with-request';
import { untilConnected } from '../platform/http/until-connected';
import { ModelMapperService } from '../resources/mappers/model-mapper.service';
import { RequestMapperService } from '../resources/mappers/request-mapper.service';
import { SessionKeys } from '../session/identity/session-keys';
import { ConfirmationHelper } from './confirmation-helper';
import type { EditCheckResult } from './edit-check-result';
import { withOpenLinks } from './open-links';
import { deepEqual } from '../platform/deep-equal';
import { hasNewFiles, isEmpty, isMarkedAsNew } from './panel-changes';
import { ParentGridCache } from './parent-grid-cache';

/** Each field narrows the search when it is set. */
export interface PanelFilter {
  /** On this board or anywhere below it. Not for counting. */
  recursiveParentGridId?: number;
  ids?: number | number[];
  name?: string;
  gridId?: number;
  /** From 1. */
  page?: number;
  pageSize?: number;
  orderBy?: string;
  orderDirection?: string;
  creatorId?: string;
  editorId?: string;
}

export interface AffectedUsers {
  users: { firstName: string; lastName: string }[];
  /** Pairs of names: a board and the panel on it that links here. */
  dadezLinkedPanelRoutes: [string, string][];
}

/** A panel that links to another. */
export interface LinkingPanel {
  panelId: number;
  /** Names from the home board down to the panel. */
  path: string[];
}

/** An opaque file (".ksp") that the core service makes and reads. */
export interface PanelPackage {
  blob: Blob;
  name: string;
}

/** Tests use this service without a browser, too. */
const tabMemory = globalThis.sessionStorage as Storage | undefined;

/** Reads and changes panels. Answers are shared for a moment, so that all tiles of a board may ask at once. */
@Injectable({ providedIn: 'root' })
export class PanelService {
  readonly PanelsURL = 'panels';

  /** The panel whose transition audio was started last. */
  audioPanelId = -1;

  /** Created by the editor and not saved yet; -1 when none. */
  newlyCreatedPanel = -1;
  /** Whoever presses a second place while the editor is on its way has made two. */
  private readonly newPanels = new Set<number>(newPanelsOfEditor());

  /** Made on this page, and not saved by the editor yet. */
  private readonly madeHere = new Set<number>();

  /** How often this page has changed panels. What somebody changed on another page may be news to him here. */
  changesFromHere = 0;

  private readonly injector = inject(Injector);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);
  private readonly requestMapper = inject(RequestMapperService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly parentGridCache = inject(ParentGridCache);

  private readonly panels = new IdCache<Panel>();
  private readonly pageContents = new IdCache<ContentDescriptorRecord[]>();

  constructor() {
    this.rememberNewPanels();
  }

  // Reading

  getById(id: number): Observable<Panel> {
    return this.panels.getById(id, this.load(`${this.PanelsURL}/${id}`));
  }

  /**
   * Reads many panels with one request, for a screen that is about to ask for each of them. What the answer lacks is read
   * by itself, as it would have been without this.
   */
  readAhead(ids: readonly number[]): void {
    if (ids.length < 2) return;
    const together = this.get({ ids: [...new Set(ids)] }).pipe(
      catchError((error: unknown) => {
        console.error(error);
        return of([]);
      }),
      shareReplay(1),
    );
    for (const id of ids) {
      const panel = together.pipe(
        switchMap((panels) => {
          const found = panels.find((each) => each.id === id);
          return found ? of(found) : this.load(`${this.PanelsURL}/${id}`);
        }),
      );
      this.panels.getById(id, panel);
    }
  }

  get(panelFilter: PanelFilter, deleted = false): Observable<Panel[]> {
    return this.coreHttpService
      .get<PanelAnswer[]>(this.collection(deleted), givenParams(panelFilter))
      .pipe(map((answer) => readEach(answer, 'panels', (record) => this.modelMapper.fromPanelResponse(record))));
  }

  getCount(panelFilter: Omit<PanelFilter, 'recursiveParentGridId'>, deleted = false): Observable<number> {
    return this.coreHttpService.getBasic<number>(
      `${this.collection(deleted)}/count`,
      givenParams({ ...panelFilter, recursiveParentGridId: undefined }),
    );
  }

  /** The pages as the core service sends them. */
  getPageContentById(id: number, deleted = false): Observable<ContentDescriptorRecord[]> {
    const path = `${this.collection(deleted)}/${id}/pagecontents`;
    return this.pageContents.getById(pageContentKey(id, deleted), this.coreHttpService.get<ContentDescriptorRecord[]>(path));
  }

  getPageContentsForIds(ids: number[]): Observable<{ id: number; pageContents: PanelContentDescriptor[] }>[] {
    return ids.map((id) => this.getPageContentById(id).pipe(map((records) => ({ id, pageContents: this.toPages(records) }))));
  }

  /** The panels that link to this one. */
  getPanelIdsFromLinkedPanelIds(id: number): Observable<LinkingPanel[]> {
    return this.coreHttpService.get<LinkingPanel[]>(`${this.PanelsURL}/linked-panel-ids/${id}`);
  }

  getNameTree(): Observable<NameTreeNode[]> {
    return this.coreHttpService
      .get<NameTreeRecord[]>(`${this.PanelsURL}/names`)
      .pipe(map((answer) => answer.map((record) => this.modelMapper.fromNameTreeResponse(record))));
  }

  /** As it was some minutes ago, but for what has been changed here since: for marks and ways, not to choose from. */
  getKnownNameTree(): Observable<NameTreeNode[]> {
    return this.parentGridCache.nameTree.get(this.getNameTree());
  }

  getAffectedUsers(id: number): Observable<AffectedUsers> {
    return this.coreHttpService.get<AffectedUsers>(`${this.PanelsURL}/affected-users/${id}`);
  }

  /**
   * The panel with its pages, without links to documents that nobody may download.
   * @param pagesOf another panel whose pages it shows
   */
  updateWithPageContent(panel: Panel, deleted = false, pagesOf = panel.id): Observable<Panel> {
    return this.getPageContentById(pagesOf, deleted && pagesOf === panel.id).pipe(
      map((records) => {
        const copy = panel.withPageContentDescriptors(withOpenLinks(this.toPages(records), panel.attachments));
        copy.selected = panel.selected;
        copy.displayTimeStringAsView = panel.displayTimeStringAsView;
        return copy;
      }),
    );
  }

  /** The sound that the tile plays before it opens. */
  getPreTransitionAudio(panel: Pick<Panel, 'panelContentDescriptors'>): string | undefined {
    return panel.panelContentDescriptors[0]?.layoutContent.cells[0]?.content.audioContents[0]?.file;
  }

  wasEditedSinceAccess(id: number, accessTime: Date): Observable<EditCheckResult> {
    return this.getById(id).pipe(
      map(({ meta }) => ({
        wasEdited: !!meta && meta.lastEditInformation.editedAt > accessTime,
        meta: new MetaInfoDisplay(meta),
      })),
    );
  }

  getTreeById(id: number, roots: readonly NameTreeNode[]): NameTreeNode | undefined {
    const open = [...roots];
    for (let node = open.pop(); node; node = open.pop()) {
      if (node.id === id) return node;
      open.push(...node.children);
    }
    return undefined;
  }

  // Changing

  createPanel(request: { row: number; column: number; parentGridId: number }): Observable<Panel> {
    return this.coreHttpService.postData<PanelAnswer>(this.PanelsURL, request).pipe(
      map((answer) => this.modelMapper.fromPanelResponse(answer)),
      tap((panel) => {
        this.madeHere.add(panel.id);
        this.panels.insert(panel.id, panel);
        this.pageContents.insert(pageContentKey(panel.id, false), []);
      }),
    );
  }

  updateName(id: number, name: string): Observable<void> {
    return this.put(id, 'name', this.requestMapper.fromName(name));
  }

  updateSettings(id: number, settings: unknown): Observable<void> {
    return this.put(id, 'settings', settings);
  }

  updateParentGrid(id: number, request: { parentGridId: number }): Observable<void> {
    return this.put(id, 'parentgrid', request);
  }

  movePanel(id: number, request: { row: number; column: number }): Observable<void> {
    return this.put(id, 'position', request);
  }

  updateCalendarView(id: number, request: unknown): Observable<void> {
    return this.put(id, 'calendar-view', request);
  }

  removeCalendarView(id: number): Observable<void> {
    return this.delete(id, 'calendar-view');
  }

  /** The answer holds the new board. */
  createNavigationGrid(id: number, rows: number, columns: number): Observable<{ data: { id: number } }> {
    const gridAccessibilitySettings = { readingDirection: 'RowByRow', readColumnInformation: false, readRowInformation: false };
    return this.coreHttpService
      .postData<{ data: { id: number } }>(`${this.PanelsURL}/${id}/navigation-grid`, {
        columns,
        rows,
        isRoot: false,
        gridAccessibilitySettings,
      })
      .pipe(tap(() => this.invalidateCacheForPanel(id)));
  }

  deleteNavigationGrid(id: number): Observable<void> {
    return this.delete(id, 'navigation-grid');
  }

  /** The panel goes to the recycle bin. One that somebody else has deleted meanwhile is there already. */
  deletePanelByID(id: number): Observable<void> {
    return this.delete(id).pipe(
      catchError((error: unknown) => {
        if (!isMissing(error)) throw error;
        this.noteChange(id);
        return of(undefined);
      }),
    );
  }

  /** Deletes one that nobody has placed or finished: as soon as the service can be reached, without being waited for. */
  takeAway(id: number): void {
    this.deletePanelByID(id).pipe(untilConnected()).subscribe({ error: loggedWithRequest });
  }

  restorePanelById(id: number): Observable<void> {
    return this.put(id, 'restore', null);
  }

  /**
   * Links the panel to another, or with an action alone makes it a back or home button; with neither it removes the link.
   * Asks whether the tile shall look like the linked one. Gives the answer once the link is stored.
   */
  link(id: number, panelAction: string | undefined, linkedPanelId: number | null | undefined): Observable<boolean> {
    const overridesDesign$ = linkedPanelId
      ? this.confirmationHelper.getConfirmation(
          'Soll das Design der Taste(Tastenbild, -text etc.) mit dem der verlinkten Taste überschrieben werden?',
          'Design überschreiben',
        )
      : of(false);
    return overridesDesign$.pipe(
      switchMap((overridesDesign) => this.storeLink(id, panelAction, linkedPanelId, overridesDesign).pipe(map(() => overridesDesign))),
    );
  }

  /** The same without a question. */
  storeLink(
    id: number,
    panelAction: string | undefined,
    linkedPanelId: number | null | undefined,
    overridesDesign = false,
  ): Observable<void> {
    const request = linkedPanelId
      ? this.requestMapper.fromLinkId(linkedPanelId, overridesDesign, panelAction)
      : this.requestMapper.fromUnlink(panelAction);
    return this.put(id, 'linkedpanel', request);
  }

  addAttachement(id: number, file: File): Observable<void> {
    return this.coreHttpService.postFile(`attachments/${id}`, file).pipe(
      tap(() => this.noteChange(id)),
      mapToVoid(),
    );
  }

  updateAttachment(attachmentId: number, request: { isPubliclyDownloadable: boolean }): Observable<void> {
    return this.coreHttpService.patchData(`attachments/${attachmentId}`, request).pipe(
      // Whose attachment it is isn't known here.
      tap(() => {
        this.panels.invalidate();
        this.changesFromHere++;
      }),
      mapToVoid(),
    );
  }

  deleteAttachment(id: number, attachmentId: number): Observable<void> {
    return this.coreHttpService.delete(`attachments/${attachmentId}`).pipe(
      tap(() => this.noteChange(id)),
      mapToVoid(),
    );
  }

  /** Puts the content of a package into the panel; gives the panel as it is then. */
  importKspPackage(id: number, file: File): Observable<Panel> {
    return this.coreHttpService.putFile(`${this.PanelsURL}/${id}/data`, file).pipe(
      tap(() => this.invalidateCacheForPanel(id)),
      switchMap(() => this.getById(id)),
    );
  }

  /** @param includeAll with the boards below the panel */
  exportAsKspPackage(includeAll: boolean, id: number, name: string): Observable<PanelPackage> {
    const params = new HttpParams().set('downloadName', name).set('includeAll', includeAll);
    return this.coreHttpService.getBinary(`${this.PanelsURL}/${id}/data`, params).pipe(map((blob) => ({ blob, name })));
  }

  /** Has the AI make a panel with tasks about the pages of this one. */
  createTaskPanel(panelId: number, gridId: number, row: number, column: number): Observable<unknown> {
    return this.injector.get(AiHttpService).postData(`${this.PanelsURL}/${panelId}/tasks`, { gridId, row, column });
  }

  invalidateCacheForPanel(id: number): void {
    this.panels.invalidate(id);
    this.pageContents.invalidate(pageContentKey(id, false));
    this.pageContents.invalidate(pageContentKey(id, true));
    // Another name or place changes the way to the boards behind the panel.
    this.parentGridCache.invalidate();
  }

  // A panel that the editor has just created exists only for good once it is saved

  markPanelAsNewlyCreated(id: number): void {
    this.newlyCreatedPanel = id;
    this.newPanels.add(id);
    this.rememberNewPanels();
  }

  /** Its answer may tell another moment than the one that is stored, or none: its making is no news here. */
  isMadeHere(id: number): boolean {
    return this.madeHere.has(id);
  }

  markPanelAsSaved(id: number): void {
    this.madeHere.delete(id);
    if (this.newPanels.delete(id)) this.rememberNewPanels();
    if (this.newlyCreatedPanel === id) this.newlyCreatedPanel = -1;
  }

  /** Whoever reloads the editor may still cancel it. */
  private rememberNewPanels(): void {
    tabMemory?.setItem(SessionKeys.NewPanelIds, JSON.stringify([...this.newPanels]));
  }

  /** Deletes the panel when it was created for this, and no colleague has filled it meanwhile. */
  markPanelAsCancelled(id: number): Observable<void> {
    if (!this.newPanels.has(id)) return of(undefined);
    this.markPanelAsSaved(id);
    this.panels.invalidate(id);
    return this.getById(id).pipe(
      switchMap((panel) => (isEmpty(panel) ? this.deletePanelByID(id) : of(undefined))),
      orGone(),
    );
  }

  // What the page editor compares before saving

  /** Whether saving these pages is worth a "new" mark. */
  hasSignificantChanges(panel: Panel, pages: readonly ContentPage[], storedPages: readonly unknown[]): Observable<boolean> {
    return this.getNameTree().pipe(
      map((roots) => {
        const node = this.getTreeById(panel.id, roots);
        if (!node?.newPanelMarkTime || isMarkedAsNew(node)) return false;
        return storedPages.length < pages.length || pages.some(hasNewFiles);
      }),
    );
  }

  /** @param requests what would be sent for the pages now, @param storedRequests the same as it was when they were loaded */
  hasAnyChanges(requests: readonly unknown[], storedRequests: readonly unknown[], settings: unknown, storedSettings: unknown): boolean {
    return !deepEqual(requests, storedRequests) || !deepEqual(settings, storedSettings);
  }

  deepEqual(a: unknown, b: unknown): boolean {
    return deepEqual(a, b);
  }

  private collection(deleted: boolean): string {
    return deleted ? `${this.PanelsURL}/deleted` : this.PanelsURL;
  }

  private load(path: string): Observable<Panel> {
    return this.coreHttpService.get<PanelAnswer>(path).pipe(map((answer) => this.modelMapper.fromPanelResponse(answer)));
  }

  private put(id: number, resource: string, body: unknown): Observable<void> {
    return this.coreHttpService.putData(`${this.PanelsURL}/${id}/${resource}`, body).pipe(
      tap(() => this.noteChange(id)),
      mapToVoid(),
    );
  }

  private delete(id: number, resource?: string): Observable<void> {
    return this.coreHttpService.delete([this.PanelsURL, id, resource].filter(Boolean).join('/')).pipe(
      tap(() => this.noteChange(id)),
      mapToVoid(),
    );
  }

  private noteChange(id: number): void {
    this.changesFromHere++;
    this.invalidateCacheForPanel(id);
  }

  private toPages(records: readonly ContentDescriptorRecord[]): PanelContentDescriptor[] {
    return inOrder(records.map((record) => this.modelMapper.fromContentDescriptorResponse(record)));
  }
}

function pageContentKey(id: number, deleted: boolean): string {
  return deleted ? `deleted ${id}` : String(id);
}

/** Those whose editor begins anew, by a reload or after a login. What was left by another way may be wanted as it is. */
function newPanelsOfEditor(): number[] {
  const known = JSON.parse(tabMemory?.getItem(SessionKeys.NewPanelIds) ?? '[]') as number[];
  return known.filter((id) => location.pathname.split('/').includes(String(id)));
}
