/*
 * Lets staff add, search and delete the words that are spoken as another text. The rows come from
 * the service into a resource; adding and deleting both go through one private method, which edits
 * the shown rows at once, applies the same edit to the list it then reads from the service, and
 * writes the result back. If a request fails, the rows shown before return. Both run as actions,
 * so a single signal can tell whether a save is under way, and leaving the screen is guarded by
 * it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, from, map, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { UserService } from '../../core/session/current-user/user.service';
import { Role } from '../../model/users/role';
import { searchFor } from '../../model/texts/comparing';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { type WordReplacement, WordReplacementService } from './word-replacement.service';

const PAGE_SIZE = 10;
const failure = { summary: 'Speichern fehlgeschlagen', detail: 'Die Änderung wurde zurückgenommen. Bitte versuchen Sie es erneut.' };

/** Words that the system's voices would say wrongly, and what they say instead. */
@Component({
  selector: 'frontend-normalization-admin',
  imports: [Button, FormsModule, InputText, LoadedDirective, SearchFieldComponent, SettingsCardComponent, Tooltip, ...staffTable],
  templateUrl: './normalization-admin.component.html',
  styleUrl: './normalization-admin.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NormalizationAdminComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly injector = inject(Injector);
  private readonly userService = inject(UserService);
  private readonly wordReplacementService = inject(WordReplacementService);
  private readonly sourceField = viewChild<ElementRef<HTMLInputElement>>('sourceField');

  protected readonly isCoordinator = rxResource({
    stream: () => from(this.userService.getRoles()).pipe(map((roles) => roles.includes(Role.Coordinator))),
  });
  protected readonly rows = rxResource({ stream: () => this.wordReplacementService.getGlobalReplacements() });
  /**
   * A choice of page size is offered only when the rows don't fit on one page: 10 rows give an
   * empty list, 11 give [10]. Rows that haven't loaded count as 0.
   */
  protected readonly pageSizes = computed(() => ((this.rows.value()?.length ?? 0) > PAGE_SIZE ? [PAGE_SIZE] : []));

  protected readonly newSource = signal('');
  protected readonly newReplacement = signal('');
  /**
   * Blanks alone don't count, as both texts are trimmed before they are stored.
   */
  protected readonly canAdd = computed(() => !!this.newSource().trim() && !!this.newReplacement().trim());

  protected readonly search = signal('');
  /**
   * A computed function: the search text is prepared once for each change of it, not once for each
   * row.
   */
  protected readonly isFound = computed(() => {
    const isFound = searchFor(this.search());
    return ({ source, replacement }: WordReplacement) => isFound(source, replacement);
  });

  protected readonly add = action(
    () => {
      const added = { source: this.newSource().trim(), replacement: this.newReplacement().trim() };
      // A source stands in the list once. Adding one that exists drops its old row and appends the
      // new one, so this also serves to change a replacement.
      return this.change((rows) => [...rows.filter(({ source }) => source !== added.source), added]);
    },
    {
      failure,
      // Runs after a successful save; after a failure both texts stay in their fields. This is no
      // longer an injection context, so afterNextRender needs the injector handed to it.
      done: () => {
        this.newSource.set('');
        this.newReplacement.set('');
        // Seldom is it one word alone.
        afterNextRender(() => this.sourceField()?.nativeElement.focus(), { injector: this.injector });
      },
    },
  );
  /**
   * Nothing is changed before the dialog emits. Rows are matched by source and not by position,
   * since the list from the service may differ from the one on the screen.
   */
  protected readonly remove = action(
    (removed: WordReplacement) =>
      this.dialogs
        .confirm({
          caption: 'Ersetzung löschen',
          description: `Ersetzung für „${removed.source}“ löschen?`,
          acceptLabel: 'Löschen',
          rejectLabel: 'Abbrechen',
        })
        .pipe(switchMap(() => this.change((rows) => rows.filter(({ source }) => source !== removed.source)))),
    { failure },
  );
  protected readonly saving = computed(() => this.add.isRunning() || this.remove.isRunning());

  constructor() {
    protectChanges(() => this.canAdd(), { isSaving: this.saving });
  }

  /**
   * Does nothing while a text is missing or a save is running, so a second save can't overlap the
   * first.
   */
  protected addFromField(): void {
    if (this.canAdd() && !this.saving()) this.add.run();
  }

  /** Shown at once. What is sent is the list as it is by then, so that nobody else's words are lost. */
  private change(edit: (rows: WordReplacement[]) => WordReplacement[]): Observable<unknown> {
    // The edit is run twice, on the shown rows and on those from the service, so it must return a
    // new array and depend on nothing but its argument. The first run happens on the call itself,
    // before anybody subscribes.
    const before = this.rows.value() ?? [];
    this.rows.set(edit(before));
    return this.wordReplacementService.getGlobalReplacements().pipe(
      map(edit),
      switchMap((rows) => this.wordReplacementService.putGlobalReplacements(rows).pipe(map(() => rows))),
      tap({ next: (rows) => this.rows.set(rows), error: () => this.rows.set(before) }),
    );
  }
}
