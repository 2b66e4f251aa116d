import { DestroyRef, Directive, effect, ElementRef, inject, input } from '@angular/core';
import { EMPTY, retry, tap, throwError, timer } from 'rxjs';
import { SharedPictures } from '../../core/media/pictures/shared-pictures';
import { isRefused } from '../../core/platform/http/until-connected';

/** Seconds before a picture is asked for again, longer each time. */
const PAUSE = 10;
const LONGEST_PAUSE = 300;

/**
 * Shows a picture that may only be read with the user's credentials. Without a picture (while it loads, after a failure)
 * the element has no `src`; give it its size by other means, so that nothing moves when the picture arrives.
 */
@Directive({
  selector: 'img[secureSrc]',
  host: {
    // As the shared pictures are asked for; else the browser would load them once more.
    crossorigin: 'anonymous',
    // A board of 200 pictures stays touchable while the browser decodes them.
    decoding: 'async',
  },
})
export class SecureSrcDirective {
  private readonly sharedPictures = inject(SharedPictures);
  private readonly element = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;

  /** Whole address; an empty one shows nothing. */
  readonly secureSrc = input.required<string | null | undefined>();

  constructor() {
    effect((onCleanup) => {
      const address = this.secureSrc();
      let isShown = false;
      const showing = (address ? this.sharedPictures.load(address) : EMPTY)
        .pipe(
          // As with a file that is no picture. The HTTP layer has logged why.
          tap({ error: () => this.element.dispatchEvent(new Event('error')) }),
          // A board may rest for days on a screen that nobody touches, and without pictures many can't read it.
          retry({
            delay: (error: unknown, count) =>
              isRefused(error) ? throwError(() => error) : timer(Math.min(count * PAUSE, LONGEST_PAUSE) * 1000),
          }),
        )
        .subscribe({
          next: (url) => {
            this.element.src = url;
            isShown = true;
          },
          error: () => undefined,
        });
      // The picture before must not stand for one that is still on its way.
      if (!isShown) this.element.removeAttribute('src');
      onCleanup(() => showing.unsubscribe());
    });
    inject(DestroyRef).onDestroy(() => {
      // Chromium keeps a picture in memory for good that loses its `src` after it has left the page.
      if (this.element.isConnected) this.element.removeAttribute('src');
    });
  }
}
