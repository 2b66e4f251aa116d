/*
 * Runs the screen for one panel: the constructor creates the player objects, starts the effects
 * and last opens the panel named in the route. The player classes are provided by the component
 * itself, so each instance of the screen has its own PageState and loses it when it is destroyed.
 * PageState drives the effects for news, scrolling and results. In the other direction, the
 * rendered content display is written back to PageState, and its position goes to the progress
 * service, where the effect that announces questions reads it. Leaving the screen gives up the
 * back handler and resets documents and volume.
 */
import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  type Type,
  afterNextRender,
  afterRenderEffect,
  computed,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { first } from 'rxjs';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { loadPatiently } from '../core/platform/load-patiently';
import { BackNavigationService } from '../core/navigation/back-navigation.service';
import { GridBackgroundService } from '../core/boards/grid-background.service';
import { HistoryStateService } from '../core/navigation/history-state.service';
import { DocumentService } from '../core/resources/documents/document.service';
import { VolumeService } from '../core/media/sound/volume.service';
import { NativeAppPlatformService } from '../core/platform/terminal/native-app-platform.service';
import { UserService } from '../core/session/current-user/user.service';
import { InteractionService } from '../interaction/interaction.service';
import { SpeakingConfirmationDialogComponent } from '../interaction/voice/speaking-confirmation-dialog.component';
import { IconComponent } from '../shell/icon/icon.component';
import { AttachmentLinksComponent } from './attachments/attachment-links.component';
import { ContentDisplayComponent } from '../content-display/content-display.component';
import { providePageKinds } from './page-kinds/page-kinds';
import { DoubleClickGuard } from './player/double-click-guard';
import { InactivityAdvance } from './player/inactivity-advance';
import { LearningSession } from './player/learning-session';
import { AccessiblePageBarComponent } from './player/menu/accessible-page-bar.component';
import { PageMenuComponent } from './player/menu/page-menu.component';
import { NextPage } from './player/next-page';
import { PageContentProgressService } from './player/page-content-progress.service';
import { PageExit } from './player/page-exit';
import { PageInput } from './player/page-input';
import { PageNews } from './player/page-news';
import { AbandonedPages } from './player/abandoned-pages';
import { PageOpening } from './player/page-opening';
import type { PageResultsComponent } from './player/page-results.component';
import { PageState } from './player/page-state';
import { PageSteps } from './player/page-steps';
import { PageVisit } from './player/page-visit';
import { PageVoice } from './player/page-voice';
import { PageZoom } from './player/page-zoom';
import { PartSteps } from './player/part-steps';
import { ParticipantLog } from './player/participant-log';
import { PlaybackControl } from './player/playback-control';
import { TextSize } from './player/text-size';

/** The screen that plays the pages of one panel. It wires together what the classes in `player/` do. */
@Component({
  selector: 'frontend-page-content',
  imports: [
    AccessiblePageBarComponent,
    AttachmentLinksComponent,
    ContentDisplayComponent,
    IconComponent,
    NgComponentOutlet,
    PageMenuComponent,
    SpeakingConfirmationDialogComponent,
  ],
  templateUrl: './page-content.component.html',
  styleUrl: './page-content.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [
    AbandonedPages,
    DoubleClickGuard,
    InactivityAdvance,
    LearningSession,
    NextPage,
    PageExit,
    PageInput,
    PageNews,
    PageOpening,
    PageState,
    PageSteps,
    PageVisit,
    PageVoice,
    PageZoom,
    PartSteps,
    ParticipantLog,
    PlaybackControl,
    TextSize,
    providePageKinds(),
  ],
  host: { '[style]': 'background()', '[class.row]': '!hasBars() && !state.isPortrait()' },
})
export class PageContentComponent {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly volumeService = inject(VolumeService);

  protected readonly state = inject(PageState);
  protected readonly progressService = inject(PageContentProgressService);
  protected readonly playbackControl = inject(PlaybackControl);
  protected readonly pageInput = inject(PageInput);
  protected readonly pageNews = inject(PageNews);
  protected readonly pageSteps = inject(PageSteps);
  protected readonly pageVoice = inject(PageVoice);
  protected readonly pageZoom = inject(PageZoom);
  protected readonly textSize = inject(TextSize);
  protected readonly background = inject(GridBackgroundService).gridBackgroundString;

  /**
   * Holds the component class, not an instance, and stays null until the lazy import has resolved,
   * which may be after the results were asked for.
   */
  protected readonly results = signal<Type<PageResultsComponent> | null>(null);
  private readonly display = viewChild(ContentDisplayComponent);
  /**
   * A required query throws when it is read without a match, so the template has to render this
   * element unconditionally.
   */
  private readonly stage = viewChild.required<ElementRef<HTMLElement>>('stage');
  private readonly container = viewChild<ElementRef<HTMLElement>>('container');

  private readonly isNativeApp = inject(NativeAppPlatformService).isNativeApp;
  /** One row of controls in place of the menu. */
  protected readonly hasBars = computed(() => this.isNativeApp || !!this.accessibilityService.currentConfig?.accessibleNavigation.enabled);
  protected readonly wheelchairMode = this.accessibilityService.wheelchairMode;
  /** The first layout stands at once, later ones slide into place. */
  protected readonly hasTransitions = signal(false);

  /**
   * An index without an entry, as with an empty list, gives an empty object, so readers can take
   * fields without a check.
   */
  protected readonly records = computed(() => this.state.records()[this.state.currentIndex()] ?? {});
  /**
   * Only the first number is spelled as a word: with five pages, index 0 gives "Seite eins von 5"
   * and index 1 gives "Seite 2 von 5".
   */
  protected readonly preAudioText = computed(() => {
    const index = this.state.currentIndex();
    return `Seite ${index === 0 ? 'eins' : index + 1} von ${this.state.pages().length}`;
  });

  constructor() {
    // The instance isn't kept, but the call matters: a provider is created only when something
    // injects it.
    inject(NextPage);
    // Has to be called from the constructor, because it uses inject() itself.
    this.answerBackRequests();
    inject(InteractionService).stopGridScan(false);
    // The roles arrive after the constructor has ended. If they fail to load, that is only logged
    // and the page opens regardless.
    inject(UserService)
      .getRoles()
      .then((roles) => this.state.setRoles(roles))
      .catch((error: unknown) => console.error(error));

    // Injected here because the catch handler below runs later, outside the injection context.
    const inactivityAdvance = inject(InactivityAdvance);
    effect(() => {
      if (!this.state.showTaskResults()) return;
      loadPatiently(() => import('./player/page-results.component'))
        .then((m) => this.results.set(m.PageResultsComponent))
        .catch((error: unknown) => {
          inactivityAdvance.arm(); // nobody waits for results that can't come
          // Thrown again so that the failure still surfaces as an unhandled rejection instead of
          // ending here.
          throw error;
        });
    });
    effect(() => {
      const count = this.state.pages().length;
      // Results take precedence, even with a single page. Otherwise index 0 of three pages gives
      // "Seite 1 von 3", while one page or none gives false and nothing is told.
      const text = this.state.showTaskResults() ? 'Ergebnisse' : count > 1 && `Seite ${this.state.currentIndex() + 1} von ${count}`;
      // Untracked, so that signals read inside tell() don't make this effect run again.
      if (text) untracked(() => this.pageNews.tell(text));
    });
    // A survey asks its next question on the same page, or the one before.
    let former: { page: unknown; question: number } | undefined;
    effect(() => {
      // Both are read before the test, so the effect depends on both even where the conditions
      // below stop early.
      const [page, question] = [this.state.page(), this.progressService.indexInPage()];
      // On the same page, a change from question 0 to 1 announces "Frage 2". The first run and a
      // change of page stay silent, since the former page differs then.
      const isOther = page && page === former?.page && question !== former.question && !this.state.hasEnded();
      // Stored on silent runs too, so the next comparison is with the latest position.
      former = { page, question };
      if (isOther) untracked(() => this.pageNews.announce(`Frage ${question + 1}`));
    });
    // Each page is read from its top.
    effect(() => {
      // These bare reads only register dependencies; without them the scroll position would not be
      // reset on a new page or when the results appear.
      this.state.page();
      this.state.showTaskResults();
      this.stage().nativeElement.scrollTop = 0;
    });
    effect(() => this.state.display.set(this.display()));
    // Falls back to 0 while no content display is rendered.
    effect(() => this.progressService.indexInPage.set(this.display()?.currentIndex ?? 0));
    // Runs after rendering, when the container is in the DOM; it is undefined while the template
    // doesn't show one.
    afterRenderEffect(() => this.pageZoom.follow(this.container()?.nativeElement));
    // The timeout puts the switch into a later task than the first render, so that layout is
    // finished without transitions.
    afterNextRender(() => setTimeout(() => this.hasTransitions.set(true)));

    const route = inject(ActivatedRoute);
    const pageOpening = inject(PageOpening);
    // Created for its own sake, before the opening starts.
    inject(AbandonedPages);
    // Only the first history state opens the panel; later ones are ignored. The route parameter is
    // text, so "12" becomes 12.
    inject(HistoryStateService)
      .getHistoryState(route)
      .pipe(first())
      .subscribe((history) => pageOpening.open(Number(route.snapshot.paramMap.get('panelId')), history));
  }

  private answerBackRequests(): void {
    const pageExit = inject(PageExit);
    const documentService = inject(DocumentService);
    // Registering returns the function that takes the handler away again. The handler answers true
    // at once and doesn't wait for the navigation it has started.
    const signOff = inject(BackNavigationService).register(() => {
      void pageExit.navigateBackToGrid();
      return true;
    });
    // The services used here were injected beforehand, since inject() can't be called in this
    // callback.
    inject(DestroyRef).onDestroy(() => {
      signOff();
      documentService.reset();
      // The volume that somebody chose counts for these pages only, and so does silence.
      if (this.volumeService.isMuted) this.volumeService.isMuted = false;
      this.volumeService.sliderHasBeenUsed = false;
      this.volumeService.setStartVolume(1);
    });
  }
}
