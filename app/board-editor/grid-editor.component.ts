/*
 * Loads a board into the shared editing service, lets the tabs change it there, and stores it or
 * gives it up on request. The tabs, the preview and this screen share that service's state, so
 * saving reads from it and not from the tabs. Saving is one chain: questions first, then the
 * template's name, colour templates, the board, and last the deletions of templates. A step that
 * completes without a value ends the chain quietly; an error that isn't caught reaches the failure
 * message of the action.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input, numberAttribute, resource, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { TabsModule } from 'primeng/tabs';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { EMPTY, type Observable, Subject, catchError, filter, finalize, of, switchMap, take, takeUntil, tap } from 'rxjs';
import { GridEditorService } from '../core/boards/design/grid-editor.service';
import { GridSaveService, hasSameSettings } from '../core/boards/grid-save.service';
import { GridService } from '../core/boards/grid.service';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { action } from '../core/dialogs/action';
import { ConfirmDialogResult } from '../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../core/dialogs/dialogs';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { mayDropChanges, protectChanges } from '../core/dialogs/unsaved-changes';
import { EditorAccessService } from '../core/session/rights/editor-access.service';
import { LoadedDirective } from '../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../staff-kit/screen/admin-screen.component';
import { NewBoard } from './new-board';
import { DisplayGridService } from './preview/display-grid.service';
import { GridEditorPreviewComponent } from './preview/grid-editor-preview.component';
import { GridEditorAccessibilityTabComponent } from './tabs/grid-editor-accessibility-tab.component';
import { GridEditorCommonTabComponent } from './tabs/grid-editor-common-tab.component';
import { GridEditorGridBackgroundTabComponent } from './tabs/grid-editor-grid-background-tab.component';
import { GridEditorPanelsBackgroundTabComponent } from './tabs/grid-editor-panels-background-tab.component';
import { countLostTiles } from './tabs/lost-tiles';

/**
 * The values identify the tabs and aren't positions, so gaps and fractions do no harm. They have
 * to be distinct, as the vertical background is recognised by its value alone.
 */
const tabs = { common: 0, background: 1, verticalBackground: 1.5, panels: 2, accessibility: 4 } as const;

/** Where staff size and colour a board, beside a preview that follows at once. Nothing is sent before "Speichern". */
@Component({
  selector: 'frontend-grid-editor',
  imports: [
    AdminScreenComponent,
    Button,
    FormsModule,
    GridEditorAccessibilityTabComponent,
    GridEditorCommonTabComponent,
    GridEditorGridBackgroundTabComponent,
    GridEditorPanelsBackgroundTabComponent,
    GridEditorPreviewComponent,
    LoadedDirective,
    TabsModule,
    ToggleSwitch,
  ],
  templateUrl: './grid-editor.component.html',
  styleUrl: './grid-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridEditorComponent {
  private readonly gridEditorService = inject(GridEditorService);
  private readonly gridSaveService = inject(GridSaveService);
  private readonly gridService = inject(GridService);
  private readonly studentGridTemplateService = inject(StudentGridTemplateService);
  private readonly editorAccessService = inject(EditorAccessService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly newBoard = inject(NewBoard);
  /**
   * Fires when the screen is destroyed during a save. It ends the chain in onSaveClick, so that no
   * later step sends the editing state after that has passed to another board.
   */
  private readonly givenUp$ = new Subject<void>();

  readonly gridId = input.required({ transform: numberAttribute });
  /** "1" for a board that was made just before. */
  readonly isNew = input<string>();

  protected readonly board = rxResource({
    params: () => this.gridId(),
    stream: ({ params: gridId }) => this.gridEditorService.init(gridId),
  });
  private readonly access = resource({
    params: () => this.gridId(),
    loader: ({ params: gridId }) => this.editorAccessService.canAccessEditor(gridId),
  });
  /**
   * True only after a refusal has come. While the question is still open there is no value, and
   * the editor isn't disabled.
   */
  protected readonly editorDisabled = computed(() => this.access.hasValue() && !this.access.value());

  protected readonly isLoadingDesign = inject(DisplayGridService).isLoadingDesign;

  protected readonly tabs = tabs;
  protected readonly selectedTab = signal<number>(tabs.common);
  /**
   * Needs a source that emits as soon as it is subscribed to; with requireSync, toSignal throws
   * otherwise.
   */
  protected readonly metaInfo = toSignal(this.gridEditorService.meta$, { requireSync: true });
  /** Also until the design is there: what somebody chose before would jump back. */
  protected readonly isDesignLocked = computed(() => this.gridEditorService.lockConfig() || this.isLoadingDesign());
  protected readonly verticalGridBackgroundEnabled = computed(() => !!this.gridEditorService.gridVerticalBackgroundEditor());

  /**
   * The message speaks of the board alone, so steps whose failure means something else catch their
   * errors and show their own.
   */
  protected readonly save = action(() => this.onSaveClick(), {
    failure: { summary: 'Die Ebene wurde nicht gespeichert', detail: 'Ihre Änderungen sind noch da.' },
  });
  protected readonly cancel = action(() => this.onCancelClick(), { failure: 'Die Ebene konnte nicht verlassen werden.' });

  constructor() {
    // There is nothing to lose before the board has loaded or where editing was refused, so
    // leaving isn't questioned then.
    protectChanges(() => this.board.hasValue() && !this.editorDisabled() && this.gridEditorService.hasChanges(), {
      isSaving: this.gridEditorService.isStoring,
    });
    inject(DestroyRef).onDestroy(() => {
      // Whatever happens to the board later, it is no new one any more.
      this.newBoard.keep();
      // What isn't stored by now was given up: the editing state will be that of another board.
      if (this.gridEditorService.isStoring()) this.givenUp$.next();
      this.gridEditorService.forgetChosenPictures();
    });
  }

  protected onTabChanged(tab: string | number | undefined): void {
    this.selectedTab.set(Number(tab));
    // Compares the raw value with the number 1.5; each other tab brings the default view back, so
    // the preview doesn't stay vertical.
    if (tab === tabs.verticalBackground) this.gridEditorService.showVertical();
    else this.gridEditorService.showDefault();
  }

  protected useVerticalBackground(isWanted: boolean): void {
    if (isWanted) this.gridEditorService.enableVerticalBackground();
    else this.gridEditorService.disableVerticalBackground();
  }

  /** Templates first, since the board's design refers to them; those that were deleted last, when it doesn't any more. */
  private onSaveClick(): Observable<unknown> {
    const { colorTemplates } = this.gridEditorService;
    // Set only after the last question is answered, so a dialog left open doesn't count as
    // storing. The finalize at the end resets it on success, failure and giving up alike.
    const { isStoring } = this.gridEditorService;
    // The two questions let the save go on by emitting any value and stop it by completing without
    // one. The takeUntil for leaving the screen stands before the first request and therefore ends
    // only the questions; requests under way go on until givenUp$ fires. That one stands near the
    // end because it has to stop every step above it.
    return this.gridEditorService.getConfirmation().pipe(
      filter(Boolean),
      switchMap(() => this.mayHideNewTiles()),
      switchMap(() => this.askForOtherTemplates()),
      takeUntil(this.dialogs.leavingScreen()), // whoever has gone has given them up
      tap(() => isStoring.set(true)),
      switchMap(() => this.saveTemplateName()),
      switchMap(() => colorTemplates.savePanelTemplateUpdates()),
      switchMap(() => colorTemplates.savePanelTemplateCreations()),
      switchMap(() => this.saveBoard()),
      switchMap(() =>
        colorTemplates.savePanelTemplateDeletions().pipe(
          catchError((error: unknown) => {
            // The board is stored by now. Passed on, this error would bring up the action's
            // message that it wasn't.
            showFailure(this.toastService, 'Die Ebene ist gespeichert, aber eine Farbvorlage konnte nicht gelöscht werden.', error);
            return EMPTY;
          }),
        ),
      ),
      takeUntil(this.givenUp$),
      finalize(() => isStoring.set(false)),
    );
  }

  /** Colleagues may have made tiles meanwhile where the board is to end: nobody would find them. */
  private mayHideNewTiles(): Observable<unknown> {
    const { grid$, rows, columns, editingRows, editingColumns, accessibilitySettings } = this.gridEditorService;
    const size = { rows: rows(), columns: columns(), editingRows: editingRows(), editingColumns: editingColumns() };
    // With size and settings unchanged, no tile can newly fall outside, and the board needn't be
    // read again.
    if (hasSameSettings(grid$.value!, size, accessibilitySettings())) return of(true);
    return this.gridService.getById(this.gridId(), true).pipe(
      switchMap((stored): Observable<unknown> => {
        // Compares what the stored board would lose with what the board in the editor would lose.
        // If both lose 2 tiles, nothing is asked, as those were there to be seen while editing;
        // with 3 in the stored one, the question appears.
        if (countLostTiles(stored, size) <= countLostTiles(grid$.value!, size)) return of(true);
        const description =
          'Jemand hat inzwischen Tasten dort angelegt, wo die Ebene enden soll. Für sie ist dann kein Platz mehr. Trotzdem speichern?';
        return this.dialogs.confirm({ caption: 'Neue Tasten', description });
      }),
    );
  }

  /** Who has only tried their colours would recolour other boards; who meant to change several templates would lose his work. */
  private askForOtherTemplates(): Observable<unknown> {
    const { colorTemplates } = this.gridEditorService;
    const changed = colorTemplates.changedBesideSelected();
    // Changes to the selected template alone need no question.
    if (!changed.length) return of(true);
    const names = changed.map(({ name }) => `„${name}“`).join(', ');
    const description = `Sie haben auch Farben von ${names} geändert. Sollen sie auf allen Ebenen gelten, die diese Farben benutzen?`;
    // Agreeing keeps the other templates' colours for the steps that follow. Refusing drops them
    // first and still saves the rest. Cancelling is filtered out, so the chain ends before
    // anything is sent.
    return this.dialogs.ask({ caption: 'Andere Farbvorlagen', description, cancelable: true }).pipe(
      filter((answer) => answer !== ConfirmDialogResult.CANCEL),
      tap((answer) => answer === ConfirmDialogResult.REJECT && colorTemplates.dropColors(changed)),
    );
  }

  private saveBoard(): Observable<void> {
    const { lockConfig, rows, columns, editingRows, editingColumns, accessibilitySettings } = this.gridEditorService;
    // Waits for a board if there is none yet. Without take(1), each later change of the board
    // would send another save. The settings are read inside switchMap, at the moment of sending,
    // after the requests for the templates have been answered.
    return this.gridEditorService.grid$.pipe(
      filter((grid) => grid !== undefined),
      take(1),
      switchMap((grid) =>
        this.gridSaveService.onSaveClick(
          this.gridId(),
          lockConfig(),
          grid,
          rows(),
          columns(),
          editingRows(),
          editingColumns(),
          accessibilitySettings(),
        ),
      ),
    );
  }

  /** Whoever has chosen a name that isn't taken can choose another. */
  private saveTemplateName(): Observable<unknown> {
    const template = this.gridEditorService.studentGridTemplate();
    // A value has to be emitted here, even an undefined one: an empty stream would end the save of
    // every board that is no student template.
    if (!template) return of(undefined);
    return this.studentGridTemplateService.putStudentGridTemplateByGridId({ gridId: this.gridId(), name: template.name }).pipe(
      catchError((error: unknown) => {
        // This is the first request of the save, so after its failure neither colours nor board
        // have been sent. The chain ends without a second message from the action.
        this.toastService.error('Fehler', 'Die Vorlage konnte nicht gespeichert werden', 5000, error);
        return EMPTY;
      }),
    );
  }

  private onCancelClick(): Observable<unknown> | Promise<unknown> {
    const gridId = this.gridId();
    // Covers 0 and also NaN, which numberAttribute returns for an input that is no number.
    if (!gridId) return EMPTY;
    // Giving up deletes the board, so the input alone isn't enough: newBoard has to confirm that
    // this very board was just made.
    const isNew = this.isNew() === '1' && this.newBoard.wasJustMade(gridId);
    return isNew ? this.giveUpNewBoard(gridId) : this.gridSaveService.navigateBackToGrid(gridId);
  }

  /** Asks before anything is deleted, not when the screen is left. */
  private giveUpNewBoard(gridId: number): Observable<unknown> {
    // Without changes there is nothing to ask about. A refusal emits a falsy value, which the
    // filter below holds back, and the board stays.
    const mayLeave = this.gridEditorService.hasChanges() ? mayDropChanges(this.dialogs) : of(true);
    // Chosen before the request starts, from the state of the board that is to go.
    const failure = this.gridEditorService.isStudentTemplate()
      ? 'Die Vorlage konnte nicht gelöscht werden'
      : 'Die Vorgängerebene konnte nicht gefunden werden';
    return mayLeave.pipe(
      filter(Boolean),
      switchMap(() => this.newBoard.giveUp(gridId)),
      catchError((error: unknown) => {
        // Caught here so that the more exact text appears in place of the general one of the
        // cancel action.
        this.toastService.error('Fehler', failure, 5000, error);
        return EMPTY;
      }),
    );
  }
}
