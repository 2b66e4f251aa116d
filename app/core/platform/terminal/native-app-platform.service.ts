import { DOCUMENT, Injectable, inject } from '@angular/core';

declare global {
  interface Window {
    /** Set by the phone app that shows these pages. */
    phoneShell?: { isNativePlatform(): boolean };
  }
}

@Injectable({ providedIn: 'root' })
export class NativeAppPlatformService {
  private readonly window = inject(DOCUMENT).defaultView;
  private answer?: boolean;

  /** Whether the application runs in the phone app, which brings back and home buttons of its own. */
  get isNativeApp(): boolean {
    return (this.answer ??= !!this.window?.phoneShell?.isNativePlatform());
  }
}
