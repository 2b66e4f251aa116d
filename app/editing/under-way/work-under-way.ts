import { DestroyRef, Injectable, type Signal, computed, inject, signal } from '@angular/core';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';

/** Something that takes a moment, and what it is for. */
export interface Work {
  /** What people read meanwhile, perhaps with how far it has come; nothing while it only waits for their answer. */
  readonly text?: string | Signal<string>;
  readonly page?: ContentPage;
  /** The area that gets something new: until it is there, nothing else is added to it. */
  readonly cellIndex?: number;
  /** That gets another file. */
  readonly content?: EditorContent;
}

/**
 * Knows all that is still being made for the pages of an open editor: photos that are read or turned, texts that are spoken,
 * documents that are taken apart. It is shown, and whoever saves or leaves asks here. All of it ends with the editor.
 */
@Injectable()
export class WorkUnderWay {
  private readonly works = signal<readonly Work[]>([]);
  private readonly results = new Map<Promise<unknown>, Work>();
  private failures = 0;
  private isClosed = false;

  readonly exists = computed(() => this.works().length > 0);
  /** What people read of it, each text once. */
  readonly texts = computed(() => [...new Set(this.works().flatMap(({ text }) => (typeof text === 'function' ? text() : (text ?? []))))]);

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.isClosed = true));
  }

  run<Result>(work: Work, task: () => Promise<Result>): Promise<Result> {
    const result = task();
    const end = () => {
      this.works.update((works) => works.filter((other) => other !== work));
      this.results.delete(result);
    };
    this.works.update((works) => [...works, work]);
    this.results.set(result, work);
    result.then(end, () => {
      this.noteFailure();
      end();
    });
    return this.whileOpen(result);
  }

  /** Never answers once the editor has closed, so that nothing follows: no window, no message, no change. */
  whileOpen<Result>(result: Promise<Result>): Promise<Result> {
    return new Promise((resolve, reject) => {
      result.then(
        (value) => this.isClosed || resolve(value),
        (error: unknown) => this.isClosed || reject(error),
      );
    });
  }

  isAddingTo(page: ContentPage | undefined, cellIndex: number): boolean {
    return this.works().some((work) => !!page && work.page === page && work.cellIndex === cellIndex);
  }

  /** Something is still being made for the page, or the content. */
  isFor(subject: ContentPage | EditorContent | undefined): boolean {
    return !!subject && this.works().some((work) => concerns(work, subject));
  }

  /** For work that has told people itself why it failed. */
  noteFailure(): void {
    this.failures++;
  }

  /** Waits for all of it. Says false when some has failed, which people have been told. */
  async finish(): Promise<boolean> {
    const { failures } = this;
    while (this.results.size) await Promise.allSettled(this.results.keys());
    return this.failures === failures;
  }

  /** For whoever makes a copy: what is still being made for the page, or the content, belongs to that, too. */
  async finishFor(subject: ContentPage | EditorContent): Promise<void> {
    const pending = () => [...this.results].flatMap(([result, work]) => (concerns(work, subject) ? [result] : []));
    while (pending().length) await Promise.allSettled(pending());
  }
}

function concerns({ page, content }: Work, subject: ContentPage | EditorContent): boolean {
  return page === subject || content === subject;
}
