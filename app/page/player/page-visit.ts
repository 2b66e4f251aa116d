import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationCancel, NavigationEnd, NavigationError, ResolveEnd, Router } from '@angular/router';
import { UserService } from '../../core/session/current-user/user.service';
import { PAGE_KINDS } from '../page-kinds/page-kinds';
import { PageContentNavigationService } from './page-content-navigation.service';
import { isFilled } from './page-records';
import { PageState } from './page-state';
import { ParticipantLog } from './participant-log';

/** From when somebody opens the pages until he is gone, whichever way. */
@Injectable()
export class PageVisit {
  private readonly state = inject(PageState);
  private readonly kinds = inject(PAGE_KINDS);
  private readonly participantLog = inject(ParticipantLog);
  private readonly pageContentNavigationService = inject(PageContentNavigationService);

  private isOpen = false;

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        // The next screen is about to come. An exercise can tell its result only as long as it stands there.
        if (event instanceof ResolveEnd) this.leave();
        // It hasn't come: people go on here.
        const hasEnded = [NavigationEnd, NavigationCancel, NavigationError].some((end) => event instanceof end);
        if (hasEnded && !this.isOpen) this.open();
      });
    inject(UserService)
      .loginEnds$.pipe(takeUntilDestroyed())
      .subscribe(() => this.end());
    inject(DestroyRef).onDestroy(() => this.leave());
  }

  /** Something stands there that the next visitor would take for his own. */
  get hasAnswers(): boolean {
    const hasTicks = this.state.records().some(({ pageInteractionData: boxes }) => boxes && isFilled(boxes));
    return hasTicks || this.kinds.some((kind) => kind.hasAnswers);
  }

  open(): void {
    this.isOpen = true;
    for (const kind of this.kinds) kind.open?.();
  }

  /** What was answered goes out, once, and before the learning session ends. */
  leave(): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    // Whoever makes the pages and only looks how they are has answered nothing.
    const isPreview = this.pageContentNavigationService.outEditor() !== undefined;
    for (const kind of this.kinds) kind.leave?.(this.state.wasOnLastPage() && !isPreview);
  }

  /** The screen stays, but for other pages or other people. */
  end(): void {
    this.leave();
    this.participantLog.leavePages();
    this.state.forgetAnswers();
  }
}
