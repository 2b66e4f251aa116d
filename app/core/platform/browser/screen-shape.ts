import { DestroyRef, Injectable, NgZone, inject, signal } from '@angular/core';

/** The shape of the window: what a screen looks like follows from it, also after somebody has turned the device. */
@Injectable({ providedIn: 'root' })
export class ScreenShape {
  private readonly portrait = signal(false);
  private readonly mediumScreen = signal(false);
  private readonly tablet = signal(false);
  private readonly phone = signal(false);

  /** Taller than wide, or narrower than any phone held sideways: so are windows that the browser enlarges three times and more. */
  readonly isPortrait = this.portrait.asReadonly();
  /** Room for a few small things side by side. */
  readonly isMediumScreen = this.mediumScreen.asReadonly();
  readonly isTablet = this.tablet.asReadonly();
  readonly isPhone = this.phone.asReadonly();

  constructor() {
    const follow = () => this.read(window);
    follow();
    inject(NgZone).runOutsideAngular(() => {
      window.addEventListener('resize', follow);
      window.visualViewport?.addEventListener('resize', markEnlargement);
    });
    inject(DestroyRef).onDestroy(() => {
      window.removeEventListener('resize', follow);
      window.visualViewport?.removeEventListener('resize', markEnlargement);
    });
  }

  private read({ innerWidth: width, innerHeight: height }: Window): void {
    this.portrait.set(height > width || width < 560);
    this.mediumScreen.set(width >= 300 && width <= 844);
    this.tablet.set(width >= 700 && width <= 1400);
    this.phone.set((width < 950 && height < 450) || (width < 450 && height < 950));
  }
}

/** Two fingers enlarge staff's screens; whoever goes on from there to a board has to be able to take it back (see `styles.css`). */
function markEnlargement(): void {
  document.documentElement.classList.toggle('enlarged', window.visualViewport!.scale > 1);
}
