/*
 * Drives a browser through the ways into the application: by a card, by the identity server's
 * login page, and while settings, services or scripts fail to arrive. `cardOfTom` issues a card
 * through the test's own backend and gives the link that a page then opens; as a newer card voids
 * the older one, the order of these calls decides which link still works. The tests judge mostly
 * by the address the page ends at, `homeBoard` or `loginPage`. Tabs of one browser context share
 * cookies but not session storage, which is what the tests with several tabs rest on.
 */
import type { Page } from '@playwright/test';
import { issueCard, qrPicture } from '../backend/people/login-cards';
import type { Person } from '../backend/people/people';
import type { Backend } from '../backend/server';
import { scan } from './support/scan';
import { expect, test } from './support/test';

const loginPage = /\/realms\/dadez\/login\//;
/**
 * The word boundary accepts `/menu/1` and `/menu/1?path=1,2` but not `/menu/12`.
 */
const homeBoard = /\/menu\/1\b/;

/**
 * Issues a new card with each call and so makes Tom's former one invalid. Tests that need a
 * rejected card call it twice and keep the first link. It throws when no Tom is stored, so that a
 * changed example world shows up here and not as a puzzling login failure.
 */
function cardOfTom(backend: Backend): string {
  const tom = backend.store.records<Person>('people').where('firstName', 'Tom')[0];
  if (!tom) throw new Error('Tom is missing among the example people');
  return issueCard(backend, tom);
}

/** Without them only the card can bring the login back. */
function forgetTokens(page: Page): Promise<void> {
  // Session storage belongs to one tab and one origin, so the page must already show the
  // application. Other entries, such as `login_type`, stay.
  return page.evaluate(() => ['access_token', 'refresh_token'].forEach((key) => sessionStorage.removeItem(key)));
}

test.describe('login cards', () => {
  test('a scanned card opens the home board, again after a reload, and leaves no secret behind', async ({ page, backend }) => {
    // The link goes into the picture and is read back from it, so the test opens what the QR code
    // really holds.
    const card = await scan(await qrPicture(cardOfTom(backend)));
    await page.goto(card);
    await expect(page).toHaveURL(homeBoard);
    await forgetTokens(page);
    await page.reload();
    await expect(page).toHaveURL(homeBoard);

    const visited: string[] = [];
    // Listening starts only now, because opening the card itself had to visit its address. From
    // here on, the list holds just what going back brings up.
    page.on('framenavigated', (frame) => visited.push(frame.url()));
    await page.goBack();
    await expect(page).toHaveURL(homeBoard);
    // The part after `#` carries the card's secret. It would turn up here if the card's address
    // had stayed in the tab's history.
    expect(visited.join()).not.toContain(new URL(card).hash);
  });

  test('a reload while the service is away ends where it began, once the service is back', async ({ page, backend }) => {
    await page.goto(cardOfTom(backend));
    await page.locator('frontend-panel', { hasText: 'Essen und Trinken' }).click();
    const dish = page.locator('frontend-panel', { hasText: 'Speiseplan' });
    await expect(dish).toBeVisible();
    // Taken after the click, so it is the address of the board behind the tile and not that of the
    // home board.
    const address = page.url();
    await forgetTokens(page);
    // Must be in place before the reload: with the tokens gone, the page has to ask this service
    // again and finds it away.
    await page.route('**/core/login', (route) => route.abort());
    await page.reload();
    await expect(page.getByRole('dialog', { name: 'Die Anmeldung ist gerade nicht möglich' })).toBeVisible();
    await page.unroute('**/core/login');
    await page.getByRole('button', { name: 'Erneut versuchen' }).click();
    await expect(dish).toBeVisible();
    await expect(page).toHaveURL(address);

    cardOfTom(backend); // makes the old one invalid
    // The counterpart to the steps above: with the tokens gone and the card void, the same reload
    // ends at the login page. So it was the card that brought the login back before.
    await forgetTokens(page);
    await page.reload();
    await expect(page).toHaveURL(loginPage);
  });

  test('a rejected card says so and leads to the ordinary login', async ({ page, backend }) => {
    const oldCard = cardOfTom(backend);
    cardOfTom(backend); // makes the old one invalid
    await page.goto(oldCard);
    await expect(page.getByText('Sie konnten nicht eingeloggt werden')).toBeVisible();
    await expect(page.getByText('Scannen Sie den QR-Code um sich anzumelden')).toBeVisible();
    await page.waitForTimeout(2500); // by then the page has tried the card once more
    // A fresh visit without a card must reach the ordinary login, so the rejected card may not
    // linger in the tab.
    await page.goto('/menu');
    await expect(page).toHaveURL(loginPage);
  });

  test('a card whose refusal looks like a lost connection bars nobody else’s way', async ({ page, backend }) => {
    // Has to come before the page loads, so that the page's timers run on the clock that `runFor`
    // moves below.
    await page.clock.install();
    const tries: string[] = [];
    // An aborted request looks to the page like a broken connection, not like a refusal, so it
    // keeps trying. Each try is noted for the loop below.
    await page.route('**/core/login', (route) => {
      tries.push(route.request().method());
      return route.abort();
    });
    await page.goto(cardOfTom(backend));
    await expect(page.getByText('Es gibt gerade keine Verbindung.')).toBeVisible();
    const end = page.getByText('Scannen Sie den QR-Code um sich anzumelden');
    // Moves the page's clock on until it gives up. `count` is read before the clock moves, since a
    // try may already start during `runFor`: with 2 tries so far, a round ends once there is a
    // third or the closing text is visible. If neither comes, the poll fails the test instead of
    // looping on.
    for (let count = tries.length; !(await end.isVisible()); count = tries.length) {
      await page.clock.runFor(15_000);
      await expect.poll(async () => tries.length > count || (await end.isVisible())).toBe(true);
    }
    await page.goto('/menu');
    await expect(page).toHaveURL(loginPage);
  });

  test('another card works at once after a rejected one', async ({ page, backend }) => {
    const oldCard = cardOfTom(backend);
    // The order matters: this second call voids `oldCard`, and `card` stays valid.
    const card = cardOfTom(backend);
    await page.goto(oldCard);
    await expect(page.getByText('Sie konnten nicht eingeloggt werden')).toBeVisible();
    // Follows the link from within the page. If the two links differ only after the `#`, no new
    // document loads, and the running page itself has to notice the other card.
    await page.evaluate((link) => (location.href = link), card);
    await expect(page).toHaveURL(homeBoard);
  });

  test('nobody becomes who was logged in before a card was shown', async ({ page, context, backend, logInByPage }) => {
    await logInByPage('Bearbeiter');
    await expect(page).toHaveURL(homeBoard);
    await page.goto(cardOfTom(backend));
    await expect(page).toHaveURL(homeBoard);
    // Waits for the board to be drawn. The count of 0 below would also hold on a page that is
    // still empty and would then prove nothing.
    await expect(page.locator('frontend-panel').first()).toBeVisible();
    await expect(page.getByRole('button', { name: 'Bearbeitungsraum' })).toHaveCount(0);
    // A new tab has no session storage of its own yet, so only a login still alive at the identity
    // server could let it in. The login page shows that the editor's login has ended there, too.
    const nextTab = await context.newPage();
    await nextTab.goto('/menu');
    await expect(nextTab).toHaveURL(loginPage);
  });

  test('staff who closed their tab without logging out are gone once a card was shown', async ({ page, context, backend, logInByPage }) => {
    await logInByPage('Bearbeiter');
    await expect(page).toHaveURL(homeBoard);
    // Opened before the staff tab closes, because the pause below is timed by this tab.
    const tabOfTom = await context.newPage();
    // Identity servers tell the time of a login in whole seconds: a card that follows at once isn't known to be later.
    const aMomentLater = () => tabOfTom.waitForTimeout(2000);
    await page.close();
    await aMomentLater();
    await tabOfTom.goto(cardOfTom(backend));
    await expect(tabOfTom).toHaveURL(homeBoard);
    const nextTab = await context.newPage();
    await nextTab.goto('/menu');
    await expect(nextTab).toHaveURL(loginPage);
    // Opening the login page in another tab must not throw Tom out of his.
    await expect(tabOfTom).toHaveURL(homeBoard);

    // Whoever logs in there now stays so, in further tabs, too.
    await nextTab.getByRole('button', { name: 'Lena Vogt' }).click();
    await expect(nextTab).toHaveURL(homeBoard);
    const another = await context.newPage();
    await another.goto('/menu');
    await expect(another).toHaveURL(homeBoard);
    await another.close();

    const oldCard = cardOfTom(backend);
    cardOfTom(backend); // makes the old one invalid
    await nextTab.close();
    await aMomentLater();
    await tabOfTom.goto(oldCard);
    await expect(tabOfTom.getByText('Diese Teilnehmerkarte gilt nicht.')).toBeVisible();
    // Even a refused card ends the login of Lena Vogt. Had it lasted, the reload could have gone
    // on with it, as the further tab did above.
    await tabOfTom.reload();
    await expect(tabOfTom).toHaveURL(loginPage);
  });

  test('a card ends the login in the other tab, and the other way round', async ({ page, context, backend, logInByPage }) => {
    await logInByPage('Bearbeiter');
    const tabOfTom = await context.newPage();
    await tabOfTom.goto(cardOfTom(backend));
    await expect(tabOfTom).toHaveURL(homeBoard);
    // Nobody touches this tab: it has to learn of the card by itself.
    await expect(page).toHaveURL(loginPage);

    await page.getByRole('button', { name: 'Lena Vogt' }).click();
    await expect(page).toHaveURL(homeBoard);
    // Reading fails while the tab is moving to another page. The substitute text is simply not the
    // wanted value, so the poll asks again instead of failing.
    const loginOfTomsTab = () => tabOfTom.evaluate(() => sessionStorage.getItem('login_type')).catch(() => 'on the way');
    await expect.poll(loginOfTomsTab).toBe('kc');
  });
});

test('the way over the login keeps the whole address', async ({ page, backend, logInByPage }) => {
  await logInByPage('Betrachter', '/menu/1?path=1,2');
  // Compares the whole address, because `homeBoard` would also match if the query had been lost.
  await expect(page).toHaveURL(`${backend.address}/menu/1?path=1,2`);
});

test.describe('on a bad day', () => {
  test('a missing configuration is named, and the wanted page opens once it is back', async ({ page, backend }) => {
    await page.route('**/assets/appsettings.json', (route) => route.fulfill({ status: 404 }));
    await page.goto('/menu/1');
    await expect(page.getByRole('dialog', { name: 'Dadez findet seine Einstellungen nicht' })).toBeVisible();
    await page.unrouteAll();
    await page.getByRole('button', { name: 'Erneut versuchen' }).click();
    await expect(page).toHaveURL(loginPage);
    await page.getByRole('button', { name: 'Oskar Lindner' }).click();
    await expect(page).toHaveURL(`${backend.address}/menu/1`);
  });

  test('nobody needs to press a button once the configuration is back', async ({ page }) => {
    await page.clock.install();
    await page.route('**/assets/appsettings.json', (route) => route.fulfill({ status: 404 }));
    await page.goto('/menu/1');
    await expect(page.getByRole('dialog', { name: 'Dadez findet seine Einstellungen nicht' })).toBeVisible();
    await page.unrouteAll();
    // No button is pressed: the page has to ask for its settings again by itself within these 20
    // seconds of its own clock. The route is lifted first, so that this try succeeds.
    await page.clock.fastForward(20_000);
    await expect(page).toHaveURL(loginPage);
  });

  test('an unusable configuration and a silent identity server are told, too', async ({ page, context }) => {
    // Valid JSON with only one of the needed entries; the message below has to name the three
    // others. The route holds for this page alone, so the second page gets the real settings.
    await page.route('**/assets/appsettings.json', (route) => route.fulfill({ json: { coreUrl: 'http://localhost/core/' } }));
    await page.goto('/menu');
    await expect(page.getByRole('heading', { name: 'Dadez findet seine Einstellungen nicht' })).toBeVisible();
    await expect(page.getByText('fehlt „adminUrl“, „keycloakRealm“, „keycloakUrl“')).toBeVisible();

    const otherPage = await context.newPage();
    await otherPage.route('**/.well-known/openid-configuration', () => undefined); // never answers
    await otherPage.goto('/menu');
    const notice = otherPage.getByRole('dialog', { name: 'Die Anmeldung ist gerade nicht möglich' });
    // A request without an answer is no error yet. The page must first lose patience, hence the
    // longer limit.
    await expect(notice).toBeVisible({ timeout: 15_000 });
  });

  test('a refused login can be tried again', async ({ page }) => {
    // What the identity server answers when its login page has been open for too long.
    await page.goto('/menu/1?error=temporarily_unavailable&error_description=authentication_expired&state=old&iss=dadez');
    await page.getByRole('button', { name: 'Erneut versuchen' }).click();
    await expect(page).toHaveURL(loginPage);
  });

  test('after an update, a part that is gone offers a new start and keeps the current screen', async ({ page, logIn }) => {
    await logIn('Betrachter'); // this page has just been loaded: by itself it doesn't start anew again and again
    const screen = page.locator('frontend-root main');
    await expect(screen).not.toBeEmpty();
    await page.waitForLoadState('networkidle'); // else the board's own last parts would fail as well, each with a notice
    // Changes the screen without loading a new document, which `page.goto` would do. `pushState`
    // fires no event, so `popstate` is sent by hand to make the application look at the new
    // address.
    const openImprint = () =>
      page.evaluate(() => {
        history.pushState(null, '', '/imprint');
        dispatchEvent(new PopStateEvent('popstate'));
      });
    const notice = page.getByRole('dialog', { name: 'Bitte laden Sie die Seite neu' });

    await page.route('**/*.js', (route) => route.fulfill({ status: 404 }));
    await openImprint();
    await notice.getByRole('button', { name: 'Später' }).click();
    await expect(notice).toBeHidden();
    await expect(screen).not.toBeEmpty();

    // Putting it off once must not silence the notice for the next failure.
    await openImprint();
    await expect(notice).toBeVisible();
    // Lifted before the click, as the reload needs the scripts. It then has to end at the imprint
    // that was wanted, not at the board.
    await page.unrouteAll();
    await notice.getByRole('button', { name: 'Seite neu laden' }).click();
    await expect(page.locator('frontend-imprint')).toBeVisible();
  });

  test('after an update, whoever has nothing to lose is led on to where he wanted to go', async ({ page, logIn }) => {
    await page.clock.install();
    await logIn('Betrachter');
    await page.getByRole('button', { name: 'Mein Tag', exact: true }).click();
    const week = page.getByRole('button', { name: 'Diese Woche', exact: true });
    await expect(week).toBeVisible();
    // After 61 seconds the page no longer counts as just loaded, so unlike in the test before, it
    // may start anew by itself.
    await page.clock.runFor(61_000);

    // Scripts are missing until the page requests a new document. The switch has to flip by
    // itself, because the reload comes without a click, and the test would have no moment to lift
    // the route.
    let isOld = true;
    page.on('request', (request) => request.isNavigationRequest() && (isOld = false));
    await page.route('**/*.js', (route) => (isOld ? route.fulfill({ status: 404 }) : route.continue()));
    await week.click();
    await expect(page.locator('app-calendar-view frontend-panel').first()).toBeVisible();
    await expect(page.getByRole('dialog')).toBeHidden();
    // The way back must survive the reload as well.
    await page.getByRole('button', { name: 'Zurück navigieren' }).click();
    await expect(week).toBeVisible();
  });
});
