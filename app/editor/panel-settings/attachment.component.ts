/*
 * Shows the documents of one panel in a dialog, where they can be searched, opened, shared, added
 * and deleted. open sets the panel and starts getPanel, which loads the list, the information
 * about each document and which of them the pages link to. Adding and deleting load everything
 * again, while sharing changes the one row at once and puts it back if it doesn't go through.
 * Requests started from a row run through tell, which reports failures, and confirmIfUsed asks
 * before a linked document is deleted or no longer shared.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, computed, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { InputText } from 'primeng/inputtext';
import { TableModule } from 'primeng/table';
import { type Observable, defer, firstValueFrom, map, of, switchMap } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { PanelService } from '../../core/boards/panel.service';
import { action } from '../../core/dialogs/action';
import { type Failure, showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileIconService } from '../../core/media/files/file-icon.service';
import { FileInfoService } from '../../core/media/files/file-info.service';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { FormatService } from '../../core/media/files/format.service';
import { DocumentService } from '../../core/resources/documents/document.service';
import { Attachment } from '../../model/board/attachment';
import { searchFor } from '../../model/texts/comparing';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { IconComponent } from '../../shell/icon/icon.component';

/** The documents of a panel: its pages can link to them, and shared ones can be taken along. Every change is stored at once. */
@Component({
  selector: 'frontend-attachment',
  imports: [Button, Checkbox, DialogComponent, FormsModule, IconComponent, InputText, MenuRequestDirective, TableModule],
  templateUrl: './attachment.component.html',
  styleUrl: './attachment.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttachmentComponent {
  private readonly panelService = inject(PanelService);
  private readonly documentService = inject(DocumentService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly fileIconService = inject(FileIconService);
  private readonly formatService = inject(FormatService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly toastService = inject(ToastService);
  private readonly contextMenus = inject(ContextMenus);

  protected readonly isOpen = signal(false);
  protected readonly isLoading = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly searchText = signal('');
  private readonly attachments = signal<readonly Attachment[]>([]);
  protected readonly displayedAttachments = computed(() => {
    const isFound = searchFor(this.searchText());
    // Searches the names as they are shown, so documents without information are found by the text
    // that replaces their name.
    return this.attachments().filter((attachment) => isFound(this.nameOf(attachment)));
  });
  /** Those that boxes on the pages link to. */
  private usedAttachments: Attachment[] = [];
  /**
   * No panel until open is called. Loading compares this with the number it started with, to tell
   * late answers from current ones.
   */
  private panelId = -1;
  private readonly searchField = viewChild<ElementRef<HTMLInputElement>>('searchField');

  protected readonly upload = action(() => this.uploadFile(), {
    failure: { summary: 'Hinzufügen fehlgeschlagen', detail: 'Der Anhang konnte nicht hinzugefügt werden' },
    done: () => {
      this.toastService.success('Anhang hinzugefügt', 'Der Anhang wurde erfolgreich hinzugefügt');
      // The upload hands back no attachment, so the list is loaded again; that also brings the
      // information about the new document.
      void this.getPanel();
    },
  });

  open(panelId: number): void {
    this.panelId = panelId;
    // Emptied before loading, so that no row of the panel opened before is shown, or deleted,
    // under the new number.
    this.attachments.set([]);
    this.usedAttachments = [];
    this.searchText.set('');
    this.isOpen.set(true);
    void this.getPanel();
  }

  protected clearSearch(): void {
    this.searchText.set('');
    this.searchField()?.nativeElement.focus();
  }

  protected openMenu(event: MouseEvent, attachment: Attachment): void {
    const entries: MenuItem[] = [
      { label: 'Öffnen / Herunterladen', icon: 'custom-icon-file-download', command: () => void this.openDocument(attachment) },
      { label: 'Anhang löschen', icon: 'custom-icon-delete', command: () => void this.deleteAttachment(attachment) },
    ];
    this.contextMenus.open(event, entries);
  }

  protected async openDocument(attachment: Attachment): Promise<void> {
    await this.tell('Der Anhang konnte nicht geöffnet werden.', () => this.documentService.onClick(attachment));
  }

  protected async onUpdateAttachment(attachment: Attachment, isShared: boolean): Promise<void> {
    const { id } = attachment;
    // The row takes the new state at once, before the question and the request.
    this.show(attachment, isShared);
    const question = 'Der Anhang ist in den Seiteninhalten verlinkt, Teilen trotzdem aufheben?';
    // Sharing goes straight on; only ending it for a linked document brings up the question.
    const isSure = isShared || (await this.confirmIfUsed(attachment, 'Teilen aufheben', question));
    const failure = { summary: 'Teilen fehlgeschlagen', detail: 'Fehler bei Anpassung des Teilungsstatuses' };
    const request = () => firstValueFrom(this.panelService.updateAttachment(id, { isPubliclyDownloadable: isShared }));
    // After a no the request isn't sent at all. A no and a failed request both end in putting the
    // old state back.
    if (!isSure || !(await this.tell(failure, request))) this.show(attachment, !isShared);
    else this.toastService.success('Anhang teilen', isShared ? 'Anhang geteilt' : 'Teilen aufgehoben');
  }

  /** Whose information can't be read is there all the same. */
  protected nameOf({ fileInformation }: Attachment): string {
    return fileInformation?.fileName ?? 'Anhang ohne Angaben';
  }

  protected iconOf({ fileInformation }: Attachment): string {
    return this.fileIconService.getIconByExtension(fileInformation?.fileExtension ?? '');
  }

  protected formatAttachmentSize(bytes: number): string {
    return this.formatService.formatBytes(bytes);
  }

  /** Year, month and day. */
  protected formatAttachmentDate(text: string): string {
    // Cuts the text at the T, without any change of time zone: '2026-01-31T08:15:00' becomes
    // '2026-01-31'. A text without a T stays whole.
    return text.split('T')[0];
  }

  private async deleteAttachment(attachment: Attachment): Promise<void> {
    const question = 'Der Anhang ist in den Seiteninhalten verlinkt, trotzdem löschen?';
    if (!(await this.confirmIfUsed(attachment, 'Anhang löschen', question))) return;
    const failure = { summary: 'Fehler beim löschen', detail: 'Der Anhang konnte nicht gelöscht werden' };
    const request = () => firstValueFrom(this.panelService.deleteAttachment(this.panelId, attachment.id));
    if (!(await this.tell(failure, request))) return;
    this.toastService.success('Anhang gelöscht', 'Der Anhang wurde erfolgreich entfernt');
    // Loading again, instead of just taking the row out, also renews which documents count as
    // linked.
    await this.getPanel();
  }

  /** What is shown stays until everything about the new list is known. */
  protected async getPanel(): Promise<void> {
    // Kept for the whole call, because open can change the field while the answers are on their
    // way.
    const { panelId } = this;
    this.isLoading.set(true);
    this.hasFailed.set(false);
    try {
      const { attachments } = await firstValueFrom(this.panelService.getById(panelId));
      // The linked documents and the information about each one are fetched at the same time.
      // Promise.all keeps the order of its input, so the first result is the linked ones and the
      // rest match the attachments one by one. If the linked ones can't be had, the loading fails
      // as a whole.
      const [used, ...informed] = await Promise.all([
        firstValueFrom(this.documentService.getUsedAttachments(panelId, attachments)),
        ...attachments.map((attachment) => this.withInformation(attachment)),
      ]);
      // If panel 6 is opened while panel 5 is still loading, the answer for 5 is dropped here. The
      // checks below likewise keep 5 from marking the list of 6 as failed or as loaded.
      if (panelId !== this.panelId) return;
      // Set together with the list, with no wait in between, so that the questions asked fit the
      // rows shown.
      this.usedAttachments = used;
      this.attachments.set(informed);
    } catch (error) {
      if (panelId === this.panelId) this.hasFailed.set(true);
      showFailure(this.toastService, 'Die Anhänge konnten nicht geladen werden.', error);
    } finally {
      if (panelId === this.panelId) this.isLoading.set(false);
    }
  }

  /** A document that is gone hides no other. */
  private async withInformation({ id, documentGuid, isPubliclyDownloadable }: Attachment): Promise<Attachment> {
    // A failure becomes undefined here, because a single rejection would make Promise.all in
    // getPanel reject the whole list. nameOf and iconOf manage without the information.
    const information = await this.fileInfoService.getDocumentInfo(documentGuid).catch(() => undefined);
    return new Attachment(id, documentGuid, isPubliclyDownloadable, information);
  }

  private uploadFile(): Observable<void> {
    // Taken before the file selection opens, so the file goes to the panel it was chosen for, even
    // if another one is opened meanwhile.
    const { panelId } = this;
    const accept = this.acceptAttributeFactory.generateAcceptAttribute('Document');
    return defer(() => this.fileSelectionService.selectFiles(accept, false)).pipe(
      switchMap((files) => files.slice(0, 1)),
      switchMap((file) => this.panelService.addAttachement(panelId, file)),
      map(() => this.panelService.markPanelAsSaved(panelId)),
    );
  }

  private confirmIfUsed({ id }: Attachment, header: string, question: string): Promise<boolean> {
    // Compared by id, since show and each loading make new Attachment objects.
    const isUsed = this.usedAttachments.some((used) => used.id === id);
    const answer = isUsed ? this.confirmationHelper.getConfirmation(question, header) : of(true);
    // A question that ends without an answer counts as a no; without the default value
    // firstValueFrom would reject.
    return firstValueFrom(answer, { defaultValue: false });
  }

  private show(attachment: Attachment, isShared: boolean): void {
    const { id, documentGuid, fileInformation } = attachment;
    // A new object in a new list, because signals compare by reference: a change inside the old
    // list would go unnoticed.
    const changed = new Attachment(id, documentGuid, isShared, fileInformation);
    this.attachments.update((attachments) => attachments.map((other) => (other.id === id ? changed : other)));
  }

  /** Whether it succeeded; if not, people have been told. */
  private async tell(failure: Failure, work: () => Promise<unknown>): Promise<boolean> {
    // The work is started inside the try, so an error thrown right away is caught just like a
    // rejected promise.
    try {
      await work();
      return true;
    } catch (error) {
      showFailure(this.toastService, failure, error);
      return false;
    }
  }
}
