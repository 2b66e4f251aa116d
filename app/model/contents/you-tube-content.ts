/*
 * Stores which clip to show and how its player is set up; it checks nothing and leaves the
 * settings to its readers.
 */
import { Content } from './content';

/** A clip of the video platform. */
export class YouTubeContent extends Content {
  constructor(
    readonly videoId: string,
    readonly enhancedPrivacyMode: boolean,
    readonly autoplay: boolean,
    readonly mute: boolean,
    readonly showControls: boolean,
    readonly forceClosedCaptions: boolean,
    /** Language code. */
    readonly closedCaptionsLanguage: string | undefined,
  ) {
    super('YouTubeContent');
  }
}
