import type { QuestionContent } from '../contents/question-content';
import { fromAudioContentDto, toAudioContentRequest } from './audio-content.mapper';
import { fromContentStyleDto, toContentStyleRequest } from './content-style.mapper';
import { fileReference } from './file-reference';
import { fromPictureContentDto } from './picture-content.mapper';
import type { Incomplete } from './reading';
import type { QuestionContentRecord, QuestionContentRequest } from './records/media.record';
import { fromTextContentDto, toTextContentRequest } from './text-content.mapper';

export function fromQuestionContentDto(record: Incomplete<QuestionContentRecord>, prefix: string): QuestionContent {
  return { ...fromMedia(record, prefix), thumbnailUrl: record.thumbnailURL ?? undefined };
}

/** Turns a request back into the content it was made from; pictures keep the reference that the request holds. */
export function fromQuestionContentRequest(request: QuestionContentRequest): QuestionContent {
  const picture = request.pictureContent;
  return {
    ...fromMedia({ ...request, pictureContent: undefined }, ''),
    // An address of a local file is fine here: the picture is still to be uploaded.
    pictureContent: picture ? { filePath: picture.file, style: { ...picture.style } } : undefined,
    thumbnailUrl: request.thumbnailUrl ?? undefined,
  };
}

/**
 * The picture goes out as the content holds it, which may be the address of a file that is still to be uploaded.
 * Who sends the request cuts stored pictures down to their ids with `trimQuestionPicture`.
 */
export function toQuestionContentRequest(content: QuestionContent): QuestionContentRequest;
export function toQuestionContentRequest(content: QuestionContent | undefined): QuestionContentRequest | undefined;
export function toQuestionContentRequest(content: QuestionContent | undefined): QuestionContentRequest | undefined {
  if (!content) return undefined;
  const { audioContent, pictureContent, style, thumbnailUrl, textContent } = content;
  return {
    audioContent: audioContent && toAudioContentRequest(audioContent),
    pictureContent: pictureContent && {
      file: pictureContent.filePath,
      style: { scaleType: pictureContent.style.scaleType, size: pictureContent.style.size },
    },
    style: toContentStyleRequest(style),
    thumbnailUrl,
    textContent: textContent && toTextContentRequest(textContent),
  };
}

/** The request as it is sent: a stored picture is named by its id alone. */
export function trimQuestionPicture<Request extends QuestionContentRequest | undefined>(request: Request): Request {
  const picture = request?.pictureContent;
  return picture ? { ...request, pictureContent: { ...picture, file: fileReference(picture.file) } } : request;
}

function fromMedia(record: Incomplete<QuestionContentRecord>, prefix: string): QuestionContent {
  return {
    pictureContent: fromPictureContentDto(record.pictureContent, prefix),
    textContent: fromTextContentDto(record.textContent),
    audioContent: fromAudioContentDto(record.audioContent),
    style: fromContentStyleDto(record.style),
  };
}
