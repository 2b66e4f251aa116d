import { ChangeDetectionStrategy, Component, computed, effect, inject, input, untracked, viewChildren } from '@angular/core';
import type { CompositionContent } from '../../model/contents/composition-content';
import type { CellDisplay } from '../cell-kinds/cell-kind';
import { ContentDisplayComponent } from '../content-display.component';
import { CollectionListDisplayComponent } from './collection-list-display.component';

/** The lists of a page cell in which people sign in and out. */
@Component({
  selector: 'frontend-sign-in-lists',
  imports: [CollectionListDisplayComponent],
  template: `
    @for (list of content().listContent; track list) {
      <frontend-collection-list-display [listId]="list.listId" (toastFinished)="page.finsishListEntry.emit($event)" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignInListsComponent implements CellDisplay {
  protected readonly page = inject(ContentDisplayComponent);

  readonly content = input.required<CompositionContent>();

  private readonly displays = viewChildren(CollectionListDisplayComponent);
  private readonly isInUse = computed(() => this.displays().some((display) => display.isInUse()));

  constructor() {
    // As with a text that somebody writes: the page neither turns by itself nor takes the keys.
    effect((onCleanup) => {
      if (!this.isInUse()) return;
      untracked(() => this.page.isInTextbox.emit(true));
      onCleanup(() => this.page.isClosed || this.page.isInTextbox.emit(false));
    });
  }
}
