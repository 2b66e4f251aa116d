/*
 * Shows storage use as a tree whose lower lines are made only when a line is opened. A resource
 * asks the service for the figures and keeps asking, with a pause between, until they have been
 * counted; meanwhile the waiting text changes. A refresh sets a flag and reloads the resource,
 * which uses up the flag for a single request.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { TreeNode } from 'primeng/api';
import { Button } from 'primeng/button';
import { TreeTableModule } from 'primeng/treetable';
import { type Observable, map, of, switchMap, timer } from 'rxjs';
import { addresses } from '../../core/navigation/addresses';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import type { StorageUsage } from '../../model/storage/storage-usage';
import { InfoTagComponent } from '../../staff-kit/info-tag.component';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { FileUsageTreeService, type UsageEntry } from './file-usage-tree.service';

/** Milliseconds between two questions whether the service has finished counting. */
const PAUSE = 2000;

/** Which panels and pages take how much storage, and the way to change them. */
@Component({
  selector: 'frontend-file-usage-tree',
  imports: [Button, InfoTagComponent, LoadedDirective, SettingsCardComponent, TreeTableModule],
  templateUrl: './file-usage-tree.component.html',
  styleUrl: './file-usage-tree.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileUsageTreeComponent {
  private readonly fileUsageTreeService = inject(FileUsageTreeService);

  protected readonly nodes = rxResource({
    stream: () => {
      // Taken and cleared at once, so that a later reload doesn't order a new count by itself.
      const refresh = this.refreshes;
      this.refreshes = false;
      this.loadingTakesLong.set(false);
      return this.load(refresh).pipe(map((usage) => toNodes(this.fileUsageTreeService.fileUsagesToTree(usage))));
    },
  });
  protected readonly loadingTakesLong = signal(false);
  protected readonly waitingText = computed(() =>
    this.loadingTakesLong()
      ? 'Sie können die Ansicht zu einem späteren Zeitpunkt wieder öffnen.\nDie Berechnung läuft im Hintergrund weiter'
      : 'Die Dateigrößen werden berechnet.\nDies kann einige Minuten dauern.',
  );
  /**
   * Declared after the resource that reads it, which works because the stream function runs only
   * after the component has been constructed.
   */
  private refreshes = false;

  protected refresh(): void {
    this.refreshes = true;
    this.nodes.reload();
  }

  /** The kit draws an opened entry only when the list is another one. */
  protected expand({ node }: { node: TreeNode<UsageEntry> }): void {
    // Children are made on the first opening and kept, so closing and opening again doesn't build
    // them anew.
    node.children ??= toNodes(node.data?.children?.() ?? []);
    // The copy has the same nodes in a new array, which is enough to count as a change. Without a
    // loaded list it stays undefined.
    this.nodes.update((nodes) => nodes && [...nodes]);
  }

  /**
   * Offers a button for each destination that the entry has. A panel in use leads to its board,
   * its "Taste" line to the panel editor and its "Seiten" line to the page editor; lines without a
   * destination give an empty list.
   */
  protected waysOf({ parentGridId, panelEditorDest, pageEditorDest }: UsageEntry) {
    return [
      ...(parentGridId ? [{ title: 'Zur Ebene springen', icon: 'custom-icon-grid', address: addresses.grid(parentGridId, []) }] : []),
      ...(panelEditorDest
        ? [
            {
              title: 'Tastenbearbeitung öffnen',
              icon: 'custom-icon-edit',
              address: addresses.panelEditor(panelEditorDest, NavigationOrigin.GRID, []),
            },
          ]
        : []),
      ...(pageEditorDest
        ? [
            {
              title: 'Seitenbearbeitung öffnen',
              icon: 'custom-icon-edit',
              address: addresses.pageEditor(pageEditorDest, NavigationOrigin.GRID, []),
            },
          ]
        : []),
    ];
  }

  private load(refresh: boolean): Observable<StorageUsage> {
    return this.fileUsageTreeService.getFileUsages(refresh).pipe(
      switchMap((usage) => {
        // No usage means that the count is still running. The next question passes false, because
        // true would start the count anew each time and it might never end. The method calls
        // itself until figures come; when the component is destroyed, the resource unsubscribes
        // and the timer stops with it.
        if (usage) return of(usage);
        this.loadingTakesLong.set(true);
        return timer(PAUSE).pipe(switchMap(() => this.load(false)));
      }),
    );
  }
}

/**
 * Makes one level only. An entry without a `children` function, such as a single file, becomes a
 * leaf and can't be opened; the others wait for `expand`.
 */
function toNodes(entries: UsageEntry[]): TreeNode<UsageEntry>[] {
  return entries.map((data) => ({ data, leaf: !data.children }));
}
