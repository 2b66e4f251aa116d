/** A part of a task or a survey, as it is stored or as it is shown. */
interface Part {
  pictureContent?: object | null;
  videoContent?: object | null;
  textContent?: { text: string } | null;
  audioContent?: object | null;
}

/** Whether there is anything to see or hear of a part. */
export function hasContent({ pictureContent, videoContent, textContent, audioContent }: Part): boolean {
  return !!(pictureContent || videoContent || textContent || audioContent);
}

/** The same, but a text without words isn't enough. */
export function isFilledIn(part: Part): boolean {
  return hasContent({ ...part, textContent: part.textContent?.text.trim() ? part.textContent : undefined });
}
