/** The address of each picture, by its slot: "face", "d_01", "45_fog" … Complete, and never mixed from two sets. */
export type ImageSet = Readonly<Record<string, string>>;

/** The same with the pictures' bytes, to make a new set of. */
export type BlobSet = Readonly<Record<string, { blob: Blob; url: string }>>;

export interface ImageOption {
  value: string;
  description: string;
}

/** A set to choose: what widgets store as their `imageSet`, and its name. */
export type ImageSetOption = ImageOption;

/** One picture of a set that is being made or looked at. */
export interface ImageEntry {
  subject: ImageOption;
  url: string;
  /** A `File` once somebody has chosen one. */
  image: Blob;
}
