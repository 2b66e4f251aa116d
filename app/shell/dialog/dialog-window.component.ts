import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Injector, type Type, computed, inject, input, output, signal } from '@angular/core';
import { Dialog } from 'primeng/dialog';
import { type DialogOptions, OPEN_DIALOG, type OpenDialog } from '../../core/dialogs/dialogs';

/** The window around a component that was opened as a dialog. */
@Component({
  selector: 'frontend-dialog-window',
  imports: [Dialog, NgComponentOutlet],
  template: `
    <p-dialog
      appendTo="body"
      styleClass="dialog-window"
      [header]="options().header"
      [modal]="true"
      [resizable]="false"
      [style]="size()"
      [visible]="isOpen()"
      (visibleChange)="close()"
      (onHide)="hidden.emit()"
    >
      <ng-container *ngComponentOutlet="component(); injector: contentInjector()" />
    </p-dialog>
  `,
  styleUrl: './dialog-window.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DialogWindowComponent {
  private readonly injector = inject(Injector);

  readonly component = input.required<Type<unknown>>();
  readonly options = input.required<DialogOptions>();
  /** Carries the result. The window is still on its way out. */
  readonly closed = output<unknown>();
  /** Nothing can be seen of it any more. */
  readonly hidden = output<void>();

  protected readonly isOpen = signal(true);
  protected readonly size = computed(() => ({ width: this.options().width, height: this.options().height }));
  protected readonly contentInjector = computed(() => {
    const dialog: OpenDialog<unknown, unknown> = { data: this.options().data, close: (result) => this.close(result) };
    return Injector.create({ parent: this.injector, providers: [{ provide: OPEN_DIALOG, useValue: dialog }] });
  });

  close(result?: unknown): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.closed.emit(result);
  }
}
