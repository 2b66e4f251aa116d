/*
 * Maps each box type to the kind that handles it and sends the reading and writing of a picture's
 * boxes through that table. Writing picks one kind by the box's type; reading asks them all in
 * turn and joins the results.
 */
import type { BoxType, ContentRequests } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { PictureWithContentsRequest } from '../../model/mappers/records/boxed-content.record';
import type { BoxKind } from './content-kind';
import { boxedAudioKind } from './boxed-audio/boxed-audio-kind';
import { boxedLinkKind } from './boxed-link/boxed-link-kind';
import { boxedPictureKind } from './boxed-picture/boxed-picture-kind';
import { boxedVideoKind } from './boxed-video/boxed-video-kind';
import { boxedWebVideoKind } from './boxed-web-video/boxed-web-video-kind';
import { checkboxKind } from './checkbox/checkbox-kind';
import { inputboxKind } from './inputbox/inputbox-kind';

/** In the order in which a stored picture is read. */
export const boxKinds: { [Type in BoxType]: BoxKind<Type> } = {
  BoxedAudioContent: boxedAudioKind,
  BoxedVideoContent: boxedVideoKind,
  BoxedPictureContent: boxedPictureKind,
  CheckboxContent: checkboxKind,
  InputboxContent: inputboxKind,
  BoxedWebVideoContent: boxedWebVideoKind,
  BoxedLinkContent: boxedLinkKind,
};

export function writeBox<Type extends BoxType>(request: PictureWithContentsRequest, box: EditorContent<Type>): void {
  // The compiler can't tell that the kind found by `box.type` takes just this box, hence the cast.
  (boxKinds[box.type] as BoxKind<Type>).write(request, box);
}

/**
 * Gives pairs of type and record, grouped by type: a checkbox, a sound and another checkbox come
 * out as sound, checkbox, checkbox.
 */
export function readBoxes(request: PictureWithContentsRequest): [BoxType, ContentRequests[BoxType]][] {
  // `Object.keys` keeps the order in which the table lists its entries, so moving a line there
  // changes the order of the result.
  return (Object.keys(boxKinds) as BoxType[]).flatMap((type) =>
    boxKinds[type].read(request).map((record): [BoxType, ContentRequests[BoxType]] => [type, record]),
  );
}
