/*
 * Describes a task in which items are sorted into categories. An item names its right category by
 * index, and a `CategoryAssignmentItemGuess` holds the same pair of item id and category index, so
 * the two can be compared item by item.
 */
import type { AudioContent } from '../contents/audio-content';
import { Content } from '../contents/content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';
import type { VideoContent } from '../contents/video-content';
import type { TaskMedia } from './task-media';

/**
 * The index ties an item to the order of `categories`: 1 means `categories[1]`. Moving or removing
 * a category therefore calls for new indices in the items.
 */
export class CategoryAssignmentItem {
  constructor(
    readonly id: number,
    /** Place of the right category in the task's `categories`. */
    readonly categoryIndex: number,
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
  ) {}
}

export class CategoryAssignmentTaskContent extends Content {
  constructor(
    readonly categories: TaskMedia[],
    readonly items: CategoryAssignmentItem[],
    readonly points: number,
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
    readonly thumbnailURL?: string,
  ) {
    // A fixed text, so the name handed to `Content` stays the same when the class is renamed or
    // minified.
    super('CategoryAssignmentTaskContent');
  }
}
