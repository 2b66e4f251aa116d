import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { PanelColor } from './panel-color';

/** How a panel looks and how its pages are played. Sent back to the service as it is. */
export interface PanelSettings {
  /** The name follows the contents. */
  isAutomaticName: boolean;
  /** The tile looks like the first page that is shown at present. */
  inheritPageContent: boolean;
  /** The sound of the tile is speech made from its contents. */
  isAutomaticTransitionAudio: boolean;
  /** Participants' work on the pages is recorded. */
  logActivity: boolean;
  randomPageOrder: boolean;
  /** Only together with `randomPageOrder`. */
  showSingleRandomPage: boolean;
  showEachResultImmediately: boolean;
  /** Frame of the boxes on pictures; absent: the system's. */
  boxedContentStyle?: BoxedContentStyle;
  /** Id of a stored audio content. */
  backgroundAudio?: number | null;
  enableFontSizeSlider?: boolean | null;
  enableVolumeSlider?: boolean | null;
  /** Absent counts as yes. */
  enableBackgroundAudioLoop?: boolean | null;
  enableTaskPictureZoom?: boolean | null;
  /** Seconds until the player turns to the next page; absent or 0: never. */
  pageInterval?: number | null;
  /** The board does not return home by itself while the pages are open. */
  disableRootGridRedirectTimeOut?: boolean | null;
  /** Absent: the colour that the grid's design gives the place. */
  backgroundColor?: PanelColor | null;
  boxedContentAutoplay?: boolean | null;
  /** Hours for which the panel counts as new after a change; absent: inherited; 0: never new. */
  newPanelMarkingTime?: number;
}
