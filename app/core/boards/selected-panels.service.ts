/*
 * Keeps the selection in signals and applies bulk edits to it. Text and voice edits work on
 * contents that the caller holds, and no request is made here for them; updateContents saves
 * contents afterwards, for the items it is given and not for the selection. updatePanelSettings
 * does both itself: it loads, merges and saves. Both saves check rights through mayDo when called,
 * not when subscribed to, and turn a panel's failed request into a value, so that the others still
 * get their turn.
 */
import { Injectable, Injector, inject, signal } from '@angular/core';
import { type Observable, catchError, concatMap, forkJoin, from, ignoreElements, map, of, switchMap, tap, toArray } from 'rxjs';
import type { Panel } from '../../model/board/panel';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import type { PanelSettingsRecord } from '../../model/mappers/records/panel.record';
import type { PolicyActionValue } from '../../model/users/policy-tables';
import { CoreHttpService } from '../platform/http/core-http.service';
import { ProgressDialogService } from '../dialogs/progress/progress-dialog.service';
import { type PanelPlace, PolicyHierarchyService } from '../session/rights/policy-hierarchy.service';
import {
  type BulkContents,
  type BulkTextStyle,
  type BulkTextSwitches,
  type BulkVoice,
  type BulkVoiceSwitches,
  type SpeechJob,
  changeTexts,
  changeVoices,
} from './bulk-changes';
import { PanelService } from './panel.service';

export interface BulkSettings {
  logActivity: boolean;
  showEachResultImmediately: boolean;
  enableZooming: boolean;
}

/**
 * Says which of the values are to be applied. The key logUserActivity decides about the value
 * logActivity; the other two share their names with the values.
 */
export type BulkSettingsSwitches = Record<'logUserActivity' | 'showEachResultImmediately' | 'enableZooming', boolean>;

/** A panel that could not be changed, and why. */
export interface RefusedChange {
  panel: Panel;
  error: unknown;
}

/** The panels chosen on a board, and what is done to all of them at once. */
@Injectable({ providedIn: 'root' })
export class SelectedPanelsService {
  /**
   * Services are fetched from here when a method needs them, so that creating this one for the
   * selection alone doesn't create them too.
   */
  private readonly injector = inject(Injector);
  private readonly isActive = signal(false);
  private readonly ids = signal<readonly number[]>([]);

  get selectionActive(): boolean {
    return this.isActive();
  }

  /**
   * Leaves the chosen ids as they are; whoever ends a selection has to empty selectedPanelIds as
   * well.
   */
  set selectionActive(isActive: boolean) {
    this.isActive.set(isActive);
  }

  /** Give it a new list to change it: templates follow. */
  get selectedPanelIds(): readonly number[] {
    return this.ids();
  }

  set selectedPanelIds(ids: readonly number[]) {
    this.ids.set(ids);
  }

  updateTextStyleForPanels(contents: BulkContents[], template: BulkTextStyle, switches: BulkTextSwitches): void {
    if (!Object.values(switches).some(Boolean)) return;
    this.selected(contents).forEach((each) => changeTexts(each, template, switches));
  }

  /** Gives what the caller has to have spoken anew. */
  updateAudioForPanels(contents: BulkContents[], template: BulkVoice, switches: BulkVoiceSwitches): SpeechJob[] {
    return this.selected(contents).flatMap((each) => changeVoices(each, template, switches));
  }

  /**
   * Saves the contents of panels that the user may change, each as a task of the progress dialog, which also names the
   * others; tells which were saved.
   */
  updateContents(
    items: { panelId: number; parentGridId: number; request: ContentDescriptorRequest[]; name: string }[],
    kind: 'panelcontent' | 'pagecontent',
  ): Observable<boolean[]> {
    // The kind decides which right is needed, and is also the last part of the request's path.
    const action = kind === 'panelcontent' ? 'UpdatePanelContent' : 'UpdatePageContent';
    const taskName = (name: string) => `${kind === 'panelcontent' ? 'Tasteninhalte' : 'Seiteninhalte'} von Taste '${name}' aktualisieren`;
    const work = items
      .filter(({ panelId: id, parentGridId, name }) => this.mayDo(action, { id, parentGridId }, taskName(name)))
      .map(({ panelId, request, name }) =>
        this.injector
          .get(ProgressDialogService)
          .addTaskOfObservable(
            taskName(name),
            this.coreHttpService
              .putData(`panels/${panelId}/${kind}`, request)
              .pipe(tap(() => this.injector.get(PanelService).invalidateCacheForPanel(panelId))),
          )
          .pipe(
            map(() => true),
            catchError(() => of(false)),
          ),
      );
    // forkJoin would complete without a value for an empty list, so the caller gets [] instead.
    // Results stand in the order of the permitted items: if the first of three is refused, index 0
    // belongs to the second.
    return work.length ? forkJoin(work) : of([]);
  }

  /** Changes the selected panels one after another, whatever becomes of each; gives those to be tried again. */
  updatePanelSettings(values: BulkSettings, panels: readonly Panel[], switches: BulkSettingsSwitches): Observable<RefusedChange[]> {
    // Spreading false adds nothing, so a setting whose switch is off gets no key and keeps its
    // stored value. A value of false that is switched on does get its key and is saved.
    const changes: Partial<PanelSettingsRecord> = {
      ...(switches.logUserActivity && { logActivity: values.logActivity }),
      ...(switches.showEachResultImmediately && { showEachResultImmediately: values.showEachResultImmediately }),
      ...(switches.enableZooming && { enableTaskPictureZoom: values.enableZooming }),
    };
    if (!Object.keys(changes).length) return of([]);
    const taskName = ({ name }: Panel) => `Einstellungen von Taste '${name}' aktualisieren`;
    // Read once at the call, so a later change of the selection doesn't affect a run under way.
    // The order is that of panels; a selected id that isn't among them is skipped.
    const selected = panels.filter(({ id }) => this.ids().includes(id));
    // Successes emit nothing and failures emit one entry, which toArray gathers into a single list
    // at the end, empty if all went well. The catch sits inside concatMap because outside it the
    // first failure would end the whole run.
    return from(selected.filter((panel) => this.mayDo('UpdateSettings', panel, taskName(panel)))).pipe(
      concatMap((panel) =>
        this.changeSettings(panel.id, changes).pipe(
          ignoreElements(),
          catchError((error: unknown) => of({ panel, error })),
        ),
      ),
      toArray(),
    );
  }

  /**
   * Loads the panel first because updateSettings is handed a whole record, not just the
   * differences. The changes are spread last to win over what was loaded: { a: 1, b: 2 } with { b:
   * 3 } becomes { a: 1, b: 3 }.
   */
  private changeSettings(panelId: number, changes: Partial<PanelSettingsRecord>): Observable<void> {
    return this.coreHttpService
      .getBasic<{ data: { settings: PanelSettingsRecord } }>(`panels/${panelId}`)
      .pipe(switchMap(({ data }) => this.injector.get(PanelService).updateSettings(panelId, { ...data.settings, ...changes })));
  }

  private selected(contents: BulkContents[]): BulkContents[] {
    return contents.filter(({ id }) => this.ids().includes(id));
  }

  /** The progress dialog says what can't be done. */
  private mayDo(action: PolicyActionValue, panel: PanelPlace, taskName: string): boolean {
    // Not a mere question: a refusal adds a task that is already completed as failed, so asking
    // twice for one panel would list it twice.
    const isAllowed = this.injector.get(PolicyHierarchyService).may(action, panel);
    if (!isAllowed) this.injector.get(ProgressDialogService).addTask(taskName).complete(false, 'Ihnen fehlt das Recht dazu.');
    return isAllowed;
  }

  private get coreHttpService(): CoreHttpService {
    return this.injector.get(CoreHttpService);
  }
}
