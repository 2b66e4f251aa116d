import type { FastifyInstance, RouteOptions } from 'fastify';
import { Refusal } from '../store/refusal';
import { emptyContent } from './content-samples';

/**
 * Has a service give what the real ones promise, and nothing more. The application and this back end come from the same hands,
 * so what both take for granted would show nowhere else.
 *
 * Left out is what nobody promises:
 * - answers to most changes: only those are given that people need to go on with what they have made;
 * - of a new panel, who made it and when; of a new board all but its id;
 * - in a calendar that is read by itself the tiles of its weekdays, which the list of calendars brings;
 * - in the series of an appointment its id, which the appointment itself brings;
 * - headers that let browsers keep files, and the zone of moments.
 *
 * Done is what real services may do, and this one wouldn't:
 * - panels of a board come in any order, those without contents with an empty page, and volumes a little rounded;
 * - labels have texts for ids, and answers have to name them so;
 * - days of appointments are counted in universal time;
 * - a login card that is no longer good is answered by a failure of the service;
 * - groups and lists are refused unless all that was given of them comes back.
 */
export function answerStrictly(service: FastifyInstance): void {
  service.addHook('preValidation', async ({ method, routeOptions, body, query }) => {
    const request = nameOf(method, routeOptions.url);
    for (const field of wholeRecords[request] ?? [])
      if (!(field in (body as object))) throw new Refusal(400, `In der Anfrage fehlt "${field}".`);
    if (request === 'GET calendar-events') countInUniversalTime(query as Record<string, string>);
    if (/^POST labeling-task\/guesses/.test(request)) readLabels(body as LabelAnswers);
  });
  service.addHook('onSend', async ({ method, routeOptions }, reply, payload) => {
    reply.removeHeader('cache-control');
    if (typeof payload !== 'string' || !String(reply.getHeader('content-type')).includes('json')) return payload;
    const request = nameOf(method, routeOptions.url);
    if (reply.statusCode >= 400) {
      if (request === 'POST login') reply.code(500);
      return payload;
    }
    if (method !== 'GET' && !promisedAnswers.test(request)) {
      reply.code(204).removeHeader('content-type').removeHeader('content-length');
      return null;
    }
    const answer: unknown = JSON.parse(payload, strictly);
    return JSON.stringify(leftOut[request]?.(answer as never) ?? answer);
  });
}

/** Such as "PUT panels/:id/name", also for terminals. */
function nameOf(method: RouteOptions['method'], url = ''): string {
  return `${String(method)} ${url.replace(/^(\/terminal)?\/\w+\/?/, '')}`;
}

/** Changes whose answer is promised. */
const promisedAnswers = new RegExp(
  `^(POST (${[
    'login',
    'favorites',
    'admin/(users|students)(/invite)?',
    'grids',
    'panels(/copy|/:id/navigation-grid)?',
    'panel-marketplace/panels/:id/insert',
    'student-grid-template(/applyTemplate/:id)?',
    'templates/(panels|layouts)',
    'contents/audios',
    'files/htmls/websites',
    'media-pool/directories/:id/(directories|files)',
    'calendars',
    'learningpath/learning-path(-category|-allocation)?',
    'certification-templates',
    'image-sets/[\\w-]+',
    'panel-logs',
    '(multiple-choice|(ordering|category-assignment|labeling|spot-the-errors)-task)/guesses(/multiple|/continuous)?',
    'devices/:id/(check-pin|commands)',
    'admin/pin',
    'pdfs/analysis',
    '', // an exercise
  ].join('|')})|PUT spot-the-errors-task/guesses/finish|PATCH :id)$`,
);

interface WithData {
  data: { id: number };
}

interface Board {
  data: { panels: unknown[] };
}

/** Every other time from the last one. */
let isTurned = false;

function inAnyOrder({ data, ...board }: Board): Board {
  isTurned = !isTurned;
  return { ...board, data: { ...data, panels: isTurned ? [...data.panels].reverse() : data.panels } };
}

const onlyId = ({ data }: WithData) => ({ data: { id: data.id } });

const leftOut: Partial<Record<string, (answer: never) => unknown>> = {
  'POST panels': ({ data }: WithData) => ({ data }),
  'POST panels/copy': ({ data }: WithData) => ({ data }),
  'POST panels/:id/navigation-grid': onlyId,
  'POST grids': onlyId,
  'POST student-grid-template': onlyId,
  'GET grids/:id': inAnyOrder,
  'GET calendars/:id': (calendar: object) => ({ ...calendar, dayPanels: undefined }),
  'GET calendar-events': (events: { recurrenceRule?: object }[]) =>
    events.map(({ recurrenceRule, ...event }) => ({ ...event, recurrenceRule: recurrenceRule && { ...recurrenceRule, id: undefined } })),
};

const group = ['id', 'name', 'description', 'subGroups'];

/** What changes have to bring back of a record. */
const wholeRecords: Partial<Record<string, string[]>> = {
  'PUT admin/groups/:id': group,
  'PUT admin/student-groups/:id': group,
  'PUT dadez-list/groups/:id': [...group, 'members'],
  'PUT dadez-list/lists/:id': ['id', 'name', 'description', 'enabled', 'logOutAllowed', 'groupIds'],
};

/** The back end counts days as people here do: at noon it is the same day for both. */
function countInUniversalTime(query: Record<string, string>): void {
  for (const name of ['startDate', 'endDate']) query[name] = new Date(query[name]).toISOString().replace(/T.*/, 'T12:00:00.000Z');
}

interface LabelAnswers {
  answers?: { labelId: unknown }[];
  guesses?: LabelAnswers[];
}

function readLabels(body: LabelAnswers): void {
  const { guesses = [body] } = body;
  for (const answer of guesses.flatMap(({ answers = [] }) => answers)) {
    if (typeof answer.labelId !== 'string') throw new Refusal(400, 'Die Id eines Feldes kam nicht so zurück, wie sie war.');
    answer.labelId = Number(answer.labelId);
  }
}

const cell = { columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content: emptyContent };
const emptyPage = { order: 1, layoutContent: { columnTemplate: '1fr', rowTemplate: '1fr', cells: [cell] } };

function strictly(key: string, value: unknown): unknown {
  if (key === 'panelContentDescriptors' && Array.isArray(value) && !value.length) return [emptyPage];
  if (!key) return value; // such as the time that a terminal's own proxy tells
  if (typeof value === 'string') return value.replace(/^(\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?)Z$/, '$1');
  if (key === 'volume' && typeof value === 'number') return Math.fround(value);
  if (key === 'labels' && Array.isArray(value)) return value.map((label: { id: number }) => ({ ...label, id: String(label.id) }));
  return value;
}
