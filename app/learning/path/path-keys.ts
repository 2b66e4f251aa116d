import { Injectable, inject } from '@angular/core';
import { BackNavigationService } from '../../core/navigation/back-navigation.service';
import { TileKeys } from '../../interaction/tile-keys';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';

export const pathBoard = { id: 0, gridAccessibilitySettings: new GridAccessibilitySettings() };

/** Keys and gamepads on a learning path. */
@Injectable()
export class PathKeys extends TileKeys {
  private readonly backNavigationService = inject(BackNavigationService);

  constructor() {
    super();
    this.leadNowhere();
  }

  /** While there are no tiles, keys open none that are gone, and a scan still has the way back. */
  leadNowhere(): void {
    this.follow([], [], pathBoard);
  }

  protected override isWaiting(): boolean {
    return false;
  }

  protected override canGoBack(): boolean {
    return true;
  }

  protected override goBack(): void {
    this.backNavigationService.back();
  }
}
