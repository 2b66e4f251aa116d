import { Content } from './content';

export class VideoContent extends Content {
  constructor(
    /** URL of the stream's manifest file, or the empty text. */
    readonly manifestUrl: string,
    /** 0 to 1. */
    readonly volume: number,
    readonly startsAt: number,
  ) {
    super('VideoContent');
  }
}
