export interface MarketplaceCategoryRecord {
  id: number;
  name: string;
  /** None for those that lie in no other. */
  parentCategoryId?: number | null;
  categories: MarketplaceCategoryRecord[];
  /** File id. */
  iconPictureId?: string | null;
}

export interface MarketplaceTemplateRecord {
  id: number;
  name: string;
  description: string;
  /** File ids. */
  previewPictureIds: string[];
  tags: string[];
  categoryIds: number[];
  /** CSS object-fit of the first picture. */
  thumbnailFit: string;
}
