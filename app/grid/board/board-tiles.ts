import { Injectable, signal } from '@angular/core';
import type { Panel } from '../../model/board/panel';
import type { LearningPathAllocation } from '../../model/learning-paths/learning-path-allocation';

/** A tile as it is on the page. */
export interface BoardTile {
  readonly item: Panel | LearningPathAllocation;
  readonly element: HTMLElement;
}

/** The board and its tiles on the page, for those who work with places on the screen. */
@Injectable()
export class BoardTiles {
  readonly board = signal<HTMLElement | undefined>(undefined);
  readonly onPage = signal<readonly BoardTile[]>([]);
}
