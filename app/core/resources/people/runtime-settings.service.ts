import { Injectable, type WritableSignal, signal } from '@angular/core';

const defaults = {
  /** Staff see a board as its viewers do, without the free places. */
  hideEmptyPanels: false,
};

type RuntimeSettings = typeof defaults;

/** Settings that last until the application is closed or loaded again. */
@Injectable({ providedIn: 'root' })
export class RuntimeSettingsService {
  private readonly settings: { [Key in keyof RuntimeSettings]: WritableSignal<RuntimeSettings[Key]> } = {
    hideEmptyPanels: signal(defaults.hideEmptyPanels),
  };

  get<Key extends keyof RuntimeSettings>(key: Key): RuntimeSettings[Key] {
    return this.settings[key]();
  }

  set<Key extends keyof RuntimeSettings>(key: Key, value: RuntimeSettings[Key]): void {
    this.settings[key].set(value);
  }

  /** The value itself, for controls that change it and screens that follow it. */
  select<Key extends keyof RuntimeSettings>(key: Key): WritableSignal<RuntimeSettings[Key]> {
    return this.settings[key];
  }
}
