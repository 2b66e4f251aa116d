/** Adds query keys to an address. Absent values are left out, dates are written in ISO 8601. */
export function appendQueryParams(url: string, params: Record<string, unknown>): string {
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
  /** The boards passed through, oldest first. */
  path: number[];
}

export function readWhereabouts(url: string): Whereabouts {
  const [address, query = ''] = url.split('#')[0].split(/\?(.*)/s);
  const [area, ...rest] = address.split('/').filter(Boolean);
  const [first, second] = rest.map(toId);
  const path = (new URLSearchParams(query).get('path') ?? '').split(',').filter(Boolean).map(Number).filter(Number.isInteger);
  switch (area) {
    case 'menu':
      return { gridId: first, panelId: first && second, path };
    case 'panel':
      return { panelId: first, path };
    case 'calendar-view':
      return { calendarViewId: first, gridId: second, path };
    case 'learning-management':
      return { learningManagementGridId: first, path };
    default:
      return { path };
  }
}

function toId(segment: string): number | undefined {
  const id = Number(segment);
  return Number.isInteger(id) && id > 0 ? id : undefined;
}
