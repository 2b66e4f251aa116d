/*
 * Builds the menu entry for editing views from the board id kept here, the user's right to change
 * that board, and the navigation to the editor.
 */
import { Injectable, inject } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';

/** The menu entry that opens the editor of a board's views. It always means the board that was set last. */
@Injectable({ providedIn: 'root' })
export class GridViewEntryContextMenuService {
  private readonly navigationService = inject(NavigationService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private gridId?: number;

  get editViewEntry(): MenuItem {
    return {
      label: 'Ansicht bearbeiten',
      icon: 'custom-icon-edit',
      disabled: !this.policyHierarchyService.mayChangeBoard(this.gridId ?? 0),
      // The id is looked up at the click, not when the entry is built; without one the click does
      // nothing.
      command: () => this.gridId && void this.navigationService.navigateToGridViewEntryEditor(this.gridId),
    };
  }

  setGrid(gridId: number): void {
    this.gridId = gridId;
  }

  getContextMenu(gridId: number): MenuItem[] {
    // Must come first: the getter checks the right for the stored id.
    this.setGrid(gridId);
    return [this.editViewEntry];
  }
}
