import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Injector, type Type, computed, inject, input, output, signal } from '@angular/core';
import { Dialog } from 'primeng/dialog';
import { type DialogOptions, Dialogs, OPEN_DIALOG, type OpenDialog } from '../../core/dialogs/dialogs';
import { mayDropChanges } from '../admin/unsaved-changes';

/** The window around a component that was opened as a dialog. */
@Component({
  selector: 'frontend-dialog-window',
  imports: [Dialog, NgComponentOutlet],
  template: `
    <!-- It hides itself before it tells. When it stays, the binding alone sees no change. -->
    <p-dialog
      #window
      appendTo="body"
      styleClass="dialog-window"
      [header]="options().header"
      [modal]="true"
      [resizable]="false"
      [style]="size()"
      [visible]="isOpen()"
      (visibleChange)="dismiss(); window.visible = isOpen()"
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
  private readonly dialogs = inject(Dialogs);
  private hasChanges = () => false;

  readonly component = input.required<Type<unknown>>();
  readonly options = input.required<DialogOptions>();
  /** Carries the result. The window is still on its way out. */
  readonly closed = output<unknown>();
  /** Nothing can be seen of it any more. */
  readonly hidden = output<void>();

  protected readonly isOpen = signal(true);
  protected readonly size = computed(() => ({ width: this.options().width, height: this.options().height }));
  protected readonly contentInjector = computed(() => {
    const dialog: OpenDialog<unknown, unknown> = {
      data: this.options().data,
      close: (result) => this.close(result),
      protect: (hasChanges) => (this.hasChanges = hasChanges),
    };
    return Injector.create({ parent: this.injector, providers: [{ provide: OPEN_DIALOG, useValue: dialog }] });
  });

  /** Closed by its cross or by Escape. */
  protected dismiss(): void {
    if (this.hasChanges()) mayDropChanges(this.dialogs).subscribe((isConfirmed) => isConfirmed && this.close());
    else this.close();
  }

  close(result?: unknown): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.closed.emit(result);
  }
}
