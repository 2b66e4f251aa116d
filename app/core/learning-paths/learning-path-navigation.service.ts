import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';

/** The participant's way through a learning path. */
@Injectable({ providedIn: 'root' })
export class LearningPathNavigationService {
  private readonly location = inject(Location);

  /** From a board that a learning path opened back to the path. */
  navigateBack(): void {
    this.location.back();
  }
}
