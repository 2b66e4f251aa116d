import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import { PanelColor } from './panel-color';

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

/** Of a panel that is made here, not by the service. */
export function createPanelSettings(): PanelSettings {
  return {
    isAutomaticName: true,
    inheritPageContent: false,
    isAutomaticTransitionAudio: false,
    logActivity: false,
    randomPageOrder: false,
    showSingleRandomPage: false,
    showEachResultImmediately: false,
    enableFontSizeSlider: false,
    enableVolumeSlider: false,
    enableBackgroundAudioLoop: true,
    enableTaskPictureZoom: false,
    disableRootGridRedirectTimeOut: false,
  };
}

/** A copy that shares nothing with the original, to work on or to compare with later. */
export function clonePanelSettings(settings: PanelSettings): PanelSettings {
  const { boxedContentStyle: style, backgroundColor: color } = settings;
  return {
    ...settings,
    boxedContentStyle: style && { ...style, normal: { ...style.normal }, active: { ...style.active } },
    backgroundColor: color && new PanelColor(color.normal, color.hover, color.down),
  };
}

/** Pages in a fixed order are all shown. */
export function withRandomPageOrder(settings: PanelSettings, randomPageOrder: boolean): PanelSettings {
  if (randomPageOrder) return { ...settings, randomPageOrder };
  return { ...settings, randomPageOrder, showSingleRandomPage: false };
}
