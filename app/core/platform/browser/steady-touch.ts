/** Milliseconds in which a trembling hand touches the same thing twice, and means it once. */
const TREMOR = 300;

/** For what a second touch would undo. */
export class SteadyTouch {
  private thing?: unknown;
  private time = -Infinity;

  /** Whether the touch is one of its own, and no echo of the last. */
  isMeant(thing: unknown, { timeStamp }: Event): boolean {
    const isEcho = thing === this.thing && timeStamp - this.time < TREMOR;
    this.thing = thing;
    this.time = timeStamp;
    return !isEcho;
  }
}
