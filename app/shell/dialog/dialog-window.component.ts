/*
 * Draws a given component inside a dialog window that is open from its first rendering. The
 * options feed the window's inputs, and its two events are passed on: `closed` with the result,
 * then `hidden` once nothing can be seen any more, which is when `KitDialogWindows` destroys the
 * component.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, type Type, computed, input, output, viewChild } from '@angular/core';
import type { DialogOptions } from '../../core/dialogs/dialogs';
import { DialogComponent } from './dialog.component';

/** A component that was opened as a dialog, in its window. */
@Component({
  selector: 'frontend-dialog-window',
  imports: [DialogComponent, NgComponentOutlet],
  template: `
    <frontend-dialog
      draggable
      [isOpen]="true"
      [header]="options().header"
      [closable]="options().closable ?? true"
      [dialogData]="options().data"
      [maximizable]="options().maximizable"
      [dismissable]="!!options().dismissable"
      [size]="size()"
      (closed)="closed.emit($event)"
      (hidden)="hidden.emit()"
    >
      <ng-container *ngComponentOutlet="component()" />
    </frontend-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DialogWindowComponent {
  private readonly window = viewChild(DialogComponent);

  readonly component = input.required<Type<unknown>>();
  readonly options = input.required<DialogOptions>();
  readonly closed = output<unknown>();
  readonly hidden = output<void>();

  /**
   * Without a width the window gets a lower limit of 24rem, or less on a narrow screen. A given
   * width drops that limit, so '10rem' really gives 10rem.
   */
  protected readonly size = computed(() => {
    const { width, height } = this.options();
    return { width, height, 'min-width': width ? undefined : 'min(24rem, 100vw - var(--space-2))' };
  });

  close(): void {
    const window = this.window();
    // Closing goes through the inner dialog, which emits `closed` and later `hidden`. Before the
    // first rendering there is no inner dialog, so only `hidden` is emitted, and that is enough to
    // have this component destroyed.
    if (window) window.close();
    else this.hidden.emit(); // not drawn yet
  }
}
