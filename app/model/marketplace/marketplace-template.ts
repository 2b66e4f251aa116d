/** A panel that the marketplace offers. */
export class MarketplaceTemplate {
  constructor(
    readonly id: number,
    readonly name: string,
    readonly description: string,
    /** Picture addresses. */
    readonly previewPictureIds: string[],
    readonly tags: string[],
    readonly categoryIds: number[],
    /** CSS object-fit of the preview. */
    readonly thumbnailFit: string,
  ) {}
}
