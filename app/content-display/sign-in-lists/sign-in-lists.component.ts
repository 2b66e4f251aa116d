import { ChangeDetectionStrategy, Component, computed, input, output, viewChildren } from '@angular/core';
import type { ListContent } from '../../model/contents/list-content';
import type { CellDisplay } from '../cell-kinds/cell-display';
import { CollectionListDisplayComponent } from './collection-list-display.component';

/** The lists of a page cell in which people sign in and out. */
@Component({
  selector: 'frontend-sign-in-lists',
  imports: [CollectionListDisplayComponent],
  template: `
    @for (list of lists(); track list) {
      <frontend-collection-list-display [listId]="list.listId" (toastFinished)="toastFinished.emit($event)" />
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
  readonly lists = input.required<readonly ListContent[]>();
  /** Somebody has read the result of his scan. */
  readonly toastFinished = output<true>();

  private readonly displays = viewChildren(CollectionListDisplayComponent);
  /** As with a text that somebody writes: the page neither turns by itself nor takes the keys. */
  readonly isInUse = computed(() => this.displays().some((display) => display.isInUse()));
}
