import type { ImageSet } from './image-set';

/** A loaded set and the widgets that show it. Its pictures are freed once nobody shows them or could be given them again. */
export class SharedImageSet {
  private widgets = 0;
  private isCached = true;

  constructor(readonly pictures: ImageSet) {}

  show(): void {
    this.widgets++;
  }

  hide(): void {
    this.widgets--;
    this.freeUnused();
  }

  leaveCache(): void {
    this.isCached = false;
    this.freeUnused();
  }

  private freeUnused(): void {
    if (!this.widgets && !this.isCached) for (const url of Object.values(this.pictures)) URL.revokeObjectURL(url);
  }
}
