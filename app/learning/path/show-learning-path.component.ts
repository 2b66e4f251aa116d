/*
 * Shows one learning path to a participant, together with whatever folder he has opened in it. The
 * id from the input drives a resource that reads the path; a linked signal keeps the last path
 * that arrived, so the screen doesn't empty between two paths. A second stream follows the folder
 * navigation and turns the open panel into the board behind it. The constructor ties the component
 * to the app's back navigation, to the guard for presses and to the path navigation, all for as
 * long as the component lives.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  numberAttribute,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, catchError, map, of, switchMap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { BackNavigationService } from '../../core/navigation/back-navigation.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { Presses } from '../../core/platform/browser/presses';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { NativeAppPlatformService } from '../../core/platform/terminal/native-app-platform.service';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { returnHomeWhenLeftStanding } from '../../core/session/activity/return-home';
import { UserService } from '../../core/session/current-user/user.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import { TileVoiceComponent } from '../../interaction/voice/tile-voice.component';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { BarButtonComponent } from '../../shell/navbar/bar-button.component';
import { LowerBarComponent } from '../../shell/navbar/lower-bar.component';
import { NavbarComponent } from '../../shell/navbar/navbar.component';
import { LearningPathGraphOverviewComponent } from '../graph/learning-path-graph-overview.component';
import { LearningPathDisplayComponent, type PathViewMode } from './learning-path-display.component';
import { LearningUnitFolderDisplayComponent } from './learning-unit-folder-display.component';
import { PathKeys } from './path-keys';

/** A participant follows his learning path. */
@Component({
  selector: 'learningpath-show-learning-path',
  imports: [
    BarButtonComponent,
    LearningPathDisplayComponent,
    LearningPathGraphOverviewComponent,
    LearningUnitFolderDisplayComponent,
    LoadStateComponent,
    LowerBarComponent,
    NavbarComponent,
    NgTemplateOutlet,
    ReachableDirective,
    TileVoiceComponent,
  ],
  templateUrl: './show-learning-path.component.html',
  styleUrl: './show-learning-path.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PathKeys],
  host: { '(contextmenu)': '$event.preventDefault()' },
})
export class ShowLearningPathComponent {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly learningPathService = inject(LearningPathService);
  private readonly navigationService = inject(NavigationService);
  private readonly panelService = inject(PanelService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  private readonly presses = inject(Presses);

  /**
   * It comes as text or number; text that is no number becomes NaN, which the resource below takes
   * for no path.
   */
  readonly learningPathId = input.required({ transform: numberAttribute });

  private readonly isMediumScreen = inject(ScreenShape).isMediumScreen;
  protected readonly iconSize = computed(() => (this.isMediumScreen() ? 30 : 60));
  private readonly isNativeApp = inject(NativeAppPlatformService).isNativeApp;
  /**
   * In the native app there is no lower bar, whatever the accessibility setting says.
   */
  protected readonly hasLowerBar = computed(() => !this.isNativeApp && !!this.accessibilityService.accessibleNavigation());
  protected readonly hasVoiceControl = this.accessibilityService.hasVoiceControl;
  protected readonly wheelchairMode = this.accessibilityService.wheelchairMode;
  protected readonly allocationColors = PanelColorPresets.lightBlue;
  protected readonly overviewOpen = signal(false);
  protected readonly changeViewMode = computed<PathViewMode>(() => (this.userService.enableDynamicMode() ? 'dynamic' : 'all'));

  protected readonly loading = rxResource({
    // NaN and 0 both turn into undefined, and a resource without params stays idle instead of
    // sending a request.
    params: () => this.learningPathId() || undefined,
    // Nobody learns from its categories and certificates: they would only keep him waiting.
    stream: ({ params: id }) => this.learningPathService.getLearningPathById(id, [], []),
  });
  /** The path before stays until the next one is there. */
  protected readonly path = linkedSignal<LearningPath | undefined, LearningPath | undefined>({
    // hasValue() comes first, so that value() isn't read while the resource is in its error state.
    source: () => (this.loading.hasValue() ? this.loading.value() : undefined),
    // Going from path 3 to path 4, the source is undefined while 4 is being read and the result
    // stays at 3. The same holds when reading 4 fails. Undefined is left for the time before the
    // first path.
    computation: (path, previous) => path ?? previous?.value,
  });

  /** The board whose panels the open folder holds; -1 for none. */
  protected readonly navigationGridId = toSignal(
    this.learningPathNavigationService.folderNavigation$.pipe(switchMap((panelId) => (panelId === -1 ? of(-1) : this.gridBehind(panelId)))),
    { initialValue: -1 },
  );

  /**
   * Undefined until the template has rendered the display, hence the optional call in the effect
   * below.
   */
  private readonly display = viewChild(LearningPathDisplayComponent);

  constructor() {
    // register() gives back the function that takes the handler out again, and that one is handed
    // to onDestroy. Without it, a component that is gone would still answer the back navigation.
    inject(DestroyRef).onDestroy(
      inject(BackNavigationService).register(() => {
        this.navigateBack();
        return true;
      }),
    );
    returnHomeWhenLeftStanding();
    // Runs again whenever one of the two states changes. While the path is loading, the display
    // isn't asked at all; it becomes a dependency once loading has ended.
    effect(() => {
      if (this.loading.isLoading() || this.display()?.isOnItsWay()) this.presses.screenIsComing();
    });
    // The id is read outside untracked() and is thus the one dependency: signals that the service
    // reads on its way don't start this again. It has to be an effect, since a required input has
    // no value yet in the constructor.
    effect(() => {
      const pathId = this.learningPathId();
      untracked(() => this.learningPathNavigationService.assertPathInNavigation(pathId));
    });
  }

  protected navigateBack(): void {
    this.learningPathNavigationService.navigateBack();
  }

  /**
   * An arrow function in a field keeps its `this` when it is handed on as a callback.
   */
  protected readonly navigateToRootGrid = (): void => void this.navigationService.navigateToHome();

  protected toggleOverview(): void {
    // On phones, the button that closes it comes under the finger.
    this.presses.screenHasChanged();
    this.overviewOpen.update((isOpen) => !isOpen);
  }

  /**
   * Gives -1 for a panel without a board, the same value as for no open folder.
   */
  private gridBehind(panelId: number) {
    return this.panelService.getById(panelId).pipe(
      map(({ navigationGridId }) => navigationGridId ?? -1),
      catchError((error: unknown) => {
        showFailure(this.toastService, 'Der Ordnerinhalt konnte nicht geladen werden.', error);
        // The error ends here, inside the switchMap, so the outer stream lives on and the next
        // folder can be opened. As nothing is emitted, the signal keeps the board that it had.
        return EMPTY;
      }),
    );
  }
}
