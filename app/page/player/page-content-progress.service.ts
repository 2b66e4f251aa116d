import { Injectable, computed, inject, signal } from '@angular/core';
import { type Observable, forkJoin, map, of, tap } from 'rxjs';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import { isTaskContent } from '../../model/tasks/is-task-content';

export interface PageProgressEntry {
  /** Steps that the page shows one after the other: 1, or the questions of its survey. */
  totalPages: number;
  isTask: boolean;
}

/** How far a participant has come in the pages of a panel. */
@Injectable({ providedIn: 'root' })
export class PageContentProgressService {
  private readonly surveyService = inject(SurveyService);

  /** Counted from 0. */
  readonly currentPageIndex = signal(0);
  /** The step inside the page, counted from 0. */
  readonly indexInPage = signal(0);
  /** One entry a page; empty until all are known. */
  readonly data = signal<readonly PageProgressEntry[]>([]);

  private readonly pagesBefore = computed(() => this.data().slice(0, this.currentPageIndex()));
  readonly taskCount = computed(() => countTasks(this.data()));
  readonly taskIndex = computed(() => countTasks(this.pagesBefore()));
  readonly contentCount = computed(() => countSteps(this.data()));
  readonly hasProgress = computed(() => this.contentCount() > 1);
  /** The step that is shown, counted from 1 over all pages. */
  readonly currentTotalPage = computed(() => countSteps(this.pagesBefore()) + this.indexInPage() + 1);
  /** Percent. */
  readonly progress = computed(() => (this.currentTotalPage() / this.contentCount()) * 100);
  readonly progressString = computed(() => {
    const steps = `${this.currentTotalPage()} / ${this.contentCount()}`;
    const isTask = this.data()[this.currentPageIndex()]?.isTask;
    return isTask ? `${steps} (Aufgabe ${this.taskIndex() + 1} / ${this.taskCount()})` : steps;
  });

  load(pages: readonly PanelContentDescriptor[]): Observable<PageProgressEntry[]> {
    const entries = pages.length > 0 ? forkJoin(pages.map((page) => this.readEntry(page))) : of([]);
    return entries.pipe(tap((data) => this.data.set(data)));
  }

  reset(): void {
    this.currentPageIndex.set(0);
    this.indexInPage.set(0);
    this.data.set([]);
  }

  private readEntry({ layoutContent }: PanelContentDescriptor): Observable<PageProgressEntry> {
    const content = layoutContent.cells[0]?.content;
    const surveyId = content?.surveyContent?.surveyId;
    if (!surveyId) return of({ totalPages: 1, isTask: isTaskContent(content) });
    return this.surveyService.getSurvey(surveyId).pipe(map(({ questions }) => ({ totalPages: questions.length, isTask: false })));
  }
}

function countTasks(entries: readonly PageProgressEntry[]): number {
  return entries.filter(({ isTask }) => isTask).length;
}

function countSteps(entries: readonly PageProgressEntry[]): number {
  return entries.reduce((sum, { totalPages }) => sum + totalPages, 0);
}
