/*
 * Sends requests as several logged-in people to one test backend and judges by status, answer text
 * and stored records what rules and roles let each of them do. The tests share a single store, so
 * a rule, tile or group that one of them leaves behind is there for the next, and some clean up at
 * their end for that reason. Set-up writes go straight into the store, past the rights, while what
 * is under test goes through a person's requests. Where a refusal is expected, a counterpart often
 * shows that the same kind of request works for somebody else.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import type { CalendarEventRecord } from '../../app/model/mappers/records/calendar.record';
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import type { GridAnswer } from '../../app/model/mappers/records/grid.record';
import type { PolicyRuleRecord } from '../../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../../app/model/options/policy-enums';
import { type PolicyActionValue, PolicyActionTable } from '../../app/model/users/policy-tables';
import { Boards, knownGrids } from '../boards/boards';
import type { StoredClicks } from '../boards/clicks';
import type { Exercise } from '../exercises/exercise';
import type { StoredAllocation } from '../learning/learning-paths';
import { addFile, type StoredFile } from '../media/files';
import { logIn, type TestPerson } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { personId } from '../world/people';
import type { Person } from './people';
import { BoardFiller, shows, speaks, tileAt } from '../world/tiles';

/** Stands in all that three people may neither read nor change. */
const secret = 'Schatzkarte';

/**
 * Awaited at the top level because the bodies of the describe blocks already read the store while
 * tests are collected, before any hook runs.
 */
const backend = await startTestBackend();
/**
 * Reads and writes the store that the backend answers from, so a change made through it shows in
 * the next request.
 */
const boards = new Boards(backend.store);
/**
 * Promise.all keeps the order of the names, which the destructuring relies on. The cast gives the
 * mapped array its fixed length.
 */
const [tom, emil, lena, anna] = (await Promise.all(
  ['Tom Krause', 'Emil Kraft', 'Lena Vogt', 'Anna Berg'].map((name) => logIn(backend, name)),
)) as [TestPerson, TestPerson, TestPerson, TestPerson];

/**
 * Keys the requests and the expected outcomes of the table of rights below. A row may leave out a
 * deed that it says nothing about.
 */
type Deed = 'create' | 'resize' | 'recolor';
/**
 * A rule that carries every action in the table decides whatever is asked, so nothing falls
 * through to a rule further up or to the role.
 */
const all = PolicyActionTable.map(({ value }) => value);

/**
 * Has the order of the parameters of `ask`, so that it can be spread into the call.
 */
type Request = [method: string, path: string, body?: unknown];

describe('what a rule keeps from somebody', () => {
  let requests: Request[];

  // The requests contain ids that exist only once the tiles have been filled in, so the list is
  // built here and not in the body of the describe block.
  beforeAll(() => {
    const filler = new BoardFiller(backend.store);
    const page = { picture: 'wrapped-gift', text: secret } as const;
    // The same text stands on the face of the tile and on its page, so a leak of either one is
    // noticed. The cast keeps the place a pair; it would otherwise widen to an array of numbers.
    const tile = { ...shows(secret, 'wrapped-gift', page), place: [4, 0] as [number, number] };
    // Ids come back in the order of the tiles: the first has a board behind it, the second is
    // about to be deleted.
    const [id = 0, deleted = 0] = filler.fill(knownGrids.home, [
      { ...tile, board: { tiles: [shows(`${secret} innen`, 'wrapped-gift', page)] } },
      { ...tile, place: [4, 1] },
    ]);
    const rules = backend.store.records<PolicyRuleRecord>('policy rules');
    // Two panels times three people make six rules. With SelfAndChildren a rule counts for the
    // panel itself and, through the inherited rules in `Rights`, for whatever lies behind its
    // board.
    for (const panelId of [id, deleted])
      for (const person of [101, 6, 3])
        rules.put({
          id: rules.nextId(),
          subject: { userId: personId(person), groupId: null },
          approval: Approval.Deny,
          inheritance: Inheritance.SelfAndChildren,
          actions: all,
          target: { panelId },
        });
    // The record is copied before it is removed, and it keeps its id, so the rules put above still
    // apply to it among the deleted panels.
    boards.deletedPanels.put(boards.panels.get(deleted)!);
    boards.panels.remove(deleted);

    const gridId = boards.panels.get(id)!.navigationGridId!;
    // No rule names this inner tile. Whatever is refused on it is refused because of the panel
    // that leads to its board.
    const inner = boards.panels.where('parentGridId', gridId)[0]!.id;
    // From one that is closed people got to one that everybody sees.
    const clicks = backend.store.records<StoredClicks>('clicks');
    // Noon on the first of January lies between the start and end times in the statistics requests
    // below, so the click falls into the period they ask for.
    clicks.put({ id: 'via link', panelId: inner, linkedPanelId: tileAt(boards, 'Familie').id, hour: '2020-01-01T12:00:00Z', count: 1 });
    const contentOf = ([first]: ContentDescriptorRecord[]) => first!.layoutContent.cells[0]!.content.id;
    // A panel has separate contents for its page and its face. Both ids are collected, as contents
    // can be asked for by id without naming their panel.
    const [contentId, faceId] = [contentOf(boards.pages.get(inner)!.pages), contentOf(boards.panels.get(inner)!.panelContentDescriptors)];
    const template = {
      id: 1,
      name: secret,
      isShared: false,
      page: boards.pages.get(inner)!.pages[0],
      meta: boards.panels.get(inner)!.meta,
    };
    // Carries the text in its name and brings the page of the inner tile with it, so the list of
    // templates and the use of template 1 are further ways to what is hidden.
    backend.store.records('page templates').put(template);

    // One place is on the closed board and one on board 1. Copying out of the closed board and
    // putting something into it are thereby tried separately.
    const here = { parentGridId: gridId, row: 0, column: 5 };
    const elsewhere = { parentGridId: 1, row: 9, column: 0 };
    // The order matters for the person who may do all this: a calendar view or navigation grid is
    // put before it is deleted, the inner tile is deleted before it is restored, and the deleted
    // panel is read before it is removed for good.
    requests = [
      ['GET', `core/grids/${gridId}`],
      ['GET', `core/panels/${inner}`],
      ['GET', `core/panels/${inner}/pagecontents`],
      ['GET', `core/panels/${id}/data?includeAll=true`],
      ['GET', `core/panels?gridId=${gridId}`],
      ['GET', `core/panels?name=${secret}`],
      ['GET', 'core/panels/names'],
      ['GET', 'core/panels/deleted'],
      ['GET', `core/panels/deleted/${deleted}/pagecontents`],
      ['GET', `core/panels/linked-panel-ids/${inner}`],
      ['GET', `core/contents/${contentId}`],
      ['GET', `core/contents/mapped?ids=${contentId},${faceId}`],
      ['GET', `core/history/panel/${inner}`],
      ['GET', `core/statistics/clicks/${gridId}?includeSubLevels=true&startTime=2020-01-01&endTime=2020-01-02`],
      ['GET', 'core/statistics/clicks/1?includeSubLevels=true&startTime=2020-01-01&endTime=2020-01-02'],
      ['GET', 'core/templates/pages'],
      ['POST', 'core/templates/pages', { index: 0, panelId: inner, isShared: true, name: 'Mein' }],
      ['PATCH', 'core/panels/1/pagecontents/template/1?positionIndex=0'],
      ['POST', 'core/panels/copy', { ...elsewhere, sourcePanelId: inner, includeAll: true }],
      ['POST', 'core/panels', here],
      ['POST', 'core/panels/copy', { ...here, sourcePanelId: 1, includeAll: false }],
      ['PUT', 'core/panels/move', { ...elsewhere, sourcepanelId: inner }],
      ['PUT', `core/panels/${inner}/parentgrid`, { parentGridId: gridId }],
      ['PUT', `core/panels/${inner}/position`, { row: 0, column: 0 }],
      ['PUT', `core/panels/${inner}/name`, { name: secret }],
      ['PUT', `core/panels/${inner}/settings`, boards.panels.get(inner)!.settings],
      ['PUT', `core/panels/${inner}/panelcontent`, []],
      ['PUT', `core/panels/${inner}/pagecontent`, []],
      ['PUT', `core/panels/${inner}/linkedpanel`, {}],
      ['PUT', `core/panels/${inner}/calendar-view`, { calendarId: 1, viewType: 1, allowDateChange: true, showDateRange: true }],
      ['DELETE', `core/panels/${inner}/calendar-view`],
      ['POST', `core/panels/${inner}/navigation-grid`, { rows: 1, columns: 1 }],
      ['DELETE', `core/panels/${inner}/navigation-grid`],
      ['POST', `ai/panels/${inner}/tasks`, { gridId: 1, row: 9, column: 1 }],
      ['PUT', `core/grids/${gridId}`, { rows: 1, cols: 1, editingRows: 0, editingColumns: 0, gridAccessibilitySettings: {} }],
      ['PUT', `core/grids/${gridId}/grid-design`, { templateId: 1, gridBackground: {} }],
      ['DELETE', `core/grids/${gridId}/grid-design`],
      ['POST', 'core/grid-view-entries', { sourceGridId: gridId, targetGridId: 1, targetRow: 0, targetColumn: 0 }],
      ['DELETE', `core/panels/${inner}`],
      ['PUT', `core/panels/${inner}/restore`],
      ['DELETE', `core/recycle-bin/panel/${deleted}`],
    ];
  });

  it('leaves its tile on the board of a viewer, with nothing on it', async () => {
    const boardFor = async (person: TestPerson) =>
      (await person.ask('GET', `core/grids/${knownGrids.home}?excludePanelsOutOfBounds=false`)).body as GridAnswer;
    const [seen, whole] = [await boardFor(tom), await boardFor(anna)];
    // The second value guards the first: the text really is on the board, so its absence for the
    // viewer comes from the rule and not from an empty answer.
    expect([seen, whole].map((board) => JSON.stringify(board).includes(secret))).toEqual([false, true]);
    // Compares the boards behind the tiles one by one and in order, so the closed tile must
    // neither vanish nor lose its link.
    expect(seen.data.panels.map(({ navigationGridId }) => navigationGridId)).toEqual(
      whole.data.panels.map(({ navigationGridId }) => navigationGridId),
    );
  });

  it('reaches him by no address', async () => {
    // Failures are gathered and compared at the end, so that one run names all of them and not
    // just the first.
    const leaks: unknown[] = [];
    for (const [method, path, body] of requests)
      for (const [name, person] of Object.entries({ tom, emil, lena })) {
        const answer = await person.ask(method, path, body);
        // A list may well be answered with 200 and merely omit what is hidden, so reading is
        // judged by the text. Anything that would change something has to be refused outright.
        const isKept = method === 'GET' ? !JSON.stringify(answer.body).includes(secret) : [403, 404].includes(answer.status);
        // A GET that fails with 500 contains no secret and would count as kept, so server errors
        // are reported separately.
        if (!isKept || answer.status >= 500) leaks.push([name, method, path, answer.status]);
      }
    expect(leaks).toEqual([]);
    // Each of them is a request that works for others.
    const broken: unknown[] = [];
    // Comes after the three others because these requests really change and delete things. Run
    // earlier, it would remove the inner tile, and a later 404 would prove nothing about rights.
    for (const [method, path, body] of requests) {
      const { status } = await anna.ask(method, path, body);
      if (status >= 300) broken.push([method, path, status]);
    }
    expect(broken).toEqual([]);
  });
});

describe('a restricted editor', () => {
  it('changes what is entrusted to him, and nothing else', async () => {
    const entrusted = tileAt(boards, 'Essen und Trinken');
    const others = tileAt(boards, 'Familie');
    const place = { row: 8, column: 0 };
    // Serves as the source of an exercise for both new tiles, so that changing one can be tried on
    // each board.
    const exercisePages = boards.pages.get(tileAt(boards, 'Lernen', 'Aufgaben', 'Übung').id)!.pages;
    // Stores pages made from the source under the new tile's id and hands back their first
    // exercise, whose id the PATCH request needs.
    const exerciseOn = (id: number): Exercise => {
      const pages = boards.ownRecords.ofPages(exercisePages);
      boards.pages.put({ id, pages });
      return boards.ownRecords.exercisesOf(pages)[0]!;
    };
    // The tile is renamed and emptied before it is deleted, and deleted before it is removed from
    // the recycle bin, since on the entrusted board each step has to succeed.
    const requestsFor = (id: number, parentGridId: number, { id: exerciseId, title, library, params }: Exercise): Request[] => [
      ['PATCH', `h5p/${exerciseId}`, { library, params: { metadata: { title }, params } }],
      [
        'POST',
        'core/learningpath/learning-path-allocation',
        { gridId: parentGridId, ...place, studentGuid: personId(101), learningPathId: 1 },
      ],
      ['PUT', `core/panels/${id}/name`, { name: 'Neu' }],
      ['PUT', `core/panels/${id}/pagecontent`, []],
      ['POST', 'core/panels', { parentGridId, ...place }],
      ['DELETE', `core/panels/${id}`],
      ['DELETE', `core/recycle-bin/panel/${id}`],
    ];
    // Both rounds send the same seven requests and differ only in the board: all are answered with
    // 200 on the entrusted one and with 403 on the other.
    for (const [{ navigationGridId }, status] of [
      [entrusted, 200],
      [others, 403],
    ] as const) {
      const gridId = navigationGridId!;
      const [id = 0] = new BoardFiller(backend.store).fill(gridId, [speaks('Zum Üben', 'droplet')]);
      // Method and path are compared along with the status, so that a failure names the request it
      // belongs to.
      for (const [method, path, body] of requestsFor(id, gridId, exerciseOn(id)))
        expect([method, path, (await emil.ask(method, path, body)).status]).toEqual([method, path, status]);
      // What the board announces to the application has to agree with how creating a panel on it
      // was just answered.
      expect((await emil.ask('GET', `core/grids/${gridId}`)).body).toMatchObject({ meta: { canCreatePanels: status === 200 } });
    }
  });

  it('takes back a tile that he has made for nothing, and none that leads somewhere', async () => {
    const { id: panelId, navigationGridId } = tileAt(boards, 'Essen und Trinken');
    const rules = backend.store.records<PolicyRuleRecord>('policy rules');
    // Takes away deleting alone, on the tile and behind it. He can still create there, and a
    // deletion that succeeds below can't rest on a right to delete.
    const rule = rules.put({
      id: rules.nextId(),
      subject: { userId: personId(6), groupId: null },
      approval: Approval.Deny,
      inheritance: Inheritance.SelfAndChildren,
      actions: ['Delete'],
      target: { panelId },
    });
    // Makes a new tile for each call and returns its path. Both calls use the same cell, which the
    // deletion of the first tile has freed by then.
    const make = async () => {
      const { body } = await emil.ask('POST', 'core/panels', { parentGridId: navigationGridId, row: 8, column: 1 });
      return `core/panels/${(body as { data: { id: number } }).data.id}`;
    };
    expect((await emil.ask('DELETE', await make())).status).toBe(200);
    const link = await make();
    // With a link the tile is no longer one made for nothing, so the rule against deleting applies
    // and the next request is refused.
    await emil.ask('PUT', `${link}/linkedpanel`, { linkedPanelId: panelId, overridePanelContent: false, panelAction: 'LINK_PANEL' });
    expect((await emil.ask('DELETE', link)).status).toBe(403);
    // The store outlives the test, and the rule would go on forbidding deletions behind this tile.
    rules.remove(rule.id);
  });

  it('leaves alone what everybody uses', async () => {
    const layout = { name: 'Zwei Spalten', rowTemplate: '1fr', columnTemplate: '1fr 1fr', cells: [], isShared: true };
    // Made by somebody else and shared, so it is not the restricted editor's own layout that he
    // tries to change.
    const { data } = (await lena.ask('POST', 'core/templates/layouts', layout)).body as { data: { id: number } };
    const [stored] = backend.store.records<CalendarEventRecord>('calendar events').all() as [CalendarEventRecord];
    // A new event is sent without an id; the remaining fields are those of an event that is known
    // to be valid.
    const { id: _, ...event } = stored;
    const requests: Request[] = [
      ['PATCH', `core/templates/layouts/${data.id}`, { name: 'Meins' }],
      ['DELETE', `core/templates/layouts/${data.id}`],
      ['DELETE', 'core/templates/panels/1'],
      ['DELETE', 'core/surveys/1'],
      ['PUT', 'core/calendars/1', { name: 'Meiner', showTimeInPanelText: true }],
      ['DELETE', 'core/recycle-bin'],
      ['POST', 'core/calendar-events', event],
      ['PUT', `core/calendar-events/${stored.id}`, stored],
      ['DELETE', `core/calendar-events/${stored.id}`],
      ['DELETE', `core/calendar-recurrence-rules/${backend.store.records<{ id: number }>('calendar rules').all()[0]?.id}`],
      ['PUT', `core/panels/${stored.panelId}/name`, { name: 'Meiner' }],
      ['DELETE', 'core/learningpath/learning-path/1'],
      ['DELETE', 'core/certification-templates/delete-fully/1'],
    ];
    for (const [method, path, body] of requests) expect([path, (await emil.ask(method, path, body)).status]).toEqual([path, 403]);
    // The same event and the same layout can be changed by her, so the refusals above depend on
    // who asks. It also shows that neither was deleted.
    expect((await lena.ask('PUT', `core/calendar-events/${stored.id}`, stored)).status).toBe(200);
    expect((await lena.ask('PATCH', `core/templates/layouts/${data.id}`, { name: 'Spalten' })).status).toBe(200);
  });
});

describe('whatever is sent, it stays as it was', () => {
  // These constants are looked up while the tests are collected, because the rows below need the
  // ids before any test runs.
  const { store } = backend;
  const { id: panelId } = tileAt(boards, 'Lernen', 'Aufgaben', 'Übung');
  const [exercise] = boards.ownRecords.exercisesOf(boards.pages.get(panelId)!.pages);
  const path = store.records<StoredAllocation>('learning path allocations').get(1)!;
  const participant = store.records<Person>('people').get(personId(101))!;
  const [administrator, sound] = [personId(1), store.records<StoredFile>('files').where('kind', 'audios')[0]!];
  // The path of a portrait serves as the id of a file here, so a picture that is in use can be
  // named at the address meant for audios.
  const portrait = store.records<Person>('people').get(administrator)!.picturePath!;
  // Spread over a person's record, it asks for all stored roles, a group and a right in a single
  // request.
  const asAdministrator = { roles: store.records('roles').all(), groups: [{ id: 'group-management' }], rights: [{ id: 'any' }] };
  const group = { name: 'Meine', description: '' };
  const hearing = { isAvailable: true, disableTimeOut: 1, voiceOutput: {}, voiceControl: {}, gestureControl: {}, accessibleNavigation: {} };

  // The first three entries of a row say who asks and which record is watched; the rest is the
  // request itself.
  it.each<[who: string, kind: string, id: string | number, ...request: Request]>([
    ['Miriam Sommer', 'people', participant.id, 'PUT', `core/admin/students/${participant.id}`, { ...participant, ...asAdministrator }],
    ['Miriam Sommer', 'people', participant.id, 'POST', `core/admin/students/${participant.id}/groups`, ['group-management']],
    ['Miriam Sommer', 'groups', 'group-management', 'PUT', 'core/admin/student-groups/group-management', group],
    ['Miriam Sommer', 'groups', 'group-management', 'DELETE', 'core/admin/student-groups/group-management'],
    ['Miriam Sommer', 'accessibility configs', administrator, 'PUT', `core/admin/users/${administrator}/accessibility-config`, hearing],
    ['Lena Vogt', 'people', participant.id, 'PUT', `core/admin/students/${participant.id}`, { ...participant, firstName: 'Tim' }],
    ['Lena Vogt', 'files', sound.id, 'DELETE', `core/contents/audios/${sound.id}/full-delete`],
    ['Anna Berg', 'files', sound.id, 'DELETE', `core/contents/audios/${sound.id}/full-delete`],
    ['Anna Berg', 'files', portrait, 'DELETE', `core/contents/audios/${portrait}/full-delete`],
    [
      'Emil Kraft',
      'exercises',
      exercise!.id,
      'PATCH',
      `h5p/${exercise!.id}`,
      { library: exercise!.library, params: { metadata: {}, params: {} } },
    ],
    ['Emil Kraft', 'learning path allocations', 1, 'PUT', 'core/learningpath/learning-path-allocation/1', { ...path, row: 0 }],
    ['Emil Kraft', 'learning path allocations', 1, 'DELETE', 'core/learningpath/learning-path-allocation/1'],
    ['Emil Kraft', 'learning path allocations', 2, 'POST', 'core/learningpath/learning-path-allocation', path],
    ['Oskar Lindner', 'people', personId(4), 'PUT', `core/admin/users/${personId(4)}`, { ...participant, ...asAdministrator }],
    ['Tom Krause', 'people', participant.id, 'PUT', `core/admin/students/${participant.id}`, { ...participant, ...asAdministrator }],
  ])('%s can’t change %s %s by %s %s', async (name, kind, id, ...request) => {
    store.records<StoredFile>('files').change(sound.id, { uploadedAt: '2026-01-01' }); // nobody is about to use it
    // Taken after the date is changed, so that this change isn't mistaken for an effect of the
    // request.
    const before = store.records(kind).get(id);
    const { status } = await (await logIn(backend, name)).ask(...request);
    // The status is otherwise left open: a request may succeed while the forbidden part of it is
    // ignored. What counts is the record afterwards.
    expect(status).not.toBe(500);
    const after = store.records(kind).get(id);
    // Compares the fields that the record had before. Where there was no record with this id, none
    // may have appeared.
    if (before) expect(after).toMatchObject(before);
    else expect(after).toBeUndefined();
  });

  it('but for those whose work it is', async () => {
    // A file of its own to which nothing refers, so that deleting it harms no other test.
    const unused = addFile(store, 'audios', 'Alt.mp3', Buffer.from('ID3'));
    store.records<StoredFile>('files').change(unused.id, { uploadedAt: '2026-01-01' });
    const { library, params, title } = exercise!;
    // Follows the refused attempts because these take effect: groups are renamed, and allocation 1
    // is changed and then deleted.
    const requests: [who: string, ...request: Request][] = [
      ['Miriam Sommer', 'PUT', `core/admin/users/${participant.id}/accessibility-config`, hearing],
      ['Miriam Sommer', 'POST', `core/admin/students/${participant.id}/groups`, ['group-garden']],
      ['Miriam Sommer', 'PUT', 'core/admin/student-groups/group-garden', group],
      ['Karim Yilmaz', 'PUT', 'core/admin/groups/group-management', group],
      ['Lena Vogt', 'PATCH', `h5p/${exercise!.id}`, { library, params: { metadata: { title }, params } }],
      ['Lena Vogt', 'PUT', 'core/learningpath/learning-path-allocation/1', path],
      ['Lena Vogt', 'DELETE', 'core/learningpath/learning-path-allocation/1'],
      ['Karim Yilmaz', 'DELETE', `core/contents/audios/${unused.id}/full-delete`],
    ];
    for (const [name, ...request] of requests)
      expect([name, request[1], (await (await logIn(backend, name)).ask(...request)).status]).toEqual([name, request[1], 200]);
    // A status of 200 alone wouldn't show that the record of the file is gone.
    expect(store.records('files').get(unused.id)).toBeUndefined();
  });
});

it('documents are for staff until they are released', async () => {
  // The id is chosen here and passed on to `addFile`, so that the panel can refer to the document
  // and the answers can be searched for it.
  const [guid, id] = ['0123456789abcdef01234567', tileAt(boards, 'Wetter').id];
  addFile(backend.store, 'documents', 'Entwurf.txt', Buffer.from(secret), guid);
  // Gives one boolean for each of the four addresses, in their order: true if the answer contains
  // the id, the text or the name of the document.
  const read = async (person: TestPerson) => {
    const paths = [`panels/${id}`, `panels/${id}/data`, `files/documents/${guid}`, `files/information/documents/${guid}`];
    const answers = await Promise.all(paths.map((path) => person.ask('GET', `core/${path}`)));
    return answers.map(({ body }) => new RegExp(`${guid}|${secret}|Entwurf`).test(JSON.stringify(body)));
  };
  const attach = (isPubliclyDownloadable: boolean) =>
    boards.panels.change(id, { attachments: [{ id: 1, documentGuid: guid, isPubliclyDownloadable }] });
  attach(false);
  // While the document isn't released, the viewer finds no trace of it at the four addresses, and
  // the staff member finds it at each of them.
  expect([await read(tom), await read(lena)]).toEqual([Array(4).fill(false), Array(4).fill(true)]);
  attach(true);
  // Release opens the panel, the file and its information to the viewer. The second value stays
  // false: the data of the panel still don't mention the document to him.
  expect(await read(tom)).toEqual([true, false, true, true]);
});

it('only those who look after people are told how to reach them', async () => {
  const about = { eMail: 'tom@example.org', birthday: '2001-02-03', telephoneNumber: '0123 456' };
  backend.store.records<Person>('people').change(personId(101), about);
  const miriam = await logIn(backend, 'Miriam Sommer');
  // Looks him up in a list of people, as both addresses below return one. If he were missing, the
  // result would be undefined and the comparison would fail.
  const readTom = async (person: TestPerson, path: string) =>
    ((await person.ask('GET', `core/admin/${path}`)).body as Person[]).find(({ id }) => id === personId(101));
  for (const path of ['students', 'student-groups/group-workshop/member']) {
    expect(await readTom(miriam, path)).toMatchObject(about);
    // He stays in the list under his name. The withheld fields have to be null; toMatchObject
    // wouldn't accept them being left out.
    expect(await readTom(lena, path)).toMatchObject({ firstName: 'Tom', eMail: null, birthday: null, telephoneNumber: null });
  }
  // The same person who was told everything about a participant gets no address for this user.
  const [user] = (await miriam.ask('GET', 'core/admin/users')).body as Person[];
  expect(user).toMatchObject({ lastName: 'Berg', eMail: null });
});

/** The right on a panel, given piece by piece, and what follows for the board behind it. */
it.each<
  [
    string,
    { actions: PolicyActionValue[]; inheritance: Inheritance; approval?: Approval; group?: string }[],
    Partial<Record<Deed, boolean>>,
  ]
>([
  [
    'the panel alone: what he made there would stay empty',
    [{ actions: all, inheritance: Inheritance.Self }],
    { create: false, resize: false },
  ],
  ['making panels alone', [{ actions: ['Create'], inheritance: Inheritance.SelfAndChildren }], { create: false }],
  [
    'making and filling them',
    [{ actions: ['Create', 'Update'], inheritance: Inheritance.SelfAndChildren }],
    { create: true, resize: false },
  ],
  [
    'the settings by one group, though another one forbids them',
    [
      { actions: ['UpdateGridSettings'], inheritance: Inheritance.SelfAndChildren, approval: Approval.Deny, group: 'group-older' },
      { actions: ['UpdateGridSettings'], inheritance: Inheritance.SelfAndChildren, group: 'group-newer' },
    ],
    { resize: true, recolor: true },
  ],
])('a restricted editor is entrusted with %s', async (_, given, expected) => {
  const filler = new BoardFiller(backend.store);
  // Each row gets a tile and a board of its own, so the rules of one row decide nothing in
  // another.
  const [id = 0] = filler.fill(knownGrids.home, [{ ...speaks('Werkstatt', 'droplet'), place: [9, 9], board: { tiles: [] } }]);
  const gridId = boards.panels.get(id)!.navigationGridId!;
  const people = backend.store.records<Person>('people');
  const { groups } = people.get(personId(6))!;
  // Rows without a group add nothing. The last row adds two, the one that forbids first and the
  // one that allows second.
  people.change(personId(6), { groups: [...groups, ...given.flatMap(({ group }) => (group ? { id: group, name: group } : []))] });
  const rules = backend.store.records<PolicyRuleRecord>('policy rules');
  // Allow comes before the spread, so a row's own approval replaces it. A rule is about either a
  // group or the person, and the other id is null.
  for (const { group, ...rule } of given)
    rules.put({
      approval: Approval.Allow,
      ...rule,
      id: rules.nextId(),
      subject: group ? { userId: null, groupId: group } : { userId: personId(6), groupId: null },
      target: { panelId: id },
    });
  // A copy under a new id, used by the new board, so that recoloring leaves the template it was
  // copied from alone.
  const template = boards.colorTemplates.put({ ...boards.colorTemplates.all()[0]!, id: boards.colorTemplates.nextId() });
  boards.grids.change(gridId, { design: { ...boards.grids.get(knownGrids.home)!.design!, templateId: template.id } });
  const { id: _id, ...colors } = template;
  const deeds: Record<Deed, Request> = {
    create: ['POST', 'core/panels', { parentGridId: gridId, row: 0, column: 0 }],
    resize: ['PUT', `core/grids/${gridId}`, { rows: 1, cols: 1, editingRows: 0, editingColumns: 0, gridAccessibilitySettings: {} }],
    recolor: ['PUT', `core/templates/panels/${template.id}`, colors],
  };
  // Creating needs 'Create' on the leading panel and the right to fill a new one. With Self, the
  // first holds, but nothing is inherited for the second, so the role decides and refuses.
  // 'Create' alone fails likewise; adding 'Update' covers 'UpdatePanelContent' and gives true.
  // 'Update' doesn't cover 'UpdateGridSettings', so resizing stays false. In the last row two
  // group rules on the same panel disagree, and one Allow is enough.
  for (const [deed, isAllowed] of Object.entries(expected)) {
    const { status } = await emil.ask(...deeds[deed as Deed]);
    expect([deed, status === 200]).toEqual([deed, isAllowed]);
  }
  // A row that doesn't mention creating expects false here, as nothing in it grants that.
  expect((await emil.ask('GET', `core/grids/${gridId}`)).body).toMatchObject({ meta: { canCreatePanels: !!expected.create } });
  // Later rows and tests use the same person. The rules may stay, since they target this row's
  // tile only.
  people.change(personId(6), { groups });
});

it('what people answer is kept from other participants', async () => {
  const mia = await logIn(backend, 'Mia Wolf');
  // The text is in the free answer, so its presence in any reply gives away what was written.
  const answer = { panelId: 1, surveyId: 1, name: '', answers: { 0: [0] }, textAnswers: { 0: [{ text: secret, index: 0 }] } };
  const { id } = (await mia.ask('POST', 'core/survey-answers', answer)).body as { id: number };
  const { id: logId } = (await mia.ask('POST', 'core/panel-logs', { panelId: 1 })).body as { id: number };
  const requests: Request[] = [
    ['GET', 'core/surveys'],
    ['GET', 'core/surveys/1'],
    ['GET', 'core/survey-answers'],
    ['GET', `core/panel-logs/${logId}`],
    ['PATCH', `core/survey-answers/${id}`, { answers: {}, textAnswers: {} }],
    ['DELETE', 'core/survey-answers/survey/1'],
    ['PUT', `core/panel-logs/${logId}/status`, { status: 'finished' }],
    ['PATCH', 'core/open-ended-question/evaluate/1', { points: 1 }],
    ['GET', 'core/learningpath/progress/participants?learningPathId=1&includeAll=true'],
  ];
  for (const [method, path, body] of requests) {
    const { status, body: text } = await tom.ask(method, path, body);
    // Being refused is enough for every request. A GET may also succeed if the text is missing
    // from it, whereas a PATCH answered with 200 gives false.
    expect([path, status >= 400 || (method === 'GET' && !JSON.stringify(text).includes(secret))]).toEqual([path, true]);
  }
  // Proves that the answer was stored at all, and that it has survived the other participant's
  // attempts to change and delete it.
  expect(JSON.stringify((await anna.ask('GET', 'core/surveys/1')).body)).toContain(secret);
});
