import { Injectable } from '@angular/core';
import type { MenuItem } from 'primeng/api';

/** Builds the context menu of a tile. Each tile empties the list before it fills it. */
@Injectable({ providedIn: 'root' })
export class MenuHandlingService {
  contextMenuItems: MenuItem[] = [];

  createMenuItem(label: string, iconName: string, action: () => void, shown = true, disabled = false): void {
    if (!shown) return;
    this.contextMenuItems.push({
      icon: `custom-icon-${iconName}`,
      label,
      command: action,
      disabled,
      style: disabled ? { 'text-decoration': 'line-through' } : undefined,
    });
  }

  createMenuSeparator(): void {
    this.contextMenuItems.push({ separator: true, style: { border: '1px solid lightgrey' } });
  }
}
