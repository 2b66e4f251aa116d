import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  type TemplateRef,
  booleanAttribute,
  computed,
  contentChild,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import type { MenuItem } from 'primeng/api';
import { Checkbox } from 'primeng/checkbox';
import { TableModule, type TablePageEvent } from 'primeng/table';
import { fromEvent } from 'rxjs';
import { failureReason } from '../../core/dialogs/toast/request-failure';
import { ContextMenus } from '../context-menu/context-menus';
import { MenuButtonComponent } from '../context-menu/menu-button.component';
import { MenuRequestDirective } from '../context-menu/menu-request.directive';
import { inSlices } from '../../shell/loading/in-slices';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { sortRows } from './sort-rows';
import { type TablePage, fittingPageSizes } from './table-page';
import { DetailsDirective, RowDirective } from './table-templates';
import { whenShownAgain } from './when-shown-again';

let tables = 0;

/**
 * The table of staff screens. It pages, sorts and selects, has a menu for each row, and says when rows are loading,
 * missing or couldn't be had:
 *
 *     <frontend-staff-table label="Listen" sortBy="name" empty="Noch keine Listen." [menu]="entriesOf" (open)="edit($event)">
 *       <ng-template #head><th sortBy="name">Name</th><th>Gruppe</th></ng-template>
 *       <ng-container *frontendRow="let list of lists"><td>{{ list.name }}</td><td>{{ list.group }}</td></ng-container>
 *     </frontend-staff-table>
 *
 * Import `staffTable`. With `total` the service sorts and pages, and `[(page)]` says what to ask it for.
 */
@Component({
  selector: 'frontend-staff-table',
  imports: [Checkbox, FormsModule, LoadStateComponent, MenuButtonComponent, MenuRequestDirective, NgTemplateOutlet, TableModule],
  templateUrl: './staff-table.component.html',
  styleUrl: './staff-table.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--row-height.px]': 'rowHeight()' },
})
export class StaffTableComponent<T extends object> {
  private readonly contextMenus = inject(ContextMenus);
  private readonly window = inject(DOCUMENT).defaultView!;

  /** For screen readers. */
  readonly label = input.required<string>();
  /** What is said when there are no rows. */
  readonly empty = input('Keine Einträge.');
  /** What is said when the rows couldn't be loaded; the reason follows. */
  readonly failure = input('Die Einträge konnten nicht geladen werden.');

  /** The field that tells rows apart. */
  readonly key = input('id');
  /** The field by which the rows are sorted until somebody wants another order. */
  readonly sortBy = input('');
  readonly descending = input(false, { transform: booleanAttribute });

  /** Pixels. As many rows are shown as fit into the window, less `takenHeight` for everything else. */
  readonly rowHeight = input(58);
  readonly takenHeight = input(390);
  /** Instead of the rows that fit. None: all rows are on one page. */
  readonly pageSizes = input<readonly number[]>();
  /** How many rows the service has; the rows given are one page of them. Absent: they are all. */
  readonly total = input<number>();
  readonly page = model<TablePage>();

  readonly tickBoxes = input(false, { transform: booleanAttribute });
  /** A click on a row chooses it; with several, Ctrl adds one. */
  readonly selectByClick = input<'one' | 'several'>();
  readonly selection = model<readonly T[]>([]);
  /** The row that people work on: its page is shown when the rows have been loaded anew. */
  readonly current = input<T>();

  /** The entries of a row's menu. Absent: there is none. */
  readonly menu = input<(row: T) => readonly MenuItem[]>();
  /** A double click, or Enter. */
  readonly open = output<T>();

  protected readonly head = contentChild.required<TemplateRef<unknown>>('head');
  protected readonly row = contentChild.required<RowDirective<T>>(RowDirective);
  protected readonly details = contentChild<DetailsDirective<T>>(DetailsDirective);

  protected readonly id = `staff-table-${++tables}`;
  private readonly windowHeight = signal(this.window.innerHeight);
  protected readonly sizes = computed(
    () => this.pageSizes() ?? fittingPageSizes(this.windowHeight(), this.rowHeight(), this.takenHeight()),
  );
  /** Stays when the window, and with it the sizes change. */
  private readonly chosenSize = signal(0);

  /** Others than the rows that are shown have been asked for: these can only be read. */
  protected readonly isReplaced = computed(() => {
    const source = this.row().frontendRowOf();
    return 'status' in source && source.status() === 'loading';
  });
  protected readonly loading = computed((): { state: 'loading' | 'failed' | 'loaded'; rows?: readonly T[]; error?: unknown } => {
    const source = this.row().frontendRowOf();
    if (!('status' in source)) return { state: 'loaded', rows: source };
    if (source.status() === 'error') return { state: 'failed', rows: [], error: source.error() };
    // Nobody should take the people of the former group for those of the one that was just chosen.
    if (this.isReplaced() && this.total() === undefined) return { state: 'loading', rows: [] };
    if (source.isLoading() || !source.hasValue()) return { state: 'loading' };
    return { state: source.status() === 'idle' ? 'loading' : 'loaded', rows: source.value() };
  });
  /** Until others have come, people go on reading the former ones. */
  private readonly rows = linkedSignal<readonly T[] | undefined, readonly T[]>({
    source: () => this.loading().rows,
    computation: (rows, previous) => rows ?? previous?.value ?? [],
  });
  private readonly found = computed(() => {
    const isShown = this.row().frontendRowOnly();
    return isShown ? this.rows().filter(isShown) : this.rows();
  });
  protected readonly count = computed(() => (this.loading().state === 'failed' ? 0 : Math.max(0, this.total() ?? this.found().length)));

  /** The page that was asked for, as far as it exists. */
  readonly shownPage = computed<TablePage>(() => {
    const sizes = this.sizes();
    const pageSize = sizes[Math.min(this.chosenSize(), sizes.length - 1)] ?? Number.MAX_SAFE_INTEGER;
    const asked = this.page() ?? {
      page: 1,
      pageSize,
      orderBy: this.sortBy(),
      orderDirection: this.descending() ? 'desc' : 'asc',
    };
    const lastPage = this.loading().state === 'loaded' ? Math.max(1, Math.ceil(this.count() / pageSize)) : Infinity;
    const page = Math.min(Math.floor(((asked.page - 1) * asked.pageSize) / pageSize) + 1, lastPage);
    return page === asked.page && pageSize === asked.pageSize ? asked : { ...asked, page, pageSize };
  });
  protected readonly first = computed(() => (this.shownPage().page - 1) * this.shownPage().pageSize);
  private readonly order = computed(() => `${this.shownPage().orderBy} ${this.shownPage().orderDirection}`);
  /** What is found, in the order of the screen. */
  readonly sorted = computed(() => {
    this.order();
    const { orderBy, orderDirection } = untracked(this.shownPage);
    return this.total() === undefined ? sortRows(this.found(), orderBy, orderDirection) : this.found();
  });
  protected readonly shown = computed(() => {
    const first = this.total() === undefined ? this.first() : 0;
    return this.sorted().slice(first, first + this.shownPage().pageSize);
  });
  protected readonly drawn = inSlices(this.shown, this.first);

  private readonly selectedKeys = computed(() => new Set(this.selection().map((row) => this.keyOf(row))));
  /** The box in the head ticks all rows that are here: of a service's rows those of the page. */
  protected readonly isAllTicked = computed(() => this.found().length > 0 && this.found().every((row) => this.isSelected(row)));
  /** Somebody may go on choosing with another search; what he does then also concerns those he no longer sees. */
  protected readonly hiddenSelected = computed(() => {
    if (this.selectByClick() === 'one' || !this.row().frontendRowOnly()) return 0;
    const [all, found] = [this.rows(), this.found()].map((rows) => rows.filter((row) => this.isSelected(row)).length);
    return all! - found!;
  });
  /** By key, so that they stay open when the rows are loaded anew. */
  private readonly expanded = signal<ReadonlySet<unknown>>(new Set());

  constructor() {
    whenShownAgain(() => this.reload());
    fromEvent(this.window, 'resize')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.windowHeight.set(this.window.innerHeight));
    // Services are asked for what `page` says.
    effect(() => this.page.set(this.shownPage()));
    // What a search has found begins on its first page.
    let search: unknown;
    effect(() => {
      const isShown = this.row().frontendRowOnly();
      if (search && search !== isShown && this.total() === undefined) untracked(() => this.page.set({ ...this.shownPage(), page: 1 }));
      search = isShown;
    });
    effect(() => {
      if (this.loading().state !== 'loaded') return;
      const rows = this.rows();
      untracked(() => this.renewSelection(rows));
    });
    effect(() => {
      const current = this.current();
      this.rows();
      if (current) untracked(() => this.showPageOf(current));
    });
  }

  sort(field: string): void {
    const { orderBy, orderDirection, pageSize } = this.shownPage();
    this.page.set({ page: 1, pageSize, orderBy: field, orderDirection: orderBy === field && orderDirection === 'asc' ? 'desc' : 'asc' });
  }

  protected turnTo({ first, rows }: TablePageEvent): void {
    this.chosenSize.set(Math.max(0, this.sizes().indexOf(rows)));
    this.page.set({ ...this.shownPage(), pageSize: rows, page: Math.floor(first / rows) + 1 });
  }

  protected failureText(): string {
    return `${this.failure()} ${failureReason(this.loading().error) ?? ''}`;
  }

  protected reload(): void {
    const source = this.row().frontendRowOf();
    if ('reload' in source && typeof source.reload === 'function') source.reload();
  }

  /** Rows that are loaded anew keep the focus. */
  protected readonly sameRow = (_: number, row: T): unknown => this.keyOf(row);

  protected keyOf(row: T): unknown {
    return row[this.key() as keyof T];
  }

  protected isSelected(row: T): boolean {
    return this.selectedKeys().has(this.keyOf(row));
  }

  protected tick(row: T, isTicked: boolean): void {
    const others = this.selectByClick() === 'one' ? [] : this.selection().filter((other) => this.keyOf(other) !== this.keyOf(row));
    this.selection.set(isTicked ? [...others, row] : others);
  }

  protected tickAll(isTicked: boolean): void {
    const keys = new Set(this.found().map((row) => this.keyOf(row)));
    const others = this.selection().filter((row) => !keys.has(this.keyOf(row)));
    this.selection.set(isTicked ? [...others, ...this.sorted()] : others);
  }

  protected select(event: MouseEvent, row: T): void {
    if (!this.selectByClick() || isOnControl(event)) return;
    if (event.ctrlKey || event.metaKey) this.tick(row, !this.isSelected(row));
    else this.selection.set([row]);
  }

  /** The space bar, which would scroll otherwise. */
  protected toggle(event: Event, row: T): void {
    if (!this.selectByClick() || isOnControl(event)) return;
    event.preventDefault();
    this.tick(row, !this.isSelected(row));
  }

  protected openRow(event: Event, row: T): void {
    if (!isOnControl(event)) this.open.emit(row);
  }

  protected openMenu(event: MouseEvent, row: T): void {
    const entriesOf = this.menu();
    if (!entriesOf) return;
    if (this.selectByClick() === 'one') this.selection.set([row]);
    this.contextMenus.open(event, entriesOf(row));
  }

  protected isExpanded(row: T): boolean {
    return this.expanded().has(this.keyOf(row));
  }

  protected toggleDetails(row: T): void {
    const key = this.keyOf(row);
    this.expanded.update((keys) => (keys.has(key) ? new Set([...keys].filter((other) => other !== key)) : new Set([...keys, key])));
  }

  /** Whoever works on with the selection gets the rows as they are now, and none that have gone. */
  private renewSelection(rows: readonly T[]): void {
    const selection = this.selection();
    if (!selection.length) return;
    const renewed = new Map(rows.map((row) => [this.keyOf(row), row]));
    const isPage = this.total() !== undefined;
    const current = selection.flatMap((row) => renewed.get(this.keyOf(row)) ?? (isPage ? row : []));
    if (current.length !== selection.length || current.some((row, index) => row !== selection[index])) this.selection.set(current);
  }

  private showPageOf(row: T): void {
    const index = this.sorted().findIndex((other) => this.keyOf(other) === this.keyOf(row));
    const page = this.shownPage();
    if (index >= 0 && this.total() === undefined) this.page.set({ ...page, page: Math.floor(index / page.pageSize) + 1 });
  }
}

/** A click on a button of a row is meant for the button. */
function isOnControl({ target, currentTarget }: Event): boolean {
  const control = target instanceof Element && target.closest('button, a, input, select, textarea, label, [role="button"], [tabindex]');
  return !!control && control !== currentTarget;
}
