/** Sounds that start, pause, resume and stop together. */
export class PlayingSounds {
  /** Resolves when the last of them has played to its end; never after `stop`. */
  readonly ended: Promise<void>;

  private readonly sources = new Map<AudioBufferSourceNode, AudioBuffer>();
  private pausedSounds: AudioBuffer[];
  /** Context time at which they would have started without any pause. */
  private startedAt = 0;
  /** Seconds played before the pause. */
  private offset = 0;
  private end!: () => void;

  constructor(
    private readonly context: AudioContext,
    private readonly output: AudioNode,
    buffers: AudioBuffer[],
  ) {
    this.pausedSounds = buffers;
    this.ended = new Promise((resolve) => (this.end = resolve));
  }

  /** Starts them, or goes on after a pause. */
  play(): void {
    const buffers = this.pausedSounds;
    this.pausedSounds = [];
    this.startedAt = this.context.currentTime - this.offset;
    for (const buffer of buffers) {
      const source = this.context.createBufferSource();
      source.buffer = buffer;
      source.connect(this.output);
      source.addEventListener('ended', () => this.finish(source));
      this.sources.set(source, buffer);
      source.start(0, this.offset);
    }
    if (buffers.length === 0 && this.sources.size === 0) this.end();
  }

  pause(): void {
    if (this.sources.size === 0) return;
    this.offset = this.context.currentTime - this.startedAt;
    this.pausedSounds.push(...this.sources.values());
    this.silence();
  }

  stop(): void {
    this.pausedSounds = [];
    this.silence();
  }

  private silence(): void {
    const sources = [...this.sources.keys()];
    // Forgotten first: a stopped source reports its end, too.
    this.sources.clear();
    for (const source of sources) {
      source.stop();
      source.disconnect();
    }
  }

  private finish(source: AudioBufferSourceNode): void {
    if (!this.sources.delete(source)) return;
    source.disconnect();
    if (this.sources.size === 0) this.end();
  }
}
