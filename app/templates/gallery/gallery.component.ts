/*
 * Lets people order, remove and add tiles of a list that is shared with the parent by the two-way
 * `items` model. Ordering and removing write a new array to that model. New files go another way:
 * they are filtered and handed out by `newFilesAdded`, and the parent has to turn them into items.
 */
import { CdkDrag, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  booleanAttribute,
  inject,
  input,
  model,
  output,
} from '@angular/core';
import { Button } from 'primeng/button';
import { DragAndDropDirective } from '../../shell/file-drop/drag-and-drop.directive';
import { IconComponent } from '../../shell/icon/icon.component';
import { ChosenFiles } from './chosen-files';
import type { GalleryItem } from './gallery-item';

/** Shows pictures and videos as tiles. What can be done with them depends on the step of the template. */
@Component({
  selector: 'frontend-gallery',
  imports: [Button, CdkDrag, CdkDropList, DragAndDropDirective, IconComponent, NgTemplateOutlet],
  templateUrl: './gallery.component.html',
  styleUrl: './gallery.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GalleryComponent {
  private readonly chosenFiles = inject(ChosenFiles);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly label = input.required<string>();
  readonly items = model.required<readonly GalleryItem[]>();
  /** The id of the chosen one. */
  readonly selected = model<number>();
  readonly selectable = input(true);
  readonly orderable = input(false, { transform: booleanAttribute });
  readonly deletable = input(false, { transform: booleanAttribute });
  readonly newFilesAdded = output<readonly File[]>();

  /** Milliseconds a finger rests before it drags: until then it scrolls. */
  protected readonly dragDelay = { touch: 300, mouse: 0 };

  protected async choose(): Promise<void> {
    this.add(await this.chosenFiles.choose());
  }

  protected add(files: readonly File[]): void {
    const shown = this.chosenFiles.picturesAndVideos(files);
    // When all files were of a wrong kind, the parent hears nothing.
    if (shown.length) this.newFilesAdded.emit(shown);
  }

  protected move(from: number, to: number): void {
    // `moveItemInArray` changes the array it is given. The copy keeps the parent's list untouched,
    // and a signal that was set to the same array again would not tell anybody.
    const items = [...this.items()];
    moveItemInArray(items, from, to);
    this.items.set(items);
  }

  /** The button goes with its tile, and keeps the focus. */
  protected moveByButton(from: number, to: number, button: 'back' | 'forward'): void {
    this.move(from, to);
    // The tiles are in their new order only after the next rendering, so the search for the button
    // has to wait for it. This runs outside an injection context, which is why the injector is
    // passed along.
    afterNextRender(
      () => {
        // The tile is found by its position, so `to` has to count the same way as the `li.tile`
        // elements do.
        const buttons = this.element.querySelectorAll('li.tile')[to]?.querySelectorAll<HTMLElement>('.back button, .forward button');
        const same = [...(buttons ?? [])].find((each) => each.closest(`.${button}`));
        // If the tile has no button for the same direction, its first one gets the focus; without
        // either, nothing happens.
        (same ?? buttons?.[0])?.focus();
      },
      { injector: this.injector },
    );
  }

  protected remove({ id }: GalleryItem): void {
    this.items.update((items) => items.filter((item) => item.id !== id));
  }
}
