import type { Rectangle } from './grid-geometry';

/** So long (milliseconds) the button is held before a press on the background becomes a rectangle. */
const HOLD = 100;

interface Point {
  clientX: number;
  clientY: number;
}

interface Handlers {
  /** The rectangle has grown or shrunk; in pixels of the window. */
  onChange: (rectangle: Rectangle) => void;
  /** It was only a click. */
  onClick: () => void;
}

/** A press on the background of the media pool: a short one is a click, a longer one draws a rectangle. */
export class RectangleSelection {
  private press?: AbortController;
  private timer?: ReturnType<typeof setTimeout>;
  /** There while the rectangle is drawn. */
  private overlay?: HTMLElement;

  constructor(
    private readonly document: Document,
    private readonly handlers: Handlers,
  ) {}

  start(event: PointerEvent): void {
    if (this.overlay) {
      this.end();
      return;
    }
    if (event.button === 2) return;
    this.end();
    this.press = new AbortController();
    const { signal } = this.press;
    this.document.addEventListener('pointermove', (move) => this.draw(event, move), { signal });
    this.document.addEventListener('pointerup', () => this.release(), { signal });
    this.document.addEventListener('pointercancel', () => this.end(), { signal });
    // A finger scrolls.
    if (event.pointerType !== 'touch') this.timer = setTimeout(() => this.show(event), HOLD);
  }

  end(): void {
    clearTimeout(this.timer);
    this.press?.abort();
    this.overlay?.remove();
    this.overlay = undefined;
  }

  private release(): void {
    const wasClick = !this.overlay;
    this.end();
    if (wasClick) this.handlers.onClick();
  }

  private show(start: Point): void {
    this.overlay = this.document.createElement('div');
    Object.assign(this.overlay.style, {
      position: 'fixed',
      zIndex: 'var(--layer-toast)',
      border: '2px dashed var(--dadez-blue)',
      background: 'color-mix(in srgb, var(--dadez-blue), transparent 80%)',
      pointerEvents: 'none',
    });
    this.document.body.append(this.overlay);
    this.place(between(start, start));
  }

  private draw(start: Point, current: Point): void {
    if (!this.overlay) return;
    const rectangle = between(start, current);
    this.place(rectangle);
    this.handlers.onChange(rectangle);
  }

  private place({ left, top, right, bottom }: Rectangle): void {
    Object.assign(this.overlay?.style ?? {}, {
      left: `${left}px`,
      top: `${top}px`,
      width: `${right - left}px`,
      height: `${bottom - top}px`,
    });
  }
}

function between(one: Point, other: Point): Rectangle {
  return {
    left: Math.min(one.clientX, other.clientX),
    top: Math.min(one.clientY, other.clientY),
    right: Math.max(one.clientX, other.clientX),
    bottom: Math.max(one.clientY, other.clientY),
  };
}
