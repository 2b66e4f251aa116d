import { Injectable, Injector, NgZone, computed, inject, signal } from '@angular/core';
import { BehaviorSubject, type Observable, type OperatorFunction, type Subscription, firstValueFrom, map, of, pipe, switchMap } from 'rxjs';
import { fromAccessibilityConfigDto } from '../../../model/mappers/accessibility-config.mapper';
import type { AccessibilityConfigRecord, AccessibilityConfigRequest } from '../../../model/mappers/records/accessibility-config.record';
import type { AccessibilityConfig } from '../../../model/users/accessibility-config';
import { Countdown } from '../activity/countdown';
import { UserPresence } from '../activity/user-presence';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { AdminHttpService } from '../../platform/http/admin-http.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { orNothing } from '../../platform/http/or-gone';
import type { PlaybackEnd } from '../../media/sound/audio-queue-entry';
import { AudioService } from '../../media/sound/audio.service';
import { TtsService } from '../../media/sound/tts.service';
import { untilHeard } from '../../media/sound/until-heard';

/** Owns the accessibility mode, and the configurations of users and terminals. */
@Injectable({ providedIn: 'root' })
export class AccessibilityService {
  /** The mode is on. Screens publish into it to switch it. */
  readonly isActive$ = new BehaviorSubject(false);

  /** Additional information is spoken even while the mode is off: set by the gamepad, cleared by a touch. */
  currentOverrideAccessibilitySettings = false;

  /** The lowered layout for people who can't reach the top of the screen. */
  readonly wheelchairMode = signal(false);

  private readonly injector = inject(Injector);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly userPresence = inject(UserPresence);
  private readonly disableCountdown = new Countdown(this.userPresence, inject(NgZone));
  private readonly config = signal<AccessibilityConfig | undefined>(undefined);
  private loading?: Promise<void>;
  private disableTimeOut = 0;
  /** Milliseconds since the epoch; 0 before the first. */
  private lastVisitEnd = 0;
  private follower?: Subscription;

  /** The logged-in user's configuration; absent until loaded. */
  get currentConfig(): AccessibilityConfig | undefined {
    return this.config();
  }

  getIsActive(): boolean {
    return this.isActive$.value;
  }

  /** Fingers explore the screen: one tap has things read, and two mean "play". */
  get isGestureControlled(): boolean {
    return this.getIsActive() && !!this.currentConfig?.gestureControl.enabled;
  }

  /** Whether people may speak to the application. */
  readonly hasVoiceControl = computed(() => !!this.config()?.isAvailable && this.config()!.voiceControl.enabled);

  /** For people who can't get everywhere on the screen; absent: they can. */
  readonly accessibleNavigation = computed(() => {
    const navigation = this.config()?.accessibleNavigation;
    return navigation?.enabled ? navigation : undefined;
  });

  /** Asks only once, unless forced. */
  loadConfig(force = false): Promise<void> {
    if (this.loading && !force) return this.loading;
    const former = this.loading;
    const loading = this.load();
    this.loading = loading;
    loading.catch(() => {
      if (this.loading === loading) this.loading = former; // without a former one the next screen asks again
    });
    return loading;
  }

  /** On a terminal somebody else comes. Whoever only rests finds the functions on that he has switched on: they go off after their own time. */
  welcomeNextVisitor(): Promise<void> {
    this.wheelchairMode.set(false);
    this.currentOverrideAccessibilitySettings = false;
    return this.welcomeBack();
  }

  /** The functions that somebody always needs are on again after his rest; whatever else he has chosen stays. Staff may have changed them. */
  async welcomeBack(): Promise<void> {
    await this.readConfig().catch(() => undefined); // logged with the request
    const config = this.currentConfig;
    if (!config?.isAvailable) return this.isActive$.next(false);
    if (!config.isAutoActivate) return;
    this.lastVisitEnd = Date.now();
    this.isActive$.next(true);
  }

  /** Without an id it is the default for new users. */
  getConfigByUserId(id?: string): Observable<AccessibilityConfig> {
    const defaults = () => this.coreHttpService.get<AccessibilityConfigRecord>('admin/accessibility-config');
    const config$ = id
      ? this.coreHttpService.get<AccessibilityConfigRecord | null>(`admin/users/${id}/accessibility-config`).pipe(orDefaults(defaults))
      : defaults();
    return config$.pipe(map(fromAccessibilityConfigDto));
  }

  /** Without an id it is the default for new terminals. */
  getConfigByTerminalId(id?: string): Observable<AccessibilityConfig> {
    const defaults = () => this.adminHttpService.get<AccessibilityConfigRecord>('accessibility-config');
    const config$ = id
      ? this.adminHttpService.get<AccessibilityConfigRecord | null>(`devices/${id}/accessibility-config`).pipe(orDefaults(defaults))
      : defaults();
    return config$.pipe(map(fromAccessibilityConfigDto));
  }

  updateConfigByTerminalId(id: string, request: AccessibilityConfigRequest): Observable<void> {
    return this.adminHttpService.putData(`devices/${id}/accessibility-config`, request).pipe(mapToVoid());
  }

  updateConfigByUserId(id: string, request: AccessibilityConfigRequest): Observable<unknown> {
    return this.coreHttpService.putData(`admin/users/${id}/accessibility-config`, request);
  }

  /** From now on the mode switches itself off after a time without input. Starts the time over. */
  startAccessibilityDisableTimer(): void {
    this.follower?.unsubscribe();
    this.follower = this.isActive$.subscribe((isActive) => {
      if (isActive && this.disableTimeOut > 0) this.countDown();
      else this.disableCountdown.stop();
    });
  }

  /** Until the mode is switched on again or the time is started again. */
  stopAccessibilityDisableTimer(): void {
    this.disableCountdown.stop();
  }

  /** Speaks the text with the user's voice. */
  async playSound(text: string): Promise<void> {
    if (this.currentConfig) await untilHeard(this.injector.get(AudioService), this.speak(text, this.currentConfig.voiceOutput));
  }

  private async speak(
    text: string,
    { ttsVoiceName: voice, ttsVoiceSpeed: speed }: AccessibilityConfig['voiceOutput'],
  ): Promise<PlaybackEnd> {
    const audioService = this.injector.get(AudioService);
    const isMyTurn = audioService.takeTurn();
    const speech$ = this.injector.get(TtsService).createAudioToHear({ text, voice, speed });
    const speech = await firstValueFrom(speech$, { defaultValue: undefined });
    return speech && isMyTurn() ? audioService.playAudioFile(speech, 1) : 'ended';
  }

  private get adminHttpService(): AdminHttpService {
    return this.injector.get(AdminHttpService);
  }

  private async load(): Promise<void> {
    const config = await this.readConfig();
    if (config.isAvailable) this.isActive$.next(config.isAutoActivate);
  }

  private async readConfig(): Promise<AccessibilityConfig> {
    const answer = await firstValueFrom(this.coreHttpService.get<AccessibilityConfigRecord>('user/me/accessibility-config'));
    const config = fromAccessibilityConfigDto(answer);
    this.config.set(config);
    if (config.isAvailable) this.disableTimeOut = config.disableTimeOut;
    return config;
  }

  private countDown(): void {
    this.disableCountdown.start(this.disableTimeOut, () => {
      // What is ready for the next visitor waits for him. What the terminal says to an empty room is no visitor.
      if (this.userPresence.latestInput < this.lastVisitEnd) this.countDown();
      else this.switchOff();
    });
  }

  private switchOff(): void {
    this.playSound('Bedienungshilfen deaktiviert').catch((error: unknown) => console.error(error));
    this.isActive$.next(false);
  }
}

/** For whom nothing was ever stored. */
function orDefaults<Value>(defaults: () => Observable<Value>): OperatorFunction<Value | null, Value> {
  return pipe(
    orNothing(),
    switchMap((stored) => (stored === null ? defaults() : of(stored))),
  );
}
