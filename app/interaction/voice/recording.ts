/** What a microphone hears until it is told to stop. */
export class Recording {
  private readonly recorder: MediaRecorder;
  private readonly parts: Blob[] = [];
  /** All of it, however it came to its end. */
  readonly finished: Promise<Blob>;

  /** Fails when there is no microphone, or it must not be used. */
  static async start(): Promise<Recording> {
    return new Recording(await navigator.mediaDevices.getUserMedia({ audio: true }));
  }

  private constructor(stream: MediaStream) {
    this.recorder = new MediaRecorder(stream);
    this.recorder.addEventListener('dataavailable', ({ data }) => this.parts.push(data));
    this.finished = new Promise((resolve) =>
      this.recorder.addEventListener('stop', () => {
        stream.getTracks().forEach((track) => track.stop());
        resolve(new Blob(this.parts, { type: this.recorder.mimeType }));
      }),
    );
    this.recorder.start();
  }

  stop(): void {
    if (this.recorder.state !== 'inactive') this.recorder.stop();
  }
}
