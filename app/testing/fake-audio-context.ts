/** A file that the fake context decodes to a sound of so many seconds; with NaN it is no sound. */
export function soundOf(seconds: number): Blob {
  const text = String(seconds);
  // The test browser's own blobs can't be read.
  return Object.assign(new Blob([text]), { arrayBuffer: async () => new TextEncoder().encode(text).buffer });
}

class FakeSource extends EventTarget {
  buffer?: AudioBuffer;
  private end?: ReturnType<typeof setTimeout>;

  constructor(private readonly context: FakeAudioContext) {
    super();
  }

  connect(): void {
    // Everything leads to the one output.
  }

  disconnect(): void {
    // Heard or not, a source goes on to its end.
  }

  start(_when = 0, offset = 0): void {
    const seconds = Math.max((this.buffer?.duration ?? 0) - offset, 0);
    this.context.playing.add(this);
    this.end = setTimeout(() => this.finish(), seconds * 1000);
  }

  stop(): void {
    clearTimeout(this.end);
    setTimeout(() => this.finish());
    this.context.playing.delete(this);
  }

  private finish(): void {
    this.context.playing.delete(this);
    this.dispatchEvent(new Event('ended'));
  }
}

/**
 * Stands in for the browser's `AudioContext`, with the (fake) clock for its time. Like the real one it reports the end of
 * stopped sources too, rejects bytes that are no sound, and leaves `resume` open while the browser blocks sound.
 */
export class FakeAudioContext {
  /** Browsers block sound until somebody touches the page. */
  static isBlocked = false;
  static last: FakeAudioContext;

  readonly destination = {};
  readonly gain = { gain: { value: 1 }, connect: () => undefined, disconnect: () => undefined };
  readonly playing = new Set<FakeSource>();
  state = FakeAudioContext.isBlocked ? 'suspended' : 'running';
  private setAwake = (): void => undefined;
  private readonly awake = new Promise<void>((resolve) => (this.setAwake = resolve));
  private readonly openedAt = Date.now();

  constructor() {
    FakeAudioContext.last = this;
  }

  get currentTime(): number {
    return (Date.now() - this.openedAt) / 1000;
  }

  /** Durations of what is heard now. */
  get heard(): number[] {
    return [...this.playing].map((source) => source.buffer?.duration ?? 0);
  }

  createGain(): unknown {
    return this.gain;
  }

  createBufferSource(): FakeSource {
    return new FakeSource(this);
  }

  createMediaElementSource(): unknown {
    return { connect: <T>(node: T) => node };
  }

  async decodeAudioData(bytes: ArrayBuffer): Promise<{ duration: number }> {
    const duration = Number(new TextDecoder().decode(bytes));
    if (Number.isNaN(duration)) throw new DOMException('Unable to decode audio data', 'EncodingError');
    return { duration };
  }

  resume(): Promise<void> {
    if (!FakeAudioContext.isBlocked) this.wake();
    return this.awake;
  }

  wake(): void {
    this.state = 'running';
    this.setAwake();
  }
}
