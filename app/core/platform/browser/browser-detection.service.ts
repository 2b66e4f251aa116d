import { Injectable, inject } from '@angular/core';
import { ScreenShape } from './screen-shape';

/** Browsers that lack what the application needs: old engines, and everything below version 100. */
const LEGACY_BROWSERS = /MSIE \d|Trident\/.*rv:\d|Edge\/\d|(Firefox|Chrome)\/\d{1,2}\./;

/** What kind of browser and screen this is. */
@Injectable({ providedIn: 'root' })
export class BrowserDetectionService {
  private readonly screenShape = inject(ScreenShape);

  isSafari(): boolean {
    const userAgent = navigator.userAgent.toLowerCase();
    return userAgent.includes('safari') && !/chrome|crios|android/.test(userAgent);
  }

  isFirefox(): boolean {
    return navigator.userAgent.includes('Firefox/');
  }

  isAppleDevice(): boolean {
    return /iPad|iPhone|iPod|Macintosh/.test(navigator.userAgent);
  }

  isSafariOnAppleDevice(): boolean {
    return this.isSafari() && this.isAppleDevice();
  }

  isTablet(): boolean {
    return this.screenShape.isTablet();
  }

  isPhone(): boolean {
    return this.screenShape.isPhone();
  }

  isLegacyBrowser(): boolean {
    return LEGACY_BROWSERS.test(navigator.userAgent);
  }
}
