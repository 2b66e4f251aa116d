/*
 * Edits the panel 'Speiseplan' in the browser and compares the result with the records in the
 * backend's store. Changes pass through two stages: a dialog hands them to the editor, and
 * 'Speichern' sends them to the backend. The tests that save wait for the menu's address before
 * they open the editor again or read the store. Panels are looked up by name, so after a renaming
 * only the new name finds the tile.
 */
import type { Page } from '@playwright/test';
import { PDFDocument } from 'pdf-lib';
import { Boards, type StoredPages, type StoredPanel } from '../backend/boards/boards';
import type { Backend } from '../backend/server';
import { expect, test } from './support/test';

/**
 * Takes the first panel of that name, so the name should occur once. Call it again after saving to
 * get the current record.
 */
function panelNamed(backend: Backend, name: string): StoredPanel {
  return backend.store.records<StoredPanel>('panels').where('name', name)[0];
}

/**
 * With exact the whole name has to match, including its case: the dialog is 'Layout Bearbeiten',
 * while the button that opens it is 'Layout bearbeiten'.
 */
const dialogNamed = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });

test('a page gets two areas and a further day on which it is shown', async ({ page, logIn, backend }) => {
  const { id } = panelNamed(backend, 'Speiseplan');
  const address = `/panel/${id}/content/edit`;
  await logIn('Koordinator', address);

  await page.getByRole('button', { name: 'Layout bearbeiten' }).click();
  const layout = dialogNamed(page, 'Layout Bearbeiten');
  // One step up in each field turns a single cell into two rows and two columns. Area 1 keeps the
  // first cell, and the other three are free.
  await layout.getByRole('spinbutton', { name: 'Zeilen' }).press('ArrowUp');
  await layout.getByRole('spinbutton', { name: 'Spalten' }).press('ArrowUp');
  // Only a free cell has such a button, so its vanishing tells that an area now covers the cell.
  const slot = (row: number, column: number) =>
    layout.getByRole('button', { name: `Bereich erstellen in Zeile ${row}, Spalte ${column}`, exact: true });
  // Over the whole second row.
  await slot(2, 1).hover();
  // The drag is made of single mouse steps: pressed over (2, 1), moved to (2, 2), released there.
  // That makes one area over both columns instead of two areas.
  await page.mouse.down();
  await slot(2, 2).hover();
  await page.mouse.up();
  await expect(slot(2, 2)).toBeHidden();
  // The first area grows over the rest of its row.
  await layout.getByRole('button', { name: 'Bereich 1' }).focus();
  await layout.locator('.east').getByRole('button', { name: 'Bereich erweitern' }).click();
  await expect(slot(1, 2)).toBeHidden();
  await layout.getByRole('button', { name: 'Bestätigen' }).click();

  // Used before saving and again after loading the editor anew, as no dialog survives the loading.
  const openSettings = async () => {
    await page.getByRole('button', { name: 'Einstellungen der Seite 1', exact: true }).click();
    const settings = dialogNamed(page, 'Seiteneinstellungen');
    await settings.getByRole('button', { name: 'Anzeigezeitraum' }).click();
    return settings;
  };
  const settings = await openSettings();
  // So far on Mondays only.
  await settings.locator('p-multiselect').click();
  await page.getByRole('option', { name: 'Freitag' }).click();
  // Closes the list of days only; the dialog is still needed for the next click.
  await page.keyboard.press('Escape');
  await settings.getByRole('button', { name: 'Übernehmen' }).click();
  await page.getByRole('button', { name: 'Speichern' }).click();
  // Saving ends on the menu. Going to the address before that could break off the request.
  await page.waitForURL(/menu/);

  await page.goto(address);
  await expect((await openSettings()).getByText('Freitag')).toBeVisible();
  const [{ displayTime, layoutContent }] = backend.store.records<StoredPages>('pages').get(id)!.pages;
  // Friday joins the Monday that was there, as one rule with both days.
  expect(displayTime).toBe('EVERY:MO,FR');
  expect(layoutContent).toMatchObject({
    rowTemplate: '1fr 1fr',
    columnTemplate: '1fr 1fr',
    cells: [
      { rowStart: 1, rowEnd: 2, columnStart: 1, columnEnd: 3 },
      { rowStart: 2, rowEnd: 3, columnStart: 1, columnEnd: 3 },
    ],
  });
});

test('a tile gets a name, colours, a sound behind its pages and an attachment, and becomes a link', async ({ page, logIn, backend }) => {
  const { id } = panelNamed(backend, 'Speiseplan');
  const address = `/panel/${id}/edit`;
  await logIn('Koordinator', address);
  const choose = async (button: string, file: string) => {
    // The wait begins before the click, otherwise the chooser could open unnoticed. It is awaited
    // only afterwards, because nothing opens without the click.
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: button }).click();
    // The content is just the file's name as bytes, so nothing here depends on a playable sound or
    // a readable PDF.
    await (await chooser).setFiles({ name: file, mimeType: '', buffer: Buffer.from(file) });
  };

  await page.getByRole('navigation', { name: 'Pfad' }).getByRole('button', { name: 'Speiseplan' }).click();
  const name = dialogNamed(page, 'Tastenname bearbeiten');
  await name.getByRole('checkbox', { name: 'Automatischer Name' }).uncheck();
  await name.getByRole('textbox').fill('Was gibt es heute?');
  await name.getByRole('button', { name: 'Übernehmen' }).click();

  await page.getByRole('button', { name: 'Hintergrundmusik hinzufügen' }).click();
  await choose('Datei auswählen', 'Meer.mp3');
  await dialogNamed(page, 'Hintergrundaudioeinstellungen').getByRole('button', { name: 'Übernehmen' }).click();

  await page.getByRole('button', { name: 'Tasteneinstellungen' }).click();
  const settings = dialogNamed(page, 'Tasteneinstellungen');
  await settings.getByRole('button', { name: 'Tastenfarbe' }).click();
  await settings.getByRole('switch', { name: 'Abweichende Tastenfarbe' }).click();
  await settings.getByRole('textbox', { name: 'Farbe für Normal' }).fill('#123456');
  await settings.getByRole('button', { name: 'Übernehmen' }).click();

  await page.getByRole('button', { name: 'Anhänge bearbeiten' }).click();
  await choose('Anhang hinzufügen', 'Plan.pdf');
  const attachments = dialogNamed(page, 'Anhänge');
  await attachments.getByRole('checkbox', { name: 'Plan als Link teilen' }).click();
  // Sharing is reported while the dialog is still open, and the test waits for that before closing
  // it.
  await expect(page.getByText('Anhang geteilt')).toBeVisible();
  await attachments.getByRole('button', { name: 'Schließen' }).click();

  await page.getByRole('button', { name: 'Speichern' }).click();
  // Other tiles that lead here stay as they are.
  await page
    .getByRole('dialog', { name: /verlinkte Taste/ })
    .getByRole('button', { name: 'Abbrechen' })
    .click();
  await page.waitForURL(/menu/);
  await page.goto(address);
  await page.getByRole('button', { name: 'Hintergrundmusik anpassen' }).click();
  await expect(page.getByRole('textbox', { name: 'Audio:' })).toHaveValue('Meer.mp3');
  // More than one 'Abbrechen' can be on the page; the last in document order belongs to the dialog
  // opened on top.
  await page.getByRole('button', { name: 'Abbrechen' }).last().click();
  // The colour typed as #123456 is stored with full opacity, as #123456ff. Nobody touched the loop
  // in the dialog, so true is what newly added music starts with.
  expect(panelNamed(backend, 'Was gibt es heute?')).toMatchObject({
    settings: { backgroundColor: { normal: '#123456ff' }, enableBackgroundAudioLoop: true },
    attachments: [{ isPubliclyDownloadable: true }],
  });

  // Must be collected before the link is made. Afterwards these tiles point to the new target, and
  // the same search would no longer find them.
  const linking = backend.store.records<StoredPanel>('panels').where('linkedPanelId', panelNamed(backend, 'Was gibt es heute?').id);
  const more = page.getByRole('button', { name: 'Weitere', exact: true });
  await more.click();
  await page.getByRole('menuitem', { name: 'Verlinkung hinzufügen' }).click();
  const link = dialogNamed(page, 'Tastensuche');
  await link.getByRole('searchbox').fill('Ich habe Durst');
  await link.getByRole('treeitem', { name: 'Ich habe Durst' }).last().click();
  await link.getByRole('button', { name: 'Verlinken' }).click();
  await page.getByRole('button', { name: 'Nein', exact: true }).click();
  await expect(page.getByText('Die Verlinkung wurde erstellt')).toBeVisible();
  // The dot after the colon asks for at least one character, so the message has to name a tile.
  await expect(page.getByText(/zeigen jetzt den neuen Inhalt: ./)).toBeVisible();
  await more.click();
  await expect(page.getByRole('menuitem', { name: 'Verlinkung entfernen' })).toBeVisible();
  const { id: target } = panelNamed(backend, 'Ich habe Durst');
  expect(panelNamed(backend, 'Was gibt es heute?').linkedPanelId).toBe(target);
  // Those that linked to the tile don't go on showing what is out of date.
  const { panels } = new Boards(backend.store);
  // Looks up each tile collected earlier and gives its present target and whether its name is
  // unchanged. The single pair says that there was one such tile, that it now leads straight to
  // the target instead of by way of the renamed tile, and that it kept its name.
  expect(linking.map(({ id, name }) => [panels.get(id)?.linkedPanelId, panels.get(id)?.name === name])).toEqual([[target, true]]);
});

test('pages of a PDF become pages of their own, cut to what is printed on them', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', `/panel/${panelNamed(backend, 'Speiseplan').id}/content/edit`);
  const pdf = await PDFDocument.create();
  // The sheets are upright, 600 by 800, but a short word in size 80 is wider than high. That
  // difference shows later whether the cutting worked.
  for (const text of ['Eins', 'Zwei', 'Drei']) pdf.addPage([600, 800]).drawText(text, { x: 200, y: 400, size: 80 });

  await page.getByRole('button', { name: 'Neue leere Seite' }).click();
  // Anchored at both ends, so that 'Einstellungen der Seite 1' isn't counted as a card.
  const cards = page.getByRole('button', { name: /^Seite \d+$/ });
  const before = await cards.count();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Pdf', exact: true }).click();
  await (await chooser).setFiles({ name: 'Drei.pdf', mimeType: 'application/pdf', buffer: Buffer.from(await pdf.save()) });

  const pick = dialogNamed(page, 'Seiten auswählen');
  await pick.getByRole('button', { name: 'Seite 2', exact: true }).click();
  await pick.getByRole('button', { name: 'Weiter' }).click();
  await pick.getByRole('button', { name: 'Bereich auf Inhalt zuschneiden' }).click();
  // Waits until the button can be used again, so that the pages aren't created in the middle of
  // the cutting.
  await expect(pick.getByRole('button', { name: 'Bereich auf Inhalt zuschneiden' })).toBeEnabled();
  // Two pages result: one fills the empty card and the other adds a card, hence before + 1.
  await pick.getByRole('button', { name: 'Erstellen' }).click();

  // The first one took the place of the empty page.
  await expect(cards).toHaveCount(before + 1);
  // An uncut sheet would be higher than wide. Until the picture has loaded both sizes are 0 and
  // the answer is false, so it is polled.
  const shape = () =>
    page
      .locator('frontend-content-miniature img')
      .last()
      .evaluate((img: HTMLImageElement) => img.naturalWidth > img.naturalHeight);
  await expect.poll(shape).toBe(true);
});
