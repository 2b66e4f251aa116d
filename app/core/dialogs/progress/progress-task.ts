import { signal } from '@angular/core';

export enum ProgressTaskStatus {
  Pending,
  InProgress,
  Success,
  Failed,
}

/** One line of the progress dialog. Its fields are signals inside, so the dialog follows each change. */
export class ProgressTask {
  private readonly currentStatus = signal(ProgressTaskStatus.Pending);
  private readonly currentErrorMessage = signal('');
  private isCompleted = false;

  constructor(
    readonly name: string,
    private readonly onUpdate: () => void,
  ) {}

  get status(): ProgressTaskStatus {
    return this.currentStatus();
  }

  get errorMessage(): string {
    return this.currentErrorMessage();
  }

  get completed(): boolean {
    return this.isCompleted;
  }

  /** An ended task doesn't start again: nothing would end it a second time. */
  start(): void {
    if (this.isCompleted) return;
    this.currentStatus.set(ProgressTaskStatus.InProgress);
    this.onUpdate();
  }

  /** Only the first call counts. */
  complete(success: boolean, errorMessage = ''): void {
    if (this.isCompleted) return;
    this.isCompleted = true;
    this.currentErrorMessage.set(errorMessage);
    this.currentStatus.set(success ? ProgressTaskStatus.Success : ProgressTaskStatus.Failed);
    this.onUpdate();
  }
}
