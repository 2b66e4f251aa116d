/*
 * Builds the addresses of the screens and reads the user's place back out of them. `pathQuery` and
 * `readWayBack` are counterparts: the first writes the way back as a comma list, the second parses
 * it. `readWhereabouts` relies on the order of segments that the builders produce, so a change to
 * one side needs the same change on the other. Nothing here keeps state; `CurrentPlace` stores
 * what was read.
 */
import { NavigationOrigin } from '../../model/options/navigation-origin';
import type { WayBack } from './way-back';

/** The application's addresses. Those of boards, and of what is opened from them, carry the way back in their key `path`. */
export const addresses = {
  home: '/menu',
  mediaPool: 'media-pool',
  panelTemplates: 'panel-templates',
  panelMarketplace: 'panel-marketplace',
  userManagement: '/user-management',
  calendarManagement: '/calendar-management',
  systemManagement: '/system-management',
  policyManagement: '/policy-management',
  surveyManagement: 'survey-management',
  surveyCreation: 'surveys/create',
  listManagement: 'list-management',
  deviceConsole: 'device-console',
  adminConsole: 'admin-console',
  statisticConsole: 'statistic-console',

  grid: (id: number, wayBack: WayBack) => `/menu/${id}${pathQuery(wayBack)}`,
  panel: (id: number, gridId: number, wayBack: WayBack) => `/menu/${gridId}/${id}${pathQuery(wayBack)}`,
  calendarView: (id: number, gridId: number, wayBack: WayBack) => `/calendar-view/${id}/${gridId}${pathQuery(wayBack)}`,
  // The address runs from the outside in, unlike the parameters: event 8 of view 3, opened from
  // board 5, becomes `/calendar-view/3/5/8`.
  calendarEvent: (id: number, viewId: number, gridId: number, wayBack: WayBack) =>
    `/calendar-view/${viewId}/${gridId}/${id}${pathQuery(wayBack)}`,
  // Without a positive id this is the bare address of the area, which carries no way back.
  learningGrid: (id: number, wayBack: WayBack) => (id > 0 ? `/learning-management/${id}${pathQuery(wayBack)}` : '/learning-management'),
  learningPathManagement: 'learning-path-management',
  learningPathCreation: (copyId?: number) => appendQueryParams('learning-path/create', { copyId }),
  learningPathEditor: (id: number) => `learning-path/edit/${id}`,
  learningPathPanelEditor: (id: number) => `learning-path/edit-panel/${id}`,
  learningPath: (id: number) => `learning-path/show/${id}`,
  learningUnit: (id: number, wayBack: WayBack) => `/learning-management/preview/${id}${pathQuery(wayBack)}`,

  panelEditor: (id: number, origin: NavigationOrigin, wayBack: WayBack) =>
    editor(origin, `/learning-management/edit/${id}`, `/panel/${id}/edit`, wayBack),
  pageEditor: (id: number, origin: NavigationOrigin, wayBack: WayBack) =>
    editor(origin, `/learning-management/edit/${id}/content`, `/panel/${id}/content/edit`, wayBack),
  gridEditor: (id: number) => `/grid/${id}/edit`,
  gridViewEntryEditor: (gridId: number) => `grid-view-editor/${gridId}`,
  recycleBin: (gridId: number) => `/grid/${gridId}/recycle-bin`,
  panelStatistic: (gridId: number) => `/grid/${gridId}/statistic`,
  calendarEventManagement: (calendarId: number) => `/calendar-event-management/${calendarId}`,
  surveyEditor: (id: number) => `surveys/edit/${id}`,
  surveyEvaluation: (id: number) => `survey-evaluation/${id}`,
  editingHistory: (panelId: number) => `editing-history/panel/${panelId}`,
};

export function pathQuery(wayBack: WayBack): string {
  return `?path=${wayBack.join(',')}`;
}

export function readWayBack(path: string): WayBack {
  // An empty path must give no stops, but `Number('')` is 0, hence the filter before the
  // conversion. The text '0' passes it, and negative numbers stay: `0,x,-3` becomes [0, -3].
  return path.split(',').filter(Boolean).map(Number).filter(Number.isInteger);
}

/** Adds query keys to an address. Absent values are left out, dates are written in ISO 8601. */
export function appendQueryParams(url: string, params: Record<string, unknown>): string {
  // Only null and undefined are dropped; 0, false and '' are written. Values are encoded, keys are
  // not.
  const pairs = Object.entries(params)
    .filter(([, value]) => value != null)
    .map(([key, value]) => `${key}=${encodeURIComponent(value instanceof Date ? value.toISOString() : String(value))}`);
  if (!pairs.length) return url;
  return url + (url.includes('?') ? '&' : '?') + pairs.join('&');
}

/** What an address of the application tells about where the user is. Absent: the address doesn't say. */
export interface Whereabouts {
  gridId?: number;
  panelId?: number;
  calendarViewId?: number;
  learningManagementGridId?: number;
  /** Most addresses of staff screens say nothing about it: these lead back to where people were. */
  wayBack?: WayBack;
}

export function readWhereabouts(url: string): Whereabouts {
  // The fragment is cut off first; the captured rest keeps further question marks inside the
  // query.
  const [address, query = ''] = url.split('#')[0].split(/\?(.*)/s);
  const [area, ...rest] = address.split('/').filter(Boolean);
  const [first, second] = rest.map(toId);
  // For the menu and the media pool a missing `path` means an empty way back; elsewhere it stays
  // undefined, so that the caller can keep the one it has.
  const path = new URLSearchParams(query).get('path') ?? (['menu', 'media-pool'].includes(area) ? '' : undefined);
  const wayBack = path === undefined ? undefined : readWayBack(path);
  switch (area) {
    case 'menu':
      // A panel counts only together with its board: `/menu/0/7` gives neither.
      return { gridId: first, panelId: first && second, wayBack };
    case 'panel':
      return { panelId: first, wayBack };
    case 'calendar-view':
      return { calendarViewId: first, gridId: second, wayBack };
    case 'learning-management':
      // `edit` and `preview` in second place are no ids, so the number after them isn't mistaken
      // for a board's.
      return { learningManagementGridId: first, wayBack };
    default:
      return { wayBack };
  }
}

/** The board that a staff screen works on. It needn't be the one on which the user is. */
export function boardInWork(url: string): number | undefined {
  // `parent` must be the first query key. Without a match the id is '', which `toId` turns into
  // undefined.
  const [, id = ''] = /^\/(?:grid\/|panel-templates\?parent=)(\d+)/.exec(url) ?? [];
  return toId(id);
}

function editor(origin: NavigationOrigin, ofLearningUnit: string, ofPanel: string, wayBack: WayBack): string {
  const url = origin === NavigationOrigin.LEARNING_MANAGEMENT ? ofLearningUnit : ofPanel;
  // Only an editor opened from the boards carries the way back; for the others `readWhereabouts`
  // finds none.
  return origin === NavigationOrigin.GRID ? `${url}${pathQuery(wayBack)}` : url;
}

/**
 * Ids are positive integers: 0, '', '7.5' and words give undefined.
 */
function toId(segment: string): number | undefined {
  const id = Number(segment);
  return Number.isInteger(id) && id > 0 ? id : undefined;
}
