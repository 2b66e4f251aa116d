/*
 * Edits the record of a link in place and tells the session after each change. The documents of
 * the panel are loaded by its id; from them come the shared ones that can be chosen and the one
 * the record points to, whose readable name is then fetched. The choice itself happens in a
 * dialog, and its answer takes the same way into the record as a typed address.
 */
import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input, output, resource, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tooltip } from 'primeng/tooltip';
import { map } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { FileInfoService } from '../../core/media/files/file-info.service';
import type { EditorContent } from '../../model/editor/editor-content';
import type { BoxedLinkContentRecord } from '../../model/mappers/records/boxed-content.record';
import { EditorSession } from '../editor-session';
import { ContentDialogs } from '../properties/content-dialogs';
import { attachmentName } from './attachment-name';
import { completeLinkAddress } from '../../editing/content-kinds/boxed-link/link-address';
import type { LinkAttachmentChoice, LinkAttachmentData } from './link-attachment-dialog.component';

/**
 * Shared by all editors of this kind, so that each gets an id of its own: boxed-link-0, then
 * boxed-link-1.
 */
let count = 0;

/** Edits where a link on a picture leads: to a site, or to a document of its panel that is shared. */
@Component({
  selector: 'frontend-editor-table-boxed-link-content',
  imports: [Button, InputText, Tooltip],
  templateUrl: './boxed-link-content-editor.component.html',
  styleUrl: '../properties/shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedLinkContentEditorComponent {
  private readonly session = inject(EditorSession);
  private readonly panelService = inject(PanelService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly contentDialogs = inject(ContentDialogs);

  /** Its record is changed in place. */
  readonly content = input.required<EditorContent<'BoxedLinkContent'>>();
  readonly panelId = input.required<number>();
  /** The whole box is to go. */
  readonly delete = output<void>();

  protected readonly id = `boxed-link-${count++}`;
  protected readonly record = this.session.asItIsNow(() => this.content().content);
  /**
   * Asks for the type and not for truth, so an id of 0 would count as well.
   */
  protected readonly hasAttachment = computed(() => typeof this.record().attachmentId === 'number');

  private readonly ofPanel = rxResource({
    params: () => this.panelId(),
    stream: ({ params }) => this.panelService.getById(params).pipe(map(({ attachments }) => attachments)),
    defaultValue: [],
  });
  /**
   * Counts as empty when loading has failed, since there is no value to read then.
   */
  private readonly known = computed(() => (this.ofPanel.hasValue() ? this.ofPanel.value() : []));
  protected readonly attachments = computed(() => this.known().filter(({ isPubliclyDownloadable }) => isPubliclyDownloadable));
  /**
   * Looks through all documents of the panel, not just the shared ones: a link to one that isn't
   * shared still finds its name.
   */
  private readonly selected = computed(() => this.known().find(({ id }) => id === this.record().attachmentId));
  /**
   * Doesn't load while no document is selected.
   */
  protected readonly name = resource({
    params: () => this.selected(),
    loader: ({ params }) => attachmentName(this.fileInfoService, params),
  });
  private readonly edit = viewChild('edit', { read: ElementRef<HTMLElement> });

  /**
   * Fields that aren't named keep their values. The record has to be changed before the session
   * hears of it, or listeners would still read the old one.
   */
  protected change(changes: Partial<BoxedLinkContentRecord>): void {
    Object.assign(this.content().content, changes);
    this.session.contentUpdate$.next();
  }

  /**
   * Shows the completed address in the field too. An empty field is stored as null, not as an
   * empty text.
   */
  protected changeLink(field: HTMLInputElement): void {
    field.value = completeLinkAddress(field.value);
    this.change({ externalLink: field.value || null });
  }

  /** Later the focus returns to the button: in the field it would open the choice again. */
  protected chooseFromField(): void {
    this.edit()?.nativeElement.querySelector('button')?.focus();
    this.choose();
  }

  protected choose(): void {
    const data: LinkAttachmentData = { attachments: this.attachments(), selected: this.selected() };
    // Without shared documents there is nothing to choose, and no dialog opens.
    if (!data.attachments.length) return;
    this.contentDialogs
      .open<LinkAttachmentChoice>('linkAttachment', { header: 'Anhang auswählen', data })
      .subscribe(({ selectedAttachment }) => this.change({ attachmentId: selectedAttachment.id }));
  }
}
