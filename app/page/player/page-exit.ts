import { Injectable, inject } from '@angular/core';
import { NavigationService } from '../../core/navigation/navigation.service';
import { learningPathStop } from '../../core/navigation/way-back';
import { BackgroundAudioService } from '../../core/media/sound/background-audio.service';
import type { Panel } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { DoubleClickGuard } from './double-click-guard';
import { LearningSession } from './learning-session';
import { PageContentNavigationService } from './page-content-navigation.service';
import { PageState } from './page-state';
import { PageVisit } from './page-visit';
import { PlaybackControl } from './playback-control';

/** The way out of the pages. It is open at any time, whatever else is going on. */
@Injectable()
export class PageExit {
  private readonly state = inject(PageState);
  private readonly visit = inject(PageVisit);
  private readonly playbackControl = inject(PlaybackControl);
  private readonly doubleClickGuard = inject(DoubleClickGuard);
  private readonly learningSession = inject(LearningSession);
  private readonly backgroundAudioService = inject(BackgroundAudioService);
  private readonly navigationService = inject(NavigationService);
  private readonly pageContentNavigationService = inject(PageContentNavigationService);

  private isLeaving = false;

  async navigateBackToGrid(touch?: Event): Promise<void> {
    if (await this.doubleClickGuard.checkForDoubleClick('leave', touch)) await this.leave();
  }

  /** To the board behind the pages, else back to the one before them. */
  async goOn(panel: Panel | undefined): Promise<void> {
    // Somebody has left while the last answers were sent.
    if (this.state.isClosed) return;
    if (panel?.navigationGridId) {
      // As from every board that a learning path opens, "back" leads to the path.
      const isFromPath = this.pageContentNavigationService.origin() === NavigationOrigin.LEARNING_PATH;
      if (isFromPath) this.navigationService.gridPath = [learningPathStop];
      const mode = isFromPath ? NavigationMode.NAVIGATION_SLEEP : NavigationMode.NAVIGATION_PUSH;
      await this.navigationService.navigateToGrid(panel.navigationGridId, mode);
    }
    // Nothing has happened where that board is the one on which the pages were opened.
    if (!this.state.isClosed) await this.leave();
  }

  async leave(): Promise<void> {
    // Who presses again while the session ends wants to go back once.
    if (this.isLeaving) return;
    this.playbackControl.endPage();
    this.backgroundAudioService.pause();
    this.visit.leave();
    this.isLeaving = true;
    await this.learningSession.completeSession();
    this.isLeaving = false;
    if (this.state.isClosed) return;
    this.pageContentNavigationService.navigateBack(this.state.panel(), this.state.gridId(), this.state.storedIndex());
  }
}
