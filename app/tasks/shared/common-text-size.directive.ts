import { DestroyRef, Directive, ElementRef, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FontService } from '../../core/platform/browser/font.service';

/** Pixels. */
const LARGEST = 100;
/** Smaller words ask for the room of the pictures beside them, by the first of these classes, and for more by the next. */
const LEGIBLE = 12;
const REQUESTS = ['crowded', 'overcrowded'];

/** Gives all texts in it one size: the largest at which each of them fits its place. */
@Directive({ selector: '[commonTextSize]' })
export class CommonTextSizeDirective {
  private readonly fontService = inject(FontService);
  private readonly zone = inject(NgZone);
  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly texts = new Set<HTMLElement>();
  /** Reports new texts, too, and all that change in one frame together. */
  private readonly observer = new ResizeObserver(() => this.fit());

  constructor() {
    this.fontService.typefaceLoaded$.pipe(takeUntilDestroyed()).subscribe(() => this.fit());
    inject(DestroyRef).onDestroy(() => this.observer.disconnect());
  }

  /** To be called again when the words have changed. */
  add(text: HTMLElement): void {
    this.texts.add(text);
    this.observer.unobserve(text);
    // Its padding grows with its letters: that is no news.
    this.zone.runOutsideAngular(() => this.observer.observe(text, { box: 'border-box' }));
  }

  remove(text: HTMLElement): void {
    this.observer.unobserve(text);
    // The others may have more room now.
    if (this.texts.delete(text)) this.fit();
  }

  private fit(): void {
    // A thing that is dragged has left its place for so long; what follows the finger is a copy.
    const texts = [...this.texts].filter((text) => text.clientHeight > 0 && !text.closest('.cdk-drag-dragging'));
    for (const { classList } of [this.place, ...texts]) classList.remove(...REQUESTS);
    let size = this.fitTexts(texts, LARGEST);
    for (const request of REQUESTS) {
      if (size >= LEGIBLE) return;
      // Beside a long answer the field for one's own words keeps its place.
      const crowded = texts.filter((text) => this.fitTexts([text], LARGEST) < LEGIBLE);
      for (const { classList } of [this.place, ...crowded]) classList.add(request);
      size = this.fitTexts(texts, LARGEST);
    }
    // One long word mustn't make all the others illegible.
    if (size < LEGIBLE) texts.forEach((text) => this.fitTexts([text], LEGIBLE));
  }

  /** Gives the size that they have in common. */
  private fitTexts(texts: HTMLElement[], largest: number): number {
    let size = Math.min(largest, ...texts.map((text) => this.fontService.computeFontSize(text, 0.9 * text.clientHeight)));
    const show = () => texts.forEach((text) => (text.style.fontSize = `${size}px`));
    // Words that stand at the bottom would run over at the top, which nothing tells.
    const places = texts.map((text) => text.style.alignItems);
    texts.forEach((text) => (text.style.alignItems = 'start'));
    show();
    while (size > 1 && texts.some(isOverflowing)) {
      size--;
      show();
    }
    texts.forEach((text, index) => (text.style.alignItems = places[index]));
    return size;
  }
}

function isOverflowing({ scrollHeight, clientHeight }: HTMLElement): boolean {
  return scrollHeight > clientHeight;
}
