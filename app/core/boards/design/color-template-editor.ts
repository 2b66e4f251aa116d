import { BehaviorSubject, type Observable, forkJoin, map, materialize, of, shareReplay, tap, toArray } from 'rxjs';
import type { ColorConfig } from '../../../model/board/color-config';
import type { PanelColor } from '../../../model/board/panel-color';
import type { Fields } from '../../../model/copy-with';
import type { PanelColorTemplateService } from './panel-color-template.service';

/**
 * The templates of panel colours while somebody edits them. A template is changed for all boards that use it, but not before
 * the board that is being edited is saved.
 */
export class ColorTemplateEditor {
  /** Templates that aren't stored yet have ids below 0. */
  readonly colorConfigs$ = new BehaviorSubject<readonly ColorConfig[]>([]);
  readonly selectedConfig$ = new BehaviorSubject<ColorConfig | undefined>(undefined);

  /** That of the board which is being edited, when it has a design of its own. */
  ownTemplateId?: number;

  /** As the service has them, by id. */
  private readonly stored = new Map<number, ColorConfig>();
  private readonly savedHere = new Set<number>();
  private readonly templateUseCounts = new Map<number, Observable<number>>();

  constructor(private readonly panelTemplateService: PanelColorTemplateService) {}

  init(): Observable<readonly ColorConfig[]> {
    return this.panelTemplateService.getPanelTemplates().pipe(
      tap((configs) => {
        this.colorConfigs$.next(configs);
        this.stored.clear();
        this.savedHere.clear();
        this.templateUseCounts.clear();
        this.ownTemplateId = undefined;
        for (const config of configs) this.stored.set(config.templateId, config);
      }),
    );
  }

  /** Says whether there is such a template. */
  select(templateId: number): boolean {
    const config = this.colorConfigs$.value.find((each) => each.templateId === templateId);
    if (config) this.selectedConfig$.next(config);
    return !!config;
  }

  /** Boards need a template. */
  selectFirst(orElse: ColorConfig): void {
    const [first] = this.colorConfigs$.value;
    if (first) this.selectedConfig$.next(first);
    else this.add(orElse);
  }

  /** Adds a template that isn't stored yet, and selects it. */
  add(config: ColorConfig): void {
    const configs = this.colorConfigs$.value;
    const templateId = Math.min(0, ...configs.map((each) => each.templateId)) - 1;
    const added = config.with({ templateId });
    this.colorConfigs$.next([...configs, added]);
    this.selectedConfig$.next(added);
  }

  /** Whoever copies a template wants to spare the other boards that have it: what he has changed lives on in the copy alone. */
  copySelected(name: string): void {
    const selected = this.selectedConfig$.value;
    if (!selected) return;
    this.dropColors([selected]);
    this.add(selected.copy(name));
  }

  /** Those that aren't selected, but have other colours than before. They may have been tried only: this board doesn't show them. */
  changedBesideSelected(): ColorConfig[] {
    const selectedId = this.selectedConfig$.value?.templateId;
    return this.colorConfigs$.value.filter((config) => {
      const stored = this.stored.get(config.templateId);
      return !!stored && config.templateId !== selectedId && !isSameTemplate(config, stored.with({ name: config.name }));
    });
  }

  /** They get their former colours back. */
  dropColors(configs: readonly ColorConfig[]): void {
    for (const { templateId, name } of configs) {
      const stored = this.stored.get(templateId);
      if (stored) this.change(templateId, stored.with({ name }));
    }
  }

  /** Its neighbour is selected then. The last template stays, since boards need one. */
  removeSelected(): void {
    const configs = this.colorConfigs$.value;
    const index = configs.findIndex(({ templateId }) => templateId === this.selectedConfig$.value?.templateId);
    const remaining = configs.filter((_, other) => other !== index);
    if (index < 0 || !remaining.length) return;
    this.colorConfigs$.next(remaining);
    this.selectedConfig$.next(remaining[index] ?? remaining.at(-1));
  }

  changeSelected(changes: Partial<Fields<ColorConfig>>): void {
    const id = this.selectedConfig$.value?.templateId;
    if (id !== undefined) this.change(id, changes);
  }

  /** The template as it was saved from here, if it was. */
  getSavedHere(templateId: number): ColorConfig | undefined {
    return this.savedHere.has(templateId) ? this.stored.get(templateId) : undefined;
  }

  /** How many boards use the selected template beside the one that is being edited. */
  getCountOfCurrentTemplate(): Observable<number> {
    const { templateId = -1 } = this.selectedConfig$.value ?? {};
    if (templateId < 0) return of(0);
    let count = this.templateUseCounts.get(templateId);
    if (!count) {
      count = this.panelTemplateService.getPanelTemplateUserCount(templateId).pipe(
        map((users) => (templateId === this.ownTemplateId ? users - 1 : users)),
        shareReplay(1),
      );
      this.templateUseCounts.set(templateId, count);
    }
    return count;
  }

  /** What was saved before another request failed isn't sent again. */
  savePanelTemplateUpdates(): Observable<void> {
    const isChanged = (config: ColorConfig) => {
      const stored = this.stored.get(config.templateId);
      return !!stored && !isSameTemplate(config, stored);
    };
    return allOf(
      this.colorConfigs$.value
        .filter(isChanged)
        .map((config) => this.panelTemplateService.putPanelTemplate(config).pipe(tap(() => this.noteSaved(config)))),
    );
  }

  /** The new ids are there for the board's design to refer to. */
  savePanelTemplateCreations(): Observable<void> {
    return allOf(
      this.colorConfigs$.value
        .filter(({ templateId }) => templateId < 0)
        .map((config) =>
          this.panelTemplateService.postPanelTemplate(config).pipe(
            tap(({ templateId }) => {
              this.noteSaved(config.with({ templateId }));
              this.change(config.templateId, { templateId });
            }),
          ),
        ),
    );
  }

  savePanelTemplateDeletions(): Observable<void> {
    const present = new Set(this.colorConfigs$.value.map(({ templateId }) => templateId));
    return allOf(
      [...this.stored.keys()]
        .filter((id) => !present.has(id))
        .map((id) => this.panelTemplateService.deletePanelTemplate(id).pipe(tap(() => this.stored.delete(id)))),
    );
  }

  private noteSaved(config: ColorConfig): void {
    this.stored.set(config.templateId, config);
    this.savedHere.add(config.templateId);
  }

  private change(id: number, changes: Partial<Fields<ColorConfig>>): void {
    const change = (config: ColorConfig) => (config.templateId === id ? config.with(changes) : config);
    this.colorConfigs$.next(this.colorConfigs$.value.map(change));
    const selected = this.selectedConfig$.value;
    if (selected?.templateId === id) this.selectedConfig$.next(change(selected));
  }
}

function isSameTemplate(a: ColorConfig, b: ColorConfig): boolean {
  const isSameSetting = a.name === b.name && a.secondaryEnabled === b.secondaryEnabled && a.columnColored === b.columnColored;
  return isSameSetting && isSameColors(a.colors, b.colors);
}

function isSameColors(a: readonly PanelColor[], b: readonly PanelColor[]): boolean {
  const isSame = (one: PanelColor, other: PanelColor) =>
    one.normal === other.normal && one.hover === other.hover && one.down === other.down;
  return a.length === b.length && a.every((color, index) => isSame(color, b[index]));
}

/** Sends requests side by side. All come to their end, also when one fails: what became of the others has to be known. */
function allOf(requests: Observable<unknown>[]): Observable<void> {
  if (!requests.length) return of(undefined);
  const outcomes = requests.map((request) => request.pipe(materialize(), toArray()));
  return forkJoin(outcomes).pipe(
    map((notifications) => {
      const failure = notifications.flat().find(({ kind }) => kind === 'E');
      if (failure?.kind === 'E') throw failure.error;
    }),
  );
}
