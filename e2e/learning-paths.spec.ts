/*
 * These tests follow participants through their learning paths, and the staff who watch them.
 * Paths, boards and tiles are written straight into the store before the log-in where the example
 * data is not enough; the tests then open units, turn pages, leave them, and read from the path
 * which units are locked, open or done. That state comes from events: viewing, passing or
 * completing one unit unlocks another, completes the path or sends a mail. Further tests cover
 * steps back through levels, slow answers, paths inside paths and progress set by a teacher.
 */
import type { Page } from '@playwright/test';
import type { LearningPathRequest } from '../app/model/mappers/records/learning-path.record';
import type { Backend } from '../backend/server';
import type { LearningConditionName } from '../app/model/learning-paths/learning-condition-types';
import { Boards, knownGrids } from '../backend/boards/boards';
import { createdBy } from '../backend/boards/history';
import type { Sent } from '../backend/learning/learning-actions';
import { LearningPaths } from '../backend/learning/learning-paths';
import { LearningProgress } from '../backend/learning/learning-progress';
import type { Person } from '../backend/people/people';
import type { Page as BoardPage } from '../backend/world/pages';
import { personId } from '../backend/world/people';
import { choose } from '../backend/world/task-pages';
import { BoardFiller, leads, maker, speaks, type Tile } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { look, turnPage } from './support/hands';
import { expect, test } from './support/test';

/**
 * The name only has to begin the tile's name, as more can follow it. "Abwasch" therefore fits
 * "Abwaschen" too, which works while the two lie on different levels.
 */
const unit = (page: Page, name: string) => page.locator('learningpath-board').getByRole('button', { name: new RegExp(`^${name}`) });
const locked = (page: Page) => page.locator('learningpath-learning-unit-condition-overlay');
const leavePages = (page: Page) => page.getByRole('button', { name: 'Wiedergabe beenden' }).click();

async function openPath(page: Page): Promise<void> {
  await page.locator('frontend-panel', { hasText: 'Arbeit' }).click();
  await page.locator('learningpath-learning-path-allocation-panel').getByRole('button', { name: 'Frühstück machen' }).click();
}

test.describe('by touch', () => {
  test.use({ hasTouch: true });

  test('a participant finishes a unit and sees the next one open, also after a reload', async ({ page, logIn }) => {
    await logIn('Teilnehmer');
    await openPath(page);
    // The path has three units and two locks; the first lock names "Tisch decken", the unit that
    // opens it.
    await expect(locked(page)).toHaveCount(2);
    await expect(locked(page).first()).toContainText('Tisch decken');
    await expectAccessible(page);

    await unit(page, 'Tisch decken').tap();
    await expect(page.getByText('Messer und Gabel liegen neben dem Teller.')).toBeVisible();
    await page.reload(); // the pages still know where they belong
    await page.getByRole('button', { name: 'Nächste Seite' }).tap();
    await expect(page.getByText('Die Tasse steht über dem Teller.')).toBeVisible();
    await leavePages(page);
    await expect(locked(page)).toHaveCount(1);

    await unit(page, 'Tee kochen').tap();
    await page.getByRole('button', { name: 'Nächste Seite' }).tap();
    await expect(page.getByText('Dann kommt es mit dem Teebeutel in die Kanne.')).toBeVisible();
    await leavePages(page);
    await expect(unit(page, 'Tee kochen')).toBeVisible();
    await page.reload();
    // Two of three units are done, 66.7 percent, shown as 67. Asked after a reload, the number has
    // to come from saved progress.
    await expect(page.getByText('67%')).toBeVisible();
    await page.getByRole('button', { name: 'Übersicht ansehen' }).tap();
    const overview = page.getByRole('group', { name: 'Frühstück machen' });
    await expect(overview).toContainText('Abgeschlossen');
    await page.getByRole('button', { name: 'Schließen' }).tap();
    await expect(overview).toBeHidden();

    // A finished unit can be opened again. The browser's own step back leads from its pages to the
    // path, so the back button after it leads to the board on which the path lies.
    await unit(page, 'Tee kochen').tap();
    await expect(page.getByText('Zuerst kocht das Wasser.')).toBeVisible();
    await page.goBack();
    await page.getByRole('button', { name: 'Zurück navigieren' }).tap();
    await expect(page.locator('frontend-panel', { hasText: 'Hände waschen' })).toBeVisible();
  });

  test('a hand that trembles opens a level, and nothing on it', async ({ page, logIn, backend }) => {
    fillPath(backend);
    await logIn('Teilnehmer', '/learning-path/show/1');
    // Raw touches at coordinates are used, because a tap on a locator would wait for its own tile.
    // The second touch has to fall on whatever the new level has put in that place.
    const { x = 0, y = 0 } = (await unit(page, 'Frühstück').boundingBox()) ?? {};
    await page.touchscreen.tap(x + 50, y + 50);
    await page.touchscreen.tap(x + 52, y + 50);
    await page.waitForTimeout(500); // long enough for pages to open
    await expect(unit(page, 'Tisch decken')).toBeVisible();
    await page.getByRole('button', { name: 'Zurück navigieren' }).tap();
    await expect(unit(page, 'Frühstück')).toBeVisible();
  });
});

test('the last page counts also on a slow day, and a path that is done says so', async ({ page, logIn, backend }) => {
  const [student] = backend.store.records<Person>('people').where('firstName', 'Tom');
  // With this setting finished units vanish from his path, which the check for a hidden "Tisch
  // decken" below relies on.
  backend.store.records<Person>('people').change(student!.id, { enableDynamicMode: true });
  await logIn('Tom Krause', '/learning-path/show/1');
  await page.route('**/learningpath/progress/page/*', async (route) => {
    // The progress report is held back for 2.5 seconds, so that he can be back on the path before
    // the server knows of the last page.
    await new Promise((resolve) => setTimeout(resolve, 2500));
    await route.continue();
  });
  await unit(page, 'Tisch decken').click();
  await expect(page.getByText('Messer und Gabel liegen neben dem Teller.')).toBeVisible();
  await turnPage(page);
  await expect(page.getByText('Die Tasse steht über dem Teller.')).toBeVisible();
  await leavePages(page);
  await expect(unit(page, 'Tisch decken')).toBeHidden();
  await expect(locked(page)).toHaveCount(1);

  const progress = new LearningProgress(backend.store);
  for (const { id } of new LearningPaths(backend.store).paths.get(1)!.units) progress.set(student!.id, id);
  await page.reload();
  await expect(page.getByText('Geschafft! Du hast hier alles erledigt.')).toBeVisible();
});

type UnitRequest = LearningPathRequest['units'][number];

/** Replaces the example path: a unit made of two others and a folder, a path within the path, a unit whose panel is gone, one that leads to a board. */
function fillPath({ store }: Backend): void {
  const learningPaths = new LearningPaths(store);
  const { panels } = new Boards(store);
  const panel = (name: string) => panels.where('name', name)[0]!;
  const panelId = (name: string) => panel(name).id;
  // Found backwards: the tile whose navigation leads to the board on which "Abwaschen" lies.
  const breakfastId = panels.where('navigationGridId', panel('Abwaschen').parentGridId)[0]!.id;
  const aUnit = (
    id: number,
    name: string,
    referenceType: UnitRequest['referenceType'],
    referenceId: number,
    parent?: number,
  ): UnitRequest => ({
    id,
    name,
    referenceType,
    referenceId: String(referenceId),
    parent,
    displayMeta: { x: 0, y: 0 },
    events: [],
  });
  const opens = (unit: UnitRequest, targetId: number): UnitRequest => ({
    ...unit,
    events: [{ eventType: 'unit-unlock', targetId, conditions: [{ conditionType: 'view', comparator: 'gte', percentage: 100 }] }],
  });
  const example = learningPaths.paths.get(1)!;
  const change = (id: number, name: string, units: UnitRequest[]) => {
    const request = { name, description: '', categories: [], completion: { x: 0, y: 0 }, units, actions: [] };
    // The later spread wins: path 1 lends what the request lacks, the request brings its own name
    // and units, and the id decides which path is written. The link to a tile content is not
    // carried over.
    learningPaths.paths.put({ ...example, ...learningPaths.fromRequest(request), id, displayPanelContentId: undefined });
  };
  change(2, 'Abwasch', [aUnit(-1, 'Abwaschen', 'panel', panelId('Abwaschen'))]);
  // Units refer to each other by their negative ids: -2 and -3 are parts of -1, and -1 unlocks -5.
  // No panel has the number 999999, which is met once behind a lock and once in the open. The last
  // unit uses the same panel as the first, but without parts it leads to the board itself.
  change(1, 'Frühstück machen', [
    opens(aUnit(-1, 'Frühstück', 'panel', breakfastId), -5),
    aUnit(-2, 'Tisch decken', 'subpanel', panelId('Tisch decken'), -1),
    aUnit(-3, 'Mehr', 'subfolder', breakfastId, -1),
    aUnit(-4, 'Abwasch', 'learningpath', 2),
    aUnit(-5, 'Später', 'panel', 999_999),
    aUnit(-6, 'Verschwunden', 'panel', 999_999),
    aUnit(-7, 'Ganzes Brett', 'panel', breakfastId),
  ]);
}

test('keys lead through the levels of a path, and each step back leads one level up', async ({ page, logIn, backend }) => {
  fillPath(backend);
  const [teaTile] = new Boards(backend.store).panels.where('name', 'Tee kochen');
  const kitchen: Tile = { ...leads('Mehr Küche', 'teapot', { tiles: [speaks('Herd', 'fire')] }), place: [1, 0] };
  // The new tile goes to row 1, column 0, so the board gets a second row before it is filled.
  new Boards(backend.store).grids.change(teaTile!.parentGridId, { rows: 2 });
  new BoardFiller(backend.store).fill(teaTile!.parentGridId, [kitchen]);
  await logIn('Teilnehmer', '/learning-path/show/1');
  await expect(unit(page, 'Frühstück')).toBeFocused();
  await expect(unit(page, 'Abwasch')).toBeVisible();
  await expect(unit(page, 'Später')).toHaveAttribute('aria-disabled', 'true');
  await page.keyboard.press('Enter');
  await expect(unit(page, 'Tisch decken')).toBeFocused();
  await page.waitForTimeout(200); // keys pressed at once count as one
  await page.keyboard.press('ArrowRight');
  await expect(unit(page, 'Mehr')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(unit(page, 'Tee kochen')).toBeVisible();
  await unit(page, 'Tee kochen').click();
  await expect(page.getByText('Zuerst kocht das Wasser.')).toBeVisible();
  await leavePages(page);
  await expect(unit(page, 'Tee kochen')).toBeVisible();
  // Leaving pages returns to the level they were opened from. Each backspace then climbs one
  // level: from inside "Mehr" to the level that holds it, and from there to the top.
  await page.keyboard.press('Backspace');
  await expect(unit(page, 'Mehr')).toBeVisible();
  await page.waitForTimeout(300); // as do those that come before anybody sees the next level
  await page.keyboard.press('Backspace');

  // From here on the tiles are plain board panels, not units, and the back button goes back
  // through the boards before it reaches the path again.
  await unit(page, 'Ganzes Brett').click();
  await expect(page.locator('frontend-panel', { hasText: 'Tee kochen' })).toBeVisible();
  await page.locator('frontend-panel', { hasText: 'Mehr Küche' }).click();
  await expect(page.locator('frontend-panel', { hasText: 'Herd' })).toBeVisible();
  await page.getByRole('button', { name: 'Zurück navigieren' }).click();
  await expect(page.locator('frontend-panel', { hasText: 'Tee kochen' })).toBeVisible();
  await look(page);
  await page.getByRole('button', { name: 'Zurück navigieren' }).click();
  await unit(page, 'Abwasch').click();
  await expect(unit(page, 'Abwaschen')).toBeVisible();
  await page.goBack();
  await expect(unit(page, 'Verschwunden')).toBeVisible();
  await unit(page, 'Verschwunden').click();
  await expect(page.getByText('Diese Lerneinheit kann nicht geöffnet werden.')).toBeVisible();
  // The unit did not open, so this step back starts from the path itself and leaves it for the
  // board with "Arbeit".
  await page.getByRole('button', { name: 'Zurück navigieren' }).click();
  await expect(page.locator('frontend-panel', { hasText: 'Arbeit' })).toBeVisible();
});

/**
 * Two paths for Tom and Mia that share a content. Before it, the second one asks for a path of its own. Both end with a mail.
 */
function fillSharedPaths({ store }: Backend): { kitchen: number; laundry: number } {
  const learningPaths = new LearningPaths(store);
  const lesson = (name: string, column: number, ...pages: BoardPage[]): Tile => ({ name, place: [5, column], pages });
  const question = choose({ text: 'Wann wäschst du die Hände?' }, [{ text: 'Vorher', correct: true }, { text: 'Nie' }]);
  const panelIds = new BoardFiller(store).fill(knownGrids.learning, [
    lesson('Händewaschen', 0, { text: 'Mit Seife!' }),
    lesson('Prüfung', 1, question, { text: 'Das war die Prüfung.' }),
    lesson('Kochen', 2, { text: 'Jetzt wird gekocht.' }),
    lesson('Sortieren', 3, { text: 'Weiß und bunt.' }),
    lesson('Falten', 4, { text: 'Kante auf Kante.' }),
  ]);
  // The ids are taken in the order of the tiles above, so the two lists must change together.
  const [washing, exam, cooking, sorting, folding] = panelIds.map(String);
  // A number is the place of the unit to unlock, counted from 0. "end" completes the path, and
  // "mail" triggers its one action.
  type Line = [target: number | 'end' | 'mail', conditionType: LearningConditionName];
  // Unit ids follow from the place, as -1 minus it: places 0, 1 and 2 become -1, -2 and -3, so [1,
  // 'view'] on the first unit unlocks unit -2. The mail action has the id -1 as well; the event
  // type tells which of the two a target means. A unit named "Faltschule" is entered as a path
  // within the path, the others as panels.
  const addPath = (name: string, units: [name: string, referenceId: string | undefined, ...lines: Line[]][]) => {
    const request: LearningPathRequest = {
      name,
      description: '',
      categories: [],
      completion: { x: 0, y: 0 },
      actions: [{ id: -1, type: 'send-mail', position: { x: 0, y: 0 }, mailData: { mailAdresses: ['chef@example.org'] } }],
      units: units.map(([unitName, referenceId = '', ...lines], place) => ({
        id: -1 - place,
        name: unitName,
        referenceId,
        referenceType: unitName === 'Faltschule' ? 'learningpath' : 'panel',
        displayMeta: { x: 0, y: 0 },
        events: lines.map(([target, conditionType]) => ({
          eventType: target === 'end' ? 'completion' : target === 'mail' ? 'trigger-action' : 'unit-unlock',
          targetId: target === 'end' ? undefined : target === 'mail' ? -1 : -1 - target,
          conditions: [{ conditionType, comparator: 'gte', percentage: 100 }],
        })),
      })),
    };
    const { meta } = learningPaths.paths.get(1)!;
    return learningPaths.paths.put({ ...learningPaths.fromRequest(request), id: learningPaths.paths.nextId(), isDeleted: false, meta }).id;
  };
  // Viewing the first unit opens the exam, but "Kochen" needs the exam passed. The same pass sends
  // the mail, before the path has reached its end.
  const kitchen = addPath('Küche', [
    ['Händewaschen', washing, [1, 'view']],
    ['Prüfung', exam, [2, 'test-pass'], ['mail', 'test-pass']],
    ['Kochen', cooking, ['end', 'view']],
  ]);
  // Added before the next path, which needs its id.
  const inner = addPath('Faltschule', [['Falten', folding, ['end', 'view']]]);
  const laundry = addPath('Wäsche', [
    ['Sortieren', sorting, [1, 'view']],
    ['Faltschule', String(inner), [2, 'completion']],
    ['Händewaschen', washing, ['end', 'view'], ['mail', 'view']],
  ]);
  for (const [column, learningPathId] of [kitchen, laundry].entries())
    for (const studentGuid of [101, 102].map(personId))
      learningPaths.allocations.put({
        ...{ gridId: 1, row: 5, column, studentGuid, learningPathId },
        id: learningPaths.allocations.nextId(),
        meta: createdBy(maker),
      });
  return { kitchen, laundry };
}

test('two people learn two paths that share a content, and each gets on as far as he has come', async ({
  backend,
  page: tom,
  logIn,
  logInElsewhere,
}) => {
  test.slow();
  const { kitchen, laundry } = fillSharedPaths(backend);
  const sent = () =>
    backend.store
      .records<Sent>('sent')
      .all()
      .map(({ mail }) => mail?.subject);
  /** By name: "done", "open" or "locked". */
  const states = (page: Page) =>
    page.locator('learningpath-board [data-unit-id]').evaluateAll((tiles) =>
      tiles.map((tile) => {
        // The lock is looked for first, so a unit counts as done or open once nothing covers it.
        const isLocked = tile.querySelector('learningpath-learning-unit-condition-overlay');
        return isLocked ? 'locked' : tile.querySelector('img[alt="Mark that the unit is completed"]') ? 'done' : 'open';
      }),
    );
  const learn = async (page: Page, name: string, text: string) => {
    await unit(page, name).click();
    await expect(page.getByText(text)).toBeVisible();
    await leavePages(page);
    await expect(unit(page, name)).toBeVisible();
  };
  // The choice decides between passing and failing; the pattern takes 0 points as well as 1, so
  // the helper serves both.
  const takeExam = async (page: Page, choice: string) => {
    await unit(page, 'Prüfung').click();
    await page.getByRole('checkbox', { name: choice, exact: true }).click();
    await turnPage(page);
    await expect(page.getByText('Das war die Prüfung.')).toBeVisible();
    await turnPage(page); // to the results
    await expect(page.getByText(/Du hast \d von 1 Punkt erreicht/)).toBeVisible();
    await leavePages(page);
    await expect(unit(page, 'Prüfung')).toBeVisible();
  };

  await logIn('Tom Krause', `/learning-path/show/${kitchen}`);
  const mia = await logInElsewhere('Mia Wolf', `/learning-path/show/${kitchen}`);
  // Tom's wrong answer leaves the exam open and "Kochen" locked; Mia's right one turns them into
  // done and open.
  for (const [page, choice, result] of [
    [tom, 'Nie', ['done', 'open', 'locked']],
    [mia, 'Vorher', ['done', 'done', 'open']],
  ] as const) {
    await expect.poll(() => states(page)).toEqual(['open', 'locked', 'locked']);
    await learn(page, 'Händewaschen', 'Mit Seife!');
    await takeExam(page, choice);
    await expect.poll(() => states(page)).toEqual(result);
  }
  // One mail, for Mia's pass, though she has not yet learned "Kochen"; Tom failed and causes none.
  expect(sent()).toEqual(['Mia Wolf: Küche']);

  // What they have learned there is still to come in the other path.
  for (const page of [tom, mia]) {
    await page.goto(`/learning-path/show/${laundry}`);
    // "Händewaschen" comes last here and is locked, although both have viewed the same panel in
    // the other path: progress made there does not move this path on.
    await expect.poll(() => states(page)).toEqual(['open', 'locked', 'locked']);
  }
  await learn(mia, 'Sortieren', 'Weiß und bunt.');
  await expect.poll(() => states(mia)).toEqual(['done', 'open', 'locked']);
  await unit(mia, 'Faltschule').click();
  await learn(mia, 'Falten', 'Kante auf Kante.');
  await mia.getByRole('button', { name: 'Zurück navigieren' }).click();
  // Finishing the single unit inside completes "Faltschule", and that completion unlocks the last
  // unit.
  await expect.poll(() => states(mia)).toEqual(['done', 'done', 'open']);
  await learn(mia, 'Händewaschen', 'Mit Seife!');
  await expect.poll(sent).toEqual(['Mia Wolf: Küche', 'Mia Wolf: Wäsche']);

  const teacher = await logInElsewhere('Koordinator', '/learning-path-management');
  await teacher.getByRole('row', { name: 'Wäsche' }).click({ button: 'right' });
  await teacher.getByRole('menuitem', { name: 'Fortschritt überwachen' }).click();
  await expect(teacher.getByRole('row', { name: /Mia Wolf/ })).toContainText('Lernpfad abgeschlossen');
  // Tom has read the shared content in the kitchen path, yet counts as not begun here.
  await expect(teacher.getByRole('row', { name: /Tom Krause/ })).toContainText('Noch nicht begonnen');
});

test('a teacher sees where a participant stands, and what he sets counts', async ({ page, logIn, backend }) => {
  const { paths } = new LearningPaths(backend.store);
  const { units } = paths.get(1)!;
  // The list is loaded while the first unit is missing. It has to be visible before the unit is
  // put back; otherwise it might read the full path, and the test would no longer show that
  // monitoring works with the current units.
  paths.change(1, { units: units.slice(1) });
  await logIn('Bildungsbegleiter', '/learning-path-management');
  const path = page.getByRole('row', { name: 'Frühstück machen' });
  await expect(path).toBeVisible();
  paths.change(1, { units }); // a colleague, after the list was read
  await path.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Fortschritt überwachen' }).click();
  const dialog = page.getByRole('dialog', { name: 'Frühstück machen' });
  const row = dialog.getByRole('row', { name: /Tom Krause/ });
  await expect(row).toContainText('Noch nicht begonnen');
  await dialog.getByRole('button', { name: 'Abwaschen' }).click();
  // Choosing a unit turns the row into the state of that unit, and "Abwaschen" is still locked for
  // him.
  await expect(row).toContainText('Noch nicht freigeschaltet');
  await dialog.getByRole('button', { name: 'Tisch decken' }).click({ button: 'right' });
  await expect(page.getByRole('menuitem', { name: 'Fortschritt zurücksetzen' })).toHaveAttribute('aria-disabled', 'true');
  await page.getByRole('menuitem', { name: 'Fortschritt setzen' }).click();
  const choice = page.getByRole('dialog', { name: 'Teilnehmerauswahl' });
  await expect(choice.getByRole('checkbox', { name: 'Tom Krause' })).toBeChecked();
  await expectAccessible(page);
  await choice.getByRole('button', { name: 'Bestätigen' }).click();
  await expect(row).toContainText('✓ Abgeschlossen');
  await dialog.getByRole('button', { name: 'Filter aufheben' }).click();
  // With the filter gone the row names the unit he has reached: what the teacher set has unlocked
  // "Tee kochen", as his own learning would.
  await expect(row).toContainText('Tee kochen');
  await expectAccessible(page);
});

test('a teacher looks into a path within the path', async ({ page, logIn, backend }) => {
  fillPath(backend);
  await logIn('Bildungsbegleiter', '/learning-path-management');
  await page.getByRole('row', { name: 'Frühstück machen' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Fortschritt überwachen' }).click();
  const dialog = page.getByRole('dialog', { name: 'Frühstück machen' });
  // The exact name matters, as "Abwasch" is also the beginning of "Abwaschen", which lies inside
  // it.
  const box = (name: string) => dialog.getByRole('button', { name, exact: true });
  await expect(box('Mehr')).toBeVisible(); // a part of the first unit
  await box('Abwasch').dblclick();
  await expect(box('Abwaschen')).toBeVisible();
  await box('Frühstück machen').click();
  await box('Abwasch').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Pfad öffnen' }).click();
  await expect(box('Abwaschen')).toBeVisible();
});

test('pages come before the board behind them, and count: a later board leaves nobody stuck', async ({ page, logIn, backend }) => {
  const { store } = backend;
  const soups = { tiles: [{ name: 'Linsensuppe', pages: [{ text: 'Linsen kochen lange.' }] }] };
  // A tile with both pages and a board: the pages come first, and the board follows after the last
  // of them.
  const cooking: Tile = { name: 'Kochen', place: [5, 0], pages: [{ text: 'Erst die Hände waschen.' }], board: soups };
  // The same tile again under the name "Suppen", one board deeper. Its place in row 5 belongs to
  // the outer board and is taken off.
  const kitchen: Tile = { name: 'Küche', place: [5, 1], board: { tiles: [{ ...cooking, name: 'Suppen', place: undefined }] } };
  const [cookingId, kitchenId] = new BoardFiller(store).fill(knownGrids.learning, [cooking, kitchen]);
  const learningPaths = new LearningPaths(store);
  const aUnit = (id: number, name: string, referenceId: number | undefined, targetId?: number): UnitRequest => ({
    ...{ id, name, referenceId: String(referenceId), referenceType: 'panel', displayMeta: { x: 0, y: 0 } },
    events: targetId ? [{ eventType: 'unit-unlock', targetId, conditions: [{ conditionType: 'view', comparator: 'gte', percentage: 100 }] }] : [], // prettier-ignore
  });
  // "Kochen" unlocks "Küche", whose part "Alles" is a folder over the same panel, so "Suppen" is
  // reached by way of both.
  const units: UnitRequest[] = [
    aUnit(-1, 'Kochen', cookingId, -2),
    aUnit(-2, 'Küche', kitchenId),
    { ...aUnit(-3, 'Alles', kitchenId), referenceType: 'subfolder', parent: -2 },
  ];
  const request = { name: 'Kochkurs', description: '', categories: [], completion: { x: 0, y: 0 }, actions: [], units };
  learningPaths.paths.put({ ...learningPaths.paths.get(1)!, ...learningPaths.fromRequest(request) });

  await logIn('Tom Krause', '/learning-path/show/1');
  // "Alles" is a part of "Küche" and not on this level, so the one lock is that of "Küche".
  await expect(locked(page)).toHaveCount(1);
  // Goes through the pages, on to the board behind them, into the pages of a tile there and back
  // again, so that the caller ends on the level where he started.
  const learn = async (name: string) => {
    await unit(page, name).click();
    await expect(page.getByText('Erst die Hände waschen.')).toBeVisible();
    await turnPage(page);
    await page.locator('frontend-panel', { hasText: 'Linsensuppe' }).click();
    await expect(page.getByText('Linsen kochen lange.')).toBeVisible();
    await leavePages(page);
    await expect(page.locator('frontend-panel', { hasText: 'Linsensuppe' })).toBeVisible();
    await look(page);
    await page.getByRole('button', { name: 'Zurück navigieren' }).click();
  };
  await learn('Kochen');
  await expect(locked(page)).toHaveCount(0);
  for (const name of ['Küche', 'Alles']) {
    await unit(page, name).click();
    await look(page);
  }
  await learn('Suppen');
  await expect(unit(page, 'Suppen')).toBeVisible();
  await page.getByRole('button', { name: 'Zurück navigieren' }).click();
  // "Suppen" is the one content of the folder, so finishing it marks the whole folder as done.
  await expect(unit(page, 'Alles')).toHaveAccessibleDescription('Geschafft');
});
