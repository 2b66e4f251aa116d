/*
 * Scrolls a content element and places a thumb on a track to match it. The element's scrollTop is
 * the one source of position: dragging, clicking the track and the wheel all write it, and the
 * scroll event then leads to recompute(), which measures the elements afresh and sets the signals.
 * Observers call the same method when the element's size or its descendants change. Listening
 * starts after the first render and runs outside Angular's zone.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  effect,
  type ElementRef,
  inject,
  input,
  NgZone,
  signal,
  viewChild,
} from '@angular/core';
import { clickedOffset, draggedOffset, type ScrollGeometry, thumbHeight, thumbTop } from './scroll-geometry';

/** Wraps content that may be too tall and gives it a scrollbar that looks the same everywhere and is easy to catch. */
@Component({
  selector: 'frontend-dadez-scrollbar',
  templateUrl: './scrollbar.component.html',
  styleUrl: './scrollbar.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.height]': 'height()', '[style.width]': 'width()' },
})
export class ScrollbarComponent {
  private readonly document = inject(DOCUMENT);

  readonly height = input('100%');
  readonly width = input('100%');
  readonly thumbColor = input('var(--dadez-blue)');
  readonly trackColor = input('#f0f0f0');
  /** Any change makes the bar measure its content again. */
  readonly recalcTrigger = input<unknown>();

  private readonly contentRef = viewChild.required<ElementRef<HTMLElement>>('content');
  /**
   * measure() reads the track even when no bar turns out to be needed. A required view child
   * throws when its element is absent, so the template has to keep the track while isShown is
   * false.
   */
  private readonly trackRef = viewChild.required<ElementRef<HTMLElement>>('track');

  protected readonly isShown = signal(true);
  protected readonly thumbHeight = signal(0);
  protected readonly thumbTop = signal(0);

  /**
   * Pointer height and scrollTop at the moment of pressing; undefined while nothing is dragged.
   */
  private drag?: { position: number; offset: number };
  /**
   * A plain field, so the effect doesn't run again when it turns true. The timer that sets it
   * therefore measures by itself.
   */
  private isReady = false;

  constructor() {
    const destroyRef = inject(DestroyRef);
    const zone = inject(NgZone);
    afterNextRender(() => {
      // Moving, scrolling and growing happen many times a second; only the thumb has to follow.
      const ending = zone.runOutsideAngular(() => this.followContentAndMouse());
      destroyRef.onDestroy(() => {
        ending();
        // A component destroyed in mid-drag would otherwise leave the style on the body, and with
        // it the whole page unselectable.
        this.endDrag();
      });
    });
    effect(() => {
      // These reads only register the inputs as dependencies. They stand before the isReady check
      // so that they are tracked from the first run.
      this.height();
      this.width();
      this.recalcTrigger();
      if (this.isReady) this.recompute();
    });
  }

  /** For other content in the same place. */
  scrollToTop(): void {
    this.content.scrollTo({ top: 0, behavior: 'instant' });
  }

  protected startDrag(event: MouseEvent): void {
    this.drag = { position: event.clientY, offset: this.content.scrollTop };
    this.document.body.style.userSelect = 'none';
    event.preventDefault();
    event.stopPropagation();
  }

  protected jump(event: MouseEvent): void {
    // clientY counts from the top of the window, so the track's own top is subtracted: a click at
    // 250 on a track starting at 100 lies 150 down the track.
    const top = this.trackRef().nativeElement.getBoundingClientRect().top;
    this.content.scrollTop = clickedOffset(this.measure(), event.clientY - top);
  }

  private get content(): HTMLElement {
    return this.contentRef().nativeElement;
  }

  private followContentAndMouse(): () => void {
    const recompute = () => this.recompute();
    const move = (event: MouseEvent) => this.moveDrag(event);
    const end = () => this.endDrag();
    const scrollByWheel = (event: WheelEvent) => {
      // What is wide scrolls sideways by itself, and with Ctrl the wheel enlarges the page.
      if (event.ctrlKey || Math.abs(event.deltaX) > Math.abs(event.deltaY)) return;
      // Also at either end of the content, so the page around it doesn't scroll on. This needs a
      // listener that isn't passive.
      event.preventDefault();
      this.content.scrollTop += event.deltaY;
    };
    const { content } = this;
    const sizes = new ResizeObserver(recompute);
    // Added elements can make the content taller without changing the element's own box, which is
    // all the ResizeObserver reports.
    const elements = new MutationObserver(recompute);
    const start = setTimeout(() => {
      this.isReady = true;
      recompute();
      sizes.observe(content);
      elements.observe(content, { childList: true, subtree: true });
    });
    content.addEventListener('scroll', recompute, { passive: true });
    content.parentElement?.addEventListener('wheel', scrollByWheel);
    // On the document, because the pointer easily leaves the narrow thumb during a drag and the
    // button may be released anywhere.
    this.document.addEventListener('mousemove', move);
    this.document.addEventListener('mouseup', end);
    return () => {
      clearTimeout(start);
      sizes.disconnect();
      elements.disconnect();
      this.document.removeEventListener('mousemove', move);
      this.document.removeEventListener('mouseup', end);
    };
  }

  private moveDrag(event: MouseEvent): void {
    if (!this.drag) return;
    const { position, offset } = this.drag;
    // Counted from the start of the drag, not from the last move, so rounding doesn't add up.
    // Pressed at 200 with scrollTop 300 and now at 230, it passes offset 300 and distance 30.
    this.content.scrollTop = draggedOffset(this.measure(), offset, event.clientY - position);
    this.recompute();
  }

  private endDrag(): void {
    // Every release of the mouse on the page arrives here, so the body's style is touched only if
    // a drag had set it.
    if (!this.drag) return;
    this.drag = undefined;
    this.document.body.style.removeProperty('user-select');
  }

  private recompute(): void {
    const geometry = this.measure();
    // scrollHeight is never below clientHeight, so equal values mean that everything fits. The
    // thumb then keeps its last values, unseen, until the content is too tall again.
    const isNeeded = geometry.content > geometry.visible;
    this.isShown.set(isNeeded);
    if (!isNeeded) return;
    this.thumbHeight.set(thumbHeight(geometry));
    this.thumbTop.set(thumbTop(geometry, this.content.scrollTop));
  }

  private measure(): ScrollGeometry {
    const { scrollHeight, clientHeight } = this.content;
    return { content: scrollHeight, visible: clientHeight, track: this.trackRef().nativeElement.clientHeight };
  }
}
