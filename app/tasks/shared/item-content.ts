import type { TaskMedia } from '../../model/tasks/task-media';

/** Only pictures are drawn, but a video has its place, too. */
export function hasMainContent({ pictureContent, videoContent }: TaskMedia): boolean {
  return !!(pictureContent ?? videoContent);
}

export function hasContent(item: TaskMedia): boolean {
  return hasMainContent(item) || !!(item.textContent?.text.trim() || item.audioContent);
}

/** What an item is called for people who can't see it: its words, else what is said, else its place. */
export function itemName({ textContent, audioContent }: TaskMedia, otherwise: string): string {
  return textContent?.text.trim() || audioContent?.transcriptionData?.text || otherwise;
}
