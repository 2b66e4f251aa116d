/*
 * Runs the application's own Angular services against a started test backend, to check learning
 * paths from editing through participants' progress to the actions they set off. A staff member
 * and a student are logged in once and shared by all tests, as is the backend's store. What one
 * test leaves there is seen by the next, so the tests depend on their order and clean up or use
 * board places of their own. Where the services don't reach, tests read the store directly or send
 * raw requests.
 */
import { servicesOf } from '../testing/app-services'; // before all that belongs to the application
import type { HttpErrorResponse } from '@angular/common/http';
import { firstValueFrom, type Observable, of } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { CoreHttpService } from '../../app/core/platform/http/core-http.service';
import { LearningPathAllocationService } from '../../app/core/resources/learning-paths/learning-path-allocation.service';
import { LearningPathBridge } from '../../app/core/resources/learning-paths/learning-path-bridge';
import { LearningPathCategoryService } from '../../app/core/resources/learning-paths/learning-path-category.service';
import { LearningPathService } from '../../app/core/resources/learning-paths/learning-path.service';
import { LearningProgressService } from '../../app/core/resources/learning-paths/learning-progress.service';
import { type QuestionContent, createTextQuestionContent } from '../../app/model/contents/question-content';
import type { LearningPath } from '../../app/model/learning-paths/learning-path';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { toQuestionContentRequest } from '../../app/model/mappers/question-content.mapper';
import { Boards, type StoredPages } from '../boards/boards';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import type { Sent } from './learning-actions';
import { LearningPaths } from './learning-paths';
import { personId } from '../world/people';
import { BoardFiller } from '../world/tiles';

const backend = await startTestBackend();
const anna = await servicesOf(backend, await logIn(backend, 'Anna Berg'));
const tom = await servicesOf(backend, await logIn(backend, 'Tom Krause'));
// Answers the bridge's question for certification templates, which otherwise another part of the
// application would have to provide.
anna.get(LearningPathBridge).availableCertificationTemplates.observe(() => of([{ id: 4, name: 'Urkunde' }]));

/**
 * Subscribes and waits for the first value; a request that fails rejects the promise, and so fails
 * the test.
 */
const done = <T>(request: Observable<T>) => firstValueFrom(request);
/**
 * Gives the HTTP status of a failed request, or 'none' if it went through, so that a wrongly
 * permitted request shows up in the comparison instead of passing unnoticed.
 */
const refusal = (request: Observable<unknown>) =>
  done(request).then(
    () => 'none',
    (error: HttpErrorResponse) => error.status,
  );

describe('learning paths', () => {
  const names = (paths: LearningPath[]) => paths.map(({ name }) => name);

  // Follows one copy through its whole life: created, renamed, deleted, restored, deleted again
  // and finally removed for good. The example path must come out untouched, as later tests work
  // with it.
  it('are copied, changed, thrown away and brought back', async () => {
    const service = anna.get(LearningPathService);
    const [example] = await done(service.getLearningPaths());
    if (!example) throw new Error('The example path is missing');
    const copy = await done(service.createLearningPath(service.copyPath(example)));
    // The copy's first unit opens the copy's second one.
    expect(copy.units[0]?.events[0]?.targetId).toBe(copy.units[1]?.id);
    // Shared ids would let the events of the copy point into the example path.
    expect(copy.units[1]?.id).not.toBe(example.units[1]?.id);
    expect(names(await done(service.getLearningPaths()))).toEqual(['Frühstück machen', 'Frühstück machen - Kopie']);

    await done(service.updateLearningpath({ ...copy, name: 'Abendbrot' }));
    await done(service.deleteLearningPath(copy.id));
    expect(names(await done(service.getLearningPaths()))).toEqual(['Frühstück machen']);
    expect(names(await done(service.getDeletedLearningPaths()))).toEqual(['Abendbrot']);
    const panelId = Number(copy.units[0]?.referenceId);
    // A deleted path still counts as a user of its panel, listed under "deleted", because it could
    // be restored and would need the panel again.
    expect(await done(service.getPanelUnitRequirements(panelId))).toEqual({ deleted: [{ name: 'Abendbrot' }] });
    await done(service.restoreLearningPath(copy.id));
    expect(names(await done(service.getLearningPaths()))).toContain('Abendbrot');
    // Somebody else has brought it back, and may work with it.
    await expect(done(service.fullyRemoveLearningPath(copy.id))).rejects.toMatchObject({ status: 409 });
    // Removal for good is accepted only for a path that lies among the deleted ones, so it has to
    // be deleted once more before.
    await done(service.deleteLearningPath(copy.id));
    await done(service.fullyRemoveLearningPath(copy.id));
    expect(names(await done(service.getLearningPaths()))).not.toContain('Abendbrot');
    expect(await refusal(service.getLearningPathById(copy.id, [], []))).toBe(404);
  });

  it('come back to a place of their own, where staff have given theirs to a tile', async () => {
    const { allocations } = new LearningPaths(backend.store);
    const { panels, grids } = new Boards(backend.store);
    // Read before the deletion, since afterwards the former grid, row and column are needed to
    // occupy that very place.
    const former = allocations.get(1)!;
    const service = anna.get(LearningPathService);
    await done(service.deleteLearningPath(1));
    const [tile] = panels.where('parentGridId', former.gridId);
    // Clones some tile of the same grid under a new id and puts it where the path used to be; the
    // restored path then can't return there.
    panels.put({ ...tile!, id: panels.nextId(), row: former.row, column: former.column });
    await done(service.restoreLearningPath(1));
    const { row, column } = allocations.get(1)!;
    const there = panels.where('parentGridId', former.gridId).filter((panel) => panel.row === row && panel.column === column);
    // Compares two facts at once: no tile shares the new place, and its row lies within the grid.
    // Rows count from 0, so the row has to be smaller than their number, even if the grid had to
    // grow.
    expect([there, row < grids.get(former.gridId)!.rows]).toEqual([[], true]);
  });

  it('keep to staff what they send to others', async () => {
    // Searches the raw answers for the placeholder %teacher%, which stands among the mail
    // addresses of the example path's actions. Raw requests are used because the services' mapping
    // could hide what is really transmitted. The grid is asked too, as it also delivers the paths
    // lying on it.
    const tellsAddresses = async (name: string) => {
      const person = await logIn(backend, name);
      const { gridId } = new LearningPaths(backend.store).allocations.get(1)!;
      const paths = ['learning-path', 'learning-path/1', 'learning-path-allocation/1'].map((path) => `learningpath/${path}`);
      const answers = await Promise.all([...paths, `grids/${gridId}`].map((path) => person.ask('GET', `core/${path}`)));
      return answers.map(({ body }) => JSON.stringify(body).includes('%teacher%'));
    };
    expect(await tellsAddresses('Anna Berg')).toEqual([true, true, true, true]);
    expect(await tellsAddresses('Tom Krause')).toEqual([false, false, false, false]);
  });

  it('show their own picture, and their name where it is missing', async () => {
    const service = anna.get(LearningPathService);
    const [path] = await done(service.getLearningPaths());
    if (!path) throw new Error('The example path is missing');
    const content = await done(service.getLearningPathPanelContentOrDefault(path));
    expect(content.pictureContent?.filePath).toMatch(`${backend.address}/core/files/pictures/`);
    // Changes only the text and keeps the picture; the comparison after saving therefore also
    // shows that the picture isn't lost.
    const changed: QuestionContent = { ...content, textContent: createTextQuestionContent('Frühstück').textContent };
    await done(service.putLearningPathPanel(path.id, toQuestionContentRequest(changed)));
    expect(await done(service.getLearningPathPanelContentOrDefault(path))).toEqual(changed);

    // The failing request for content 999 is expected to be logged; the spy keeps that out of the
    // test's output. The service then falls back to a text with the name of the path.
    vi.spyOn(console, 'error').mockReturnValue();
    const broken = { ...path, displayPanelContentId: 999 };
    expect(await done(service.getLearningPathPanelContentOrDefault(broken))).toEqual(createTextQuestionContent(path.name));
  });

  it('are sorted by a tree of categories', async () => {
    // Builds a chain of three categories and deletes the middle one. Its child has to survive, so
    // "Kalte" is still in the tree afterwards. The student's attempt to delete is refused with
    // 403.
    const service = anna.get(LearningPathCategoryService);
    const [kitchen] = await done(service.getAllCategories());
    const soups = await done(
      service.createCategory({ id: -1, name: 'Suppen', description: '', members: [], parentCategory: kitchen, subCategories: [] }),
    );
    // Needs the answer to the creation before, because only that holds the real id of the parent;
    // the -1 sent along is no id to refer to.
    await done(service.createCategory({ id: -1, name: 'Kalte', description: '', members: [], parentCategory: soups, subCategories: [] }));
    const tree = await done(service.getAllCategories());
    expect(service.flattenCategories(tree).map(({ name }) => name)).toEqual(['Küche', 'Suppen', 'Kalte']);
    await done(service.deleteCategory(soups.id));
    expect(service.flattenCategories(await done(service.getAllCategories())).map(({ name }) => name)).toEqual(['Küche', 'Kalte']);
    expect(await refusal(tom.get(LearningPathCategoryService).deleteCategory(1))).toBe(403);
  });
});

// Creates, moves and deletes an allocation. The move is checked by asking again, so it must have
// been stored, and the last question has to end in 404.
it('lies on the board of its participant, and moves there', async () => {
  const service = anna.get(LearningPathAllocationService);
  const request = { gridId: 1, row: 5, column: 0, studentGuid: personId(101), learningPathId: 1 };
  const { id } = await done(service.createLearningPathAllocation(request));
  await done(service.moveLearningPathAllocation(id, { gridId: 1, row: 5, column: 1 }));
  expect(await done(service.getById(id))).toMatchObject({ position: { row: 5, column: 1 }, learningPath: { name: 'Frühstück machen' } });
  await done(service.deleteLearningPathAllocation(id));
  expect(await refusal(service.getById(id))).toBe(404);
});

// The example's first unit has two pages, so each page is worth 50 percent. Afterwards staff undo
// and set progress by hand, which has to move the participant back.
it('opens the next unit once all pages of the first were seen', async () => {
  const [path] = await done(anna.get(LearningPathService).getLearningPaths());
  const [first, second] = path?.units ?? [];
  if (!path || !first || !second) throw new Error('The example path is missing');
  const service = tom.get(LearningProgressService);
  // Gives one row for each of the two units: percent viewed, completed, unlocked.
  const state = async () =>
    (await done(service.getUnitProgresses([first.id, second.id]))).map(({ viewedPercent, completed, unlocked }) => [
      viewedPercent,
      completed,
      unlocked,
    ]);

  // Opens the session to which the following page views belong, so it has to come before them.
  await done(service.createSession(Number(first.referenceId)));
  await done(service.viewPage(1));
  expect(await state()).toEqual([
    [50, false, true],
    [0, false, false],
  ]);
  // With the second page 2 of 2 are seen: the first unit is complete and the second unlocked,
  // though nothing of that one has been viewed yet.
  await done(service.viewPage(2));
  await done(service.completeSession());
  expect(await state()).toEqual([
    [100, true, true],
    [0, false, true],
  ]);

  const staff = anna.get(LearningProgressService);
  // Participants are counted at the unit where they stand now: the student has left the first one,
  // so it has 0 and the second has 1.
  expect(await done(staff.getUnitParticipants([first.id, second.id], path.id))).toEqual({ [first.id]: 0, [second.id]: 1 });
  // Resetting the first unit makes it the current one again, although the second is set to
  // completed. The empty object at the end only demands that a third unit exists.
  await done(staff.resetUnitProgress([personId(101)], first.id));
  await done(staff.setUnitProgress([personId(101)], second.id));
  expect(await done(staff.getPathParticipants(path.id, true))).toMatchObject([
    { displayName: 'Tom Krause', currentUnitId: first.id, unitProgresses: [{ completed: false }, { completed: true }, {}] },
  ]);
});

/** Tom gets a path in which the second panel waits for 80 % of the first. Gives the ids of its units. */
async function giveTest(test: number, next: number, column: number): Promise<number[]> {
  // Negative ids are provisional: they let the event of the first unit name the second, -2, before
  // either is stored. The backend replaces them, which is why giveTest returns the ids from its
  // answer. Without a condition a unit gets no events.
  const unit = (id: number, panelId: number, conditionType?: 'test-pass') => ({
    id,
    name: 'Einheit',
    referenceId: String(panelId),
    referenceType: 'panel',
    displayMeta: { x: 0, y: 0 },
    events: conditionType
      ? [{ eventType: 'unit-unlock', targetId: -2, conditions: [{ conditionType, comparator: 'gte', percentage: 80 }] }]
      : [],
  });
  const units = [unit(-1, test, 'test-pass'), unit(-2, next)];
  const body = { name: 'Mit Test', description: '', categories: [], actions: [], completion: { x: 0, y: 0 }, units };
  const person = await logIn(backend, 'Anna Berg');
  const { data } = (await person.ask('POST', 'core/learningpath/learning-path', body)).body as {
    data: { id: number; units: { id: number }[] };
  };
  // The path only concerns the student once it is allocated to him. The column comes from the
  // caller, so that several paths can lie side by side in row 6.
  await done(
    anna
      .get(LearningPathAllocationService)
      .createLearningPathAllocation({ gridId: 1, row: 6, column, studentGuid: personId(101), learningPathId: data.id }),
  );
  return data.units.map(({ id }) => id);
}

// A single-choice question worth 2 points decides over the next unit, and answers are given by
// position: 0 is right, 1 is wrong. The threshold of 80 percent is therefore met with 100 or
// missed with 0.
it('opens the next unit once its test is passed, and counts the attempts before', async () => {
  const question = {
    multipleChoiceContent: { points: 2, hasMultipleCorrectAnswers: false, answers: [{ correct: true }, { correct: false }] },
  };
  const [quiz = 0, next = 0] = new BoardFiller(backend.store).fill(2, [
    { name: 'Quiz', place: [5, 0], pages: [{ content: () => question }, { text: 'Geschafft' }] },
    { name: 'Danach', place: [5, 1], pages: [{ text: 'Weiter' }] },
  ]);
  const unitIds = await giveTest(quiz, next, 1);
  // The filler has given the content its id, and guesses must name it, so it is looked up in the
  // stored page.
  const contentId = backend.store.records<StoredPages>('pages').get(quiz)!.pages[0]!.layoutContent.cells[0]!.content.id;

  const service = tom.get(LearningProgressService);
  // One attempt is a whole session: open, view the given pages, guess, complete. Only then is
  // progress read, as the score of the test unit and whether the unit behind it is open.
  const attempt = async (answers: number[], ...pages: number[]) => {
    await done(service.createSession(quiz));
    for (const page of pages) await done(service.viewPage(page));
    await done(tom.get(CoreHttpService).postData('multiple-choice/guesses', { contentId, panelLogId: -1, answers }));
    await done(service.completeSession());
    const [test, after] = await done(service.getUnitProgresses(unitIds));
    return [test?.scorePercent, after?.unlocked];
  };
  expect(await attempt([1], 1)).toEqual([0, false]);
  expect(await attempt([0], 1, 2)).toEqual([100, true]);
  expect(await attempt([1], 1, 2)).toEqual([100, true]); // the best attempt stays
  const [known] = backend.store
    .records<{ id: string; cancelCount?: number }>('learning progress')
    .where('id', `${personId(101)} ${unitIds[0]}`);
  // Three attempts were made but one counts: only the first neither passed nor saw the second
  // page.
  expect(known?.cancelCount).toBe(1);
});

// Answers in free text have no score until a teacher gives points. The same questions are reached
// in two ways, by their own panel and by a tile linked to it, and each has a path of its own, so
// both have to advance alike.
it('opens what waits for answers in one’s own words once a teacher finds them good enough', async () => {
  const { panels, pages } = new Boards(backend.store);
  const [told] = panels.where('name', 'Erzählen');
  const [link = 0, next = 0] = new BoardFiller(backend.store).fill(2, [{ name: 'Wochenende', place: [6, 0] }, { name: 'Danach', place: [6, 1], pages: [{}] }]); // prettier-ignore
  panels.change(link, { linkedPanelId: told!.id });
  // Four units in this order: the panel, what follows it, the link, what follows that. The results
  // below keep to it.
  const unitIds = [...(await giveTest(told!.id, next, 2)), ...(await giveTest(link, next, 3))];
  // Collects the keys by which an answer refers to its question; pages without such a question
  // contribute nothing.
  const questions = pages.get(told!.id)!.pages.flatMap(({ layoutContent }) => {
    const { id: contentId, openEndedQuestionContent: task } = layoutContent.cells[0]!.content;
    return (task?.questions ?? []).map(({ id: questionGuid }) => ({ contentId, questionGuid }));
  });
  const [student, teacher] = [await logIn(backend, 'Tom Krause'), await logIn(backend, 'Anna Berg')];
  const attempt = async (text: string, points?: number) => {
    // Goes through the panel once for each way. The session always names the panel with the pages,
    // while the second argument tells from which tile it was opened. Pages count from 1, hence
    // index + 1.
    for (const sourcePanelId of [told!.id, link]) {
      await done(tom.get(LearningProgressService).createSession(told!.id, sourcePanelId));
      for (const [index] of pages.get(told!.id)!.pages.entries()) await done(tom.get(LearningProgressService).viewPage(index + 1));
      await done(tom.get(LearningProgressService).completeSession());
    }
    // The answers hang on a panel log, so it has to be created first. Their own ids arise only
    // when they are stored, and the teacher needs these for evaluating; that's why the log is read
    // back from the store.
    const { id: panelLogId } = (await student.ask('POST', 'core/panel-logs', { panelId: told!.id })).body as { id: number };
    const answers = questions.map((question) => ({ ...question, panelLogId, text }));
    expect((await student.ask('POST', 'core/open-ended-question/guesses/multiple', answers)).status).toBe(204);
    const { openEndedQuestionTextAnswers } = backend.store.records<PanelLogRecord>('panel logs').get(panelLogId)!;
    // Compares with undefined because 0 is a judgement too: a plain truth test would skip it, and
    // the case of an answer found worthless would never be tried.
    if (points !== undefined)
      for (const { id } of openEndedQuestionTextAnswers) await teacher.ask('PATCH', `core/open-ended-question/evaluate/${id}`, { points });
    const units = await done(tom.get(LearningProgressService).getUnitProgresses(unitIds));
    return units.map(({ viewedPercent, scorePercent, unlocked }) => `${viewedPercent} ${scorePercent} ${unlocked}`);
  };
  // Everything has been viewed, yet the score is 0 and the next unit stays shut. This holds for an
  // empty answer, for one not yet evaluated and for one given 0 points.
  const notYet = ['100 0 true', '0 0 false', '100 0 true', '0 0 false'];
  expect(await attempt('')).toEqual(notYet);
  expect(await attempt('Ja')).toEqual(notYet);
  expect(await attempt('Ja', 0)).toEqual(notYet);
  // One point for each answer lifts the score from 0 to 100, past the required 80, and opens the
  // next unit on both paths.
  expect(await attempt('Ich war am See.', 1)).toEqual(['100 100 true', '0 0 true', '100 100 true', '0 0 true']);
});

// One unit triggers two actions, a request and a mail, as soon as it is fully viewed. The quotes
// in the path's name check the escaping within JSON, and the three kinds of addresses check how
// placeholders are resolved.
it('tells other systems once what somebody has done, and mails only those who have an address', async () => {
  const place = { x: 0, y: 0 };
  const conditions = [{ conditionType: 'view', comparator: 'gte', percentage: 100 }];
  const body = {
    name: 'Küche "Nord"',
    description: '',
    categories: [],
    completion: place,
    actions: [
      {
        id: -1,
        type: 'http-request',
        position: place,
        httpRequestData: {
          url: 'https://example.org/hook',
          headers: [],
          bodyTemplate: '{"who": "{{firstName}}", "path": "{{learningPath}}"}',
        },
      },
      { id: -2, type: 'send-mail', position: place, mailData: { mailAdresses: ['chef@example.org', '%teacher%', '%student%'] } },
    ],
    units: [
      {
        id: -1,
        name: 'Tee',
        referenceId: '1',
        referenceType: 'panel',
        displayMeta: place,
        events: [-1, -2].map((targetId) => ({ eventType: 'trigger-action', targetId, conditions })),
      },
    ],
  };
  const person = await logIn(backend, 'Anna Berg');
  const { data } = (await person.ask('POST', 'core/learningpath/learning-path', body)).body as {
    data: { id: number; units: { id: number }[] };
  };
  await done(
    anna
      .get(LearningPathAllocationService)
      .createLearningPathAllocation({ gridId: 1, row: 6, column: 0, studentGuid: personId(101), learningPathId: data.id }),
  );
  const sent = () => backend.store.records<Sent>('sent').all();
  // Earlier tests may have set off actions too, so only what is added from here on is looked at.
  const before = sent().length;
  // Sets the same progress twice: the second time must not send anything, which the empty rest
  // below confirms.
  for (let times = 0; times < 2; times++) await done(anna.get(LearningProgressService).setUnitProgress([personId(101)], data.units[0]!.id));
  const [request, mail, ...others] = sent().slice(before);
  // Parsing succeeds only if the quotes of the name were escaped when filled into the template.
  expect(JSON.parse(request!.request!.body)).toEqual({ who: 'Tom', path: 'Küche "Nord"' });
  // Three entries lead to two recipients: the fixed address stays, %teacher% becomes that of the
  // companion, and %student% vanishes because the student has none.
  expect(mail!.mail!.recipients).toEqual(['chef@example.org', 'miriam-sommer@example.org']);
  expect(mail!.mail!.text).toMatch(/, „Tee“ im Lernpfad „Küche "Nord"“: gesehen >= 100%$/);
  expect(others).toEqual([]);
  // Whoever takes the course again has done it again.
  await done(anna.get(LearningProgressService).resetUnitProgress([personId(101)], data.units[0]!.id));
  await done(anna.get(LearningProgressService).setUnitProgress([personId(101)], data.units[0]!.id));
  // Two messages from the first time and two after the reset make four.
  expect(sent().length - before).toBe(4);
});
