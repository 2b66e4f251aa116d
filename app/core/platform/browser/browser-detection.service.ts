import { Injectable } from '@angular/core';

/** Browsers that lack what the application needs: old engines, and everything below version 100. */
const LEGACY_BROWSERS = /MSIE \d|Trident\/.*rv:\d|Edge\/\d|(Firefox|Chrome)\/\d{1,2}\./;

/** What kind of browser and screen this is. Sizes are those at the moment of the call. */
@Injectable({ providedIn: 'root' })
export class BrowserDetectionService {
  isSafari(): boolean {
    const userAgent = navigator.userAgent.toLowerCase();
    return userAgent.includes('safari') && !/chrome|crios|android/.test(userAgent);
  }

  isAppleDevice(): boolean {
    return /iPad|iPhone|iPod|Macintosh/.test(navigator.userAgent);
  }

  isSafariOnAppleDevice(): boolean {
    return this.isSafari() && this.isAppleDevice();
  }

  isTablet(): boolean {
    return window.innerWidth >= 700 && window.innerWidth <= 1400;
  }

  isPhone(): boolean {
    const { innerWidth: width, innerHeight: height } = window;
    return (width < 950 && height < 450) || (width < 450 && height < 950);
  }

  isLegacyBrowser(): boolean {
    return LEGACY_BROWSERS.test(navigator.userAgent);
  }
}
