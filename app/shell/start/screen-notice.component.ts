import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  Injector,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { type ScreenNotice, ScreenNoticeService } from '../../core/dialogs/screen-notice';
import { UnsavedChanges } from '../../core/dialogs/unsaved-changes';
import { AppConfigService, missingSettings } from '../../core/platform/config/app-config.service';
import { isServerThere } from '../../core/platform/load-patiently';
import { UserService } from '../../core/session/current-user/user.service';
import { LoginWindow } from '../../core/session/identity/login-window';
import { NOTICE_TEXTS, settingsMissing } from './notice-texts';
import { reloadOnceServed } from './reload-once-served';
import { removeStartPicture } from './start-picture';

/** Where somebody wanted to go, with what the screen there is told beside its address. */
export interface WayAhead {
  url: string;
  state?: Record<string, unknown>;
}

/** A page younger than this (milliseconds) has just started anew: once more wouldn't help. */
const JUST_LOADED = 60_000;
/** Milliseconds in which nobody has read the second question: he has clicked twice. */
const UNREAD = 1000;

/**
 * Says why a screen is missing, and offers the way on. Part of the first download: it must show when nothing else loads.
 * Whoever is just writing when his login ends presses none of its buttons: the title has the focus.
 */
@Component({
  selector: 'frontend-screen-notice',
  template: `
    <dialog
      #dialog
      [class.alone]="!hasScreen()"
      aria-labelledby="notice-title"
      aria-describedby="notice-text"
      (cancel)="close($event)"
      (close)="dialog.showModal()"
    >
      <h1 id="notice-title" [attr.tabindex]="isLoginEnded() ? -1 : null" [attr.autofocus]="isLoginEnded() ? '' : null">
        {{ text().title }}
      </h1>
      <p id="notice-text">{{ text().text }}</p>
      @if (hasScreen() && !isLoginEnded() && hasUnsavedWork) {
        <p>Speichern Sie vorher, woran Sie gerade arbeiten.</p>
      }
      <div class="dialog-footer">
        @if (isLoginEnded()) {
          <button type="button" class="notice-button notice-button-quiet" (click)="giveUp($event)">
            {{ askedAt() ? 'Wirklich verwerfen' : 'Änderungen verwerfen' }}
          </button>
        } @else if (hasScreen()) {
          <button type="button" class="notice-button notice-button-quiet" (click)="close($event)">Später</button>
        }
        <button type="button" class="notice-button" (click)="goOn()">{{ text().action }}</button>
      </div>
    </dialog>
  `,
  styleUrl: './screen-notice.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScreenNoticeComponent {
  private readonly screenNoticeService = inject(ScreenNoticeService);
  private readonly appConfigService = inject(AppConfigService);
  private readonly injector = inject(Injector);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  readonly notice = input.required<Exclude<ScreenNotice, 'signingIn'>>();
  /** Whether a screen lies behind the notice, to which people can return. */
  readonly hasScreen = input(false);
  /** Where somebody wanted to go; none when he is there already. */
  readonly wayAhead = input<WayAhead>();

  protected readonly isLoginEnded = computed(() => this.notice() === 'loginEnded');
  protected readonly hasUnsavedWork = inject(UnsavedChanges).exist();
  /** Nobody should lose his work by one touch. When he was asked for another; as in events. */
  protected readonly askedAt = signal(0);
  /** Nobody loses anything by a new start, and participants couldn't read why it is needed. */
  private readonly canLeadOn = computed(() => this.notice() === 'outdated' && this.hasScreen() && !this.hasUnsavedWork);
  protected readonly text = computed(() => {
    const notice = this.notice();
    return notice === 'settingsMissing' ? settingsMissing(missingSettings(this.appConfigService.getAppConfig())) : NOTICE_TEXTS[notice];
  });

  constructor() {
    afterNextRender(async () => {
      removeStartPicture();
      const dialog = this.dialog().nativeElement;
      const isWorthATry = this.canLeadOn() && performance.now() > JUST_LOADED && (await isServerThere());
      if (!dialog.isConnected) return; // somebody has gone elsewhere
      if (isWorthATry) this.goOn();
      else dialog.showModal();
    });
    // A missing page doesn't come back with time, and who has a screen may be working on it.
    effect((onCleanup) => {
      const isAlone = !this.hasScreen() && this.notice() !== 'notFound';
      if (isAlone || this.canLeadOn()) onCleanup(reloadOnceServed(() => this.goOn()));
    });
  }

  /** Browsers let a page refuse only the first Escape: the next one closes the window, which then opens anew. */
  protected close(event: Event): void {
    event.preventDefault();
    if (this.hasScreen() && !this.isLoginEnded()) this.screenNoticeService.clear();
  }

  protected giveUp({ timeStamp }: Event): void {
    if (!this.askedAt()) this.askedAt.set(timeStamp);
    else if (timeStamp - this.askedAt() > UNREAD) this.injector.get(UserService).logoutAnyway();
  }

  protected goOn(): void {
    if (this.isLoginEnded()) {
      // Whoever closes the window finds this notice again.
      this.injector
        .get(LoginWindow)
        .logIn()
        .then(
          () => this.screenNoticeService.clear(),
          (error: unknown) => console.error(error),
        );
      return;
    }
    const wayAhead = this.wayAhead();
    if (this.notice() === 'notFound') history.replaceState(null, '', '/');
    // The router has put the former address back. It takes over only records that have a number of its own.
    else if (wayAhead) history.replaceState({ ...wayAhead.state, navigationId: 1 }, '', wayAhead.url);
    location.reload();
  }
}
