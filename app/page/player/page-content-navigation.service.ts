import { Injectable, inject, signal } from '@angular/core';
import { NavigationService } from '../../core/navigation/navigation.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import type { Panel } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';

/** Remembers from where pages were opened, and leads back there. */
@Injectable({ providedIn: 'root' })
export class PageContentNavigationService {
  private readonly navigationService = inject(NavigationService);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly learningPathContextBridge = inject(LearningPathBridge);

  /** The panel whose page editor shows its pages as a preview. */
  readonly outEditor = signal<number | undefined>(undefined);
  readonly calendarId = signal<number | undefined>(undefined);
  /** The day that the calendar screens showed. */
  readonly navigationDate = signal<Date | undefined>(undefined);
  readonly origin = signal<NavigationOrigin | undefined>(undefined);

  reset(): void {
    this.outEditor.set(undefined);
    this.calendarId.set(undefined);
    this.navigationDate.set(undefined);
    this.origin.set(undefined);
  }

  /** @param panel absent when it couldn't be loaded */
  navigateBack(panel: Panel | undefined, gridId: number | undefined, pageIndex: number): void {
    if (this.origin() === NavigationOrigin.LEARNING_PATH) {
      this.returnToLearningPath();
      return;
    }
    const outEditor = this.outEditor();
    if (outEditor !== undefined) {
      void this.navigationService.navigateBackToPageEditorAfterPreview(
        outEditor,
        pageIndex,
        this.calendarId(),
        gridId,
        this.navigationDate(),
        this.origin(),
      );
      return;
    }
    const path = this.navigationService.getNavigationPath();
    // A board that isn't known yet counts as -1, as after a reload in the learning contents.
    const lastGridId = (path.at(-1) === -1 ? panel?.parentGridId : undefined) ?? path.filter((id) => id > 0).at(-1);
    // Somewhere people must get: a screen that can't be left is worse than the wrong board.
    if (lastGridId === undefined) void this.navigationService.navigateToHome();
    else void this.navigationService.navigateToGrid(lastGridId, NavigationMode.NAVIGATION_SLEEP);
  }

  private returnToLearningPath(): void {
    const { navigationContext } = this.learningPathContextBridge.navigation;
    const answer$ = navigationContext(); // pages that were loaded anew have none
    answer$?.next(true);
    answer$?.complete();
    navigationContext.set(undefined);
    // Not back in the browser's history: links that somebody has followed in a web page are steps there, too.
    this.learningPathNavigationService.navigateBack();
  }
}
