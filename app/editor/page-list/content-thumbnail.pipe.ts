import { type OnDestroy, Pipe, type PipeTransform, inject } from '@angular/core';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { WithThumbnail } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import { fileReference, isLocalAddress } from '../../model/mappers/file-reference';

const NO_THUMBNAIL = './assets/icons/task_alt.svg';

/** The address of a content's small picture; of a text the text itself. */
@Pipe({ name: 'konvaContent' })
export class ContentThumbnailPipe implements PipeTransform, OnDestroy {
  private readonly coreHttpService = inject(CoreHttpService);
  private address?: string;

  /** @param prefix of stored pictures, @param query makes them small */
  transform(content: EditorContent, prefix = '', query = ''): string {
    switch (content.type) {
      case 'PictureContent':
        return thumbnailAddress(content.content.file, prefix, query);
      case 'CategoryAssignmentTaskContent':
      case 'LabelingTaskContent':
      case 'OrderingTaskContent':
      case 'SpotTheErrorsTaskContent':
      case 'MultipleChoiceContent':
        return this.getThumbnail(content.content);
      case 'OpenEndedQuestionTaskContent':
        return this.getThumbnail(content.content.questions[0]?.answer ?? {});
      case 'TextContent':
        return content.content.text;
      default:
        return '';
    }
  }

  ngOnDestroy(): void {
    this.release();
  }

  private getThumbnail({ thumbnailObject, thumbnailUrl }: WithThumbnail & { thumbnailUrl?: string | null }): string {
    this.release();
    if (thumbnailObject) return (this.address = URL.createObjectURL(thumbnailObject));
    return thumbnailUrl ? `${this.coreHttpService.PictureUrl}/${fileReference(thumbnailUrl)}` : NO_THUMBNAIL;
  }

  private release(): void {
    if (this.address) URL.revokeObjectURL(this.address);
    this.address = undefined;
  }
}

/** Of a stored file the service has a small picture; what is only known to this browser shows as it is. */
export function thumbnailAddress(reference: string, prefix: string, query = 'thumbnail=true'): string {
  if (!reference || isLocalAddress(reference)) return reference;
  return `${prefix}${reference}${query && `?${query}`}`;
}
