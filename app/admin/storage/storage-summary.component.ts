/*
 * Shows the storage figures and has them counted anew when needed. The first read fills the
 * resource, from which the meters and the heading are derived. When nothing has been counted yet,
 * or a deletion has ended, recalculate() sends a signal into one stream, which asks the service to
 * count, polls until newer figures arrive and puts them into the resource. isUpdating stays set
 * from that signal until there is a result or a failure.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { EMPTY, Subject, catchError, exhaustMap, filter, of, switchMap, take, tap, throwError, timer } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { RecycleBinService } from '../../core/boards/recycle-bin.service';
import { FormatService } from '../../core/media/files/format.service';
import { isMissing } from '../../core/platform/http/is-missing';
import type { StorageStatistics } from '../../model/storage/storage-statistics';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { storageDeletion } from './storage-deletion';
import { StorageMeterComponent } from './storage-meter.component';
import { storageMeters } from './storage-meters';
import { StorageStatisticsService } from './storage-statistics.service';

/** How much storage the files take, and what of it can be had back. */
@Component({
  selector: 'frontend-storage-summary',
  imports: [Button, DatePipe, LoadedDirective, SettingsCardComponent, StorageMeterComponent, Tab, TabList, TabPanel, TabPanels, Tabs],
  templateUrl: './storage-summary.component.html',
  styleUrl: './storage-summary.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StorageSummaryComponent {
  private readonly formatService = inject(FormatService);
  private readonly recycleBinService = inject(RecycleBinService);
  private readonly storageStatisticsService = inject(StorageStatisticsService);
  private readonly toastService = inject(ToastService);

  /** Without a value until the service has counted for the first time. */
  protected readonly statistics = rxResource({ stream: () => this.read() });
  protected readonly meters = computed(() => {
    // Reading value() of a resource that has failed throws, so hasValue() is asked first.
    const statistics = this.statistics.hasValue() ? this.statistics.value() : undefined;
    return statistics && storageMeters(statistics);
  });
  /**
   * Reads like "Speicherplatz (1 GB/100 GB)". storageMeters turns a limit of 0 into undefined,
   * which is shown as "unbegrenzt".
   */
  protected readonly heading = computed(() => {
    const meters = this.meters();
    if (!meters) return 'Speicherplatz';
    const limit = meters.limit ? `${meters.limit} GB` : 'unbegrenzt';
    return `Speicherplatz (${this.formatService.formatBytes(meters.total)}/${limit})`;
  });
  /** The service was asked to count, and has no new figures yet. */
  protected readonly isUpdating = signal(false);
  private readonly recalculations = new Subject<void>();

  /**
   * Has to be made in a field or the constructor, because storageDeletion injects services and
   * ties its polling to the life of this component.
   */
  protected readonly recycleBin = storageDeletion({
    question: {
      caption: 'Papierkorb leeren',
      description:
        'Sollen alle Daten im Papierkorb unwiderruflich gelöscht werden?\n\nDas sind die gelöschten Tasten aller Ebenen, mit allem dahinter.',
    },
    send: () => this.recycleBinService.emptyRecycleBin(),
    status: () => this.recycleBinService.getRecycleBinDeletionStatus(),
    accepted: { summary: 'Papierkorb geleert', detail: 'Der Papierkorb wird geleert' },
    failure: { summary: 'Leeren fehlgeschlagen', detail: 'Fehler beim leeren des Papierkorbs' },
    // Called when the status turns to false after a deletion was started here or seen running, so
    // one that somebody else began leads to new figures too.
    ended: () => this.recalculate(),
  });
  protected readonly unusedFiles = storageDeletion({
    question: {
      caption: 'Ungenutzte Dateien entfernen',
      description: 'Sollen alle ungenutzten Dateien unwiderruflich gelöscht werden?',
    },
    send: () => this.recycleBinService.deleteUnused(),
    status: () => this.recycleBinService.getUnusedDeletionStatus(),
    accepted: { summary: 'Ungenutzte Dateien gelöscht', detail: 'Ungenutzte Dateien werden gelöscht' },
    failure: { summary: 'Löschen fehlgeschlagen', detail: 'Fehler beim löschen ungenutzter Dateien' },
    ended: () => this.recalculate(),
  });

  constructor() {
    // Whoever deletes while the service counts gets it counted anew: the older figures would be wrong.
    this.recalculations
      .pipe(
        switchMap(() => this.count()),
        takeUntilDestroyed(),
      )
      .subscribe((statistics) => {
        // Setting the value directly shows the new figures without reading them once more.
        this.statistics.set(statistics);
        this.isUpdating.set(false);
      });
  }

  /**
   * A count still under way is dropped by switchMap. Dropping it leaves isUpdating alone, so the
   * flag stays set for the count that replaces it.
   */
  protected recalculate(): void {
    this.isUpdating.set(true);
    this.recalculations.next();
  }

  private read() {
    return this.storageStatisticsService.getStorageStatistics().pipe(
      catchError((error: unknown) => {
        if (!isMissing(error)) return throwError(() => error);
        // A missing count is no failure: counting begins, and the resource holds undefined until
        // it is done. Other errors go on to the resource.
        this.recalculate();
        return of(undefined);
      }),
    );
  }

  /** The old figures can be read for as long as it takes: only newer ones count. */
  private count() {
    // A poll that fails counts as one without figures, so a single lost request doesn't end the
    // waiting.
    const read = () => this.storageStatisticsService.getStorageStatistics().pipe(catchError(() => of(undefined)));
    // Without known figures, the first ones to arrive will do. Otherwise createdAt has to be
    // strictly later: with 14:01 known, another 14:01 is passed over and 14:02 is taken.
    const isNewer =
      (known?: StorageStatistics) =>
      (next?: StorageStatistics): next is StorageStatistics =>
        !!next && (!known || next.createdAt > known.createdAt);
    // What is known is read from the service before it is asked to count. The figures on screen
    // may be older than its last count, which would then pass for the new one. While a read is
    // under way, exhaustMap skips the ticks of the timer.
    return read().pipe(
      switchMap((known) =>
        this.storageStatisticsService
          .recalculateStorageStatistics()
          .pipe(switchMap(() => timer(0, 1000).pipe(exhaustMap(read), filter(isNewer(known)), take(1)))),
      ),
      catchError((error: unknown) => {
        // The failure is dealt with here and ends in EMPTY. An error that reached the stream in
        // the constructor would end it, and later calls of recalculate() would do nothing.
        this.isUpdating.set(false);
        showFailure(this.toastService, 'Der Speicherplatz konnte nicht neu berechnet werden.', error);
        return EMPTY;
      }),
      tap({ error: () => this.isUpdating.set(false) }),
    );
  }
}
