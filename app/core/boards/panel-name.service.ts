import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import type { Panel } from '../../model/board/panel';
import type { ContentPage } from '../../model/editor/content-page';
import { type NameSource, fileSources, nameSources, namesInPage } from './names-in-page';
import { PanelService } from './panel.service';

/** The name of the panel that is open in the editor: typed by hand, or taken from the panel's contents. */
@Injectable({ providedIn: 'root' })
export class PanelNameService {
  private readonly panelService = inject(PanelService);
  private readonly currentName$ = new BehaviorSubject<string | undefined>(undefined);
  private readonly automatic$ = new BehaviorSubject<boolean | undefined>(undefined);
  private sources: Partial<Record<NameSource, string>> = {};
  private manualName?: string;
  private shownName?: string;
  private openPanel?: Pick<Panel, 'id' | 'name'>;
  /** The open panel was called by more than its number, and not by hand. */
  private hadName = false;
  /** Absent until the panel's contents are there. */
  private kindAtStart?: string;
  /** Of all files that have been on the open panel. */
  private readonly fileNames = new Set<string>();

  /** Nothing until the panel has a name. */
  readonly name$: Observable<string | undefined> = this.currentName$.asObservable();
  /** Nothing until a panel is open. */
  readonly isAutomaticName$: Observable<boolean | undefined> = this.automatic$.asObservable();

  readonly setTextContentName = this.setter('text');
  readonly setImageContentName = this.setter('picture');
  readonly setVideoContentName = this.setter('video');
  readonly setBoxedVideoContentName = this.setter('video');
  readonly setPdfContentName = this.setter('pdf');
  readonly setWebContentName = this.setter('web');
  readonly setBoxedWebVideoContentName = this.setter('web');
  readonly setGameContentName = this.setter('game');
  readonly setH5PContentName = this.setter('h5p');
  readonly setAudioContentName = this.setter('audio');
  readonly setListContentName = this.setter('list');

  get isAutomaticName(): boolean {
    return this.automatic$.value ?? true;
  }

  /** Nothing of another panel names this one. Until its contents do, it keeps the name that it has. */
  open({ id, name, settings }: Pick<Panel, 'id' | 'name' | 'settings'>): void {
    if (id !== this.openPanel?.id) this.sources = {};
    this.openPanel = { id, name };
    this.hadName = settings.isAutomaticName && !!name.trim() && !/^Taste \d+$/.test(name);
    this.kindAtStart = undefined;
    this.fileNames.clear();
    this.shownName = undefined;
    if (settings.isAutomaticName) this.unsetManualName();
    else this.setManualName(name);
  }

  isOpen(id: number): boolean {
    return id === this.openPanel?.id;
  }

  setManualName(name: string): void {
    this.manualName = name;
    this.automatic$.next(false);
    this.publish();
  }

  unsetManualName(): void {
    this.automatic$.next(true);
    this.publish();
  }

  /** Shows a name whatever else happens to the open panel, without changing where names come from. */
  overrideName(name: string): void {
    this.shownName = name;
    this.publish();
  }

  /**
   * After every change of the page's contents, and when the names of its files have come.
   * @param saysName the panel's speech follows its name
   */
  updateNameFromContentPage(page: ContentPage, saysName = false): void {
    const names = namesInPage(page, saysName);
    for (const source of fileSources) if (names[source]) this.fileNames.add(names[source]);
    this.kindAtStart ??= names.kind ?? '';
    // A clock is still called what staff have called it.
    if (this.hadName && names.kind === this.kindAtStart) names.kind = undefined;
    this.sources = { ...this.sources, ...names };
    this.publish();
  }

  /**
   * What the panel is to say once its name has changed. Nothing: it goes on saying the same, since a photo's file may be called
   * "IMG_2034". Only where it has said a picture's name before, it says that of the next one, too.
   */
  nameToSay(saidBefore: string): string | undefined {
    const name = this.currentName$.value;
    const isOfFile = this.isAutomaticName && fileSources.some((source) => source === this.source);
    const isWord = this.fileNames.has(saidBefore) && !/\d{3}/.test(name ?? '');
    return isOfFile && !isWord ? undefined : name;
  }

  /** Stores the name. A panel that never had one is called after its number. */
  sendUpdate(panelId: number): Observable<void> {
    return this.panelService.updateName(panelId, this.currentName$.value ?? `Taste ${panelId}`);
  }

  private setter(source: NameSource) {
    return (name: string | undefined): void => {
      this.sources = { ...this.sources, [source]: name };
      this.publish();
    };
  }

  private get source(): NameSource | undefined {
    return nameSources.find((name) => this.sources[name]?.trim());
  }

  private publish(): void {
    const { source } = this;
    const automaticName = source ? this.sources[source] : this.openPanel?.name || undefined;
    this.currentName$.next(this.shownName ?? (this.isAutomaticName ? automaticName : this.manualName));
  }
}
