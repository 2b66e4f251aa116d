import { Component, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../testing/core-service';
import { CollectionListDisplayComponent } from './collection-list-display.component';
import { QrScannerComponent } from './qr-scanner.component';

/**
 * Set by the newest fake scanner, so a test must have brought one up, by pressing a button, before
 * it calls this.
 */
let scan: (text: string) => void;

@Component({ selector: 'frontend-qr-scanner', template: '' })
class FakeScannerComponent {
  readonly scanned = output<string>();

  constructor() {
    scan = (text) => this.scanned.emit(text);
  }
}

/**
 * The override has to come before the component is created. The list is answered between two
 * renderings, because the buttons depend on what it allows.
 */
function setup({ logOutAllowed = true, isDeleted = false } = {}) {
  TestBed.overrideComponent(CollectionListDisplayComponent, {
    remove: { imports: [QrScannerComponent] },
    add: { imports: [FakeScannerComponent] },
  });
  const services = fakeServices();
  const fixture = TestBed.createComponent(CollectionListDisplayComponent);
  fixture.componentRef.setInput('listId', 3);
  const finished = vi.fn();
  fixture.componentInstance.toastFinished.subscribe(finished);
  fixture.detectChanges();
  const list = services.expectOne('http://core/dadez-list/lists/3');
  if (isDeleted) list.flush(null, { status: 404, statusText: 'Not Found' });
  else list.flush({ id: 3, logOutAllowed });
  fixture.detectChanges();

  const buttons = () => [...document.querySelectorAll('button')];
  const labels = () => buttons().map((button) => button.textContent?.trim());
  // Renders first, to find buttons that a scan has just brought up, and again afterwards, so that
  // what the click opens is there for the next step. An unknown label gives index -1 and the click
  // throws, which fails the test.
  const press = (label: string) => {
    fixture.detectChanges();
    buttons()[labels().indexOf(label)].click();
    fixture.detectChanges();
  };
  // Joins the parts of the alert with a space, hence "Fehler" in front of the expected texts;
  // without an alert the result is an empty string.
  const message = () => {
    fixture.detectChanges();
    return [...document.querySelectorAll('[role=alert] > *')].map(({ textContent }) => textContent).join(' ');
  };
  const bookings = () => services.match('http://core/dadez-list/entries');
  return { labels, press, message, bookings, finished, services };
}

const anna = JSON.stringify({ firstname: 'Anna', lastname: 'Berg' });

// Must run before `setup`, so that timers started by the component obey the test's clock.
beforeEach(() => vi.useFakeTimers());

it('offers to sign out only where the list allows it', () => {
  expect(setup({ logOutAllowed: false }).labels()).toEqual(['Anmelden']);
});

it('offers nothing once staff have deleted the list', () => {
  expect(setup({ isDeleted: true }).labels()).toEqual([]);
});

// The first card is valid JSON but lacks a last name; `null` parses too, yet counts as a wrong
// format, like text that is no JSON.
it.each([
  { text: JSON.stringify({ firstname: 'Anna' }), told: 'Fehler Fehler beim Verarbeiten des QR-Codes.' },
  { text: 'https://example.org/login', told: 'Fehler Ungültiges QR-Code Format.' },
  { text: 'null', told: 'Fehler Ungültiges QR-Code Format.' },
])('books nobody for a card with $text, and says so until somebody has seen it', ({ text, told }) => {
  const { press, message, bookings, finished } = setup();
  press('Anmelden');
  scan(text);
  vi.advanceTimersByTime(10_000);
  expect([message(), bookings()]).toEqual([told, []]);
  expect(finished).not.toHaveBeenCalled();
  vi.advanceTimersByTime(50_000); // he has gone, and the next person is to find the page as usual
  expect(message()).toBe('');
});

it('lets people try another card before the page goes on', () => {
  const { press, bookings, finished } = setup();
  press('Anmelden');
  scan('a wrong card');
  vi.advanceTimersByTime(2500);
  press('Noch einmal scannen');
  // 12.5 seconds after the wrong card, nothing left over from it may end the page.
  vi.advanceTimersByTime(10_000);
  expect(finished).not.toHaveBeenCalled();
  scan(anna);
  expect(bookings()).toHaveLength(1);
});

it('books once while a card is held before the camera, and says so when it is done', async () => {
  const { press, message, bookings, finished } = setup();
  press('Abmelden');
  scan(anna);
  // Comes before the first booking is answered, so it must not send another.
  scan(anna);
  const [booking, ...others] = bookings();
  expect(others).toEqual([]);
  expect(booking.request.body).toEqual({ firstname: 'Anna', lastname: 'Berg', listId: 3, status: 'abgemeldet' });
  expect(message()).toBe('Anna Berg');
  booking.flush(null);
  expect(message()).toBe('Anna Berg erfolgreich abgemeldet!');
  await vi.advanceTimersByTimeAsync(2999);
  expect(finished).not.toHaveBeenCalled();
  // 2999 + 1: the page goes on exactly 3 seconds after the answer.
  await vi.advanceTimersByTimeAsync(1);
  expect(finished).toHaveBeenCalledOnce();
});

it('keeps a person on the page whose booking gets no answer', () => {
  const { press, message, bookings, finished, labels } = setup();
  press('Anmelden');
  scan(anna);
  bookings();
  vi.advanceTimersByTime(60_000);
  expect(message()).toBe('Fehler Anna Berg konnte nicht angemeldet werden.');
  expect(finished).not.toHaveBeenCalled();
  expect(labels()).toContain('Noch einmal scannen');
});

it.each([
  { lastname: 'Berg', told: 'Anna Berg erfolgreich angemeldet!' },
  { lastname: 'Bergmann', told: 'Fehler Anna Berg konnte nicht angemeldet werden.' },
])('looks into the list when only the answer got lost: $told', ({ lastname, told }) => {
  const { press, message, bookings, services } = setup();
  press('Anmelden');
  scan(anna);
  // A network error leaves open whether the booking arrived, so the list is fetched again and
  // decides: "Berg" is found, while "Bergmann" must not pass for it.
  bookings()[0].error(new ProgressEvent('error'));
  const entry = { id: 1, firstname: 'Anna', lastname, status: 'angemeldet', createdAt: new Date().toISOString() };
  services.expectOne('http://core/dadez-list/lists/3').flush({ id: 3, entries: [entry] });
  expect(message()).toBe(told);
});
