export class MarketplaceCategory {
  constructor(
    readonly id: number,
    readonly name: string,
    readonly parentCategoryId: number | null | undefined,
    readonly categories: MarketplaceCategory[],
    /** Picture address. */
    readonly iconPictureId?: string,
  ) {}
}
