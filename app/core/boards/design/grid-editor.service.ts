import { DOCUMENT, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  BehaviorSubject,
  NEVER,
  type Observable,
  auditTime,
  catchError,
  combineLatest,
  defer,
  delay,
  filter,
  forkJoin,
  from,
  map,
  of,
  switchMap,
  take,
  tap,
} from 'rxjs';
import type { Grid } from '../../../model/board/grid';
import { GridAccessibilitySettings } from '../../../model/board/grid-accessibility-settings';
import { GridDesign } from '../../../model/board/grid-design';
import { MetaInfoDisplay } from '../../../model/board/meta-info-display';
import { fileReference } from '../../../model/mappers/file-reference';
import { ToastService } from '../../dialogs/toast/toast.service';
import { FileInfoService } from '../../media/files/file-info.service';
import { AdminHttpService } from '../../platform/http/admin-http.service';
import { UserService } from '../../session/current-user/user.service';
import { SessionKeys } from '../../session/identity/session-keys';
import { ConfirmationHelper } from '../confirmation-helper';
import type { EditCheckResult } from '../edit-check-result';
import { GridBackgroundService } from '../grid-background.service';
import { GridService } from '../grid.service';
import { type StudentGridTemplate, StudentGridTemplateService } from '../student-grid-template.service';
import { ColorTemplateEditor } from './color-template-editor';
import { GridBackgroundEditor } from './grid-background-editor';
import { PanelColorTemplateService } from './panel-color-template.service';

/** Ids of stored files are so long; other addresses have no file information. */
const FILE_ID_LENGTH = 24;

/** The board that is being edited. Whoever changes its look sees it at once, since the design is applied as it changes. */
@Injectable({ providedIn: 'root' })
export class GridEditorService {
  private readonly gridService = inject(GridService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly studentGridTemplateService = inject(StudentGridTemplateService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly userService = inject(UserService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly adminHttpService = inject(AdminHttpService);
  private readonly toastService = inject(ToastService);
  private readonly document = inject(DOCUMENT);

  gridId = -1;
  /** The last change that is known here, by the clock of the service. Who has changed the board since then is warned of. */
  accessTime = new Date(0);
  /** A save from here has begun since, and may have failed half way. */
  hasBegunToSave = false;
  /** What is edited here is on its way to the service: nobody may begin with another board yet. */
  readonly isStoring = signal(false);

  readonly rows = signal(0);
  readonly columns = signal(0);
  readonly editingRows = signal(0);
  readonly editingColumns = signal(0);
  readonly accessibilitySettings = signal(new GridAccessibilitySettings());
  /** The board takes its design from the one above it. */
  readonly lockConfig = signal(true);
  /** The preview shows the background alone. */
  readonly hideGrid = signal(false);
  /** Present when participants' home boards are made from this board. */
  readonly studentGridTemplate = signal<StudentGridTemplate | undefined>(undefined);
  readonly isStudentTemplate = computed(() => !!this.studentGridTemplate());

  /** As it was loaded; absent until then. */
  readonly grid$ = new BehaviorSubject<Grid | undefined>(undefined);
  readonly meta$: Observable<MetaInfoDisplay> = this.grid$.pipe(map((grid) => new MetaInfoDisplay(grid?.meta)));

  readonly colorTemplates = new ColorTemplateEditor(inject(PanelColorTemplateService));
  readonly colorConfigs$ = this.colorTemplates.colorConfigs$;
  readonly selectedConfig$ = this.colorTemplates.selectedConfig$;

  readonly gridBackgroundEditor = new GridBackgroundEditor(this.gridBackgroundService.createDefaultGridBackground());
  private readonly verticalEditor$ = new BehaviorSubject<GridBackgroundEditor | undefined>(undefined);
  /** Absent while upright screens show the same background as all others. */
  readonly gridVerticalBackgroundEditor = toSignal(this.verticalEditor$, { requireSync: true });
  readonly verticalBackground$ = this.verticalEditor$.pipe(switchMap((editor) => editor?.background$ ?? of(undefined)));
  readonly showVertical$ = new BehaviorSubject(false);

  /** The design as it stands. */
  readonly gridDesign$: Observable<GridDesign> = combineLatest([
    this.selectedConfig$.pipe(filter((config) => config !== undefined)),
    this.gridBackgroundEditor.background$,
    this.verticalBackground$,
  ]).pipe(map(([config, background, vertical]) => new GridDesign(config, background, this.gridId, vertical)));

  /** What would be lost if nobody saved; compared with what there is. */
  private savedState = '';
  /** Absent from when a design is sent until all is saved: it may have been stored all the same. */
  savedDesign?: string;

  constructor() {
    combineLatest([this.gridDesign$, this.showVertical$])
      .pipe(auditTime(10), takeUntilDestroyed())
      .subscribe(([design, isVertical]) => void this.gridBackgroundService.applyGridDesign(this.gridId, design, isVertical));
  }

  /** Begins anew with a board, and gives it once it can be edited. */
  init(gridId: number): Observable<Grid> {
    return defer(() => {
      this.gridId = gridId;
      this.hideGrid.set(false);
      this.showDefault();
      this.grid$.next(undefined);
      this.studentGridTemplate.set(undefined);
      return forkJoin({
        grid: this.gridService.getById(gridId, true),
        isRoot: this.gridService.isRoot(gridId),
        templates: this.colorTemplates.init(),
        studentTemplate: this.findStudentTemplate(gridId),
      });
    }).pipe(
      switchMap((loaded) => this.canInherit(loaded.grid, loaded.isRoot).pipe(map((canInherit) => ({ ...loaded, canInherit })))),
      tap(({ grid, canInherit, studentTemplate }) => {
        this.accessTime = grid.meta?.lastEditInformation.editedAt ?? new Date(0);
        this.hasBegunToSave = false;
        this.studentGridTemplate.set(studentTemplate);
        this.takeSettings(grid, canInherit);
        this.takeBackgrounds(grid.gridDesign);
      }),
      switchMap(({ grid }) => this.selectTemplateOf(grid).pipe(map(() => grid))),
      tap((grid) => {
        this.grid$.next(grid);
        this.markAsClean();
      }),
    );
  }

  /** One that is still being converted would appear on the board that is shown by then. */
  forgetChosenPictures(): void {
    for (const editor of [this.gridBackgroundEditor, this.verticalEditor$.value]) {
      if (editor) editor.imageBackground.backgroundImage = undefined;
    }
  }

  enableVerticalBackground(): void {
    if (this.verticalEditor$.value) return;
    this.verticalEditor$.next(new GridBackgroundEditor(this.gridBackgroundService.createDefaultGridBackground()));
  }

  disableVerticalBackground(): void {
    this.verticalEditor$.next(undefined);
  }

  showVertical(): void {
    this.showVertical$.next(true);
  }

  showDefault(): void {
    this.showVertical$.next(false);
  }

  /** Puts the backgrounds of a design, or the usual one, in place of what was edited. */
  takeBackgrounds(design: GridDesign | undefined): void {
    const { gridBackground = this.gridBackgroundService.createDefaultGridBackground(), verticalGridBackground } = design ?? {};
    this.gridBackgroundEditor.init(gridBackground);
    this.verticalEditor$.next(verticalGridBackground && new GridBackgroundEditor(verticalGridBackground));
    for (const editor of [this.gridBackgroundEditor, this.verticalEditor$.value]) if (editor) void this.showFileName(editor);
  }

  /** For a board that never had a template. */
  selectFirstTemplate(): void {
    this.colorTemplates.selectFirst(this.gridBackgroundService.createDefaultColorConfig());
  }

  // Saving

  /** Asks when somebody else has changed the board meanwhile; says whether to save. */
  getConfirmation(): Observable<boolean> {
    return this.grid$.pipe(
      filter((grid) => grid !== undefined),
      take(1),
      switchMap((grid) => this.gridService.wasEditedSinceAccess(this.withSavedColors(grid), this.accessTime)),
      switchMap((result) => this.checkSelf(result)),
      switchMap(({ wasEdited, meta }) =>
        wasEdited
          ? this.confirmationHelper.getConfirmation(
              `Seit ihrem Aufruf wurde die Ebene bereits von ${meta.editorName} bearbeitet. Trotzdem Speichern?`,
              'Änderungen überschreiben',
            )
          : of(true),
      ),
    );
  }

  hasChanges(): boolean {
    return this.savedState !== this.writeState();
  }

  /** From here on nothing can be lost: everything is saved, or given up. */
  markAsClean(): void {
    this.savedState = this.writeState();
    this.savedDesign = this.writeDesign();
  }

  /** Somebody has chosen a look here. A board without one may only have got another size. */
  hasNewDesign(): boolean {
    return this.savedDesign !== this.writeDesign();
  }

  /** Whether the board has its design from one above it. */
  compareToParentGridDesign({ id, gridDesign }: Grid): boolean {
    return gridDesign?.gridId !== id;
  }

  /** From a board above. People's own boards and their templates have none, and begin without a design. */
  private canInherit({ id, gridDesign }: Grid, isRoot: boolean): Observable<boolean> {
    if (isRoot || gridDesign) return of(!isRoot);
    return this.gridService.getParentGrid(id).pipe(
      map((parent) => !!parent),
      catchError(() => of(true)),
    );
  }

  private takeSettings(grid: Grid, canInherit: boolean): void {
    this.rows.set(grid.rows);
    this.columns.set(grid.columns);
    this.editingRows.set(grid.editingRows);
    this.editingColumns.set(grid.editingColumns);
    this.accessibilitySettings.set(grid.gridAccessibilitySettings);
    this.lockConfig.set(canInherit && this.compareToParentGridDesign(grid));
  }

  private findStudentTemplate(gridId: number): Observable<StudentGridTemplate | undefined> {
    return this.studentGridTemplateService.getAllStudentGridTemplates().pipe(
      map((templates) => templates.find((template) => template.gridId === gridId)),
      catchError((error: unknown) => {
        this.toastService.error('Fehler', 'Die Teilnehmervorlagen konnten nicht geladen werden', 5000, error);
        return of(undefined);
      }),
    );
  }

  private selectTemplateOf(grid: Grid): Observable<unknown> {
    const { id, gridDesign } = grid;
    if (!gridDesign) {
      this.selectFirstTemplate();
      return of(undefined);
    }
    const { templateId } = gridDesign.colorConfig;
    if (!this.colorTemplates.select(templateId)) return this.replaceMissingTemplate(grid, gridDesign);
    sessionStorage.removeItem(SessionKeys.GridWithoutTemplate);
    // A board that inherits its design isn't among those that use the template.
    if (gridDesign.gridId === id) this.colorTemplates.ownTemplateId = templateId;
    return of(undefined);
  }

  /** The service may answer from an outdated cache. If emptying that once doesn't help, the board keeps the colours that it has. */
  private replaceMissingTemplate(grid: Grid, { colorConfig }: GridDesign): Observable<unknown> {
    const keepColors = () => {
      if (this.compareToParentGridDesign(grid)) this.selectedConfig$.next(colorConfig);
      else this.colorTemplates.add(colorConfig.copy('Neue Vorlage'));
      return of(undefined);
    };
    if (sessionStorage.getItem(SessionKeys.GridWithoutTemplate) === String(grid.id)) return keepColors();
    sessionStorage.setItem(SessionKeys.GridWithoutTemplate, String(grid.id));
    this.toastService.warn('Vorlage nicht gefunden', 'Der Systemcache wird gelöscht und das laden erneut versucht');
    return this.adminHttpService.deleteCache().pipe(
      delay(3000),
      switchMap(() => {
        this.document.location.reload();
        return NEVER;
      }),
      catchError(keepColors),
    );
  }

  /** An earlier attempt may have saved the template before it failed: that is nobody else's work. */
  private withSavedColors(grid: Grid): Grid {
    const { gridDesign } = grid;
    const saved = gridDesign && this.colorTemplates.getSavedHere(gridDesign.colorConfig.templateId);
    if (!saved) return grid;
    const { colors, secondaryEnabled, columnColored } = saved;
    const colorConfig = gridDesign.colorConfig.with({ colors, secondaryEnabled, columnColored });
    return grid.with({ gridDesign: { ...gridDesign, colorConfig } });
  }

  /** What somebody has done here himself is no news to him; what he has done on another page may be. */
  private checkSelf(result: EditCheckResult): Observable<EditCheckResult> {
    if (!this.hasBegunToSave) return of(result);
    return from(this.userService.getName()).pipe(
      map((name) => ({ ...result, wasEdited: result.wasEdited && result.meta.editorName !== name })),
    );
  }

  private async showFileName({ imageBackground }: GridBackgroundEditor): Promise<void> {
    const url = imageBackground.imageUrl$.value;
    if (fileReference(url).length !== FILE_ID_LENGTH) return;
    try {
      const { fileName, fileExtension } = await this.fileInfoService.getPictureInfoByGuid(url);
      // Another picture may have been chosen meanwhile.
      if (imageBackground.imageUrl$.value === url) imageBackground.name.set(`${fileName}.${fileExtension}`);
    } catch {
      // Logged with the request; the picture is shown all the same.
    }
  }

  private writeState(): string {
    const size = [this.rows(), this.columns(), this.editingRows(), this.editingColumns()];
    const settings = [this.accessibilitySettings(), this.lockConfig(), this.studentGridTemplate()];
    return JSON.stringify([size, settings, this.colorConfigs$.value, this.writeDesign()]);
  }

  private writeDesign(): string {
    let design: GridDesign | undefined;
    if (!this.lockConfig()) this.gridDesign$.pipe(take(1)).subscribe((present) => (design = present));
    return JSON.stringify(design) ?? '';
  }
}
