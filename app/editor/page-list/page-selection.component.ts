import { CdkDrag, type CdkDragDrop, CdkDropList } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, ElementRef, computed, effect, inject, signal, untracked } from '@angular/core';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorSession } from '../editor-session';
import { ContentPreviewComponent } from './content-preview.component';
import { PageActions } from './page-actions';
import { type ClickMode, type PageChoice, choosePage, noChoice } from './page-choice';
import { SurveyThumbnails } from './survey-thumbnails';

/** All pages of the panel: to turn to one, and to make, move, copy and delete them. */
@Component({
  selector: 'frontend-editor-page-selection',
  imports: [CdkDrag, CdkDropList, ContentPreviewComponent],
  templateUrl: './page-selection.component.html',
  styleUrl: './page-selection.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PageActions, SurveyThumbnails],
})
export class PageSelectionComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(PageActions);

  private readonly choice = signal<PageChoice<ContentPage>>(noChoice);
  protected readonly selectedPages = computed(() => this.choice().pages);
  private readonly currentIndex = this.session.currentContentPageIndex;

  constructor() {
    // Wherever the current page comes from, it is to be seen.
    effect(() => {
      const index = this.currentIndex();
      untracked(() => setTimeout(() => this.scrollToIndex(index)));
    });
  }

  protected isSelected(page: ContentPage, index: number): boolean {
    const selected = this.selectedPages();
    return selected.length ? selected.includes(page) : index === this.currentIndex();
  }

  protected onSelPage(page: ContentPage, mode: ClickMode): void {
    const { session } = this;
    session.resetSelectedContents();
    this.choice.update((choice) => choosePage(mode, page, choice, session.contentPages(), session.currentContentPage()));
    if (mode === 'none') session.switchPage(page);
  }

  protected onPageSort({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    const page = this.session.contentPages()[previousIndex];
    if (page && previousIndex !== currentIndex) this.actions.movePage(page, currentIndex);
  }

  private scrollToIndex(index: number): void {
    this.element.querySelectorAll('li')[index]?.scrollIntoView({ block: 'nearest' });
  }
}
