/*
 * Drives a browser through the calendar management as staff use it, and through the view in which
 * others see the result. The first test carries one weekly series through its creation, a changed
 * and moved occurrence, a renaming from one day on and a deletion; later steps rely on the week
 * and the data that earlier ones left behind. The second makes a calendar and opens a panel from
 * it. In both, a save loses its answer and is repeated, and a locator that then met two matches
 * would fail.
 */
import type { Page } from '@playwright/test';
import { expectAccessible } from './support/accessibility';
import { breakOnce, loseAnswerOnce } from './support/network';
import { expect, test } from './support/test';

/** The column of a weekday in a week of staff; 0 Monday. */
const column = (page: Page, weekday: number) => page.locator('frontend-calendar-overview ol > li').nth(weekday);

test('a coordinator makes a weekly appointment and moves one; people find both on their days', async ({ page, logIn, logInElsewhere }) => {
  await logIn('Koordinator', '/calendar-management');
  const overview = page.getByRole('button', { name: 'Zur Kalenderübersicht' }).first();
  await expect(overview).toBeVisible();
  await expectAccessible(page);
  await overview.click();
  const round = column(page, 0).getByRole('button', { name: 'Morgenrunde' });
  await expect(round).toBeVisible();
  await breakOnce(page, '**/calendar-events*');
  await page.getByRole('button', { name: 'Weiter', exact: true }).click();
  await page.getByRole('button', { name: 'Erneut versuchen' }).click(); // no day says that nothing takes place
  await expect(round).toBeVisible();
  await expectAccessible(page);
  const { height } = (await column(page, 1).boundingBox())!;
  await column(page, 1).dblclick({ position: { x: 20, y: height - 20 } }); // below what stands there

  const dialog = page.getByRole('dialog');
  const save = dialog.getByRole('button', { name: 'Speichern und Taste anlegen' });
  await save.click();
  await expect(dialog.getByText('Der Titel ist erforderlich.')).toBeVisible();
  await dialog.getByPlaceholder('Titel des Termins').fill('Chor');
  await dialog.getByRole('radiogroup', { name: 'Termin wiederholen?' }).getByText('Ja').click();
  await dialog.getByText('Jede', { exact: true }).click();
  // As people write them: a time with a point, and a comma where only whole numbers go.
  const start = dialog.getByLabel('Start:');
  await start.press('Control+a');
  await start.pressSequentially('8.05');
  await start.press('Tab');
  await expect(start).toHaveValue('08:05');
  const weeks = dialog.getByRole('spinbutton', { name: 'Wie viele: Woche' });
  await weeks.press('Control+a');
  await weeks.pressSequentially('1,5');
  // The value stays 1; dropping only the comma would give 15, an interval of fifteen weeks.
  await expect(weeks).toHaveValue('1');
  const tuesday = dialog.getByRole('checkbox', { name: 'Di' });
  await expect(tuesday).toBeChecked();
  // It follows the day, until somebody chooses others.
  const firstDay = dialog.getByLabel('Tag:');
  const [date = 0, month = 0, year = 0] = (await firstDay.inputValue()).split('.').map(Number);
  // The remainder makes the offsets 0, 1 and 0: the same Tuesday, the Wednesday after it, and
  // back. `Date` counts months from 0, hence the month less one, and it rolls a day past the end
  // of a month over into the next.
  for (const [later, weekday] of ['Di', 'Mi', 'Di'].entries()) {
    await firstDay.press('Control+a');
    await firstDay.pressSequentially(new Date(year, month - 1, date + (later % 2)).toLocaleDateString('de-DE'));
    await firstDay.press('Tab');
    await expect(dialog.getByRole('checkbox', { name: weekday })).toBeChecked();
    // One checked box in all: the new weekday has to replace the old one, not join it.
    await expect(dialog.getByRole('checkbox', { checked: true })).toHaveCount(1);
  }
  // From here the weekday is chosen by hand. With none left the form must refuse to save and bring
  // its message wholly into view.
  await tuesday.uncheck();
  await save.click();
  await expect(dialog.getByText('Wähle mindestens einen Tag aus.')).toBeInViewport({ ratio: 1 });
  await tuesday.check();
  await expectAccessible(page);
  // The first POST loses its answer, so the page reports no connection and the dialog stays for a
  // second save. If both made a series, the locator for the choir's button below would find two
  // and fail.
  await loseAnswerOnce(page, '**/calendar-recurrence-rules', 'POST');
  await save.click();
  await expect(page.getByText('Keine Verbindung')).toBeVisible();
  await save.click(); // and makes no second one

  // The panel can be designed at once, and the way back leads to the same week.
  await page.waitForURL('**/panel/*/edit*');
  await expect(page.getByRole('navigation').getByText('Chor')).toBeVisible();
  await page.getByRole('button', { name: 'Abbrechen' }).click();
  // The name matches as a part of the text, so this also finds `Chor mit Gästen`. It means the
  // second column of whichever week is shown and is looked up afresh on each use.
  const chor = column(page, 1).getByRole('button', { name: 'Chor' });
  await expect(chor).toBeVisible();

  // An occurrence becomes one of its own by its first change; then it can move.
  await chor.dblclick();
  await dialog.getByPlaceholder('Titel des Termins').fill('Chor mit Gästen');
  await loseAnswerOnce(page, '**/calendar-events/*', 'PUT');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByText('Keine Verbindung')).toBeVisible();
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await column(page, 1).getByRole('button', { name: 'Chor mit Gästen' }).dblclick();
  const wednesday = new Date();
  // `getDay` starts at Sunday, so adding 6 modulo 7 gives the days since Monday. Going back by
  // these and on by 9 leads to Wednesday of next week, the week on display: a Thursday yields 3,
  // thus 6 days ahead; a Sunday yields 6, thus 3 days ahead.
  wednesday.setDate(wednesday.getDate() - ((wednesday.getDay() + 6) % 7) + 9);
  const day = dialog.getByLabel('Tag:');
  await expect(dialog.getByPlaceholder('Titel des Termins')).toBeFocused(); // the window stands still
  await day.press('Control+a');
  await day.pressSequentially(wednesday.toLocaleDateString('de-DE', { day: 'numeric', month: 'numeric', year: '2-digit' }));
  await day.press('Tab');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(column(page, 2).getByRole('button', { name: 'Chor mit Gästen' })).toBeVisible();
  // Neither the moved occurrence nor the one of the series that it came from may be left on
  // Tuesday.
  await expect(chor).toHaveCount(0);

  const other = await logInElsewhere('Betrachter', '/calendar-view/1/1');
  /** The days, 1 Monday, on which the choir meets. */
  const days = () =>
    other
      .locator('app-calendar-view frontend-panel', { hasText: 'Chor' })
      .evaluateAll((tiles) => tiles.map((tile) => getComputedStyle(tile).gridColumnStart));
  const isSunday = new Date().getDay() === 0; // then people see the coming week at once
  if (!isSunday) await other.getByRole('button', { name: 'Nächste Woche' }).click();
  // One entry only, Wednesday: the series must not show its Tuesday beside the moved occurrence.
  await expect.poll(days).toEqual(['3']);
  await expect(other.locator('frontend-panel', { hasText: 'Chor mit Gästen' })).toBeVisible(); // its tile says so, too
  await other.waitForTimeout(350); // touches at once count as one
  await other.getByRole('button', { name: 'Nächste Woche' }).click();
  await expect.poll(days).toEqual(['2']);

  // The whole series changes from a day on, and a single day of it can be taken away.
  await page.getByRole('button', { name: 'Weiter', exact: true }).click();
  await chor.dblclick();
  await dialog.getByRole('radiogroup', { name: 'Folgetermine der Serie' }).getByText('Ja').click();
  await dialog.getByPlaceholder('Titel des Termins').fill('Singkreis');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  const circle = column(page, 1).getByRole('button', { name: 'Singkreis' });
  await circle.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Löschen', exact: true }).click();
  await page.getByRole('dialog', { name: 'Termin löschen' }).getByRole('button', { name: 'Ja' }).click();
  await expect(circle).toHaveCount(0);
  await page.getByRole('button', { name: 'Weiter', exact: true }).click();
  // Shown again a week later: the renaming reached the following occurrences, and the deletion
  // took just one.
  await expect(circle).toBeVisible();
});

test('a new calendar gets a panel for Mondays, which takes nothing along that was not saved yet', async ({ page, logIn }) => {
  await logIn('Koordinator', '/calendar-management');
  const dialog = page.getByRole('dialog', { name: 'Kalender verwalten' });
  await page.getByRole('button', { name: 'Neuer Kalender' }).click();
  await dialog.getByLabel('Kalendername').fill('Werkstatt');
  await loseAnswerOnce(page, '**/core/calendars', 'POST');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByRole('alert').filter({ hasText: 'keine Verbindung' })).toBeVisible();
  await dialog.getByRole('button', { name: 'Speichern' }).click(); // makes no second one
  await expect(page.getByRole('heading', { name: 'Werkstatt' })).toBeVisible();
  await page.getByRole('button', { name: 'Zurück', exact: true }).last().click();

  // The pattern fits the old and the new name, so one locator finds the row before and after the
  // renaming.
  const row = page.getByRole('row', { name: /Werkstatt/ });
  await row.getByText('Werkstatt').dblclick();
  await dialog.getByLabel('Kalendername').fill('Werkstatt im Hof');
  const monday = dialog.getByRole('button', { name: 'Taste hinzufügen: Montag' });
  // The new name is typed but not saved, so adding a panel asks first. `Nein` must leave the
  // dialog open with the typed name in it.
  await monday.click();
  await page.getByRole('button', { name: 'Nein' }).click();
  await expect(dialog.getByLabel('Kalendername')).toHaveValue('Werkstatt im Hof');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(dialog).toBeHidden();
  await expect(row.getByText('Werkstatt im Hof')).toBeVisible();
  await expect(row).toBeFocused(); // whoever works with keys goes on where he was

  await row.getByText('Werkstatt im Hof').dblclick();
  await monday.click();
  await page.waitForURL('**/panel/*/edit*');
  const panel = page.url();
  await expect(dialog).toBeHidden(); // it has a button of that name, too
  await page.getByRole('button', { name: 'Abbrechen' }).click();
  await row.getByText('Werkstatt im Hof').dblclick();
  // The button now offers editing instead of adding: the panel exists although its editor was left
  // with `Abbrechen`.
  await dialog.getByRole('button', { name: 'Taste bearbeiten: Montag' }).click();
  await page.waitForURL(panel); // the same one
});
