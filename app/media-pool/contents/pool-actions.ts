/*
 * Turns a command on entries into a chain: a question or a name dialog, then a request, then a
 * change to the loaded folders made from what the request delivered. The folder on show and the
 * loaded tree come from the route, and the clipboard service keeps the entries between
 * putIntoClipboard and paste. Deleting and restoring both run through takeAway, and these two as
 * well as copying and moving wait in afterQuestion for a confirmation.
 */
import { inject, Injectable } from '@angular/core';
import { filter, type Observable, switchMap } from 'rxjs';
import { Dialogs, type Question } from '../../core/dialogs/dialogs';
import { keyOf, MediaPoolDirectory, type MediaPoolEntry, nameOf, setName } from '../../model/media-pool/media-pool-entry';
import { MediaPoolOperationService } from '../media-pool-operation.service';
import { MediaPoolService } from '../media-pool.service';
import { MediaPoolNamingDialogService } from '../naming/media-pool-naming-dialog.service';
import { type ClipboardMode, MediaPoolClipboardService } from '../selection/media-pool-clipboard.service';
import { MediaPoolSelectionService } from '../selection/media-pool-selection.service';
import { questionFor } from './entry-texts';
import { FolderRoute } from './folder-route';
import { addEntries, liesWithin, recordsOf, removeEntries } from './loaded-folders';

/**
 * What people do with folders and files: asks where that is needed, has it done, and shows the effect without loading the
 * tree again. An entry whose request has failed stays where it is. One per contents view.
 */
@Injectable()
export class PoolActions {
  private readonly dialogs = inject(Dialogs);
  private readonly mediaPoolService = inject(MediaPoolService);
  private readonly mediaPoolOperationService = inject(MediaPoolOperationService);
  private readonly mediaPoolNamingDialogService = inject(MediaPoolNamingDialogService);
  private readonly mediaPoolClipboardService = inject(MediaPoolClipboardService);
  private readonly mediaPoolSelectionService = inject(MediaPoolSelectionService);
  private readonly route = inject(FolderRoute);

  /**
   * The parent is read once the dialog has answered, not when it opens, so the folder shown at
   * that moment gets the new one. An empty name or no shown folder ends it without a request.
   */
  createFolder(): void {
    this.mediaPoolNamingDialogService.getName('newFolder').subscribe((name) => {
      const parent = this.route.shown();
      if (!name || !parent) return;
      this.mediaPoolService.createDirectory(parent.id, name).subscribe({
        next: (created) => addEntries(this.route.loaded(), parent, [created]),
        error: () => undefined, // the progress dialog tells it
      });
    });
  }

  /**
   * The first filter drops an empty answer of the dialog, the second a rename that wasn't done. By
   * then the service has set the new name on the entry passed in; the loaded tree may hold other
   * objects for it, so the name is copied to each of those records.
   */
  rename(entry: MediaPoolEntry): void {
    const isDirectory = entry instanceof MediaPoolDirectory;
    this.mediaPoolNamingDialogService
      .getName(isDirectory ? 'renameFolder' : 'renameFile', nameOf(entry))
      .pipe(
        filter(Boolean),
        switchMap((name) =>
          isDirectory
            ? this.mediaPoolOperationService.renameDirectory(entry, name)
            : this.mediaPoolOperationService.renameFile(entry, withEnding(name, nameOf(entry))),
        ),
        filter(Boolean),
      )
      .subscribe(() => recordsOf(this.route.loaded(), entry).forEach((record) => setName(record, nameOf(entry))));
  }

  /**
   * The flag picks the question and goes along with the request; what happens to the loaded
   * folders is the same either way.
   */
  deleteItems(entries: readonly MediaPoolEntry[], permanent = false): void {
    const question = questionFor(permanent ? 'deleteForGood' : 'delete', entries);
    this.takeAway(question, () => this.mediaPoolService.deleteItems(entries, permanent));
  }

  restoreItems(entries: readonly MediaPoolEntry[]): void {
    this.takeAway(questionFor('restore', entries), () => this.mediaPoolService.restoreItems(entries));
  }

  putIntoClipboard(entries: readonly MediaPoolEntry[], mode: ClipboardMode): void {
    this.mediaPoolClipboardService.setEntries(entries, mode, this.route.shown());
  }

  /**
   * Holds for copying as well as moving: a file can't be pasted as a copy into the folder that
   * already shows it.
   */
  canPaste(): boolean {
    const entries = this.mediaPoolClipboardService.getEntries();
    return entries.length > 0 && !this.restrictMove(entries);
  }

  paste(): void {
    const entries = this.mediaPoolClipboardService.getEntries();
    const target = this.route.shown();
    if (!target || !this.canPaste()) return;
    if (this.mediaPoolClipboardService.getMode() === 'copy') this.copyItems(entries, target);
    else this.moveItems(entries, target);
  }

  /** No folder gets into itself, and a file needn't go where it is. */
  restrictMove(entries: readonly MediaPoolEntry[]): boolean {
    // One hit refuses the whole set. With files a and b in the clipboard and a already in the
    // shown folder, b can't be pasted there either. The stops are the folders leading to the shown
    // one, so a hit among them would put a folder inside itself. Without a shown folder there is
    // no target, hence true.
    const shown = this.route.shown();
    if (!shown) return true;
    const keys = new Set(entries.map(keyOf));
    const isOnTheWay = this.route.stops().some(({ directory }) => keys.has(keyOf(directory)));
    return isOnTheWay || liesWithin(shown, entries) || shown.files.some((file) => keys.has(keyOf(file)));
  }

  private copyItems(entries: readonly MediaPoolEntry[], target: MediaPoolDirectory): void {
    this.afterQuestion({ caption: 'Kopieren', description: 'Möchten Sie die ausgewählten Elemente kopieren?' }, () =>
      this.mediaPoolOperationService.copyEntries(entries, target.id),
    ).subscribe((copies) => {
      addEntries(this.route.loaded(), target, copies);
      this.emptyClipboard(entries);
    });
  }

  private moveItems(entries: readonly MediaPoolEntry[], target: MediaPoolDirectory): void {
    this.afterQuestion({ caption: 'Verschieben', description: 'Möchten Sie die ausgewählten Elemente verschieben?' }, () =>
      this.mediaPoolOperationService.moveEntries(entries, target.id),
    ).subscribe((moved) => {
      // The tree knows what has changed in a folder since it was cut.
      const current = moved.map((entry) => recordsOf(this.route.loaded(), entry)[0] ?? entry);
      // The order matters: the records are looked up in the loaded folders before this line takes
      // them out, and the adding comes after it, as a later removal could take them out of the
      // target too.
      removeEntries(this.route.loaded(), moved);
      addEntries(this.route.loaded(), target, current);
      this.emptyClipboard(entries);
    });
  }

  /** Somebody may have put others there meanwhile. */
  private emptyClipboard(pasted: readonly MediaPoolEntry[]): void {
    // Compared by identity, not by content: paste hands on the very array it read, so another
    // array in the clipboard means that something was put there while the question or the request
    // was open, and that stays.
    if (this.mediaPoolClipboardService.getEntries() === pasted) this.mediaPoolClipboardService.clear();
  }

  /**
   * The selection is emptied as a whole, also of entries whose request failed; just the entries in
   * done leave the loaded folders.
   */
  private takeAway(question: Question, work: () => Observable<readonly MediaPoolEntry[]>): void {
    this.afterQuestion(question, work).subscribe((done) => {
      this.mediaPoolSelectionService.clearSelection();
      removeEntries(this.route.loaded(), done);
    });
  }

  /**
   * The work is passed as a function so that no request is made before the answer. The emitted
   * value isn't looked at: any emission of confirm starts the work, so a refusal must end without
   * one.
   */
  private afterQuestion<T>(question: Question, work: () => Observable<T>): Observable<T> {
    return this.dialogs.confirm(question).pipe(switchMap(work));
  }
}

/** Whoever types a new name leaves out what follows the last point, by which editors know what a file is. A date is no ending. */
function withEnding(name: string, former: string): string {
  // "Plan.pdf" gives ".pdf", so "Bericht" becomes "Bericht.pdf", while "Bericht.PDF" stays because
  // case is ignored. "Protokoll 12.05.2024" has only digits after its last point and gives an
  // empty ending, which every name ends with, so the new name is taken as typed.
  const [ending = ''] = /\.(?!\d+$)\w+$/.exec(former) ?? [];
  return name.toLowerCase().endsWith(ending.toLowerCase()) ? name : name + ending;
}
