/*
 * Sends answers to a running test backend as a logged-in person and checks both the solutions that
 * come back and the points in the protocol. One panel with four task pages is filled in beforehand
 * and shared by all tests. Each test opens a protocol of its own or does without, so points don't
 * mix.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { Boards, knownGrids } from '../boards/boards';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { BoardFiller } from '../world/tiles';

const backend = await startTestBackend();
const oskar = await logIn(backend, 'Oskar Lindner');

const answers = (...correct: boolean[]) => correct.map((each) => ({ correct: each }));
/**
 * The entry with order number 0 is the one fixed at the start, which earns no points later on.
 */
const entries = (...orderNumbers: number[]) => orderNumbers.map((orderNumber) => ({ orderNumber, isFixedAtStart: orderNumber === 0 }));
const choice = { hasMultipleCorrectAnswers: true, answers: answers(true, false, true) };

describe('tasks are judged', () => {
  let panelId: number;
  /** By page: the content, and the ids that it got for its entries or items. */
  let tasks: { contentId: number; ids: number[] }[];

  beforeAll(async () => {
    const contents = [
      { multipleChoiceContent: { ...choice, points: 3 } },
      { multipleChoiceContent: { ...choice, points: 5, partialPoints: 2 } },
      { orderingTaskContent: { entriesToOrder: entries(2, 0, 1), points: 2 } },
      {
        categoryAssignmentTaskContent: {
          categories: [{}, {}],
          itemsToAssign: [1, 0, 1].map((categoryIndex) => ({ categoryIndex })),
          points: 1,
        },
      },
    ];
    const pages = contents.map((content) => ({ content: () => content }));
    [panelId = 0] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Aufgaben', place: [5, 5], pages }]);
    // Entries and items get their ids when they are stored, so the pages are read back to learn
    // what answers must refer to.
    const stored = (await oskar.ask('GET', `core/panels/${panelId}/pagecontents`)).body as {
      layoutContent: {
        cells: [
          {
            content: {
              id: number;
              orderingTaskContent?: { entriesToOrder: { id: number }[] };
              categoryAssignmentTaskContent?: { items: { id: number }[] };
            };
          },
        ];
      };
    }[];
    tasks = stored.map(({ layoutContent: { cells } }) => {
      const { id: contentId, orderingTaskContent, categoryAssignmentTaskContent } = cells[0].content;
      // Multiple choice has neither list and is answered by position, so its ids stay empty.
      const ids = orderingTaskContent?.entriesToOrder ?? categoryAssignmentTaskContent?.items ?? [];
      return { contentId, ids: ids.map(({ id }) => id) };
    });
  });

  const post = async (path: string, body: object) => (await oskar.ask('POST', `core/${path}`, body)).body;

  it('with true points, and once however often an answer comes', async () => {
    const { id: panelLogId, totalPoints } = (await post('panel-logs', { panelId })) as PanelLogRecord;
    // Ordering counts 2 points for each of the two entries that aren't fixed, and the assignment 1
    // for each of three items: 15 in all.
    expect(totalPoints).toBe(3 + 5 + 2 * 2 + 3);

    const [first, second, ordering, assignment] = tasks.map(({ contentId }) => ({ contentId, panelLogId }));
    // The names follow the order numbers 2, 0, 1 in which the entries were given, not the right
    // order.
    const [last, fixed, middle] = tasks[2]!.ids;
    const [pear, carrot, apple] = tasks[3]!.ids;
    // Only one of the two correct answers, so this would not earn the full points; the next
    // request answers the same task again.
    expect(await post('multiple-choice/guesses', { ...first, answers: [0] })).toEqual([0, 2]);
    // The first task is now right, whatever the order of the positions. The second also ticks the
    // wrong answer 1 and gets 2 points instead of 5.
    const guesses = [
      { ...first, answers: [2, 0] },
      { ...second, answers: [0, 1, 2] },
    ];
    expect(await post('multiple-choice/guesses/multiple', { guesses })).toEqual([
      [0, 2],
      [0, 2],
    ]);
    // The last entry is in its place and earns 2; the gap earns nothing, and the solution fills
    // it.
    expect(await post('ordering-task/guesses', { ...ordering, order: [fixed, '', last] })).toEqual([fixed, middle, last]);
    // The pear is right, the carrot belongs to category 0, and the apple is left out: 1 point of
    // 3.
    const assignments = [
      { categoryIndex: 1, taskItemId: pear },
      { categoryIndex: 1, taskItemId: carrot },
    ];
    expect(await post('category-assignment-task/guesses', { ...assignment, assignments })).toEqual({ 0: [carrot], 1: [pear, apple] });

    const { body } = await oskar.ask('GET', `core/panel-logs/${panelLogId}`);
    const gainedPoints = 3 + 2 + 2 + 1;
    expect(body).toMatchObject({ gainedPoints, result: (100 * gainedPoints) / 15 });
    // Three answers were sent for two tasks; the repeated one replaced its predecessor instead of
    // adding to it.
    expect((body as PanelLogRecord).multipleChoiceGuesses).toHaveLength(2);
  });

  it('by the one page that chance has shown', async () => {
    const { panels } = new Boards(backend.store);
    const { settings } = panels.get(panelId)!;
    // Has to happen before the protocol is opened, as the total is then expected to cover one
    // page, 3 points instead of 15.
    panels.change(panelId, { settings: { ...settings, randomPageOrder: true, showSingleRandomPage: true } });
    const { id: panelLogId } = (await post('panel-logs', { panelId })) as PanelLogRecord;
    await post('multiple-choice/guesses', { contentId: tasks[0]!.contentId, panelLogId, answers: [0, 2] });
    expect((await oskar.ask('GET', `core/panel-logs/${panelLogId}`)).body).toMatchObject({ gainedPoints: 3, totalPoints: 3, result: 100 });
    // The panel is shared, so the next test needs its former settings back.
    panels.change(panelId, { settings });
  });

  it('without a protocol, and never in that of somebody else', async () => {
    const answer = { contentId: tasks[0]!.contentId, answers: [1] };
    // With -1 there is no protocol to write to, yet the solution still comes back.
    expect(await post('multiple-choice/guesses', { ...answer, panelLogId: -1 })).toEqual([0, 2]);

    const anna = await logIn(backend, 'Anna Berg');
    // The same panel, but Anna's protocol: Oskar's answer to it gets 404, as if it didn't exist.
    const { id } = (await anna.ask('POST', 'core/panel-logs', { panelId })).body as PanelLogRecord;
    expect((await oskar.ask('POST', 'core/multiple-choice/guesses', { ...answer, panelLogId: id })).status).toBe(404);
  });
});
