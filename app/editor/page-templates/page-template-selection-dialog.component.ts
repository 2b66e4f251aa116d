/*
 * Lists page templates to search, filter, sort, rename, share, delete and insert into a panel.
 * Loaded templates are copied into the `templates` signal, which the handlers change locally, and
 * `filteredTemplates` derives the visible rows from it. Sharing and names go to the service
 * through `TemplateChanges`, while deletion and insertion call it directly. Inserting first has
 * the editor save, then adds the template at the position the editor hands back. Filters and sort
 * order are kept in local storage.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import type { SortMeta } from 'primeng/api';
import { AutoFocus } from 'primeng/autofocus';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { IconField } from 'primeng/iconfield';
import { InputIcon } from 'primeng/inputicon';
import { InputText } from 'primeng/inputtext';
import { TableModule } from 'primeng/table';
import { firstValueFrom, forkJoin, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UserService } from '../../core/session/current-user/user.service';
import type { PageTemplate } from '../../model/templates/page-template';
import { Role } from '../../model/users/role';
import { searchFor } from '../../model/texts/comparing';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { PageTemplateService } from './page-template.service';
import { TemplateChanges } from './template-changes';
import { filterTemplates, isOwn, ownFirst, sortTemplates } from './template-list';

export interface PageTemplateSelectionData {
  panelId: number;
  /**
   * The service puts the page among the stored ones, so what is open has to be stored before. The editor then goes on with
   * what `insert` has made of them; that gets the place of the new page, counted from 0, and says whether it did.
   */
  initiateSave: (insert: (position: number) => Promise<boolean>) => Promise<unknown>;
}

/** Kept on this machine. */
const storageKeys = { sort: 'pageTemplateSort', onlyOwn: 'pageTemplateOnlyOwn', showUnshared: 'pageTemplateShowUnshared' };

/** All templates that somebody may use. Closes with true when one has been inserted. */
@Component({
  selector: 'frontend-page-template-selection-dialog',
  imports: [
    AutoFocus,
    Button,
    Checkbox,
    DatePipe,
    DialogFrameComponent,
    FormsModule,
    IconField,
    InputIcon,
    InputText,
    LoadedDirective,
    TableModule,
  ],
  templateUrl: './page-template-selection-dialog.component.html',
  styleUrl: './page-template-selection-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [TemplateChanges],
})
export class PageTemplateSelectionDialogComponent {
  private readonly pageTemplateService = inject(PageTemplateService);
  private readonly userService = inject(UserService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);
  private readonly changes = inject(TemplateChanges);
  private readonly dialog = injectDialog<PageTemplateSelectionData, boolean>();

  /**
   * `forkJoin` gives its value once all three requests have completed, and one failure fails the
   * whole. So whenever templates are there, roles and user are known too.
   */
  protected readonly loaded = rxResource({
    stream: () =>
      forkJoin({
        templates: this.pageTemplateService.getTemplates(),
        roles: this.userService.getRoles(),
        userGuid: this.userService.getGuid(),
      }),
  });
  private readonly userGuid = computed(() => (this.loaded.hasValue() ? this.loaded.value().userGuid : ''));
  /**
   * `hasValue()` comes first so that `value()` is read only when there is one; until then nobody
   * counts as an administrator.
   */
  protected readonly isAdmin = computed(() => this.loaded.hasValue() && this.loaded.value().roles.includes(Role.Coordinator));
  /**
   * A writable copy of the loaded list, so that renaming, sharing and deleting show without
   * loading again.
   */
  private readonly templates = signal<readonly PageTemplate[]>([]);

  protected readonly searchValue = signal('');
  /**
   * Local storage holds strings, hence the comparison with 'true'; a key never written gives
   * false.
   */
  protected readonly showOnlyOwnTemplates = signal(localStorage.getItem(storageKeys.onlyOwn) === 'true');
  protected readonly showUnsharedTemplates = signal(localStorage.getItem(storageKeys.showUnshared) === 'true');
  protected readonly sortMeta = signal<SortMeta[]>(storedSort());
  /**
   * Runs again when the list, a filter, the sort order or the search text changes. `sortTemplates`
   * is used for its effect on `shown`, and the search filter afterwards keeps that order.
   */
  protected readonly filteredTemplates = computed(() => {
    const shown = filterTemplates(this.templates(), {
      userGuid: this.userGuid(),
      isAdmin: this.isAdmin(),
      showOnlyOwnTemplates: this.showOnlyOwnTemplates(),
      showUnsharedTemplates: this.showUnsharedTemplates(),
    });
    sortTemplates(shown, this.sortMeta());
    const isFound = searchFor(this.searchValue());
    return shown.filter(({ name }) => isFound(name));
  });
  protected readonly selectedTemplate = signal<PageTemplate | null>(null);
  /** The template whose name is being changed. Its row stays where it is meanwhile. */
  protected readonly renamedId = signal<number | undefined>(undefined);

  protected readonly insert = action(() => this.insertTemplate(), {
    failure: { summary: 'Einfügen fehlgeschlagen', detail: 'Die Vorlage konnte nicht eingefügt werden.' },
    // False means nothing was inserted, for instance because no template was selected; the dialog
    // is then not closed from here.
    done: (isInserted) => isInserted && this.dialog.close(true),
  });

  constructor() {
    // Fills the local list when loading succeeds. Loading again would replace whatever the
    // handlers changed in it.
    effect(() => {
      if (this.loaded.hasValue()) this.templates.set(ownFirst(this.loaded.value().templates, this.userGuid()));
    });
    // Reads both signals, so it runs once at the start and then after a change of either, writing
    // both keys.
    effect(() => {
      localStorage.setItem(storageKeys.onlyOwn, String(this.showOnlyOwnTemplates()));
      localStorage.setItem(storageKeys.showUnshared, String(this.showUnsharedTemplates()));
    });
  }

  protected isOwn(template: PageTemplate): boolean {
    return isOwn(template, this.userGuid());
  }

  /**
   * The row changes before the service has answered. If the request fails, the callback puts back
   * the `template` object from before the change.
   */
  protected share(template: PageTemplate, isShared: boolean): void {
    this.replace({ ...template, isShared });
    this.changes.send(template.id, { isShared }, () => this.replace(template));
  }

  /**
   * Only queues the name: each call restarts a wait of 1000 milliseconds, after which the last
   * name is sent. The list keeps the old name until `endRename`.
   */
  protected rename({ id }: PageTemplate, name: string): void {
    this.changes.rename(id, name);
  }

  /** Only now, so that the row stays in its place while somebody writes. */
  protected endRename(template: PageTemplate, name: string): void {
    // Changes just the local list; sending the name is left to `rename`.
    this.renamedId.set(undefined);
    this.replace({ ...template, name });
  }

  protected delete({ id, name, isShared }: PageTemplate): void {
    const others = isShared ? '\n\nSie ist geteilt und fehlt dann auch allen anderen.' : '';
    const question = { caption: 'Vorlage löschen', description: `Soll die Vorlage "${name}" wirklich gelöscht werden?${others}` };
    const isSure$ = this.dialogs.confirm(question);
    // The delete request starts only when the confirmation emits, and errors of either step reach
    // the same handler.
    isSure$.pipe(switchMap(() => this.pageTemplateService.deleteTemplate(id))).subscribe({
      next: () => {
        this.toastService.success('Vorlage gelöscht', `Die Vorlage '${name}' wurde gelöscht`);
        // Drops a name still waiting to be sent; its timer would otherwise ask for an update of a
        // template that is gone.
        this.changes.forget(id);
        this.templates.update((templates) => templates.filter((template) => template.id !== id));
        // Without this, `insertTemplate` could still use the id of the deleted template.
        if (this.selectedTemplate()?.id === id) this.selectedTemplate.set(null);
      },
      error: (error: unknown) => {
        const failure = { summary: 'Löschen fehlgeschlagen', detail: `Die Vorlage '${name}' konnte nicht gelöscht werden` };
        showFailure(this.toastService, failure, error);
      },
    });
  }

  protected sort(multiSortMeta: SortMeta[] | undefined): void {
    // Compares by content, since an equal order may come in a new array. Stopping here saves a
    // needless write and a new computation of the rows.
    if (!multiSortMeta || JSON.stringify(multiSortMeta) === JSON.stringify(this.sortMeta())) return;
    localStorage.setItem(storageKeys.sort, JSON.stringify(multiSortMeta));
    // The copy keeps the signal's array apart from the caller's. Were the same array changed in
    // place later, the comparison above would find no difference.
    this.sortMeta.set([...multiSortMeta]);
  }

  /**
   * Builds a new array, because a signal doesn't notice changes inside the old one. An id no
   * longer in the list changes no row.
   */
  private replace(changed: PageTemplate): void {
    this.templates.update((templates) => templates.map((template) => (template.id === changed.id ? changed : template)));
  }

  /**
   * The id is read before the save, so selecting another row meanwhile doesn't change what is
   * inserted. The result of `initiateSave` isn't used; `isInserted` carries the outcome out of the
   * callback and stays false if the callback isn't called or gives up.
   */
  private async insertTemplate(): Promise<boolean> {
    const { panelId, initiateSave } = this.dialog.data;
    const id = this.selectedTemplate()?.id;
    let isInserted = false;
    if (id === undefined) return isInserted;
    await initiateSave(async (position) => {
      // Whoever has closed the dialog while the editor saved doesn't want the page any more.
      if (!this.dialog.isOpen()) return false;
      // The flag is set only after the service has answered, so a failed request leaves it false
      // and rejects the callback's promise. Position 2 makes the template the third page.
      await firstValueFrom(this.pageTemplateService.addPageTemplateToPanel(panelId, id, position));
      return (isInserted = true);
    });
    return isInserted;
  }
}

/**
 * A missing entry is read as '[]', and text that can't be parsed ends in the catch; both give an
 * empty order, so a damaged entry doesn't keep the dialog from opening.
 */
function storedSort(): SortMeta[] {
  try {
    return JSON.parse(localStorage.getItem(storageKeys.sort) ?? '[]') as SortMeta[];
  } catch {
    return [];
  }
}
