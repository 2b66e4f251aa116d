import type { ContentType } from './content-type';

/** Anything a page cell can hold; `type` tells the kinds apart. */
export abstract class Content {
  constructor(readonly type: ContentType | 'CompositionContent' | 'PictureWithSubContent') {}
}
