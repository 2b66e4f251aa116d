/*
 * Lists the stored and the default image sets and lets staff create, preview, rename and delete
 * them. It calls no image set service itself: the parent hands in the data and one function for
 * each task. When creating, renaming or deleting has succeeded, the action's done handler changes
 * the local rows, so the list is right without being fetched again.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { Button } from 'primeng/button';
import { TableModule } from 'primeng/table';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, map, switchMap, takeUntil } from 'rxjs';
import { action } from '../../../core/dialogs/action';
import { Dialogs } from '../../../core/dialogs/dialogs';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { askForName } from '../../../staff-kit/name-dialog/ask-for-name';
import type { ImageSetRecord } from '../../../model/mappers/records/image-set.record';
import type { ImageEntry, ImageSetOption } from '../image-set';
import { type ImageSetRow, toRow, toRows } from './image-set-rows';

/** The image sets for one kind of widget. */
@Component({
  selector: 'widget-image-set-settings',
  imports: [Button, DatePipe, TableModule, Tooltip],
  templateUrl: './image-set-settings.component.html',
  styleUrl: './image-set-settings.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageSetSettingsComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  readonly setData = input.required<readonly ImageSetRecord[]>();
  readonly defaultSets = input.required<readonly ImageSetOption[]>();
  /** Ends without a set when somebody has cancelled. */
  readonly createFn = input.required<() => Observable<ImageSetRecord>>();
  readonly nameChangeFn = input.required<(id: number, name: string) => Observable<void>>();
  readonly deleteFn = input.required<(id: number) => Observable<void>>();
  /** Stays open for as long as the pictures can be shown. */
  readonly previewFn = input.required<(setId: string) => Observable<readonly ImageEntry[]>>();

  /**
   * Derived, yet writable: what the actions change here lasts until setData or defaultSets brings
   * a new value, from which the rows are then worked out afresh.
   */
  protected readonly rows = linkedSignal(() => toRows(this.setData(), this.defaultSets()));

  protected readonly create = action(() => this.createFn()(), {
    failure: 'Das Piktogrammset konnte nicht erstellt werden.',
    done: (record) => {
      const row = toRow(record);
      // The new row goes on top without sorting, because the list runs from newest to oldest. If
      // the answer carries no creation date, the present moment stands in for it.
      this.rows.update((rows) => [{ ...row, creation: row.creation ?? new Date() }, ...rows]);
      this.toastService.success('Set erstellt', 'Das Piktogrammset wurde erfolgreich erstellt');
    },
  });

  /**
   * The promise covers just the loading, while the subscription behind it lives as long as the
   * preview.
   */
  protected readonly preview = action(
    ({ fileGuid, name }: ImageSetRow) =>
      new Promise<void>((resolve, reject) => {
        // Kept so that it can be ended when the dialog completes. Ending it once the pictures have
        // arrived would allow their addresses to be revoked while they are on screen.
        const loading = this.previewFn()(fileGuid)
          .pipe(takeUntil(this.dialogs.leavingScreen()))
          .subscribe({
            next: (images) => {
              // Settles before the dialog opens, so the action is over when the pictures are there
              // and not when somebody closes the preview.
              resolve();
              this.dialogs
                .open(() => import('./image-set-preview.component').then((m) => m.ImageSetPreviewComponent), {
                  header: `Vorschau ${name}`,
                  data: { images },
                  dismissable: true,
                })
                .subscribe({ complete: () => loading.unsubscribe() });
            },
            error: reject,
          });
      }),
    { failure: 'Die Piktogramme konnten nicht geladen werden.' },
  );

  protected readonly rename = action(
    (row: ImageSetRow) =>
      askForName(this.dialogs, 'Namen ändern', { name: row.name }).pipe(
        switchMap((name) => this.nameChangeFn()(row.id, name).pipe(map(() => ({ row, name })))),
      ),
    {
      failure: 'Der Name konnte nicht geändert werden.',
      // The request itself delivers nothing, so the stream carries the row and the new name along:
      // the message needs the old name, and the list needs the row.
      done: ({ row, name }) => {
        this.toastService.success('name angepasst', `Der Name wurde von '${row.name}' auf ${name} aktualisiert`);
        // Rows are compared as objects, since ids aren't unique here: the default sets share the
        // id -1.
        this.rows.update((rows) => rows.map((each) => (each === row ? { ...row, name } : each)));
      },
    },
  );

  /**
   * The deletion is requested once the confirmation emits. Its empty result is then exchanged for
   * the row, which done needs to take it out of the list.
   */
  protected readonly remove = action(
    (row: ImageSetRow) =>
      this.dialogs
        .confirm({ caption: 'Piktogrammset löschen', description: `Soll '${row.name}' wirklich gelöscht werden?` })
        .pipe(switchMap(() => this.deleteFn()(row.id).pipe(map(() => row)))),
    {
      failure: 'Das Piktogrammset konnte nicht gelöscht werden.',
      done: (row) => {
        this.toastService.success('Set gelöscht', 'Das Piktogrammset wurde gelöscht');
        this.rows.update((rows) => rows.filter((each) => each !== row));
      },
    },
  );
}
