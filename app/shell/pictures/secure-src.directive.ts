import { Directive, effect, ElementRef, inject, input } from '@angular/core';
import { SharedPictures } from '../../core/media/pictures/shared-pictures';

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
      if (!address) return;
      const showing = this.sharedPictures.load(address).subscribe({
        next: (url) => (this.element.src = url),
        // As with a file that is no picture. The HTTP layer has logged why.
        error: () => this.element.dispatchEvent(new Event('error')),
      });
      onCleanup(() => {
        // Chromium keeps a picture in memory for good that loses its `src` after it has left the page.
        if (this.element.isConnected) this.element.removeAttribute('src');
        showing.unsubscribe();
      });
    });
  }
}
