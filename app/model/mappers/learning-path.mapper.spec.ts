/*
 * Checks that a learning path survives reading and writing without loss, and that unknown kinds
 * stop the reading. One sample answer covers the three kinds of action and both an event with and
 * one without a target. `stored` plays the service: it renames the fields of a request to those of
 * an answer, so the result can be read again and compared.
 */
import type { LearningPathCategory } from '../learning-paths/learning-path';
import { fromLearningPathResponse, toCreateLearningPathRequest, toUpdateLearningPathRequest } from './learning-path.mapper';
import type { LearningPathAnswer, LearningPathRecord, LearningPathRequest } from './records/learning-path.record';

const conditions = [{ conditionType: 'test-pass' as const, comparator: 'gte' as const, percentage: 80 }];
const person = { firstName: 'Anna', lastName: 'Berg' };

/**
 * The given fields replace whole entries of the data; the meta stays the same. The certificate
 * names units 11 and 99, of which only 11 exists.
 */
function aPath(fields: Partial<LearningPathRecord> = {}): LearningPathAnswer {
  return {
    data: {
      id: 1,
      name: 'Kochen',
      description: 'Suppe',
      categories: [5],
      units: [
        {
          id: 10,
          name: 'Messer',
          referenceId: '77',
          referenceType: 'panel',
          parent: null,
          displayPosition: { x: 1, y: 2 },
          events: [
            { id: 100, type: 'unit-unlock', targetId: 11, conditions },
            { id: 101, type: 'completion', targetId: null, conditions: [] },
          ],
        },
        { id: 11, name: 'Topf', referenceId: '78', referenceType: 'subpanel', parent: 10, displayPosition: { x: 3, y: 4 }, events: [] },
      ],
      actions: [
        {
          id: 20,
          type: 'create-certificate',
          position: { x: 5, y: 6 },
          certificateData: { templateId: 30, unitIds: [11, 99], mailAdresses: ['a@example.org'] },
        },
        { id: 21, type: 'send-mail', position: { x: 7, y: 8 }, mailData: { mailAdresses: ['b@example.org'] } },
        {
          id: 22,
          type: 'http-request',
          position: { x: 9, y: 0 },
          httpRequestData: { url: 'https://example.org', headers: [{ key: 'a', value: 'b' }], bodyTemplate: '{}' },
        },
      ],
      displayPanelContentId: null,
      ...fields,
    },
    meta: {
      completion: { x: 50, y: 60 },
      createInformation: { creatorId: 'c', creator: person, createdAt: '2025-01-02T03:04:05Z' },
      lastEditInformation: { editorId: 'e', editor: person, editedAt: '2025-01-02T03:04:05Z' },
    },
  };
}

const cooking: LearningPathCategory = { id: 5, name: 'Küche', description: '', members: [], subCategories: [] };
/**
 * The reader knows just category 5 and template 30, so any other id in a test is an unknown one.
 */
const read = (answer: LearningPathAnswer) => fromLearningPathResponse(answer, [cooking], [{ id: 30, name: 'Urkunde' }]);

/** What the service keeps of a request, under the names of its answers. */
function stored(request: LearningPathRequest): Partial<LearningPathRecord> {
  // Three names differ between request and answer: `displayMeta` becomes `displayPosition`,
  // `eventType` becomes `type`, and a certificate's `units` become `unitIds`. The trip through
  // JSON drops `undefined` values, as sending would.
  return JSON.parse(
    JSON.stringify({
      ...request,
      units: request.units.map(({ displayMeta, events, ...unit }) => ({
        ...unit,
        displayPosition: displayMeta,
        events: events.map(({ eventType, ...event }) => ({ ...event, type: eventType })),
      })),
      actions: request.actions.map(({ certificateData, ...action }) => ({
        ...action,
        certificateData: certificateData && { ...certificateData, unitIds: certificateData.units },
      })),
    }),
  ) as Partial<LearningPathRecord>;
}

describe('learning paths', () => {
  it('are the same after they were saved unchanged', () => {
    const path = read(aPath());
    // Reads, writes, stores and reads again. Path id and meta aren't taken from the request here:
    // `aPath` supplies the same ones both times.
    expect(read(aPath(stored(toUpdateLearningPathRequest(path))))).toEqual(path);
    // The sample has two events, 100 and 101, both on the first unit. A request for a new path
    // must carry neither id.
    const eventIds = toCreateLearningPathRequest(path).units.flatMap((unit) => unit.events.map((event) => event.id));
    expect(eventIds).toEqual([undefined, undefined]);
  });

  it('know their categories, which know them, and the names behind certificate ids', () => {
    const path = read(aPath({ categories: [5, 6] }));
    // Category 6 isn't in the list of known ones, so it is left out without an error.
    expect(path.categories.map((category) => category.id)).toEqual([5]);
    expect(path.categories[0].members).toEqual([path]);
    // The joining works on a copy: the category handed in must not gain a member.
    expect(cooking.members).toEqual([]);
    expect(path.actions[0].certificateAction).toMatchObject({
      certificate: { id: 30, name: 'Urkunde' },
      units: [{ id: 11, name: 'Topf' }],
    });
    // An unknown template keeps its id and gets an empty name, so the reference isn't lost.
    expect(fromLearningPathResponse(aPath(), [], []).actions[0].certificateAction?.certificate).toEqual({ id: 30, name: '' });
  });

  // A valid unit is the base for the cases below, so that each has a single wrong value and fails
  // for that reason alone. The casts let the wrong values past the type check.
  const [unit] = aPath().data.units;
  it.each([
    ['Type not mapped', { units: [{ ...unit, referenceType: 'folder' as 'panel' }] }],
    ['Type not mapped', { units: [{ ...unit, events: [{ id: 1, type: 'party' as 'completion', conditions: [] }] }] }],
    [
      'Comparison does not exist',
      {
        units: [
          { ...unit, events: [{ id: 1, type: 'completion' as const, conditions: [{ ...conditions[0], comparator: 'ge' as 'gte' }] }] },
        ],
      },
    ],
  ])('fail with "%s" rather than lose a part', (message, fields) => {
    // The message serves twice, in the title of the test and as text the error must contain.
    expect(() => read(aPath(fields))).toThrow(message);
  });

  it('fail without meta', () => {
    expect(() => read({ ...aPath(), meta: undefined })).toThrow('Meta is missing but required for this transformation');
  });
});
