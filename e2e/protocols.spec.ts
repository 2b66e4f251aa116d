/*
 * Follows the protocols of participants through the hands of a teacher: grading, exporting and
 * looking at what was entered. Every test begins on the tab of protocols, picks rows by the texts
 * they contain and checks either the page or the bytes of a download. Several tests first change
 * records in the store of the backend. They must then reload and open the tab again, because the
 * page was already filled before the change.
 */
import { readFile } from 'node:fs/promises';
import type { Download, Page } from '@playwright/test';
import { strFromU8, unzipSync } from 'fflate';
import type { LocationRecord } from '../app/model/mappers/records/boxed-content.record';
import type { PanelLogRecord } from '../app/model/mappers/records/panel-log.record';
import { Boards } from '../backend/boards/boards';
import { personId } from '../backend/world/people';
import { tileAt } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

/**
 * Narrows the rows text by text, so a row has to contain all of them. A text also matches as part
 * of a longer one.
 */
const row = (page: Page, ...texts: string[]) => texts.reduce((rows, text) => rows.filter({ hasText: text }), page.getByRole('row'));

async function downloaded(download: Download): Promise<Record<string, Uint8Array>> {
  // Waiting for the path also waits for the download to finish. This serves certificates as well
  // as archives, because a Word document is itself a zip file.
  return unzipSync(await readFile(await download.path()));
}

const openProtocols = (page: Page) => page.getByRole('tab', { name: 'Teilnehmerprotokolle' }).click();

test.beforeEach(async ({ logIn, page }) => {
  await logIn('Bildungsbegleiter', '/user-management');
  await openProtocols(page);
});

test('a teacher grades what somebody has told', async ({ page }) => {
  const told = row(page, 'Erzählen');
  await expect(told).toContainText('2 Aufgaben müssen noch ausgewertet werden');
  await expectAccessible(page);

  await told.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Teilnehmerprotokoll (PDF)' }).click();
  // Choosing the export before everything is graded brings this message.
  await expect(page.getByText('Es wurden noch nicht alle Aufgaben ausgewert')).toBeVisible();

  await told.dblclick();
  await page.getByRole('button', { name: /Was machst du am Wochenende gern/ }).click();
  const points = page.getByRole('textbox', { name: 'Gesamtpunkten' });
  // The list of all fields below is taken as it stands and waits for nothing, so the first field
  // has to be there already.
  await expect(points.first()).toBeVisible();
  for (const each of await points.all()) {
    // Selecting everything first lets the typed points replace what is in the field instead of
    // being added to it.
    await each.press('Control+a');
    await each.pressSequentially('0,5');
  }
  await page.getByRole('button', { name: 'Auswerten' }).click();
  // Half a point for each of the two answers, typed with a German comma, makes 1 of 2 and so the
  // 50% in the row.
  await expect(page.getByText('Aylin Demir hat 1 von 2 Punkten erreicht')).toBeVisible();
  await page.getByRole('dialog', { name: 'Ergebnisse' }).getByRole('button', { name: 'Schließen' }).last().click();
  await expect(told).toContainText('50%');
});

test('protocols go along as one archive, and as certificates', async ({ page, backend }) => {
  // What somebody has learned keeps its name, also once it is deleted.
  const { panels, deletedPanels } = new Boards(backend.store);
  const [done] = backend.store.records<PanelLogRecord>('panel logs').where('participantId', personId(101));
  // The panel is copied among the deleted ones before it is removed, as afterwards there would be
  // nothing left to copy. Its name is kept to be found in the certificate.
  const { name } = deletedPanels.put(panels.get(done!.panelId)!);
  panels.remove(done!.panelId);
  await page.reload();
  await openProtocols(page);
  await row(page, 'Tom Krause').getByRole('checkbox').click();
  await row(page, 'Mia Wolf', 'Gelöschte Taste').getByRole('checkbox').click();
  const choose = async (entry: string) => {
    // The waiting begins before the click, or a quick download could be missed.
    const download = page.waitForEvent('download');
    await page.getByRole('button', { name: 'Weitere Möglichkeiten' }).click();
    await page.getByRole('menuitem', { name: entry }).click();
    return download;
  };

  const archive = await choose('Teilnehmerprotokoll (PDF)');
  expect(archive.suggestedFilename()).toBe('Protokolle.zip');
  const files = Object.values(await downloaded(archive));
  // Two rows were ticked, so there are two files, and the first five bytes of each show that it
  // really is a PDF.
  expect(files.map((bytes) => strFromU8(bytes.slice(0, 5)))).toEqual(['%PDF-', '%PDF-']);

  const certificates: Download[] = [];
  // choose() returns the first download only, while here each person gets a separate file, so a
  // listener gathers them all.
  page.on('download', (download) => certificates.push(download));
  await choose('Bescheinigung');
  // This message has to be there before the list of downloads is read, as more may arrive after
  // the first.
  await expect(page.getByText('Die Bescheinigungen wurden erfolgreich erstellt')).toBeVisible();
  const texts = await Promise.all(certificates.map(async (each) => strFromU8((await downloaded(each))['word/document.xml']!)));
  expect(texts.find((text) => text.includes('Tom Krause'))).toContain(name);
  // Each certificate names one of the two people. The names are sorted because the order of the
  // downloads does not matter.
  expect(texts.map((text) => /Tom Krause|Mia Wolf/.exec(text)?.[0]).sort()).toEqual(['Mia Wolf', 'Tom Krause']);
});

test('what somebody has ticked on a page is drawn there, to be looked at and saved', async ({ page, backend }) => {
  const { store } = backend;
  const boards = new Boards(store);
  // The ids and places of the boxes come from the stored page itself, so the entries below refer
  // to boxes that exist there.
  const [{ layoutContent }] = boards.pages.get(tileAt(boards, 'Freizeit', 'Garten').id)!.pages;
  const { id: contentReferenceId, pictureWithContents } = layoutContent.cells[0].content;
  const [{ checkboxContents, inputboxContents }] = pictureWithContents;
  const logs = store.records<PanelLogRecord>('panel logs');
  const interaction = {
    contentReferenceId,
    checkboxInteractions: [{ checkboxId: checkboxContents[0].id, checked: true }],
    inputboxInteractions: [{ inputboxId: inputboxContents[0].id, text: '' }],
  };
  // Every protocol gets the same entries twice, as if for two pages, which is why two pictures are
  // saved at the end.
  for (const { id } of logs.all()) logs.change(id, { pageInteractions: [interaction, interaction] });
  await page.reload();
  await openProtocols(page);

  await row(page, 'Tom Krause').first().dblclick();
  await page.getByRole('tab', { name: 'Eingaben' }).click();
  const picture = page.getByRole('button', { name: 'Bild 1 vergrößern' }).locator('img');
  await expect(picture).toBeVisible();
  const darkest = ({ x, y, width, height }: LocationRecord) =>
    picture.evaluate(
      (image: HTMLImageElement, [left, top, across, down]) => {
        // The canvas has the natural size of the picture, not its size on the screen, so the
        // pixels read are those of the file.
        const canvas = Object.assign(document.createElement('canvas'), { width: image.naturalWidth, height: image.naturalHeight });
        const surface = canvas.getContext('2d')!;
        surface.drawImage(image, 0, 0);
        // One percent of the picture in pixels: with a width of 800, w is 8, and a box at 25
        // percent begins at pixel 200.
        const [w, h] = [canvas.width / 100, canvas.height / 100];
        const { data } = surface.getImageData(left * w, top * h, across * w, down * h);
        // The data holds red, green, blue and opacity in turn. Every fourth value from the first
        // is red, and the smallest of them stands for the darkest spot.
        return Math.min(...data.filter((_, index) => index % 4 === 0));
      },
      [x, y, width, height],
    );
  // On a scale from 0 to 255 the ticked box must hold something almost black, while the empty
  // input box must hold nothing that dark.
  expect(await darkest(checkboxContents[0].location)).toBeLessThan(20);
  expect(await darkest(inputboxContents[0].location)).toBeGreaterThan(60);

  await page.getByRole('button', { name: 'Alle auswählen' }).click();
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Ausgewählte Bilder speichern' }).click();
  expect(Object.keys(await downloaded(await download))).toEqual(['1.png', '2.png']);
});

test('a protocol without its picture keeps no other from being exported', async ({ page, backend }) => {
  const { store } = backend;
  const boards = new Boards(store);
  const [{ layoutContent }] = boards.pages.get(tileAt(boards, 'Freizeit', 'Garten').id)!.pages;
  // Nothing is ticked or written, but the reference to the content is enough to make the protocol
  // need its picture.
  const interaction = { contentReferenceId: layoutContent.cells[0].content.id, checkboxInteractions: [], inputboxInteractions: [] };
  const logs = store.records<PanelLogRecord>('panel logs');
  // Only one of the two people exported below gets such entries, so only that name may appear in
  // the message.
  for (const { id } of logs.where('participantId', personId(101))) logs.change(id, { pageInteractions: [interaction] });
  await page.route('**/files/pictures/**', (route) => route.fulfill({ status: 404 }));
  await page.reload();
  await openProtocols(page);
  await row(page, 'Tom Krause').getByRole('checkbox').click();
  // "Quiz" alone would also match the row of the big quiz, so that one is filtered out.
  await row(page, 'Mia Wolf', 'Quiz').filter({ hasNotText: 'Großes' }).getByRole('checkbox').click();
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Weitere Möglichkeiten' }).click();
  await page.getByRole('menuitem', { name: 'Teilnehmerprotokoll (PDF)' }).click();
  // Both files arrive, also the one whose picture answers with 404. The message then tells whose
  // pictures are missing.
  expect(Object.keys(await downloaded(await download))).toHaveLength(2);
  await expect(page.getByText('Es fehlen Bilder bei: Krause Tom')).toBeVisible();
});
