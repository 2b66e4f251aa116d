/*
 * Builds panels from two kinds of answers, a panel read by itself and an entry of a grid's list,
 * and makes the small requests for renaming and linking. Both readers share the helpers for
 * settings, pages and the action, but differ in where the rest comes from: the single panel takes
 * its link details from `meta` and has attachments, the list entry carries its link details and
 * click counts itself. Needed fields go through `given`, which logs a gap, while optional ones
 * fall back silently with `??`.
 */
import { Attachment } from '../board/attachment';
import { ClickStatistics } from '../board/click-statistics';
import { Panel, type PanelAction } from '../board/panel';
import { PanelColor } from '../board/panel-color';
import type { PanelContentDescriptor } from '../board/panel-content-descriptor';
import type { PanelMeta } from '../board/panel-meta';
import type { PanelSettings } from '../board/panel-settings';
import { fromBoxedContentStyleDto } from './boxed-content.mapper';
import { fromContentDescriptorDto, inOrder } from './content-descriptor.mapper';
import { type Incomplete, given, readEach } from './reading';
import type { ContentDescriptorRecord } from './records/content-descriptor.record';
import type {
  ClickStatisticsRecord,
  GridPanelRecord,
  PanelLinkRequest,
  PanelNameRequest,
  PanelRecord,
  PanelSettingsRecord,
} from './records/panel.record';

/**
 * The order must match the last four parameters of `fromContentDescriptorDto`, into which the
 * tuple is spread. All four are strings, so the compiler doesn't notice two that are swapped.
 */
type FilePrefixes = [picture: string, video: string, pdf: string, html: string];

/** A panel read by itself. */
export function fromPanelDto(
  record: Incomplete<PanelRecord>,
  picturePrefix: string,
  videoPrefix: string,
  pdfPrefix: string,
  htmlPrefix: string,
  meta: PanelMeta | undefined,
): Panel {
  // Unlike in a grid's list, a missing row or column is logged and becomes 0 here, so the panel
  // can still be opened. Without `meta` the panel counts as having no linked page content,
  // whatever `linkedPanelId` says.
  return new Panel({
    id: given(record.id, 0, 'panel id'),
    row: given(record.row, 0, 'panel row'),
    column: given(record.column, 0, 'panel column'),
    parentGridId: given(record.parentGridId, 0, 'grid of a panel'),
    panelContentDescriptors: readPages(record.panelContentDescriptors, [picturePrefix, videoPrefix, pdfPrefix, htmlPrefix]),
    pageContentDescriptors: [],
    hasPageContent: record.hasPageContent ?? false,
    navigationGridId: record.navigationGridId ?? undefined,
    calendarViewId: record.calendarViewId ?? undefined,
    linkedPanelId: record.linkedPanelId ?? undefined,
    linkedPanelNavigationGridId: meta?.linkedPanelNavigationGridId,
    hasLinkedPanelPageContent: meta?.hasLinkedPanelPageContent ?? false,
    name: given(record.name, '', 'panel name'),
    settings: fromPanelSettingsDto(record.settings),
    attachments: readEach(
      record.attachments,
      'attachments',
      ({ id, documentGuid, isPubliclyDownloadable }) =>
        new Attachment(given(id, 0, 'attachment id'), given(documentGuid, '', 'attached document'), isPubliclyDownloadable ?? false),
    ),
    clickStatistics: undefined,
    meta,
    panelAction: readAction(record),
  });
}

/** A panel of a grid's list. Without a row and a column it fails: it has no place on the board. */
export function fromGridPanelDto(record: Incomplete<GridPanelRecord>, gridId: number, ...prefixes: FilePrefixes): Panel {
  const { row, column } = record;
  // Testing the type rather than the truth of the value lets row 0 and column 0 through, while
  // null, undefined and numbers written as text are refused. When the list is read through
  // `readEach`, the error costs this one panel and not the list.
  if (typeof row !== 'number' || typeof column !== 'number') throw new Error('A panel without a place');
  // The grid comes from the argument, not from the record. Attachments stay empty and `meta`
  // undefined, so code that needs them has to read the panel by itself with `fromPanelDto`.
  return new Panel({
    id: given(record.id, 0, 'panel id'),
    row,
    column,
    parentGridId: gridId,
    panelContentDescriptors: readPages(record.panelContentDescriptors, prefixes),
    pageContentDescriptors: [],
    hasPageContent: record.hasPageContent ?? false,
    navigationGridId: record.navigationGridId ?? undefined,
    calendarViewId: record.calendarViewId ?? undefined,
    linkedPanelId: record.linkedPanelId ?? undefined,
    linkedPanelNavigationGridId: record.linkedPanelNavigationGridId ?? undefined,
    hasLinkedPanelPageContent: record.hasLinkedPanelPageContent ?? false,
    name: given(record.name, '', 'panel name'),
    settings: fromPanelSettingsDto(record.settings),
    attachments: [],
    clickStatistics: record.clickStatistics ? readClickStatistics(record.clickStatistics) : undefined,
    meta: undefined,
    panelAction: readAction(record),
  });
}

/** Substitutes are the values of a new panel. The record comes back as it is when settings are saved. */
export function fromPanelSettingsDto(record: Incomplete<PanelSettingsRecord> | null | undefined): PanelSettings {
  // A missing record gives one log line and an empty object, after which each field below takes
  // its own substitute silently.
  const settings = given(record, {}, 'panel settings');
  const color = settings.backgroundColor;
  // Fields without `??` are handed on as they came, so null and undefined stay distinct from false
  // or 0. A colour exists only with a `normal` shade, which also fills the gaps: normal `red`, no
  // hover and down `blue` give red, red, blue. With a hover shade alone, the background colour is
  // undefined.
  return {
    isAutomaticName: settings.isAutomaticName ?? true,
    inheritPageContent: settings.inheritPageContent ?? false,
    isAutomaticTransitionAudio: settings.isAutomaticTransitionAudio ?? false,
    logActivity: settings.logActivity ?? false,
    randomPageOrder: settings.randomPageOrder ?? false,
    showSingleRandomPage: settings.showSingleRandomPage ?? false,
    showEachResultImmediately: settings.showEachResultImmediately ?? false,
    boxedContentStyle: settings.boxedContentStyle ? fromBoxedContentStyleDto(settings.boxedContentStyle) : undefined,
    backgroundAudio: settings.backgroundAudio,
    enableFontSizeSlider: settings.enableFontSizeSlider,
    enableVolumeSlider: settings.enableVolumeSlider,
    enableBackgroundAudioLoop: settings.enableBackgroundAudioLoop,
    enableTaskPictureZoom: settings.enableTaskPictureZoom,
    pageInterval: settings.pageInterval,
    disableRootGridRedirectTimeOut: settings.disableRootGridRedirectTimeOut,
    backgroundColor: color?.normal ? new PanelColor(color.normal, color.hover ?? color.normal, color.down ?? color.normal) : undefined,
    boxedContentAutoplay: settings.boxedContentAutoplay,
    newPanelMarkingTime: settings.newPanelMarkingTime ?? undefined,
  };
}

export function toPanelNameRequest(name: string): PanelNameRequest {
  return { name };
}

/** Without a linked panel the link is removed. */
export function toPanelLinkRequest(
  linkedPanelId: number | null,
  overridePanelContent: boolean,
  panelAction?: PanelLinkRequest['panelAction'],
): PanelLinkRequest {
  // In JSON the null id is written out, which is what removes the link, while an undefined
  // `panelAction` disappears from the text.
  return { linkedPanelId, overridePanelContent, panelAction };
}

/** No entry is left out: the list is sent back whole when the tile is saved. */
function readPages(
  records: (Incomplete<ContentDescriptorRecord> | null)[] | null | undefined,
  prefixes: FilePrefixes,
): PanelContentDescriptor[] {
  // `given` replaces only null and undefined, so a value of another kind gets through and is
  // checked for being a list below.
  const pages = given(records, [], 'contents of a panel');
  // Something that isn't a list becomes a single null entry, so the panel doesn't look as if it
  // had no contents. The arrow function matters too: passed directly, the mapper would receive the
  // index from `map` as its first prefix.
  return inOrder((Array.isArray(pages) ? pages : [null]).map((page) => fromContentDescriptorDto(page, ...prefixes)));
}

/** The wire counts clicks through links by panel name in one object; screens need a list. */
function readClickStatistics(record: Incomplete<ClickStatisticsRecord>): ClickStatistics {
  // `{ Home: 3, Map: null }` becomes Home with 3 clicks and Map with 0. A missing overview gives
  // an empty list.
  const viaLink = Object.entries(record.clickCountViaLinkOverview ?? {});
  return new ClickStatistics(
    record.clickCountSelf ?? 0,
    record.clickCountTotal ?? 0,
    viaLink.map(([name, clicks]) => ({ name, clicks: clicks ?? 0 })),
  );
}

/** The service also says "LINK_PANEL": that a panel is linked is told by the panel it links to. */
function readAction({ panelAction }: { panelAction?: string | null }): PanelAction | undefined {
  // The two comparisons also narrow the text to `PanelAction` without a cast, so a further action
  // has to be added here before it reaches the model. Any other text, null or a missing field
  // gives undefined.
  return panelAction === 'NAVIGATE_BACK' || panelAction === 'NAVIGATE_HOME' ? panelAction : undefined;
}
