/*
 * Lets a board's rows, columns and extra rows and columns be changed, and its design be tied to
 * that of a parent. The size signals belong to GridEditorService, so a number written here is at
 * once the one from which lost and revealed tiles are counted. Those counts compare the board from
 * grid$ with the size being edited. The design switch takes another path: it sets the lock and
 * sends a request through DisplayGridService.
 */
import { ChangeDetectionStrategy, Component, type WritableSignal, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import { InputText } from 'primeng/inputtext';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { type Observable, Subject, catchError, map, of, switchMap } from 'rxjs';
import { GridEditorService } from '../../core/boards/design/grid-editor.service';
import { GridService } from '../../core/boards/grid.service';
import { DisplayGridService } from '../preview/display-grid.service';
import { countLostTiles, countRevealedTiles } from './lost-tiles';

interface SizeField {
  label: string;
  value: WritableSignal<number>;
  min: number;
  max: number;
}

/** How large a board is, and whether it looks like the one above it. Every change goes straight into the editing state. */
@Component({
  selector: 'frontend-grid-editor-tab-common',
  imports: [FormsModule, InputNumber, InputText, ToggleSwitch],
  templateUrl: './grid-editor-common-tab.component.html',
  styleUrls: ['./tab.css', './grid-editor-common-tab.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridEditorCommonTabComponent {
  private readonly gridEditorService = inject(GridEditorService);
  private readonly gridService = inject(GridService);
  private readonly displayGridService = inject(DisplayGridService);

  protected readonly lockConfig = this.gridEditorService.lockConfig;
  protected readonly isStudentTemplate = this.gridEditorService.isStudentTemplate;
  protected readonly studentTemplateName = computed(() => this.gridEditorService.studentGridTemplate()?.name ?? '');
  /**
   * Each entry holds the service's own signal, so resize writes through to the editing state. At
   * least one row and one column must stay, while the extra ones may be 0.
   */
  protected readonly sizes: SizeField[] = [
    { label: 'Zeilen:', value: this.gridEditorService.rows, min: 1, max: 10 },
    { label: 'Zusatzzeilen:', value: this.gridEditorService.editingRows, min: 0, max: 3 },
    { label: 'Spalten:', value: this.gridEditorService.columns, min: 1, max: 10 },
    { label: 'Zusatzspalten:', value: this.gridEditorService.editingColumns, min: 0, max: 3 },
  ];

  private readonly gridId = this.gridEditorService.gridId;
  /**
   * False until the answer is there, so canInherit turns true only after a parent has been found.
   */
  private readonly hasParentGrid = toSignal(this.loadGridInfos(this.gridId), { initialValue: false });
  protected readonly canInherit = computed(() => this.gridId !== this.gridService.rootGridId && this.hasParentGrid());

  private readonly grid = toSignal(this.gridEditorService.grid$);
  /**
   * Reads all four signals, so a change to any one of them leads to a new count of the tiles
   * below.
   */
  private readonly size = computed(() => {
    const { rows, columns, editingRows, editingColumns } = this.gridEditorService;
    return { rows: rows(), columns: columns(), editingRows: editingRows(), editingColumns: editingColumns() };
  });
  protected readonly lostTiles = computed(() => (this.grid() ? countLostTiles(this.grid()!, this.size()) : 0));
  protected readonly revealedTiles = computed(() => (this.grid() ? countRevealedTiles(this.grid()!, this.size()) : 0));

  private readonly designRequests = new Subject<boolean>();

  constructor() {
    // Of two quick touches on the switch the second one counts.
    this.designRequests
      .pipe(
        switchMap((isInherited) => this.displayGridService.changeToParentDesign(this.gridId, isInherited)),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  protected changeToParentDesign(isInherited: boolean): void {
    // Set before the request goes out, so the lock follows the switch without waiting for an
    // answer.
    this.lockConfig.set(isInherited);
    this.designRequests.next(isInherited);
  }

  /** An emptied field counts once there is a number again; left empty, it shows the last one. */
  protected resize({ value, min, max }: SizeField, size: string | number | null | undefined): void {
    // Text, null and undefined leave the signal alone. Numbers are brought into the field's range:
    // with 1 to 10, 14 becomes 10 and 0 becomes 1.
    if (typeof size === 'number') value.set(Math.min(max, Math.max(min, size)));
  }

  protected rename(name: string): void {
    // Puts a new object in place, because a signal doesn't notify its readers when it gets the
    // same object again. Without a template nothing changes.
    this.gridEditorService.studentGridTemplate.update((template) => template && { ...template, name });
  }

  private loadGridInfos(gridId: number): Observable<boolean> {
    // A failed lookup counts as having no parent. Without catchError the signal made by toSignal
    // would throw the error whenever it is read.
    return this.gridService.getParentGrid(gridId).pipe(
      map((parent) => !!parent),
      catchError(() => of(false)),
    );
  }
}
