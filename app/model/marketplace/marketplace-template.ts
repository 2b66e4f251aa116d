/** A panel that the marketplace offers. */
export interface MarketplaceTemplate {
  readonly id: number;
  readonly name: string;
  readonly description: string;
  /** Picture addresses; the first one stands for the panel. */
  readonly previewPictureIds: readonly string[];
  readonly tags: readonly string[];
  readonly categoryIds: readonly number[];
  /** CSS object-fit of the first picture. */
  readonly thumbnailFit: string;
}
