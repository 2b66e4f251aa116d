import { Injectable, inject } from '@angular/core';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { TileKeys } from '../../interaction/tile-keys';

/** Keys and gamepads on a learning path. */
@Injectable()
export class PathKeys extends TileKeys {
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);

  protected override isWaiting(): boolean {
    return false;
  }

  protected override canGoBack(): boolean {
    return true;
  }

  protected override goBack(): void {
    this.learningPathNavigationService.navigateBack();
  }
}
