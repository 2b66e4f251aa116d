import { Injectable } from '@angular/core';
import { createContent } from './add-content';

/** Makes contents for the editor that aren't on a page yet. */
@Injectable({ providedIn: 'root' })
export class KonvaFactoryService {
  readonly createContentWithConvaNode = createContent;
}
