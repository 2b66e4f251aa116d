/*
 * Draws a row of buttons for leaving, playing, turning pages, volume and wheelchair mode, and
 * passes the presses on to injected services. PlaybackControl and PageSteps also tell the template
 * which buttons are disabled, so the row follows their state without keeping a copy. The bar
 * itself holds just one piece of state, whether its volume slider is open. With isAtTop set, it
 * drops the wheelchair button and the reachable labels, and its next button no longer waits while
 * a page view is being sent.
 */
import { ChangeDetectionStrategy, Component, ElementRef, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { AccessibilityService } from '../../../core/session/accessibility/accessibility.service';
import { ReachableDirective } from '../../../interaction/reachable.directive';
import { BarButtonComponent } from '../../../shell/navbar/bar-button.component';
import { LearningSession } from '../learning-session';
import { PageExit } from '../page-exit';
import { PageState } from '../page-state';
import { PageSteps } from '../page-steps';
import { PlaybackControl } from '../playback-control';
import { NextButtonComponent } from './next-button.component';
import { VolumeSliderComponent } from './volume-slider.component';

/** The controls of the pages in one row, within reach of people who can't get everywhere on the screen. */
@Component({
  selector: 'frontend-accessible-page-bar',
  imports: [BarButtonComponent, NextButtonComponent, ReachableDirective, VolumeSliderComponent],
  template: `
    <frontend-bar-button
      icon="close"
      hint="Zurück"
      isWayOut
      [reachable]="isAtTop() ? undefined : 'Zurück'"
      [size]="iconSize()"
      (click)="pageExit.navigateBackToGrid($event)"
    />
    <frontend-bar-button
      class="play"
      [reachable]="!isAtTop() && playbackControl.hasSilentBoxes() ? 'Abspielen' : undefined"
      [icon]="playbackControl.cntButtonIcon()"
      [hint]="playbackControl.cntButtonAriaLabel()"
      [disabled]="!playbackControl.showCntButton()"
      [size]="iconSize()"
      (click)="playbackControl.onCntButton()"
    />
    <frontend-bar-button
      icon="arrow_back"
      hint="Vorherige Seite"
      [disabled]="!pageSteps.canStepBack()"
      [size]="iconSize()"
      (click)="pageSteps.previousContent($event)"
    />
    <frontend-next-button class="next" [size]="iconSize()" [disabled]="!isAtTop() && learningSession.sendingPageView()" />
    <div class="volume">
      <frontend-bar-button
        icon="volume_up"
        hint="Lautstärke"
        [active]="isVolumeOpen()"
        [size]="iconSize()"
        (click)="isVolumeOpen.set(!isVolumeOpen())"
      />
      @if (isVolumeOpen()) {
        <frontend-volume-slider vertical [class.below]="isAtTop()" />
      }
    </div>
    @if (!isAtTop() && accessibleNavigation()?.wheelchairModeVisible) {
      <frontend-bar-button
        class="wheelchair"
        icon="accessible"
        hint="Rollstuhlmodus"
        [active]="wheelchairMode()"
        [size]="iconSize()"
        (click)="wheelchairMode.set(!wheelchairMode())"
      />
    }
  `,
  styleUrl: './accessible-page-bar.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'navigation', '[attr.aria-label]': 'isAtTop() ? "Seiten, oben" : "Seiten"', '(document:click)': 'closeVolume($event)' },
})
export class AccessiblePageBarComponent {
  private readonly state = inject(PageState);
  private readonly accessibilityService = inject(AccessibilityService);
  /**
   * Kept to tell presses inside this bar from those elsewhere in the document.
   */
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly pageSteps = inject(PageSteps);
  /**
   * PageExit is not provided in root, so the bar can only be created below an injector that
   * provides it.
   */
  protected readonly pageExit = inject(PageExit);
  protected readonly playbackControl = inject(PlaybackControl);
  protected readonly learningSession = inject(LearningSession);

  /** The second bar of upright screens. */
  readonly isAtTop = input(false, { transform: booleanAttribute });

  /**
   * Follows the screen: 30 on a medium one, 60 on the others, for all buttons of the row alike.
   */
  protected readonly iconSize = computed(() => (this.state.isMediumScreen() ? 30 : 60));
  /**
   * Undefined as long as there is no configuration; the template then leaves the wheelchair button
   * out.
   */
  protected readonly accessibleNavigation = computed(() => this.accessibilityService.currentConfig?.accessibleNavigation);
  /**
   * The service's own signal, not a copy: the button in the template writes to it directly, and
   * whatever else reads it changes too.
   */
  protected readonly wheelchairMode = this.accessibilityService.wheelchairMode;
  /**
   * Belongs to this bar alone, so opening the slider in one bar leaves that of another bar closed.
   */
  protected readonly isVolumeOpen = signal(false);

  /**
   * Hears every click that reaches the document, including the one on the volume button that has
   * just opened the slider. Without the check for the own element, that same click would close it
   * again at once. Clicks on the slider keep it open for the same reason.
   */
  protected closeVolume({ target }: Event): void {
    if (!this.element.contains(target as Node)) this.isVolumeOpen.set(false);
  }
}
