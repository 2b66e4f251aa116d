import { BehaviorSubject, type Observable } from 'rxjs';

/** Holds what the dialog of one kind of long job shows. Each kind has an instance of its own. */
export class MediaPoolProgressService<Progress extends object> {
  private readonly progress = new BehaviorSubject<Progress | undefined>(undefined);

  /** Nothing while no job runs. */
  currentProgress$(): Observable<Progress | undefined> {
    return this.progress.asObservable();
  }

  /** False once somebody has closed the dialog. */
  get isShown(): boolean {
    return !!this.progress.value;
  }

  setProgressData(progress: Progress): void {
    this.progress.next(progress);
  }

  /** A dialog that somebody has closed stays closed. */
  updateProgressData(changes: Partial<Progress>): void {
    if (this.progress.value) this.progress.next({ ...this.progress.value, ...changes });
  }

  /** With `own`, only while that is what shows: another job may have begun meanwhile. */
  clearProgressData(own?: Progress): void {
    if (!own || own === this.progress.value) this.progress.next(undefined);
  }
}
