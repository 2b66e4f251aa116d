/*
 * Puts lists and documents straight into the backend's store, shows them on a panel of the home
 * board and uses them as a visitor would. One test scans a card and lets the camera and the
 * network fail once each, comparing the stored entries after each booking. The other opens and
 * saves attachments while it holds back their delivery, to see what the page shows meanwhile and
 * how often it asks. Both fill the store before the login, so the board has its panel when it is
 * first loaded.
 */
import { toBuffer } from 'qrcode';
import type { ListEntryRecord, ListRecord } from '../app/model/mappers/records/list.record';
import { Boards, knownGrids } from '../backend/boards/boards';
import { addFile } from '../backend/media/files';
import type { Store } from '../backend/store/store';
import { BoardFiller } from '../backend/world/tiles';
import { holdBeforeCamera, withCamera } from './support/camera';
import { breakOnce } from './support/network';
import { look } from './support/hands';
import { expect, test } from './support/test';

test.use(withCamera);

/**
 * The text inside the QR code. Its names are the ones that must turn up in the stored entries.
 */
const anna = JSON.stringify({ firstname: 'Anna', lastname: 'Berg' });

/**
 * Returns the new id, which the panel's content needs in order to point to the list.
 */
function addList(store: Store): number {
  const lists = store.records<Omit<ListRecord, 'entries'> & { emptiedAt: number }>('lists');
  const list = { name: 'Frühstück', description: '', enabled: true, logOutAllowed: true, groupIds: [], emptiedAt: Date.now() };
  return lists.put({ ...list, id: lists.nextId() }).id;
}

test('people sign in and out with their card, and can try again when it fails', async ({ page, context, backend, logIn }) => {
  const { store } = backend;
  const listId = addList(store);
  // The second page gives the panel somewhere to go after a booking; its text is awaited below as
  // the sign that it moved on.
  const pages = [{ content: () => ({ listContents: [{ listId, name: 'Frühstück' }] }) }, { text: 'Guten Appetit!', says: null }];
  const [panelId] = new BoardFiller(store).fill(knownGrids.home, [{ name: 'Frühstück', place: [5, 5], pages }]);
  // A function, so that each call reads the store as it is at that moment.
  const entries = () =>
    store
      .records<ListEntryRecord>('list entries')
      .where('listId', listId)
      .map(({ firstname, lastname, status }) => [firstname, lastname, status]);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await holdBeforeCamera(await toBuffer(anna));
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);

  // A switch that bounces opens the window, and doesn't close it again.
  await button('Anmelden').focus();
  await page.keyboard.press('Enter');
  await page.waitForTimeout(140);
  await page.keyboard.press('Enter');
  await expect(page.getByText('braucht Dadez Zugang zu Ihrer Webcam')).toBeVisible();
  // Permission comes only after the first attempt has failed, so the retry has to work from the
  // open window without a reload.
  await context.grantPermissions(['camera']);
  await button('Noch einmal versuchen').click();
  await expect(page.getByText('Anna Berg erfolgreich angemeldet!')).toBeVisible();
  // Pressing Enter twice must still lead to one booking.
  expect(entries()).toEqual([['Anna', 'Berg', 'angemeldet']]);
  await expect(page.getByText('Guten Appetit!')).toBeVisible();

  await button('Vorherige Seite').click();
  // Set up after the sign-in has been stored, so that the failure meets the sign-out.
  await breakOnce(page, '**/dadez-list/entries');
  await button('Abmelden').click();
  await expect(page.getByText('Anna Berg konnte nicht abgemeldet werden.')).toBeVisible();
  expect(entries()).toHaveLength(1);
  await button('Noch einmal scannen').click();
  await expect(page.getByText('Anna Berg erfolgreich abgemeldet!')).toBeVisible();
  // Signing out adds an entry of its own and leaves the earlier one as it was.
  expect(entries()).toEqual([
    ['Anna', 'Berg', 'angemeldet'],
    ['Anna', 'Berg', 'abgemeldet'],
  ]);
});

test('people open and save the documents that came with a panel', async ({ page, backend, logIn }) => {
  const { store } = backend;
  const [panelId] = new BoardFiller(store).fill(knownGrids.home, [
    { name: 'Ausflug', place: [5, 5], pages: [{ text: 'Wir fahren in den Zoo.', says: null }] },
  ]);
  // If this drawing ran as a document in a tab opened by the page, its script would leave a mark
  // on the page's window. The last check looks for that mark.
  const drawing = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"><script>opener.wasAttacked = true</script></svg>');
  const pixel = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64');
  const files = { 'Karte.gif': pixel, 'Skizze.svg': drawing, 'Geheim.gif': pixel };
  const attachments = Object.entries(files).map(([name, bytes], index) => ({
    id: index + 1,
    documentGuid: addFile(store, 'documents', name, bytes).id,
    isPubliclyDownloadable: name !== 'Geheim.gif',
  }));
  // No file was stored under this name. Its id 9 keeps clear of the others, which are 1 to 3.
  const missing = { id: 9, documentGuid: 'missing', isPubliclyDownloadable: true };
  new Boards(store).panels.change(panelId, { attachments: [missing, ...attachments] });
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  await page.getByRole('button', { name: 'Nächste Seite' }).click();
  const links = page.locator('frontend-attachment-links').getByRole('button');
  // Four attachments go in and two links come out, in this order: the missing document and the one
  // that isn't downloadable are left out.
  await expect(links).toHaveText(['Karte.gif', 'Skizze.svg']);

  // The tab opens with the touch, however long the document takes: later the browser would refuse it.
  let deliver = () => undefined as void;
  // A promise runs its function at once, so deliver is the real resolver before a request can come
  // in. Until it is called, requests wait in the route below.
  const isWanted = new Promise<void>((resolve) => (deliver = resolve));
  let requests = 0;
  await page.route('**/files/documents/*', async (route) => {
    requests++;
    await isWanted;
    await route.continue();
  });
  const colour = () => links.first().evaluate((link) => getComputedStyle(link).color);
  const untouched = await colour();
  // Waiting for the tab and clicking start together, so the tab can't open unheard.
  const [tab] = await Promise.all([page.waitForEvent('popup'), links.first().click()]);
  await expect(tab.getByText('Das Dokument wird geladen …')).toBeVisible();
  deliver();
  await expect(tab.locator('img')).toBeVisible();
  // A link that has been opened must look different from before; the first colour was therefore
  // read ahead of the click.
  expect(await colour()).not.toBe(untouched);
  await look(page);
  await Promise.all([page.waitForEvent('popup'), links.first().click()]);
  // The second opening must use what was already fetched, so the count stays at 1.
  expect(requests).toBe(1);

  // The drawing is saved as a file, whereas the picture was shown in a tab.
  const [download] = await Promise.all([page.waitForEvent('download'), links.last().click()]);
  expect(download.suggestedFilename()).toContain('Skizze');
  expect(await page.evaluate('window.wasAttacked')).toBeUndefined();
});
