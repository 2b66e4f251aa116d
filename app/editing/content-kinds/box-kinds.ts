import type { BoxType } from '../../model/editor/content-requests';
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

export const boxKinds: { [Type in BoxType]: BoxKind<Type> } = {
  BoxedAudioContent: boxedAudioKind,
  BoxedVideoContent: boxedVideoKind,
  BoxedPictureContent: boxedPictureKind,
  BoxedWebVideoContent: boxedWebVideoKind,
  BoxedLinkContent: boxedLinkKind,
  CheckboxContent: checkboxKind,
  InputboxContent: inputboxKind,
};

export function writeBox<Type extends BoxType>(request: PictureWithContentsRequest, box: EditorContent<Type>): void {
  (boxKinds[box.type] as BoxKind<Type>).write(request, box);
}
