/*
 * Checks what a participant sees after the last page: the points, the single tasks, and what is
 * still to be graded. Each test walks from the start to a tile and turns the pages with or without
 * answers. The first compares the result with the stored protocol and opens single tasks from it.
 * The others reach the same screen with no scripts to be had from the network, and with nothing
 * but a written answer.
 */
import { expectAccessible } from './support/accessibility';
import { turnPage } from './support/hands';
import { protocols } from './support/protocols';
import { expect, test } from './support/test';

test('after the last page everybody sees what came out of all kinds of tasks', async ({ page, logIn, backend }) => {
  await logIn('Teilnehmer');
  for (const name of ['Lernen', 'Aufgaben', 'Großes Quiz']) await page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('checkbox', { name: 'Hund' }).click();
  await turnPage(page, 5);
  await page.getByRole('checkbox', { name: 'Kuh' }).click();
  await turnPage(page);
  await page.getByRole('textbox').first().fill('Fußball spielen');
  await turnPage(page);

  await expect(page.getByRole('heading', { name: 'Ergebnisse' })).toBeVisible();
  const [log] = protocols(backend);
  // The two ticks, dog and cow, give a point each. The written answer gives none until it is
  // graded, which the sentence about one open task tells.
  expect(log).toMatchObject({ gainedPoints: 2 });
  // The total is read from the protocol, so the test holds when the quiz gets more tasks.
  await expect(page.getByText(`Du hast 2 von ${log!.totalPoints} Punkten erreicht`)).toBeVisible();
  await expect(page.getByText('1 Aufgabe muss noch ausgewertet werden')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Wer bellt?: Richtig' })).toBeVisible();
  await expectAccessible(page);

  await page.getByRole('button', { name: 'Wer bellt?: Richtig' }).dblclick(); // a hand that trembles
  // The second press of the double click falls on the dialog that the first has opened and must
  // set off nothing there.
  await expect(page.getByRole('dialog')).toHaveAccessibleName('Wer bellt?'); // and nothing in it is enlarged
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.getByRole('button', { name: 'Was kommt zuerst?: Falsch' }).click();
  const dialog = page.getByRole('dialog', { name: 'Was kommt zuerst?' });
  await expect(dialog.getByRole('list', { name: 'So wäre es richtig' })).toBeVisible();
  await page.waitForTimeout(350); // the same key at once would have been meant for the window before
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();

  // On a phone, too, the words can be read.
  await page.setViewportSize({ width: 390, height: 844 });
  const sizes = () =>
    page.locator('dadez-ui-text-content-display').evaluateAll((words) => words.map((each) => parseFloat(getComputedStyle(each).fontSize)));
  // The layout follows the new width with a delay, so the smallest size is asked for until it
  // reaches 12 pixels.
  await expect.poll(async () => Math.min(...(await sizes()))).toBeGreaterThanOrEqual(12);

  await page.getByRole('button', { name: 'Weitere Aufgaben' }).click();
  await page.getByRole('button', { name: /Noch nicht ausgewertet/ }).click();
  await expect(page.getByRole('dialog').getByRole('textbox').first()).toHaveValue('Fußball spielen');
  // Participants can open their own answer and read it, but the button for grading it belongs to
  // others.
  await expect(page.getByRole('button', { name: 'Auswerten' })).toBeHidden();
});

test('results are there although the network goes on the way to them', async ({ page, logIn }) => {
  await logIn('Teilnehmer');
  // The exact name matters here, as "Großes Quiz" contains "Quiz" as well.
  for (const name of ['Lernen', 'Aufgaben', 'Quiz']) await page.getByRole('button', { name, exact: true }).click();
  await expect(page.getByText('Wer bellt?')).toBeVisible();
  await turnPage(page);
  await expect(page.getByText('Was kommt zuerst?')).toBeVisible();
  await page.waitForLoadState('networkidle'); // the next page is fetched ahead
  await page.waitForTimeout(1500);
  // From here on every request for a script fails, so the remaining page and the results have to
  // come from code that is already loaded.
  await page.route(/\.js$/, (route) => route.abort());
  await turnPage(page);
  await expect(page.getByText('Im Wasser')).toBeVisible();
  await turnPage(page);
  // No task was answered, and the pages passed over still count in the total of nine.
  await expect(page.getByText('0 von 9 Punkten')).toBeVisible();
});

test('who has only written hears that somebody reads it, and nothing of points', async ({ page, logIn }) => {
  await logIn('Teilnehmer');
  for (const name of ['Lernen', 'Aufgaben', 'Erzählen']) await page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('textbox').first().fill('Fußball spielen');
  // The wait begins before the page is turned, because the request with the sentence may leave at
  // once. Requests without a body are passed over.
  const spoken = page.waitForRequest((request) => !!request.postData()?.includes('Jemand liest deine'));
  await turnPage(page);
  await expect(page.getByText('Jemand liest deine Antworten.')).toBeVisible();
  await spoken;
  await expect(page.getByRole('button', { name: /Noch nicht ausgewertet/ })).toBeVisible();
  // Finds the word in any form or case, "Punkte" and "Punkten" alike, and is asked only once the
  // results are on the screen.
  await expect(page.getByText(/punkt/i)).toHaveCount(0);
});
