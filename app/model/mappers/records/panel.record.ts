import type { BoxedContentStyleRecord } from './boxed-content.record';
import type { ContentDescriptorRecord } from './content-descriptor.record';
import type { PanelMetaRecord, WrappedRecord } from './meta.record';

export interface PanelColorRecord {
  normal: string;
  hover: string;
  down: string;
}

/** Taken back as it is by PUT `panels/{id}/settings`. */
export interface PanelSettingsRecord {
  isAutomaticName: boolean;
  inheritPageContent: boolean;
  isAutomaticTransitionAudio: boolean;
  logActivity: boolean;
  randomPageOrder: boolean;
  showSingleRandomPage: boolean;
  showEachResultImmediately: boolean;
  boxedContentStyle?: BoxedContentStyleRecord | null;
  /** Id of a stored audio content. */
  backgroundAudio?: number | null;
  enableFontSizeSlider?: boolean | null;
  enableVolumeSlider?: boolean | null;
  enableBackgroundAudioLoop?: boolean | null;
  enableTaskPictureZoom?: boolean | null;
  /** Seconds. */
  pageInterval?: number | null;
  disableRootGridRedirectTimeOut?: boolean | null;
  backgroundColor?: PanelColorRecord | null;
  boxedContentAutoplay?: boolean | null;
  /** Hours; null: inherited. */
  newPanelMarkingTime?: number | null;
}

export interface AttachmentRecord {
  id: number;
  documentGuid: string;
  isPubliclyDownloadable: boolean;
}

export interface ClickStatisticsRecord {
  clickCountSelf: number;
  clickCountTotal: number;
  /** Clicks by the name of the panel through which they came. */
  clickCountViaLinkOverview: Record<string, number>;
}

interface PanelFields {
  id: number;
  row: number;
  column: number;
  panelContentDescriptors: ContentDescriptorRecord[];
  hasPageContent: boolean;
  navigationGridId?: number | null;
  calendarViewId?: number | null;
  linkedPanelId?: number | null;
  name: string;
  settings: PanelSettingsRecord;
  /** "NAVIGATE_BACK" or "NAVIGATE_HOME". */
  panelAction?: string | null;
}

/** A panel read by itself. */
export interface PanelRecord extends PanelFields {
  parentGridId: number;
  attachments: AttachmentRecord[];
}

export type PanelAnswer = WrappedRecord<PanelRecord, PanelMetaRecord>;

/** A panel inside its grid. */
export interface GridPanelRecord extends PanelFields {
  linkedPanelNavigationGridId?: number | null;
  hasLinkedPanelPageContent: boolean;
  clickStatistics?: ClickStatisticsRecord | null;
}

/** PUT `panels/{id}/name`. */
export interface PanelNameRequest {
  name: string;
}

/** PUT `panels/{id}/linkedpanel`; without `linkedPanelId` the link is removed. */
export interface PanelLinkRequest {
  linkedPanelId: number | null;
  /** The tile takes over the look of the linked panel. */
  overridePanelContent: boolean;
  /** "LINK_PANEL", "NAVIGATE_BACK" or "NAVIGATE_HOME". */
  panelAction?: string;
}
