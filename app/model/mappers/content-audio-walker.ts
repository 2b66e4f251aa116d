/*
 * Collects the sounds of a page request, cell by cell, and hands each to a visitor. Sounds in
 * boxes, tasks and task entries are visited after those of the content itself.
 */
import type { ContentDescriptorRequest } from './records/content-descriptor.record';
import type { AudioContentRecord } from './records/media.record';

/** Calls the visitor for the sounds of a page that is about to be saved; it may change them in place. */
export function forEachAudioContent(descriptor: ContentDescriptorRequest, visitor: (audio: AudioContentRecord) => void): void {
  for (const { content } of descriptor.layoutContent.cells) {
    const {
      pictureWithContents: pictures,
      categoryAssignmentTaskContent: assignment,
      labelingTaskContent: labeling,
      multipleChoiceContent: choice,
      orderingTaskContent: ordering,
      spotTheErrorsTaskContent: errors,
    } = content;
    // Whatever has an audioContent of its own is gathered here; a kind with sounds that isn't
    // added goes unvisited.
    const parts = [
      ...(pictures ?? []).flatMap((picture) => picture.boxedAudioContents ?? []),
      ...(pictures ?? []).flatMap((picture) => picture.boxedPictureContents ?? []),
      ...(assignment ? [assignment, ...assignment.categories, ...assignment.itemsToAssign] : []),
      ...(labeling ? [labeling, ...labeling.suggestions] : []),
      ...(choice ? [choice, ...choice.answers] : []),
      ...(ordering ? [ordering, ...ordering.entriesToOrder] : []),
      ...(errors ? [errors, ...errors.errors] : []),
    ];
    // Page sounds are bare records, while parts wrap theirs and may have null or none.
    for (const audio of [...(content.audioContents ?? []), ...parts.map((part) => part.audioContent)]) {
      if (audio) visitor(audio);
    }
  }
}
