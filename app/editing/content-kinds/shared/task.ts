import type { WithThumbnail } from '../../../model/editor/content-requests';
import type { ContentStyleRecord } from '../../../model/mappers/records/media.record';

/** Where a part of a task shows its text and what else it has. */
export function createTaskStyle(textContentPosition = 'bottom-middle', mainContentPosition = 'center'): ContentStyleRecord {
  return { mainContentPosition, textContentPosition };
}

/** What is sent of a task or of a part: its new thumbnail has been stored by itself. */
export function withoutThumbnail<Part extends WithThumbnail>({ thumbnailObject: _, ...rest }: Part): Omit<Part, 'thumbnailObject'> {
  return rest;
}
