/** Milliseconds in which a trembling hand touches the same thing twice, and means it once. */
export const TREMOR = 300;

/** For what a second touch would undo. */
export class SteadyTouch {
  private thing?: unknown;
  private last?: { time: number; x: number; y: number };

  /** @param reach how far (pixels) a hand misses the place that it touches again, where one thing has several places */
  constructor(private readonly reach = Infinity) {}

  /** Whether the touch is one of its own, and no echo of the last. Keys and switches needn't say which event it was. */
  isMeant(thing: unknown, touch: Event = new Event('press')): boolean {
    const { clientX: x = 0, clientY: y = 0 } = touch as Partial<MouseEvent>;
    const { last } = this;
    const isEcho =
      !!last && thing === this.thing && touch.timeStamp - last.time < TREMOR && Math.hypot(x - last.x, y - last.y) <= this.reach;
    this.thing = thing;
    this.last = { time: touch.timeStamp, x, y };
    return !isEcho;
  }
}
