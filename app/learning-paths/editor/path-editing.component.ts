/*
 * Loads a learning path together with the names it refers to, hands it to the editor and stores
 * the edited copy. The loaded value stays untouched in start, while path holds the current state,
 * so the two can be compared to detect changes and both go to store. The screen that owns this
 * component decides through read and store where the path comes from and where it goes. Saving and
 * closing both end in leave, which first lifts the protection against losing changes and then
 * navigates back to the management screen.
 */
import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type Observable, forkJoin, map, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { refusalText } from '../../core/dialogs/toast/request-failure';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { LearningActionService } from '../../core/resources/learning-paths/learning-action.service';
import { LearningPathCategoryService } from '../../core/resources/learning-paths/learning-path-category.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import type { LearningPath, LearningPathCategory, Named } from '../../model/learning-paths/learning-path';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { LearningPathEditorComponent } from './learning-path-editor.component';

/** What stored paths name by their ids only. */
export interface PathNames {
  /** The top-level categories. */
  readonly categories: LearningPathCategory[];
  readonly templates: Named[];
}

/** The way through the editor: a path is read, changed and stored. Until it is stored, nothing gets lost. */
@Component({
  selector: 'learningpath-path-editing',
  imports: [AdminScreenComponent, LearningPathEditorComponent, LoadedDirective],
  template: `
    @if (start.hasValue()) {
      @if (path(); as learningpath) {
        <learningpath-learning-path-editor
          [heading]="heading()"
          [categories]="start.value().names.categories"
          [isSaving]="save.isRunning()"
          [learningpath]="learningpath"
          (learningpathChange)="path.set($event)"
          (close)="finish($event)"
        />
      }
    } @else {
      <frontend-admin-screen [heading]="heading()" [leave]="leave">
        <ng-container *frontendLoaded="start; failure: 'Der Lernpfad konnte nicht geladen werden.'" />
      </frontend-admin-screen>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PathEditingComponent {
  private readonly categoryService = inject(LearningPathCategoryService);
  private readonly actionService = inject(LearningActionService);
  private readonly navigation = inject(LearningPathNavigationService);
  private readonly navigationService = inject(NavigationService);

  readonly heading = input.required<string>();
  /** Gives what the editor starts from. */
  readonly read = input.required<(names: PathNames) => Observable<LearningPath>>();
  /** Ends without a value when nothing was stored, and somebody knows why. */
  readonly store = input.required<(path: LearningPath, before: LearningPath, names: PathNames) => Observable<unknown>>();

  /**
   * Categories and templates are fetched in parallel, and read runs once both requests have
   * completed, so it can rely on the names being there. The names stay beside the path because
   * saving needs the same ones again.
   */
  protected readonly start = rxResource({
    params: () => this.read(),
    stream: ({ params: read }) =>
      forkJoin({ categories: this.categoryService.getAllCategories(), templates: this.actionService.getCertificateTemplates() }).pipe(
        switchMap((names) => read(names).pipe(map((path) => ({ path, names })))),
      ),
  });
  /**
   * Writable, yet it falls back to the loaded path whenever start delivers a new value. It is
   * undefined while nothing is loaded, which keeps the editor out of the template.
   */
  protected readonly path = linkedSignal(() => (this.start.hasValue() ? this.start.value().path : undefined));
  private readonly isSettled = signal(false);

  protected readonly save = action(
    (path: LearningPath) => {
      // The value exists here because the editor that triggers saving is rendered only after start
      // has one. The path as it was loaded goes along as the state before the changes.
      const { path: before, names } = this.start.value()!;
      return this.store()(path, before, names);
    },
    {
      failure: (error) => ({
        summary: 'Speichern fehlgeschlagen',
        detail: refusalText(error) ?? 'Die Änderungen konnten nicht gespeichert werden.',
      }),
      done: () => this.leave(),
    },
  );

  constructor() {
    // Changes are found by comparing references, so an edit has to arrive as a new object; a path
    // altered in place would count as unchanged.
    protectChanges(() => !this.isSettled() && this.start.hasValue() && this.path() !== this.start.value().path, {
      isSaving: this.save.isRunning,
    });
  }

  protected finish(path: LearningPath | undefined): void {
    if (path) this.save.run(path);
    else this.leave();
  }

  /**
   * An arrow function, since the template passes it on as a value and it must keep its this.
   * Settling comes before navigating: otherwise an edited path would still count as unsaved during
   * the navigation. If a navigation away is already under way, no second one is started.
   */
  protected readonly leave = (): void => {
    this.isSettled.set(true);
    if (!this.navigationService.isLeaving()) void this.navigation.learningpathManagement();
  };
}
