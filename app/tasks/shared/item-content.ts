import type { TaskMedia } from '../../model/tasks/task-media';

/** A part of a task or a survey, as it is stored or as it is shown. */
interface Part {
  pictureContent?: object | null;
  videoContent?: object | null;
  textContent?: { text: string } | null;
  audioContent?: object | null;
}

/** Only pictures are drawn, but a video has its place, too. */
export function hasMainContent({ pictureContent, videoContent }: Part): boolean {
  return !!(pictureContent ?? videoContent);
}

/** Whether there is anything to see or hear. A text without words isn't enough. */
export function hasContent(part: Part): boolean {
  return hasMainContent(part) || !!(part.textContent?.text.trim() || part.audioContent);
}

/** Whether there is nothing to see, though something to hear: a tile without a sign would look as if nobody had filled it. */
export function isOnlyHeard({ pictureContent, textContent, audioContent }: Part): boolean {
  return !!audioContent && !pictureContent && !textContent?.text.trim();
}

/** What an item is called for people who can't see it: its words, else what is said, else its place. */
export function itemName({ textContent, audioContent }: TaskMedia, otherwise: string): string {
  return textContent?.text.trim() || audioContent?.transcriptionData?.text || otherwise;
}
