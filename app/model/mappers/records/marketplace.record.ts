export interface MarketplaceCategoryRecord {
  id: number;
  name: string;
  /** None for those that lie in no other. */
  parentCategoryId?: number | null;
  categories: MarketplaceCategoryRecord[] | null;
  /** File id. */
  iconPictureId?: string | null;
}

export interface MarketplaceTemplateRecord {
  id: number;
  name: string;
  description: string;
  /** File ids. */
  previewPictureIds: string[] | null;
  tags: string[] | null;
  categoryIds: number[] | null;
  /** CSS object-fit of the first picture. */
  thumbnailFit: string;
}
