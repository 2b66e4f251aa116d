/*
 * Holds a picture and, in one list for each kind, the boxes on it. Fields are readonly, so a
 * change goes through a copy that takes over whatever wasn't named.
 */
import { type Fields, copyWith } from '../copy-with';
import type { BoxedAudioContent } from './boxed-audio-content';
import type { BoxedLinkContent } from './boxed-link-content';
import type { BoxedPictureContent } from './boxed-picture-content';
import type { BoxedVideoContent } from './boxed-video-content';
import type { BoxedWebVideoContent } from './boxed-web-video-content';
import type { CheckboxContent } from './checkbox-content';
import { Content } from './content';
import type { InputboxContent } from './inputbox-content';
import type { PictureContent } from './picture-content';

/** A picture with the boxes that lie on it. */
export class PictureWithSubContent extends Content {
  constructor(
    /** Absent where the stored reference is of no use any more. */
    readonly pictureContent: PictureContent | undefined,
    readonly boxedAudioContents: BoxedAudioContent[],
    readonly boxedVideoContents: BoxedVideoContent[],
    readonly boxedPictureContents: BoxedPictureContent[],
    readonly checkboxContents: CheckboxContent[],
    readonly inputboxContents: InputboxContent[],
    readonly boxedWebVideoContents: BoxedWebVideoContent[],
    readonly boxedLinkContents: BoxedLinkContent[],
  ) {
    super('PictureWithSubContent');
  }

  /**
   * The copy is made without running the constructor and is shallow: lists that aren't replaced
   * are shared with the old object, so don't change them in place. A key given as undefined still
   * overwrites, so { pictureContent: undefined } removes the picture. `type` can't be changed.
   */
  with(changes: Partial<Omit<Fields<PictureWithSubContent>, 'type'>>): PictureWithSubContent {
    return copyWith<PictureWithSubContent>(this, changes);
  }
}
