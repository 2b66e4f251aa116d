import { Injectable, signal } from '@angular/core';
import { MediaPoolProgressService } from '../../core/dialogs/progress/media-pool-progress.service';

export enum MediaPoolTaskType {
  FILE_UPLOAD,
  DIRECTORY_CREATION,
  FILE_DELETION,
  DIRECTORY_DELETION,
  FILE_RESTORE,
  DIRECTORY_RESTORE,
  DIRECTORY_COPY,
  FILE_COPY,
  DIRECTORY_MOVE,
  FILE_MOVE,
  DIRECTORY_RENAME,
  FILE_RENAME,
}

export interface MediaPoolTaskError {
  /** HTTP status; -1 for what a finished copy reports. */
  statusCode: number;
  /** The technical words. */
  detailedError: string;
  /** Why, in words for everybody; absent where only the technical ones are known. */
  reason?: string;
  /** There was no network, or no service. */
  isUnreachable?: boolean;
}

/** The progress of a step that can't be measured. */
export const unmeasured = -1;

/** One step of a job. The job changes it while the dialog shows it, so what changes is a signal inside. */
export class MediaPoolTask {
  private readonly currentPercentage;
  private readonly currentLabel;
  private readonly currentError = signal<MediaPoolTaskError | undefined>(undefined);
  private readonly waiting = signal(false);

  constructor(
    readonly type: MediaPoolTaskType,
    /** Names the step when it has failed. */
    readonly description: string,
    /** Stands beside the bar while the step runs. */
    progressBarLabel: string,
    percentage = unmeasured,
  ) {
    this.currentLabel = signal(progressBarLabel);
    this.currentPercentage = signal(percentage);
  }

  /** 0 to 100, or `unmeasured`. */
  get percentage(): number {
    return this.currentPercentage();
  }
  set percentage(percentage: number) {
    this.currentPercentage.set(percentage);
  }

  get progressBarLabel(): string {
    return this.currentLabel();
  }
  set progressBarLabel(label: string) {
    this.currentLabel.set(label);
  }

  /** For the network; nobody knows how long. */
  get isWaiting(): boolean {
    return this.waiting();
  }
  set isWaiting(isWaiting: boolean) {
    this.waiting.set(isWaiting);
  }

  get error(): MediaPoolTaskError | undefined {
    return this.currentError();
  }
  set error(error: MediaPoolTaskError | undefined) {
    this.currentError.set(error);
  }
}

/** What one job does, step by step. */
export class MediaPoolProgress {
  private readonly currentIndex;

  constructor(
    readonly tasks: readonly MediaPoolTask[],
    currentTaskIndex?: number,
  ) {
    this.currentIndex = signal(currentTaskIndex);
  }

  /** Absent before the first step reports, and once the job has ended with failures. */
  get currentTaskIndex(): number | undefined {
    return this.currentIndex();
  }
  set currentTaskIndex(index: number | undefined) {
    this.currentIndex.set(index);
  }
}

/** The media pool's own instance: its dialog shows no other jobs. */
@Injectable({ providedIn: 'root' })
export class MediaPoolJobProgress extends MediaPoolProgressService<MediaPoolProgress> {}
