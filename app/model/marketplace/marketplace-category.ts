export interface MarketplaceCategory {
  readonly id: number;
  readonly name: string;
  /** None for those that lie in no other. */
  readonly parentCategoryId?: number | null;
  readonly categories: readonly MarketplaceCategory[];
  /** Picture address. */
  readonly iconPictureId?: string;
}
