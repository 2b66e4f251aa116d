import { type Signal, computed, inject } from '@angular/core';
import { ScreenShape } from '../../core/platform/browser/screen-shape';

/** Whether there is no room for several things side by side: on a phone that stands upright. */
export function isNarrow(): Signal<boolean> {
  const { isPhone, isPortrait } = inject(ScreenShape);
  return computed(() => isPhone() && isPortrait());
}
