/*
 * Builds and changes surveys in a real browser, finding controls by their German labels, and
 * checks the result on the page and in the record store of the back end. That store is shared with
 * the running service, so a test also writes to it directly to play somebody who changes or
 * answers a survey meanwhile. `fillQuestion` and `lead` wait until their own step shows on the
 * page, which lets calls follow one another without pauses. Inside a test the steps depend on
 * their order: the evaluation at the end counts exactly the answers given before.
 */
import type { Page } from '@playwright/test';
import type { SurveyAnswerRecord, SurveyRecord } from '../app/model/mappers/records/survey.record';
import type { PolicyRuleRecord } from '../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../app/model/options/policy-enums';
import type { StoredPanel } from '../backend/boards/boards';
import { personId } from '../backend/world/people';
import { surveyIds } from '../backend/world/surveys';
import { expectAccessible } from './support/accessibility';
import { drawLine } from './support/graph';
import { turnPage } from './support/hands';
import { loseAnswerOnce } from './support/network';
import { expect, test } from './support/test';

/**
 * Without `exact`, a name matches any label that contains it. "Nein" would then also find the
 * button '"Magst du Musik?" mit "Nein" entfernen', which stands on the evaluation page once that
 * answer is chosen.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name });
/** A question in the graph. */
const box = (page: Page, text: string) => page.locator('.box').filter({ hasText: text });

/**
 * Replaces the text of a panel. The keys go to whatever has the focus, so the click has to come
 * first, and without Control+a the new text would be added to what stands there.
 */
async function write(page: Page, panel: string, text: string): Promise<void> {
  const field = page.getByRole('group', { name: panel, exact: true }).getByRole('textbox', { name: 'Text' });
  await field.click();
  await page.keyboard.press('Control+a');
  await page.keyboard.type(text);
}

/**
 * Needs the dialog to be open already. The panels count from 1 while `entries()` counts from 0:
 * "Ja" goes to "Antwort 1" and "Nein" to "Antwort 2". Called without answers it leaves the answer
 * panels as they are, which is why later steps can choose "Antwort 1" and "Antwort 2" by name.
 */
async function fillQuestion(page: Page, question: string, ...answers: string[]): Promise<void> {
  const editor = dialog(page, 'Frage bearbeiten');
  await write(page, 'Frage', question);
  for (const [index, answer] of answers.entries()) await write(page, `Antwort ${index + 1}`, answer);
  await editor.getByRole('button', { name: 'Übernehmen' }).click();
  await expect(editor).toBeHidden();
}

/** Draws a line from an answer to the question that follows. */
async function lead(page: Page, question: string, answer: number, next: string): Promise<void> {
  // `answer` counts from 0, unlike the labels of the answers. Comparing with the count before
  // shows that the drag really made a line, and holds back the next drag until the line is there.
  const lines = await page.locator('f-connection').count();
  await drawLine(page, box(page, question).locator('[data-f-output-id]').nth(answer), box(page, next).locator('[data-f-input-id]'));
  await expect(page.locator('f-connection')).toHaveCount(lines + 1);
}

test.use({ viewport: { width: 1600, height: 900 } });

test('staff build a survey that branches, put it on a page, and read what two people answered', async ({
  page,
  backend,
  logIn,
  logInElsewhere,
}) => {
  // Triples the time limit, for one test that creates a survey, places it and has two more people
  // answer it.
  test.slow();
  await logIn('Koordinator', '/survey-management');
  await button(page, 'Umfrage erstellen').click();
  // The dialog for the first question opens together with the new survey. The other three have to
  // be asked for by button.
  await fillQuestion(page, 'Magst du Musik?', 'Ja', 'Nein');
  await page.getByLabel('Name').fill('Musik');
  await page.getByLabel('weitere Fragen, abhängig von Antworten').check();
  for (const question of ['Welche Musik?', 'Was magst du sonst?', 'Kommst du zum Konzert?']) {
    await button(page, 'Frage hinzufügen').click();
    await fillQuestion(page, question);
  }
  // Four questions without lines can't be saved. The four lines below let the branches part at the
  // first question and meet again at the last, after which the graph counts as valid.
  await expect(page.getByRole('status').getByText('Graph nicht vollständig verbunden')).toBeVisible();
  await expect(button(page, 'Speichern')).toBeDisabled();
  await lead(page, 'Magst du Musik?', 0, 'Welche Musik?');
  await lead(page, 'Magst du Musik?', 1, 'Was magst du sonst?');
  await lead(page, 'Welche Musik?', 0, 'Kommst du zum Konzert?');
  await lead(page, 'Was magst du sonst?', 0, 'Kommst du zum Konzert?');
  await expect(page.getByText('Graph valide')).toBeVisible();
  await expectAccessible(page);

  // An answer of the service gets lost: the second try doesn't make a second survey.
  await loseAnswerOnce(page, '**/surveys', 'POST');
  await button(page, 'Speichern').click();
  await expect(page.getByText('Die Umfrage konnte nicht gespeichert werden.')).toBeVisible();
  await button(page, 'Speichern').click();
  // A locator is looked up anew at every use, so this one still finds the row after the page has
  // been elsewhere and come back.
  const row = page.getByRole('row', { name: 'Musik' });
  await expect(row.getByRole('cell').nth(2)).toHaveText('4');

  const panel = backend.store.records<StoredPanel>('panels').where('name', 'Wochenplan')[0]!;
  await page.goto(`/panel/${panel.id}/content/edit`);
  await button(page, 'Weitere').click();
  await page.getByRole('menuitem', { name: 'Umfragen', exact: true }).click();
  const links = dialog(page, 'Umfrage hinzufügen');
  await links.getByRole('row', { name: 'Musik' }).click();
  // The name of the survey is proposed. The other name typed over it turns up in the evaluation as
  // the place where an answer was given.
  await expect(links.getByLabel('Name für die Auswertung')).toHaveValue('Musik');
  await links.getByLabel('Name für die Auswertung').fill('Im Flur');
  await expect(links.locator('.box')).toHaveCount(4);
  await links.getByRole('button', { name: 'Speichern' }).click();
  // The page has a button of the same name, so the dialog must be gone before that one is pressed.
  // The survey is on the page once both have been saved.
  await expect(links).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  // Had the lost answer led to a second survey, it would be found here under the same name.
  const [survey, second] = backend.store.records<SurveyRecord>('surveys').where('name', 'Musik');
  expect(second).toBeUndefined();
  const answers = () => backend.store.records<SurveyAnswerRecord & { surveyId: number }>('survey answers').where('surveyId', survey.id);
  // The first answer decides the second question, so either person sees three of the four. That
  // gives two answers to "Magst du Musik?" and one to "Welche Musik?" in the evaluation.
  for (const [who, answer, next] of [
    ['Mia Wolf', 'Ja', 'Welche Musik?'],
    ['Jonas Frey', 'Nein', 'Was magst du sonst?'],
  ] as const) {
    const device = await logInElsewhere(who, `/menu/${panel.parentGridId}/${panel.id}`);
    const given = answers().length;
    for (const [question, choice] of [
      ['Magst du Musik?', answer],
      [next, 'Antwort 1'],
      ['Kommst du zum Konzert?', 'Antwort 2'],
    ] as const) {
      await expect(device.getByText(question)).toBeVisible();
      await device.getByRole('checkbox', { name: choice, exact: true }).click();
      await turnPage(device);
    }
    // The record arrives some time after the last page is turned, hence the polling: from 0 to 1
    // for the first person, from 1 to 2 for the second.
    await expect.poll(() => answers().length).toBe(given + 1);
  }

  await page.goto('/survey-management');
  await row.getByRole('button', { name: 'Auswertung' }).click();
  await expect(page.getByRole('heading', { name: 'Magst du Musik? (2 Antworten)' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Welche Musik? (1 Antwort)' })).toBeVisible();
  // Choosing an answer narrows the evaluation to those who gave it. Nobody who said "Nein" was
  // asked "Welche Musik?", so its count falls from 1 to 0, and the table of answers shows one row
  // until the filter is removed.
  await button(page, 'Nein').click();
  await expect(page.getByRole('heading', { name: 'Welche Musik? (0 Antworten)' })).toBeVisible();
  await expect(page.getByText('"Magst du Musik?" mit "Nein"')).toBeVisible();
  await page.getByRole('tab', { name: 'Antworten' }).click();
  await expect(page.getByRole('cell', { name: 'Im Flur' })).toHaveCount(1);
  await button(page, '"Magst du Musik?" mit "Nein" entfernen').click();
  await expect(page.getByRole('cell', { name: 'Im Flur' })).toHaveCount(2);
  await expectAccessible(page);

  await button(page, 'Zurück').click();
  await row.getByRole('button', { name: 'Bearbeiten', exact: true }).click();
  // Once there are answers, questions can't be added, but the name can still change. Both answers
  // must outlast that.
  await expect(button(page, 'Frage hinzufügen')).toBeDisabled();
  await page.getByLabel('Name').fill('Musik im Haus');
  await button(page, 'Speichern').click();
  await expect(page.getByRole('row', { name: 'Musik im Haus' }).getByRole('cell').nth(3)).toHaveText('2');
  expect(answers()).toHaveLength(2);
});

test('a survey that is changed or answered while somebody removes a question stays as it was', async ({ page, backend, logIn }) => {
  const surveys = backend.store.records<SurveyRecord>('surveys');
  await logIn('Koordinator', `/surveys/edit/${surveyIds.day}`);
  await box(page, 'Was war schön?').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Entfernen' }).click();
  await expect(box(page, 'Was war schön?')).toBeHidden();

  // Written past the open editor, which still holds the survey as it was loaded. Saving has to
  // notice the difference and ask.
  surveys.change(surveyIds.day, { name: 'Heute' });
  await button(page, 'Speichern').click();
  const question = page.getByRole('dialog', { name: 'Inzwischen geändert' });
  await question.getByRole('button', { name: 'Abbrechen' }).click();
  await expect(question).toBeHidden();

  const answers = backend.store.records<SurveyAnswerRecord & { surveyId: number }>('survey answers');
  const [example] = answers.where('surveyId', surveyIds.feast);
  // Borrows an answer from another survey of the example world. With its own id and the other
  // `surveyId` it counts as an answer to the survey being edited, and this time saving is refused
  // outright.
  answers.put({ ...example!, id: answers.nextId(), surveyId: surveyIds.day });
  await button(page, 'Speichern').click();
  await expect(page.getByText('Die Umfrage wurde inzwischen beantwortet')).toBeVisible();
  // The name is the one written meanwhile, and all four questions are there. A saved removal would
  // have left three.
  expect(surveys.get(surveyIds.day)).toMatchObject({ name: 'Heute', questions: { length: 4 } });
});

test('an editor finds the rights of a survey, and reads that they are not his to give', async ({ page, logIn }) => {
  await logIn('Bearbeiter', '/survey-management');
  await page.getByRole('button', { name: 'Berechtigungen Bearbeiten' }).first().click();
  const rights = page.getByRole('dialog', { name: 'Berechtigungen für Umfrage' });
  await expect(rights.getByText('Ihnen fehlen die nötigen Berechtigungen.')).toBeVisible();
  await expect(rights.getByRole('button', { name: 'Speichern' })).toBeDisabled();
});

test('a survey closes for those who may not change it, and for nobody whose rights can not be loaded', async ({ page, backend, logIn }) => {
  const address = `/surveys/edit/${surveyIds.day}`;
  await logIn('Emil Kraft', address);
  await expect(page.getByText('Sie können diese Umfrage nicht bearbeiten.')).toBeVisible();
  await page.waitForURL(/survey-management/);

  const rules = backend.store.records<PolicyRuleRecord>('policy rules');
  const subject = { userId: personId(6), groupId: null };
  // `as const` keeps the type of the action: in an object of its own it would widen to `string`
  // and no longer fit the record.
  const rule = { approval: Approval.Allow, inheritance: Inheritance.Self, actions: ['Update' as const] };
  rules.put({ ...rule, id: rules.nextId(), subject, target: { surveyId: surveyIds.day } });
  // The back end knows the new rule, but the page fails to learn of it. Both the route and the
  // wait must be set before the page loads, or the request could slip past them. Editing starts
  // after the failure has arrived, so the test shows that an unknown right doesn't close the
  // editor.
  await page.route('**/user/me/rules', (route) => route.fulfill({ status: 500 }));
  const refused = page.waitForResponse('**/user/me/rules');
  await page.goto(address);
  await refused;
  await page.getByLabel('Name').fill('Mein Abend');
  await button(page, 'Speichern').click();
  await expect(page.getByRole('cell', { name: 'Mein Abend' })).toBeVisible();
});
