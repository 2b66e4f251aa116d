import { DOCUMENT, ElementRef, Injectable, NgZone, effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { GamepadService } from '../../interaction/gamepad.service';
import { InteractionService } from '../../interaction/interaction.service';
import { InputCommand, commandForKey } from '../../model/options/input-command';
import { PageExit } from './page-exit';
import { PageState } from './page-state';
import { PageSteps } from './page-steps';
import { PageZoom } from './page-zoom';
import { PartSteps } from './part-steps';
import { PlaybackControl } from './playback-control';

/** Part of the window's width that a finger has to cross to turn the page. */
const SWIPE_PART = 0.35;

/** Turns pages and plays them for people who use keys, a gamepad or gestures. */
@Injectable()
export class PageInput {
  private readonly state = inject(PageState);
  private readonly pageSteps = inject(PageSteps);
  private readonly pageZoom = inject(PageZoom);
  private readonly partSteps = inject(PartSteps);
  private readonly pageExit = inject(PageExit);
  private readonly playbackControl = inject(PlaybackControl);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly interactionService = inject(InteractionService);
  private readonly zone = inject(NgZone);
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Where the only finger came down; absent when there were more. */
  private swipeStartX?: number;
  private isFullscreen = false;
  private isInTextbox = false;

  constructor() {
    this.interactionService.moveBack$.pipe(takeUntilDestroyed()).subscribe(() => void this.pageExit.navigateBackToGrid());
    inject(GamepadService)
      .getNavigationInput$()
      .pipe(takeUntilDestroyed())
      .subscribe((command) => this.handleNavigation(command, true));
    fromEvent<KeyboardEvent>(inject(DOCUMENT), 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => this.handleKeyBoardNavigation(event));
    fromEvent(this.screen, 'dblclick')
      .pipe(takeUntilDestroyed())
      .subscribe(({ target }) => this.doDbClick(target as Element));
    // What covered a page or took its keys goes with it, and can't say so any more.
    effect(() => {
      this.state.page();
      this.state.display();
      untracked(() => {
        this.toggleFullscreen(false);
        if (this.isInTextbox) this.inTextbox(false);
      });
    });
    // A moving finger concerns nobody until it leaves the screen.
    this.zone.runOutsideAngular(() => {
      const touches = (name: string) => fromEvent<TouchEvent>(this.screen, name, { passive: true }).pipe(takeUntilDestroyed());
      touches('touchstart').subscribe((event) => this.swipeStart(event));
      touches('touchmove').subscribe((event) => this.swipeMove(event));
      touches('touchend').subscribe((event) => this.swipeEnd(event));
    });
  }

  toggleFullscreen(isFullscreen: boolean): void {
    this.isFullscreen = isFullscreen;
  }

  inTextbox(isInTextbox: boolean): void {
    this.isInTextbox = isInTextbox;
    this.playbackControl.inTextbox(isInTextbox);
  }

  private handleKeyBoardNavigation(event: KeyboardEvent): void {
    const command = commandForKey(event);
    if (command === undefined) return;
    if (this.partSteps.takesInScan(event, command)) event.preventDefault();
    else if (!event.repeat && !this.interactionService.isForOthers(event, command)) this.handleNavigation(command);
  }

  private handleNavigation(command: InputCommand, isFromSwitch = false): void {
    // Switches don't write.
    const isWriting = this.isInTextbox && !(isFromSwitch && this.partSteps.isInside);
    if (isWriting || this.partSteps.takes(command, isFromSwitch)) return;
    switch (command) {
      case InputCommand.BACK:
        return void this.pageExit.navigateBackToGrid();
      case InputCommand.ENTER:
        return this.playbackControl.onCntButton();
      case InputCommand.LEFT:
        return void (this.pageSteps.canStepBack() && this.pageSteps.previousContent());
      case InputCommand.RIGHT:
        return void this.pageSteps.nextContent();
    }
  }

  private swipeStart({ touches, target }: TouchEvent): void {
    // A finger on a slider moves the slider, and in the text that somebody is writing the cursor.
    const isWriting = target instanceof HTMLTextAreaElement && target === document.activeElement;
    const isAlone = touches.length === 1 && !(target instanceof HTMLInputElement) && !isWriting;
    this.swipeStartX = isAlone ? touches[0].clientX : undefined;
  }

  /** What is dragged on a page keeps the finger for itself. */
  private swipeMove({ defaultPrevented }: TouchEvent): void {
    if (defaultPrevented) this.swipeStartX = undefined;
  }

  private swipeEnd({ touches, changedTouches }: TouchEvent): void {
    const start = this.swipeStartX;
    if (touches.length > 0) return;
    this.swipeStartX = undefined;
    // Whoever has enlarged something wants to see the rest of it.
    const isElsewhere = this.isFullscreen || this.pageZoom.percent() > 100;
    if (start === undefined || changedTouches.length !== 1 || isElsewhere) return;
    const distance = changedTouches[0].clientX - start;
    if (Math.abs(distance) <= window.innerWidth * SWIPE_PART) return;
    this.zone.run(() => {
      if (distance < 0) void this.pageSteps.nextContent();
      else if (this.pageSteps.canStepBack()) void this.pageSteps.previousContent();
      else void this.pageExit.navigateBackToGrid();
    });
  }

  /** With gestures two taps mean "play", but for what the first of them plays already. */
  private doDbClick(target: Element): void {
    const hasPlayed = target.closest('.play') || (this.playbackControl.playsByTouch && target.closest('.page'));
    if (this.accessibilityService.isGestureControlled && !hasPlayed) this.playbackControl.onCntButton();
  }
}
