/*
 * Lists learning paths in a table and offers the actions on each through a context menu. The list
 * comes from the server, with the deleted paths appended on demand, whereas category and search
 * text filter what is already loaded. Deleting, removing for good and restoring each build an
 * observable and give it to carryOut, which reports the outcome and reloads the list. The
 * remaining actions navigate elsewhere or open a dialog.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { EMPTY, type Observable, catchError, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { refusalText, showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { changingResource } from '../../core/platform/changing-resource';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { LearningPath, LearningPathCategory } from '../../model/learning-paths/learning-path';
import { searchFor } from '../../model/texts/comparing';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { PathAssignment } from './path-assignment';

/** All learning paths or those of a category, and what staff do with them. */
@Component({
  selector: 'learningpath-learning-path-overview',
  imports: [Button, SearchFieldComponent, SwitchRowComponent, ...staffTable],
  templateUrl: './learning-path-overview.component.html',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-2);
      min-width: 0;
      min-height: 0;
    }
    .tools {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space);
    }
    frontend-switch-row {
      margin-left: auto;
    }
    frontend-search-field {
      margin-left: 0;
    }
    .description {
      width: 50%;
    }
    .deleted {
      color: var(--text-muted);
      text-decoration: line-through;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathOverviewComponent {
  private readonly learningPathService = inject(LearningPathService);
  private readonly pathAssignment = inject(PathAssignment);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  protected readonly navigation = inject(LearningPathNavigationService);

  /** None: all paths. */
  readonly displayCategory = input<LearningPathCategory | null>(null);

  /**
   * Part of the resource's params, so switching it reads the lists again; the search text below
   * only filters.
   */
  protected readonly displayDeleted = signal(false);
  protected readonly searchText = signal('');

  /** Those in the recycle bin follow the others. */
  protected readonly learningPaths = changingResource({
    params: () => ({ withDeleted: this.displayDeleted() }),
    // forkJoin waits for both lists and flat puts them into one, in the order of the requests.
    // Without the switch the second is an empty list, so no request is made for it.
    stream: ({ params: { withDeleted } }) =>
      forkJoin([this.learningPathService.getLearningPaths(), withDeleted ? this.getDeletedPaths() : of([])]).pipe(
        map((lists) => lists.flat()),
      ),
  });

  /**
   * Holds a predicate and not a list: a change of category or search text yields a new function
   * for the table to apply. A path must belong to the category, if there is one, and also match
   * the search by name or description.
   */
  protected readonly isShown = computed(() => {
    const category = this.displayCategory();
    const isFound = searchFor(this.searchText());
    return ({ name, description, categories }: LearningPath) =>
      (!category || categories.some(({ id }) => id === category.id)) && isFound(name, description);
  });

  protected getGroupNamesForList({ categories }: LearningPath): string {
    // Two categories, one called 'Pflege' and one without a name, give 'Pflege;(Unbenannt)'.
    return categories.map(({ name }) => name || '(Unbenannt)').join(';');
  }

  protected readonly createContextMenu = (path: LearningPath): MenuItem[] => {
    const { id } = path;
    // Paths in the recycle bin don't count as users, so a path that only they contain can still be
    // deleted. Before the list is loaded, none counts.
    const inUse = this.learningPathService.isUsedInOtherPathsAsUnit(path, (this.learningPaths.value() ?? []).filter(isInUse));
    // A deleted path can only be restored or removed for good; the other actions need it to be
    // restored first.
    if (path.deleted) {
      return [
        { label: 'Wiederherstellen', icon: 'custom-icon-restore', command: () => this.restoreLearningpath(path) },
        { label: 'Dauerhaft Löschen', icon: 'custom-icon-delete', disabled: inUse, command: () => this.fullyDeleteLearningpath(path) },
      ];
    }
    return [
      { label: 'Fortschritt überwachen', icon: 'custom-icon-visibility', command: () => this.monitor(path) },
      { label: 'Zuweisen', icon: 'custom-icon-group-add', command: () => this.pathAssignment.createLearningPathAllocations(path) },
      { label: 'Duplizieren', icon: 'custom-icon-content-copy', command: () => this.navigation.createLearningPath(id) },
      { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.edit(path) },
      { label: 'Tastendesign bearbeiten', icon: 'custom-icon-edit', command: () => this.navigation.editLearningPathPanel(id) },
      { label: 'Löschen', icon: 'custom-icon-delete', disabled: inUse, command: () => this.deleteLearningpath(path) },
    ];
  };

  /** One in the recycle bin has to be restored first. */
  protected edit({ id, deleted }: LearningPath): void {
    if (!deleted) void this.navigation.editLearningPath(id);
  }

  private monitor(path: LearningPath): void {
    this.dialogs
      .open(() => import('./path-monitoring-dialog.component').then((m) => m.PathMonitoringDialogComponent), {
        header: path.name,
        data: path,
        width: 'max(60vw, 60rem)',
        height: '80vh',
      })
      .subscribe();
  }

  /** Colleagues may have made it a part of another one since the list was read. */
  private deleteLearningpath(path: LearningPath): void {
    const { learningPathService } = this;
    // The menu decided by the list on screen, which may be out of date, so the list is read again
    // right before deleting.
    const deletion = learningPathService.getLearningPaths(true).pipe(
      switchMap((paths) => {
        if (!learningPathService.isUsedInOtherPathsAsUnit(path, paths)) return learningPathService.deleteLearningPath(path.id);
        this.toastService.warn('Der Lernpfad bleibt bestehen', 'Er ist inzwischen Teil eines anderen Lernpfads.', 10_000);
        this.learningPaths.reload();
        // Completes without a value, so carryOut reports neither success nor failure. That is why
        // the warning and the reload happen here.
        return EMPTY;
      }),
    );
    this.carryOut(deletion, recycled, ['gelöscht', 'Der Lernpfad bleibt bestehen']);
  }

  private fullyDeleteLearningpath({ id, name }: LearningPath): void {
    const description = `Soll der Lernpfad "${name}" dauerhaft gelöscht werden?\n\nNiemand kann ihn dann wiederherstellen.`;
    // The request for removal starts only when the confirmation emits; until then nothing is
    // changed on the server.
    const deletion = this.dialogs
      .confirm({ caption: 'Lernpfad dauerhaft löschen', description })
      .pipe(switchMap(() => this.learningPathService.fullyRemoveLearningPath(id)));
    this.carryOut(deletion, deleted, ['gelöscht', 'Der Lernpfad bleibt im Papierkorb']);
  }

  private restoreLearningpath({ id, units }: LearningPath): void {
    const restored = ['Wiederherstellung erfolgreich', 'Der Lernpfad wurde erfolgreich wiederhergestellt'] as const;
    // The check runs once restoring has succeeded, and separately from it: its result can't turn
    // the restoration into a failure.
    const restoring = this.learningPathService.restoreLearningPath(id).pipe(tap(() => this.nameMissingParts(units)));
    this.carryOut(restoring, restored, ['wiederhergestellt', 'Der Lernpfad bleibt im Papierkorb']);
  }

  /** Other paths within it may still lie in the recycle bin, or be gone for good. */
  private nameMissingParts(units: LearningPath['units']): void {
    // A failure here is merely logged, since the path has been restored by then and only the hint
    // is lost.
    this.learningPathService.getLearningPaths().subscribe({
      next: (paths) => {
        // References are strings and path ids are numbers, hence the conversion. A unit of type
        // 'learningpath' with the reference '12' is missing when the list holds only the ids 3 and
        // 7; units that refer to panels are skipped.
        const missing = units.filter(
          ({ referenceType, referenceId }) => referenceType === 'learningpath' && !paths.some(({ id }) => id === Number(referenceId)),
        );
        if (!missing.length) return;
        const names = missing.map(({ name }) => `„${name}“`).join(', ');
        this.toastService.warn('Dem Lernpfad fehlen Teile', `Teilnehmer kommen hier nicht weiter: ${names}.`, 20_000);
      },
      error: loggedWithRequest,
    });
  }

  /**
   * Subscribes to the change and thereby starts it. The first pair is the message for success. In
   * the second, done completes the sentence about what could not be done, and consequence tells in
   * what state the path remains.
   */
  private carryOut(
    change: Observable<unknown>,
    [summary, detail]: readonly [summary: string, detail: string],
    [done, consequence]: readonly [done: string, consequence: string],
  ): void {
    change.subscribe({
      next: () => {
        this.toastService.success(summary, detail, 10_000);
        this.learningPaths.reload();
      },
      error: (error: unknown) => {
        // Somebody else has brought it back meanwhile: the service says so.
        const isOvertaken = error instanceof HttpErrorResponse && error.status === 409;
        // For a 409 the service's own text comes first; if it gives none, or for other errors, the
        // consequence is shown.
        const detail = (isOvertaken && refusalText(error)) || consequence;
        showFailure(this.toastService, { summary: `Der Lernpfad konnte nicht ${done} werden`, detail }, error, {
          404: 'Es gibt ihn nicht mehr.',
        });
        // After a conflict the list on screen is outdated, whereas other failures leave it as it
        // is.
        if (isOvertaken) this.learningPaths.reload();
      },
    });
  }

  /** Without them people can go on working with the others. */
  private getDeletedPaths(): Observable<LearningPath[]> {
    // The error is caught before it reaches forkJoin, which would otherwise fail as a whole and
    // take the existing paths with it. An empty list takes the place of the deleted ones.
    return this.learningPathService.getDeletedLearningPaths().pipe(
      catchError((error: unknown) => {
        showFailure(this.toastService, 'Die gelöschten Lernpfade konnten nicht geladen werden.', error);
        return of([]);
      }),
    );
  }
}

/**
 * Declared as const so that it is a pair of exactly two strings, as carryOut expects, and not an
 * array of any length.
 */
const recycled = [
  'Löschvorgang erfolgreich',
  'Der Lernpfad wurde erfolgreich gelöscht. Den Teilnehmern fehlt er, bis ihn jemand unter „Gelöschte anzeigen“ wiederherstellt.',
] as const;
const deleted = ['Löschvorgang erfolgreich', 'Der Lernpfad wurde erfolgreich gelöscht'] as const;

/**
 * A path whose deleted flag is unset counts as in use as well.
 */
function isInUse({ deleted: isDeleted }: LearningPath): boolean {
  return !isDeleted;
}
