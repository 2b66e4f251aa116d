/*
 * Gathers what the menu's template needs: the services that turn, play and leave pages, and the
 * decisions about which sliders appear and how large the icons are. The sliders depend on signals
 * of PageState and so follow the panel and the page, while the icon size is settled once when the
 * menu is created.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { BrowserDetectionService } from '../../../core/platform/browser/browser-detection.service';
import { ReachableDirective } from '../../../interaction/reachable.directive';
import { BarButtonComponent } from '../../../shell/navbar/bar-button.component';
import { InactivityComponent } from '../../../shell/navbar/inactivity.component';
import { LearningSession } from '../learning-session';
import { PageExit } from '../page-exit';
import { PageState } from '../page-state';
import { PageSteps } from '../page-steps';
import { PlaybackControl } from '../playback-control';
import { TextSize } from '../text-size';
import { LabelledSliderComponent } from './labelled-slider.component';
import { NextButtonComponent } from './next-button.component';
import { VolumeSliderComponent } from './volume-slider.component';

/** Screens whose long side (pixels) is no longer than this have no room for large icons. */
const NARROW = 1390;

/** The controls beside a page, or below it on upright screens. */
@Component({
  selector: 'frontend-page-menu',
  imports: [
    BarButtonComponent,
    InactivityComponent,
    LabelledSliderComponent,
    NextButtonComponent,
    ReachableDirective,
    VolumeSliderComponent,
  ],
  templateUrl: './page-menu.component.html',
  styleUrl: './page-menu.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'navigation', 'aria-label': 'Seiten', '[class.upright]': 'state.isPortrait()' },
})
export class PageMenuComponent {
  /**
   * Also read by the host binding, which sets the class "upright" in portrait format.
   */
  protected readonly state = inject(PageState);
  protected readonly pageSteps = inject(PageSteps);
  protected readonly pageExit = inject(PageExit);
  protected readonly playbackControl = inject(PlaybackControl);
  protected readonly learningSession = inject(LearningSession);
  protected readonly textSize = inject(TextSize);

  /**
   * Measured once, so resizing the window later changes nothing. Taking the longer side makes the
   * result the same whichever way a device is held: 1366 x 768 gives 50, 1920 x 1080 gives 100,
   * and exactly 1390 still gives 50.
   */
  protected readonly iconSize = Math.max(window.innerWidth, window.innerHeight) <= NARROW ? 50 : 100;
  /** Apple's devices have their own keys for it, and let no page change it. */
  private readonly canChangeVolume = !inject(BrowserDetectionService).isAppleDevice();
  /**
   * False until a panel is there, and false on Apple's devices whatever the panel's settings say.
   */
  protected readonly hasVolumeSlider = computed(() => this.canChangeVolume && !!this.state.panel()?.settings.enableVolumeSlider);
  /**
   * Needs both: text among the traits and the panel's permission. Either one missing hides the
   * slider.
   */
  protected readonly hasTextSlider = computed(() => !!this.state.traits()?.hasText && !!this.state.panel()?.settings.enableFontSizeSlider);
}
