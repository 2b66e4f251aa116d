/*
 * Tests panels, boards, packages, copies, clicks and rules against one backend that runs for all
 * the tests. Requests go over HTTP as `anna` or `oskar`, while `Boards` and the record collections
 * read and change the same store directly, to prepare a case or to look at its result. What a test
 * leaves in the store is there for the next ones, so several put records back at their end or
 * compare with counts taken before. The order of the tests therefore matters.
 */
import { describe, expect, it } from 'vitest';
import type { PolicyRuleRecord } from '../../app/model/mappers/records/policy-rule.record';
import { ClickView, clicksAt, timesOf } from '../../app/admin/statistics/click-times';
import type { ClickFrequency } from '../../app/core/resources/administration/terminal-records';
import type { CalendarRecord } from '../../app/model/mappers/records/calendar.record';
import type { GridAnswer } from '../../app/model/mappers/records/grid.record';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { Approval, Inheritance } from '../../app/model/options/policy-enums';
import type { Person } from '../people/people';
import { rememberBoard } from '../people/private-boards';
import { FileUsage } from '../media/file-usage';
import type { StoredFile } from '../media/files';
import { logIn, type TestPerson } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { personId } from '../world/people';
import type { Exercise } from '../exercises/exercise';
import { Boards, newGrid, newPanel as emptyPanel, type StoredPanel } from './boards';
import { Clicks, type StoredClicks } from './clicks';
import type { PanelPackage } from './panel-packages';

const backend = await startTestBackend();
const anna = await logIn(backend, 'Anna Berg');
const oskar = await logIn(backend, 'Oskar Lindner');

/**
 * Goes over HTTP and not straight to the store, so that the history gets its entry too; the first
 * test expects it there.
 */
async function newPanel(column: number): Promise<number> {
  const { body } = await anna.ask('POST', 'core/panels', { parentGridId: 1, row: 5, column });
  return (body as { data: { id: number } }).data.id;
}

/**
 * Uploads a text file to a panel and links to it from the panel's first page. The panel needs a
 * page with a cell already. The upload goes over HTTP, but the link is written straight into the
 * store.
 */
async function attachAndLink(panelId: number): Promise<void> {
  const { panels, pages } = new Boards(backend.store);
  const attached = new FormData();
  attached.set('file', new Blob(['Plan']), 'Plan.txt');
  const headers = { authorization: `Bearer ${anna.tokens.access_token}` };
  await fetch(`${backend.address}/core/attachments/${panelId}`, { method: 'POST', headers, body: attached });
  // Read again after the upload, as only then is the new attachment, the last one, in the record.
  const { id: attachmentId } = panels.get(panelId)!.attachments.at(-1)!;
  const [page, ...others] = pages.get(panelId)!.pages;
  const [cell] = page!.layoutContent.cells;
  const content = { ...cell!.content, pictureWithContents: [{ boxedLinkContents: [{ attachmentId }] }] } as unknown as typeof cell.content;
  // The first page keeps just its first cell, with the link added to its content; the other pages
  // stay as they are. An exercise in that cell survives, which the callers need.
  pages.put({ id: panelId, pages: [{ ...page!, layoutContent: { ...page!.layoutContent, cells: [{ ...cell!, content }] } }, ...others] });
}

/** As far as they are attached to the panel itself: viewers see no others. */
function linkedDocuments(panelId: number): (string | undefined)[] {
  // Looks up each linked number among the attachments of this very panel and gives the name of the
  // file. So a copy yields 'Plan' only if its link was changed to the number of its own
  // attachment.
  const { panels, pages } = new Boards(backend.store);
  const { attachments } = panels.get(panelId)!;
  const text = JSON.stringify(pages.get(panelId)!.pages);
  return [...text.matchAll(/"attachmentId":(\d+)/g)].map(([, linked]) => {
    const { documentGuid = '' } = attachments.find(({ id }) => id === Number(linked)) ?? {};
    return backend.store.records<StoredFile>('files').get(documentGuid)?.name;
  });
}

describe('panels', () => {
  it('remembers what was done, and brings a deleted sub-board back', async () => {
    const id = await newPanel(0);
    await anna.ask('PUT', `core/panels/${id}/name`, { name: 'Neu' });
    const board = await anna.ask('POST', `core/panels/${id}/navigation-grid`, { rows: 2, columns: 3 });
    await anna.ask('DELETE', `core/panels/${id}/navigation-grid`);
    // As text, because the history keeps old and new values as text.
    const gridId = String((board.body as { data: { id: number } }).data.id);
    // Whoever still stands there puts nothing where nobody finds it.
    const lost = { parentGridId: Number(gridId), row: 0, column: 0 };
    const path = { ...lost, gridId: Number(gridId), studentGuid: personId(101), learningPathId: 1 };
    const view = { sourceGridId: 1, targetGridId: Number(gridId), targetRow: 0, targetColumn: 0 };
    const size = { rows: 3, cols: 3, editingRows: 0, editingColumns: 0, gridAccessibilitySettings: {} };
    // Five ways to put something on a board or to change it, all of which must fail once its panel
    // has let go of it. The address is compared along with the status, so a failure tells which
    // request it was.
    for (const [method, address, sent] of [
      ['POST', 'panels', lost],
      ['POST', 'learningpath/learning-path-allocation', path],
      ['POST', 'grid-view-entries', view],
      ['PUT', `grids/${gridId}`, size],
      ['PUT', `grids/${gridId}/grid-design`, { templateId: 1, gridBackground: {} }],
    ] as const)
      expect([address, (await anna.ask(method, `core/${address}`, sent)).status]).toEqual([address, 404]);
    // The newest entry comes first. The array has to match in length as well, so the refused
    // requests above must not have left entries.
    const { body: history } = await anna.ask('GET', `core/history/panel/${id}`);
    expect(history).toMatchObject([
      { action: 'navigationgrid', changes: [{ field: 'NavigationGridId', oldValue: gridId, newValue: null }] },
      { action: 'navigationgrid', changes: [{ field: 'NavigationGridId', oldValue: null, newValue: gridId }] },
      { action: 'name', httpMethod: 'PUT', user: { firstName: 'Anna', lastName: 'Berg' }, changes: [{ field: 'Name', newValue: 'Neu' }] },
      { action: 'panels', httpMethod: 'POST', panelId: id },
    ]);
    // Undoes the newest entry, the removal of the board. The panel gets the board back under its
    // old number, and the same request that was refused with 404 before now succeeds.
    await anna.ask('POST', `core/history/${(history as { id: number }[])[0]?.id}`);
    const { body: panel } = await anna.ask('GET', `core/panels/${id}`);
    expect(panel).toMatchObject({ data: { navigationGridId: Number(gridId) } });
    expect((await anna.ask('POST', 'core/panels', lost)).status).toBe(200);
    await anna.ask('DELETE', `core/panels/${id}`);
    const openBoard = async () => (await anna.ask('GET', `core/grids/${gridId}`)).status;
    // With its panel deleted, nothing leads to the board any more, so it can't be opened until
    // somebody's own board begins there.
    expect(await openBoard()).toBe(404);
    // Where somebody once began, staff find it by his name.
    rememberBoard(backend.store, { id: 'somebody', name: 'Mona', rootGridId: Number(gridId) });
    expect(await openBoard()).toBe(200);
    expect((await anna.ask('PUT', `core/panels/${id}/restore`)).status).toBe(200);
  });

  it('takes a panel with its music, its documents, its exercises and the boards behind it out of a package again', async () => {
    const { panels, pages, ownRecords } = new Boards(backend.store);
    const exercises = backend.store.records<Exercise>('exercises');
    // Panel 1 borrows pages with an exercise from another panel. `attachAndLink` has to come after
    // this, or its link would be overwritten.
    pages.put({ ...pages.holding('pages', '"h5pTaskContent":{')[0]!, id: 1 });
    const exercisesOf = (panelId: number) => ownRecords.exercisesOf(pages.get(panelId)!.pages);
    const [exercise] = exercisesOf(1);
    const musicOf = (panelId: number) => ownRecords.audios.get(panels.get(panelId)!.settings.backgroundAudio!)!;
    const { backgroundAudio } = panels.where('name', 'Unsere Werkstatt')[0]!.settings;
    panels.change(1, { settings: { ...panels.get(1)!.settings, backgroundAudio } });
    await attachAndLink(1);
    const surveys = backend.store.records<{ id: number; name: string; questions: { id: number }[] }>('surveys');
    const lists = backend.store.records<{ id: number; name: string }>('lists');
    const [survey, list] = [surveys.all()[0]!, lists.all()[0]!];
    // The largest whole number that can be counted on exactly. If unpacking took it over, the next
    // number would no longer be reliable.
    surveys.put({ ...survey, questions: survey.questions.map((question) => ({ ...question, id: Number.MAX_SAFE_INTEGER })) });
    // Inserts a survey and a list before the first picture content, and `$&` puts the text that
    // was found back behind them. This relies on the content that `attachAndLink` has written.
    const nameBoth = (text: string) =>
      text.replace(
        '"pictureWithContents":[{',
        `"surveyContent":{"surveyId":${survey.id},"name":"x"},"listContents":[{"listId":${list.id},"name":"x"}],$&`,
      );
    pages.put(JSON.parse(nameBoth(JSON.stringify(pages.get(1)))) as NonNullable<ReturnType<typeof pages.get>>);
    const headers = { authorization: `Bearer ${anna.tokens.access_token}` };
    // Packed before anything is removed or renamed below, so the package holds the state that is
    // expected back.
    const packed = await (await fetch(`${backend.address}/core/panels/1/data?includeAll=true`, { headers })).blob();
    const id = await newPanel(1);
    const form = new FormData();
    form.set('file', packed, 'Essen.ksp');
    const unpack = (body: FormData) => fetch(`${backend.address}/core/panels/${id}/data`, { method: 'PUT', headers, body });
    // All its files have been deleted for good meanwhile.
    const { files } = JSON.parse(await packed.text()) as { files: { id: string }[] };
    const records = backend.store.records<StoredFile>('files');
    // With files and exercise gone from the store, they can come back from the package only.
    for (const file of files) records.remove(file.id);
    exercises.remove(exercise.id);
    // As on another machine, where the same numbers mean something else.
    surveys.put({ ...survey, name: 'Ganz anders' });
    lists.put({ ...list, name: 'Auch anders' });
    await unpack(form);
    // The numbers in the unpacked pages must lead to records with the packed names. Had the old
    // numbers been kept, they would now lead to 'Ganz anders' and 'Auch anders'.
    const named = JSON.stringify(pages.get(id)!.pages);
    const nameOf = (records: Pick<typeof lists, 'get'>, field: string) =>
      records.get(Number(new RegExp(`"${field}":(\\d+)`).exec(named)?.[1]))?.name;
    expect([nameOf(surveys, 'surveyId'), nameOf(lists, 'listId')]).toEqual([survey.name, list.name]);
    // A number without a next one, taken over, would be that of all questions to come.
    const ownSurveys = surveys.all();
    // The last survey is the one that unpacking has added. Its questions must have got numbers of
    // their own, not the huge one from the package.
    expect(Math.max(...ownSurveys.at(-1)!.questions.map((question) => question.id))).toBeLessThan(1000);
    expect(exercisesOf(id)).toMatchObject([{ title: exercise.title, params: exercise.params }]);
    exercises.put(exercise);
    // Without files in the package the next check would pass without proving anything.
    expect(files.length).toBeGreaterThan(5);
    expect(files.filter(({ id }) => !records.get(id))).toEqual([]);
    expect(files.map((file) => file.id)).toContain(musicOf(1).content.file);
    // The music has the same content, and so the same file, but a record of its own, so that
    // changing one panel's music leaves the other's alone.
    expect([musicOf(id).content, musicOf(id).id === musicOf(1).id]).toEqual([musicOf(1).content, false]);
    const whole = JSON.parse(await packed.text()) as PanelPackage;
    const nameless = { ...whole.named!.surveys[0], meta: undefined };
    // Each round spoils one part of an otherwise good package: a panel without its fields, a
    // survey without `meta`, a calendar without its view. All must be refused with 400.
    for (const part of [{ panel: {} }, { named: { surveys: [nameless], lists: [] } }, { calendar: { view: {}, calendars: [] } }]) {
      const broken = new FormData();
      broken.set('file', new Blob([JSON.stringify({ ...whole, ...part })]), 'Kaputt.ksp');
      expect((await unpack(broken)).status).toBe(400);
    }

    const { body: source } = await anna.ask('GET', 'core/panels/1');
    const { body: copy } = await anna.ask('GET', `core/panels/${id}`);
    const [from, to] = [source, copy].map((answer) => (answer as { data: { name: string; navigationGridId: number } }).data);
    // The name comes from the package, but the place stays that of the panel it was unpacked into,
    // row 5 and column 1.
    expect(to).toMatchObject({ name: from?.name, row: 5, column: 1 });
    const boards = await Promise.all([from, to].map((panel) => anna.ask('GET', `core/grids/${panel?.navigationGridId}`)));
    const names = boards.map(({ body }) => (body as { data: { panels: { name: string }[] } }).data.panels.map(({ name }) => name));
    // The boards are different ones with the same tiles. The check after it makes sure that two
    // empty lists haven't been compared.
    expect(names[1]).toEqual(names[0]);
    expect(names[0]?.length).toBeGreaterThan(0);

    // Unpacked once more, it leads to another board: nobody gets to the first one.
    await unpack(form);
    // `to` was read before the second unpacking, so this is the number of the first board. The old
    // attachment has been replaced, not joined by a second one, and the survey from the first time
    // is used again.
    expect((await anna.ask('GET', `core/grids/${to?.navigationGridId}`)).status).toBe(404);
    expect(linkedDocuments(id)).toEqual(['Plan']);
    expect(panels.get(id)!.attachments).toHaveLength(1);
    expect(surveys.all()).toEqual(ownSurveys);
  });
});

// Both cases unpack the same panel and differ in the machine named in the package. On the same
// machine, links to other boards and pieces of them still have their targets; elsewhere the same
// numbers could mean something else, so they must be dropped. The calendars have to come along in
// both cases.
it.each([
  { title: 'on the same machine', machine: undefined, outside: { pieces: 5, links: ['Zähne putzen'] } },
  { title: 'elsewhere what it can lead to there', machine: 'another', outside: { pieces: 0, links: [] } },
])('takes a board with its calendars, links and pieces of other boards out of a package again, $title', async ({ machine, outside }) => {
  const { panels, viewEntries, ownRecords } = new Boards(backend.store);
  const calendars = backend.store.records<CalendarRecord>('calendars');
  const headers = { authorization: `Bearer ${anna.tokens.access_token}` };
  const [day] = panels.where('name', 'Mein Tag');
  const answer = await fetch(`${backend.address}/core/panels/${day!.id}/data?includeAll=true`, { headers });
  const packed = (await answer.json()) as PanelPackage;
  const form = new FormData();
  // Naming another machine is enough to make the package count as a foreign one; the rest stays
  // unchanged.
  form.set('file', new Blob([JSON.stringify({ ...packed, machine: machine ?? packed.machine })]), 'Mein Tag.ksp');
  const { name, ...house } = calendars.all()[0]!;
  if (machine) calendars.put({ ...house, name: 'Ganz anders', createdAt: '' }); // the same number, by chance
  const id = await newPanel(machine ? 4 : 5);
  expect((await fetch(`${backend.address}/core/panels/${id}/data`, { method: 'PUT', headers, body: form })).status).toBe(200);

  const gridId = panels.get(id)!.navigationGridId!;
  const tiles = panels.where('parentGridId', gridId);
  // Tiles without a calendar view give an empty list and drop out. The packed name must appear
  // twice, also where the calendar with the same number is called 'Ganz anders' by now.
  const shown = tiles.flatMap(
    ({ calendarViewId }) => ownRecords.calendarView(calendarViewId ?? 0)?.calendars.map((each) => each.name) ?? [],
  );
  expect(shown).toEqual([name, name]);
  const links = tiles.flatMap(({ linkedPanelId }) => panels.get(linkedPanelId ?? 0)?.name ?? []);
  expect({ pieces: viewEntries.where('targetGridId', gridId).length, links }).toEqual(outside);
  // Gives the calendar its name back for the tests that follow.
  calendars.put({ ...house, name });
});

it('packs no panel without its films', async () => {
  const { panels } = new Boards(backend.store);
  const [panel] = panels.where('name', 'Mein Tag');
  const files = backend.store.records<StoredFile>('files');
  // The first run of 24 hexadecimal digits in the panel's record is the id of one of its files.
  const file = files.get(/[\da-f]{24}/.exec(JSON.stringify(panel))![0])!;
  // Only the size in the record grows, not the file. The whole package must then be refused with
  // 413, not handed out without the file, and the old record is put back at the end.
  files.put({ ...file, size: 300_000_000 });
  expect((await anna.ask('GET', `core/panels/${panel!.id}/data?includeAll=true`)).status).toBe(413);
  files.put(file);
});

it('gives a copied panel all for itself: whatever is changed there stays as it was with the original', async () => {
  const { store } = backend;
  const boards = new Boards(store);
  const { id } = boards.panels.where('name', 'Unsere Werkstatt')[0]!; // with music
  boards.pages.put({ ...boards.pages.holding('pages', '"h5pTaskContent":{')[0]!, id });
  await anna.ask('PUT', `core/panels/${id}/calendar-view`, { calendarId: 1, viewType: 1, allowDateChange: true, showDateRange: true });
  await attachAndLink(id);

  // Gathers what belongs to a panel by following the numbers it holds at the moment. Called before
  // and after the changes, it shows whether the original still has the same records with the same
  // content.
  const belongingsOf = (panelId: number) => {
    const { settings, attachments, calendarViewId } = boards.panels.get(panelId)!;
    const contents = boards.pages.get(panelId)!.pages.flatMap(({ layoutContent }) => layoutContent.cells.map(({ content }) => content));
    const exerciseId = contents.flatMap(({ h5pTaskContent }) => h5pTaskContent?.h5pContentId ?? [])[0]!;
    const exercise = store.records<Exercise>('exercises').get(exerciseId);
    const music = store.records<{ id: number }>('audio contents').get(settings.backgroundAudio!);
    return { attachments, exercise, music, calendarView: store.records<{ id: number }>('calendar views').get(calendarViewId!) };
  };
  const before = belongingsOf(id);
  // If something were missing from the start, comparing it later would prove nothing.
  expect(Object.values(before)).not.toContain(undefined);
  // Even without `includeAll` the copy must get an attachment, an exercise, music and a calendar
  // view of its own.
  const place = { parentGridId: 1, row: 5, column: 3, includeAll: false, sourcePanelId: id };
  const copyId = ((await anna.ask('POST', 'core/panels/copy', place)).body as { data: { id: number } }).data.id;
  const { attachments, exercise, music } = belongingsOf(copyId);
  expect(linkedDocuments(copyId)).toEqual(['Plan']);
  const { library } = exercise!;
  // All four requests are aimed at the copy. If it shared a record with the original, one of them
  // would change or remove that, and the last comparison would fail. Their statuses are checked
  // too, since a refused request would leave the original as it was in any case.
  const changes = [
    anna.ask('DELETE', `core/attachments/${attachments[0]!.id}`),
    anna.ask('DELETE', `core/panels/${copyId}/calendar-view`),
    anna.ask('DELETE', `core/contents/audios/${music!.id}`),
    anna.ask('PATCH', `h5p/${exercise!.id}`, { library, params: { metadata: { title: 'Anders' }, params: {} } }),
  ];
  expect((await Promise.all(changes)).map(({ status }) => status)).toEqual([200, 200, 200, 200]);
  expect(belongingsOf(id)).toEqual(before);
});

it('keeps a page as a template with the exercise that it has', async () => {
  const exercises = backend.store.records<Exercise>('exercises');
  const before = exercises.ids();
  const { id: panelId } = new Boards(backend.store).pages.holding('pages', '"h5pTaskContent":{')[0]!;
  const template = { index: 0, panelId, isShared: true, name: 'Rätsel' };
  expect((await anna.ask('POST', 'core/templates/pages', template)).status).toBe(200);
  // A template goes on using the exercise of the page, so the number of exercises must not grow,
  // unlike when a panel is copied.
  expect(exercises.ids()).toEqual(before);
});

describe('clicks and rules', () => {
  it('keeps the pages of a panel from who may not read it', async () => {
    const secret = backend.store.records<StoredPanel>('panels').where('name', 'Geheim: Oskars Feier')[0]?.id;
    const pagesFor = async (person: TestPerson) => (await person.ask('GET', `core/panels/${secret}/pagecontents`)).status;
    // The panel is closed to `oskar` but not to `anna`, so 403 comes from the rights and not from
    // a missing panel.
    expect([await pagesFor(anna), await pagesFor(oskar)]).toEqual([200, 403]);
  });

  it('keeps the board behind a panel from who may not read it either', async () => {
    const panelId = await newPanel(2);
    const { body } = await anna.ask('POST', `core/panels/${panelId}/navigation-grid`, { rows: 1, columns: 1 });
    const boardFor = async (person: TestPerson) => (await person.ask('GET', `core/grids/${(body as GridAnswer).data.id}`)).status;
    // Asked before the rule exists, so that the 403 further down can only come from the rule.
    expect(await boardFor(oskar)).toBe(200);
    const subjectId = backend.store.records<Person>('people').where('firstName', 'Oskar')[0]?.id;
    // The rule is about the panel, but the board is asked for by its own number. The backend has
    // to find its way from the board to the panel in front of it.
    const hidden = {
      actions: ['Read'],
      approval: Approval.Deny,
      inheritance: Inheritance.SelfAndChildren,
      targetType: 1,
      targetId: panelId,
    };
    await anna.ask('POST', 'core/policies/rules', { ...hidden, subjectId, subjectType: 0 });
    expect([await boardFor(anna), await boardFor(oskar)]).toEqual([200, 403]);
  });

  it('counts the touches of viewers, and shows them to who asks for them', async () => {
    const clickStatistics = async () => {
      const { body } = await anna.ask('GET', 'core/grids/1?includePanelStatistics=true');
      const { panels } = (
        body as { data: { panels: { id: number; clickStatistics: { clickCountSelf: number; clickCountTotal: number } }[] } }
      ).data;
      return panels.find(({ id }) => id === 1)!.clickStatistics;
    };
    // Taken first, because panel 1 may have clicks already; only the increase of two is checked.
    const { clickCountSelf, clickCountTotal } = await clickStatistics();
    await oskar.ask('POST', 'core/statistics/clicks/1', {});
    await oskar.ask('POST', 'core/statistics/clicks/1', {});
    expect(await clickStatistics()).toMatchObject({ clickCountSelf: clickCountSelf + 2, clickCountTotal: clickCountTotal + 2 });

    // The Swedish format gives year, month and day with hyphens, as the request needs them. The
    // day is the one in Berlin, which around midnight differs from the day in UTC.
    const day = new Date().toLocaleDateString('sv', { timeZone: 'Europe/Berlin' });
    const ofDay = (date: string) => `includeSubLevels=true&startTime=${date}T00:00:00.000Z&endTime=${date}T23:59:59.999Z`;
    const frequency = async (date: string) => (await anna.ask('GET', `core/statistics/clicks/frequency/1?${ofDay(date)}`)).body;
    // The label is the first four characters of the day, so the year. The count is exact: no
    // earlier click of this day may fall into the same entry.
    expect(await frequency(day)).toContainEqual({ label: day.slice(0, 4), count: 2 });
    expect(await frequency('2020-01-01')).toEqual([]);
  });

  it('counts clicks by the clock on the wall, and charts show them at their hour', async () => {
    const clicks = backend.store.records<StoredClicks>('clicks');
    // In summer, just after midnight and at half past two in the afternoon.
    for (const [hour, count] of [['2024-06-30T22:00:00Z', 3] as const, ['2024-07-01T12:00:00Z', 5] as const])
      clicks.put({ id: `1 ${hour}`, panelId: 1, hour, count });
    const ofDay = 'includeSubLevels=false&startTime=2024-07-01T00:00:00.000Z&endTime=2024-07-01T23:59:59.999Z';
    const { body } = await anna.ask('GET', `core/statistics/clicks/frequency/1?${ofDay}`);
    const hours = timesOf(ClickView.Day, new Date(), new Date());
    const shown = clicksAt(hours, body as ClickFrequency[]).map((count, index) => [hours[index]?.caption, count]);
    // Hours without clicks are left out, so two clicks at other hours or on a further hour would
    // show.
    expect(shown.filter(([, count]) => count)).toEqual([
      ['00:00', 3],
      ['14:00', 5],
    ]);
  });

  it('counts touches where they led then, whatever has become of the link', async () => {
    const { panels } = new Boards(backend.store);
    const clicks = new Clicks(backend.store);
    const [link, first, second] = panels.where('parentGridId', 1).map(({ id }) => id);
    const viaLink = (id = 0) => clicks.of(id).clickCountViaLinkOverview;
    // The link is changed between the touches: one is counted while it leads to `first`, two while
    // it leads to `second`. Each target must keep its own number, although the link leads to
    // `second` in the end.
    panels.change(link!, { linkedPanelId: first });
    clicks.add(link!);
    panels.change(link!, { linkedPanelId: second });
    clicks.add(link!);
    clicks.add(link!);
    const { name } = panels.get(link!)!;
    expect([viaLink(first), viaLink(second), clicks.of(link!).clickCountSelf]).toEqual([{ [name]: 1 }, { [name]: 2 }, expect.any(Number)]);
    // The chart tells as many as the table, also of touches that came from another board.
    const isNow = (hour: Date) => Math.abs(hour.getTime() - Date.now()) < 24 * 3_600_000;
    const inChart = (ids: number[]) => clicks.hours(ids, isNow).reduce((sum, { count }) => sum + count, 0);
    expect(inChart([second!])).toBe(clicks.of(second!, isNow).clickCountTotal);
    // Takes the link away again, so that later tests don't find it.
    panels.change(link!, { linkedPanelId: null });
  });

  it('finds protocols by the clock on the wall', async () => {
    const logs = backend.store.records<PanelLogRecord>('panel logs');
    const [known] = logs.all();
    const startedAt = '2024-07-01T22:30:00.000Z'; // half past midnight
    // Half past ten in the evening by UTC is already 2 July in Berlin, so the protocol must be
    // found on that day and not on the 1st.
    const { id } = logs.put({ ...known!, id: logs.nextId(), startedAt });
    const count = async (day: string) =>
      (await anna.ask('GET', `core/panel-logs/count?startTime=${day}T00:00:00.000&endTime=${day}T23:59:59.999`)).body;
    expect([await count('2024-07-01'), await count('2024-07-02')]).toEqual([0, 1]);
    logs.remove(id);
  });

  it('shows protocols to staff, and to others only their own', async () => {
    const countFor = async (person: TestPerson, query = '') => (await person.ask('GET', `core/panel-logs/count${query}`)).body as number;
    // Staff see all protocols, so only the increase counts for `anna`: two by `oskar` and one of
    // her own. For `oskar` the exact number 2 is expected, so he must not have any before.
    const known = await countFor(anna);
    for (const panelId of [1, 2]) await oskar.ask('POST', 'core/panel-logs', { panelId });
    // Asked before `anna` adds her own protocol, which would otherwise be the latest one.
    const latest = await anna.ask('GET', 'core/panel-logs?pageSize=1&page=1&orderBy=startedAt&orderDirection=desc');
    expect(latest.body).toMatchObject([{ panelId: 2, status: 'started' }]);
    await anna.ask('POST', 'core/panel-logs', { panelId: 1 });
    expect([await countFor(anna), await countFor(oskar), await countFor(anna, '?users=nobody')]).toEqual([known + 3, 2, 0]);
  });

  it('tells everybody the rules about them, and lets only managers make some', async () => {
    // The middle part of the token holds its claims, and `sub` is the id that the rule needs for
    // its subject.
    const payload = JSON.parse(Buffer.from(oskar.tokens.access_token.split('.')[1] ?? '', 'base64url').toString()) as { sub: string };
    const rule = { actions: ['Read'], approval: 0, inheritance: 1, targetType: 1, targetId: 1, subjectId: payload.sub, subjectType: 0 };
    expect((await oskar.ask('POST', 'core/policies/rules', rule)).status).toBe(403);
    await anna.ask('POST', 'core/policies/rules', rule);
    const { body: rules } = await oskar.ask('GET', 'core/user/me/rules');
    // Only the last rule is looked at, since an earlier test has already made one about the same
    // person.
    expect((rules as object[]).slice(-1)).toMatchObject([
      { data: { target: { panelId: 1 }, subject: { userId: payload.sub } }, meta: { userName: 'Oskar Lindner' } },
    ]);
    expect((await anna.ask('GET', 'core/user/me/rules')).body).toEqual([]);
  });
});

// Builds a board with two tiles, one of which leads to a further board while the other links to
// the first. A panel elsewhere links to the first tile as well. Copying must turn what lies inside
// the copied boards into links between the copies, and deleting must spare what is still needed
// from outside.
it('copies a board with its rights, views and links, and leaves what others link to when it goes', async () => {
  const { store } = backend;
  const { panels, viewEntries, deletedPanels } = new Boards(store);
  const rules = store.records<PolicyRuleRecord>('policy rules');
  const place = (parentGridId: number, column: number) => ({ parentGridId, row: 0, column });
  const make = async (parentGridId: number, column: number) =>
    ((await anna.ask('POST', 'core/panels', place(parentGridId, column))).body as { data: { id: number } }).data.id;
  const behind = async (id: number) => {
    const { body } = await anna.ask('POST', `core/panels/${id}/navigation-grid`, { rows: 2, columns: 3 });
    return (body as { data: { id: number } }).data.id;
  };
  const top = await newPanel(2);
  const gridId = await behind(top);
  const [drinks, thirst] = [await make(gridId, 0), await make(gridId, 1)];
  const drinksGridId = await behind(drinks);
  panels.change(thirst, { linkedPanelId: drinks });
  const elsewhere = await newPanel(3);
  panels.change(elsewhere, { linkedPanelId: drinks });
  rules.put({ ...rules.all()[0]!, id: rules.nextId(), actions: ['Read', 'Update'], target: { panelId: thirst } });
  // One piece comes from the board inside and one from board 1 outside. The number of the source
  // also serves as the row, so the two don't lie on the same place.
  for (const sourceGridId of [drinksGridId, 1])
    viewEntries.put({ ...viewEntries.all()[0]!, id: viewEntries.nextId(), targetGridId: gridId, targetRow: sourceGridId, sourceGridId });

  const { body } = await anna.ask('POST', 'core/panels/copy', { ...place(1, 9), includeAll: true, sourcePanelId: top });
  const copyGridId = (body as { data: { navigationGridId: number } }).data.navigationGridId;
  const [drinksCopy, thirstCopy] = panels.where('parentGridId', copyGridId);
  // The link inside the copy leads to the copied tile, not to the one it was copied from.
  expect(thirstCopy?.linkedPanelId).toBe(drinksCopy?.id);
  // The rule is copied with 'Read' only; 'Update' doesn't come along.
  expect(rules.all().filter(({ target }) => target.panelId === thirstCopy?.id)).toMatchObject([{ actions: ['Read'] }]);
  const shown = viewEntries.where('targetGridId', copyGridId).map(({ sourceGridId }) => sourceGridId);
  // The piece from inside now shows the copied board, while the one from board 1 still shows board
  // 1.
  expect(shown).toEqual([drinksCopy!.navigationGridId, 1]);

  await anna.ask('DELETE', `core/panels/${top}`);
  // `elsewhere` still links to the tile in front of this board, so it stays open, while the board
  // between has lost its only panel.
  expect((await anna.ask('GET', `core/grids/${drinksGridId}`)).status).toBe(200);
  expect((await anna.ask('GET', `core/grids/${gridId}`)).status).toBe(404);
  // Removes the deleted panel for good. Of the two tiles behind it the linked one stays, and the
  // one that nobody links to goes.
  new FileUsage(store).removePanel(deletedPanels.get(top)!);
  expect(panels.where('parentGridId', gridId).map(({ id }) => id)).toEqual([drinks]);
});

it('hides a copy from whom the original is hidden, also where boards lead in a circle', async () => {
  const { panels, rules } = new Boards(backend.store);
  const { id } = panels.where('name', 'Weiter im Kreis')[0]!;
  rules.put({ ...rules.all()[0]!, id: rules.nextId(), actions: ['Read'], target: { panelId: id } });
  await anna.ask('POST', 'core/panels/copy', { parentGridId: 1, row: 9, column: 8, includeAll: true, sourcePanelId: id });
  const copies = panels.where('name', 'Weiter im Kreis').slice(1);
  // Two copies are expected, each with one rule: copying follows the circle a bit further, then
  // ends, and takes the rule along both times.
  expect(copies.map((copy) => rules.all().filter(({ target }) => target.panelId === copy.id).length)).toEqual([1, 1]);
});

it('keeps a board of which another one shows a piece, and names that one before its panel goes', async () => {
  const { panels, deletedPanels, viewEntries } = new Boards(backend.store);
  const [plan] = panels.where('name', 'Wochenplan');
  const gridId = plan!.navigationGridId!;
  // With a single piece the later check that the board is named only once would prove nothing.
  expect(viewEntries.where('sourceGridId', gridId).length).toBeGreaterThan(1);
  // What links to it on a board that has gone concerns nobody.
  const copy = { parentGridId: 1, row: 9, column: 7, includeAll: true, sourcePanelId: panels.where('name', 'Beispiele für Ebenen')[0]!.id };
  const { data } = (await anna.ask('POST', 'core/panels/copy', copy)).body as { data: { id: number } };
  // The deleted copy brings pieces and links of its own, which must not be told as affected.
  await anna.ask('DELETE', `core/panels/${data.id}`);
  const { body } = await anna.ask('GET', `core/panels/affected-users/${plan!.id}`);
  const { dadezLinkedPanelRoutes: routes } = body as { dadezLinkedPanelRoutes: [string, string][] };
  const others = routes.filter(([board]) => board !== 'Beispiele für Ebenen');
  expect(others).toEqual([['Mein Tag', 'Wochenplan']]); // once for all its pieces
  const dishes = panels.where('parentGridId', gridId);
  await anna.ask('DELETE', `core/panels/${plan!.id}`);
  expect((await anna.ask('GET', `core/grids/${gridId}`)).status).toBe(200);
  new FileUsage(backend.store).removePanel(deletedPanels.get(plan!.id)!);
  // The tiles must be the very same as before, although the panel in front of them has been
  // removed for good.
  expect(panels.where('parentGridId', gridId)).toEqual(dishes);
});

// Two boards hold on to each other by links and by a piece of one on the other, but nothing
// outside needs them. Counting mere links would keep both for ever. A further board behind them is
// shown on board 1 and has to stay until that piece is gone.
it('removes boards for good that only need each other, and keeps one as long as another shows a piece of it', () => {
  const boards = new Boards(backend.store);
  const { grids, panels, deletedPanels, viewEntries } = boards;
  const asker = { id: '', name: '', roles: [], groups: [] };
  const board = () => grids.put(newGrid(grids.nextId(), 1, 2, asker)).id;
  const tile = (parentGridId: number, more: Partial<StoredPanel> = {}) =>
    panels.put({ ...emptyPanel({ id: panels.nextId(), parentGridId, row: 0, column: 0 }, asker), ...more }).id;
  const [top, first, second, shown] = [board(), board(), board(), board()];
  const firstTile = tile(top, { navigationGridId: first });
  const secondTile = tile(top, { navigationGridId: second, linkedPanelId: firstTile });
  // Set afterwards, because the second tile had no number yet when the first one was made.
  panels.change(firstTile, { linkedPanelId: secondTile });
  const view = { ...viewEntries.all()[0]!, sourceGridId: second, targetGridId: first };
  viewEntries.put({ ...view, id: viewEntries.nextId() });
  const inside = [tile(first, { navigationGridId: shown }), tile(second)];
  const piece = viewEntries.put({ ...view, id: viewEntries.nextId(), sourceGridId: shown, targetGridId: 1 });
  // Exists among the deleted panels only and was the one way to `top`, so removing it leaves all
  // that lies behind without an entrance.
  const deleted = deletedPanels.put({ ...panels.get(firstTile)!, id: panels.nextId(), parentGridId: 1, navigationGridId: top });
  grids.change(top, { wasLeft: true });
  new FileUsage(backend.store).removePanel(deleted);
  expect([firstTile, secondTile, ...inside].filter((id) => panels.get(id))).toEqual([]);
  expect(viewEntries.where('sourceGridId', second)).toEqual([]);
  // The tile that led to this board is gone with the others, so just the piece on board 1 keeps
  // it. Once that is removed, the board counts as left.
  expect(boards.isLeft(shown)).toBe(false);
  viewEntries.remove(piece.id);
  expect(boards.isLeft(shown)).toBe(true);
});
