/*
 * Turns the stored settings into signals for the options panels and writes changes back. Each
 * setter stores its value through one shared method, which reports failures in a toast. The
 * signals read the settings service again whenever it announces an update, so they follow what the
 * service holds and not what was clicked.
 */
import { Injectable, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { VolumeService } from '../../core/media/sound/volume.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { RuntimeSettingsService } from '../../core/resources/people/runtime-settings.service';
import { type UserSettings, UserSettingsService } from '../../core/resources/people/user-settings.service';
import { StandardAudioOptions } from '../../model/options/standard-audio-options';

/** What people set for themselves in the avatar menu. Every change counts and is stored at once. */
@Injectable()
export class PersonalOptions {
  private readonly userSettingsService = inject(UserSettingsService);
  private readonly volumeService = inject(VolumeService);
  private readonly toastService = inject(ToastService);

  readonly viewerMode = inject(RuntimeSettingsService).select('hideEmptyPanels');

  /**
   * Each update becomes a new object, because a signal ignores a value equal to the last one and
   * the settings computed from it would then stay as they were.
   */
  private readonly updates = toSignal(this.userSettingsService.settingsUpdated$.pipe(map(() => ({}))));
  /**
   * Stored the other way round: a missing value counts as not skipped, so the sound is on by
   * default.
   */
  readonly transitionAudio = this.setting((settings) => !settings.get('SkipTransitionAudio'));
  /**
   * A missing or unknown stored value falls back to the first option.
   */
  readonly standardAudioOption = this.setting(
    (settings) => StandardAudioOptions.find(({ value }) => value === settings.get('StandardAudioOption')) ?? StandardAudioOptions[0],
  );
  readonly useMediaPool = this.setting((settings) => settings.get('UseMediaPoolForFileSelection') ?? false);

  constructor() {
    // Not every screen has loaded them. Without them the usual values show; the failure is logged with its request.
    this.userSettingsService.loadSettings().catch(() => undefined);
  }

  get volume(): number {
    return this.volumeService.heardVolume;
  }

  set volume(percent: number) {
    this.volumeService.baseVolume = percent;
  }

  setTransitionAudio(isOn: boolean): void {
    this.store('SkipTransitionAudio', !isOn);
  }

  /** A value that nobody knows is ignored. */
  setStandardAudioOption(value: string): void {
    if (StandardAudioOptions.some((option) => option.value === value)) this.store('StandardAudioOption', value);
  }

  setUseMediaPool(isOn: boolean): void {
    this.store('UseMediaPoolForFileSelection', isOn);
  }

  private store<Key extends keyof UserSettings>(key: Key, value: UserSettings[Key]): void {
    this.userSettingsService
      .set(key, value)
      .catch((error: unknown) => showFailure(this.toastService, 'Die Einstellung konnte nicht gespeichert werden.', error));
  }

  private setting<T>(read: (settings: UserSettingsService) => T) {
    return computed(() => {
      // Read only for the dependency; without it the computed value would have no reason to run
      // again after an update.
      this.updates();
      return read(this.userSettingsService);
    });
  }
}
