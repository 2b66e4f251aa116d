/** What the H5P service tells about a content that is to be played. */
export interface H5pPlayModel {
  contentId: string;
  integration: H5pIntegration;
  /** Addresses, with or without that of the service in front. */
  scripts: string[];
  styles: string[];
}

/** The record from which the H5P runtime reads all it knows. What isn't named here passes through unread. */
export interface H5pIntegration {
  /** By "cid-" and the content's id. */
  contents?: Record<string, H5pContentEntry | undefined>;
  /** Seconds between two looks at the state; without it the runtime restores none. */
  saveFreq?: number | false;
}

export interface H5pContentEntry {
  /** The content's settings. */
  jsonContent: string;
  /** Name and version of the library that plays it. */
  library: string;
  /** The first one belongs to the main content, the others to its parts. */
  contentUserData?: H5pUserData[];
}

export interface H5pUserData {
  /** JSON, as the library has written it. */
  state?: string;
  taskId?: string;
}

export interface H5pFinishedResult {
  /** Of the content on the H5P service. */
  contentId: string | number;
  /** Numbers may come as text. */
  maxScore: number | string;
  score: number | string;
  taskId: string;
}
