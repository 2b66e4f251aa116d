/*
 * Turns the given documents into choices with readable names and closes with the one that was
 * taken. The names are fetched as soon as the dialog is created; until they have all arrived the
 * list shows its loading text. Confirming and double-clicking both give back the current choice.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Listbox } from 'primeng/listbox';
import { injectDialog } from '../../core/dialogs/dialogs';
import { FileInfoService } from '../../core/media/files/file-info.service';
import type { Attachment } from '../../model/board/attachment';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { attachmentName } from './attachment-name';

export interface LinkAttachmentData {
  attachments: readonly Attachment[];
  /**
   * May be a document that isn't among the attachments; then nothing is chosen at first.
   */
  selected?: Attachment;
}

export interface LinkAttachmentChoice {
  selectedAttachment: Attachment;
  name: string;
}

/** Asks which of a panel's documents a link opens. Where there is only one, that is the answer. */
@Component({
  selector: 'frontend-link-attachment-dialog',
  imports: [DialogFrameComponent, FormsModule, Listbox],
  template: `
    <frontend-dialog-frame confirmLabel="Auswählen" [confirmDisabled]="!choice()" (confirm)="dialog.close(choice())">
      <p-listbox
        ariaLabel="Anhänge"
        emptyMessage="Die Anhänge werden geladen …"
        optionLabel="name"
        scrollHeight="220px"
        [style]="{ minWidth: '15rem' }"
        [options]="choices()"
        [(ngModel)]="choice"
        (onDblClick)="choice() && dialog.close(choice())"
      />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinkAttachmentDialogComponent {
  private readonly fileInfoService = inject(FileInfoService);
  protected readonly dialog = injectDialog<LinkAttachmentData, LinkAttachmentChoice>('Data missing');

  protected readonly choices = signal<LinkAttachmentChoice[]>([]);
  protected readonly choice = signal<LinkAttachmentChoice | undefined>(undefined);

  constructor() {
    void this.load(this.dialog.data);
  }

  private async load({ attachments, selected }: LinkAttachmentData): Promise<void> {
    // The names are fetched at the same time, but the choices keep the order of the attachments. A
    // name that can't be fetched becomes a substitute text, so one failure doesn't stop the
    // others.
    const choices = await Promise.all(
      attachments.map(async (selectedAttachment) => ({
        selectedAttachment,
        name: await attachmentName(this.fileInfoService, selectedAttachment),
      })),
    );
    // Closes before the list is filled, so a single document is never offered for choice.
    if (choices.length === 1) return this.dialog.close(choices[0]);
    this.choices.set(choices);
    // Compared by id. Without a match the choice stays undefined and the confirm button disabled.
    this.choice.set(choices.find(({ selectedAttachment }) => selectedAttachment.id === selected?.id));
  }
}
