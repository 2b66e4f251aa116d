/*
 * Puts the storage summary above the tree of file usage. It keeps no state and hands neither of
 * them any inputs.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FileUsageTreeComponent } from './file-usage-tree.component';
import { StorageSummaryComponent } from './storage-summary.component';

@Component({
  selector: 'frontend-storage',
  imports: [FileUsageTreeComponent, StorageSummaryComponent],
  template: `
    <frontend-storage-summary />
    <frontend-file-usage-tree />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StorageComponent {}
