/** How long a browser may take to switch its sound on. It never does before the first touch. */
const wakeTime = 1000;

/** When the browser may start its sound system (milliseconds after our start), so that the first sound needn't wait for it. */
const preparationDelay = 2000;

/** The application's one way to the loudspeaker: a mixing context and a gain stage that all sounds pass. */
export class AudioOutput {
  private nodes?: { context: AudioContext; gain: GainNode };

  /** Opening the output would hold up the whole page meanwhile; asking for the devices starts the same system aside. */
  prepare(): void {
    setTimeout(() => void navigator.mediaDevices?.enumerateDevices().catch(() => undefined), preparationDelay);
  }

  /** Safari admits sound only when it is switched on while a touch is being handled. */
  openByTouch(): void {
    const touches = ['touchend', 'click', 'keydown'];
    const open = async () => {
      if (await this.resume()) touches.forEach((type) => document.removeEventListener(type, open, true));
    };
    touches.forEach((type) => document.addEventListener(type, open, true));
  }

  get context(): AudioContext {
    return this.open().context;
  }

  get gain(): GainNode {
    return this.open().gain;
  }

  /**
   * Switches the output on where the browser holds it back, and tells whether it runs.
   * Browsers leave this question open until somebody touches the page, so the answer "no" comes after a second.
   */
  async resume(): Promise<boolean> {
    const { context } = this.open();
    if (context.state !== 'running') {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const timeUp = new Promise<void>((resolve) => (timer = setTimeout(resolve, wakeTime)));
      await Promise.race([context.resume().catch(() => undefined), timeUp]);
      clearTimeout(timer);
    }
    return context.state === 'running';
  }

  /** `resume` for an output that is already in use. */
  async resumeIfOpen(): Promise<void> {
    if (this.nodes) await this.resume();
  }

  /** Opened on first use: before the first touch browsers warn about it, and it takes a moment. */
  private open(): { context: AudioContext; gain: GainNode } {
    if (!this.nodes) {
      const context = new AudioContext();
      const gain = context.createGain();
      gain.connect(context.destination);
      this.nodes = { context, gain };
    }
    return this.nodes;
  }
}
