/*
 * Sends messages through the real `ToastService` and reads from the rendered page what
 * `ToastComponent` makes of them. The clock is a fake one, so lifetimes pass only when a test
 * advances it. A table at the end checks `errorDetails` by itself, without a component.
 */
import { HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { effect } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { replaceMembers } from '../../testing/replace-members';
import { errorDetails } from './error-details';
import { ToastComponent } from './toast.component';

function setup() {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const toastService = TestBed.inject(ToastService);
  const fixture = TestBed.createComponent(ToastComponent);
  fixture.componentRef.setInput('openToast$', toastService.toast$);
  // The component subscribes to `toast$` after its first rendering, which this brings about; the
  // required input has to be set before.
  fixture.detectChanges();
  // Renders before it looks, so each call gives the present state. An array from an earlier call
  // doesn't follow later changes.
  const shown = () => {
    fixture.detectChanges();
    return [...fixture.nativeElement.querySelectorAll('.toast')] as HTMLElement[];
  };
  const headlines = () => shown().map((toast) => toast.querySelector('h4')?.textContent);
  return { toastService, shown, headlines };
}

describe('toasts', () => {
  beforeEach(() => vi.useFakeTimers());

  it('go after their time, sticky ones when they are cleared', () => {
    const { toastService, headlines } = setup();
    toastService.error('Nicht gespeichert', 'Bitte erneut versuchen.');
    toastService.error('Nicht gespeichert', 'Bitte erneut versuchen.'); // told once
    toastService.warn('Lang', '', 10_000);
    toastService.stickyInfo('Pfeil hinzufügen', '', false);
    // One millisecond before the 3000 that an error stays here unless told otherwise; the next
    // step completes them.
    vi.advanceTimersByTime(2999);
    expect(headlines()).toEqual(['Nicht gespeichert', 'Lang', 'Pfeil hinzufügen']);
    vi.advanceTimersByTime(1);
    expect(headlines()).toEqual(['Lang', 'Pfeil hinzufügen']);
    vi.advanceTimersByTime(60_000);
    expect(headlines()).toEqual(['Pfeil hinzufügen']);
    toastService.clear();
    expect(headlines()).toEqual([]);
  });

  it('go with the page that they are about, and leave the others', () => {
    const { toastService, headlines } = setup();
    const page = new AbortController();
    toastService.error('Antworten nicht gesendet', '', 10_000);
    toastService.error('Video konnte nicht abgespielt werden', '', 10_000, undefined, page.signal);
    // Only the second message was given the signal. No time passes, so nothing but the abort can
    // have removed it.
    page.abort();
    expect(headlines()).toEqual(['Antworten nicht gesendet']);
  });

  it('come once from an effect, which must not follow what is shown', () => {
    const { toastService, headlines } = setup();
    let runs = 0;
    TestBed.runInInjectionContext(() =>
      effect(() => {
        // The limit lets a faulty loop end with a failed test instead of hanging. The text differs
        // with each run, so a second message would not be taken for the same one and would show up
        // below.
        if (++runs < 5) toastService.error('Nicht geladen', `${runs}`);
      }),
    );
    TestBed.tick();
    expect(headlines()).toEqual(['Nicht geladen']);
  });

  it('stay longer while someone points at them, but not for ever', () => {
    const { toastService, shown } = setup();
    toastService.success('Gespeichert', '');
    shown()[0].dispatchEvent(new Event('pointerenter'));
    // Less than the 60 seconds of attention, yet far more than the usual 3. After the pointer has
    // left, the full 3 seconds count anew.
    vi.advanceTimersByTime(50_000);
    expect(shown()).toHaveLength(1);
    shown()[0].dispatchEvent(new Event('pointerleave'));
    vi.advanceTimersByTime(3000);
    expect(shown()).toHaveLength(0);

    toastService.success('Gespeichert', '');
    shown()[0].dispatchEvent(new Event('pointerenter'));
    vi.advanceTimersByTime(60_000);
    expect(shown()).toHaveLength(0);
  });

  it('let a touch through to the tile behind them, unless it was for one of their buttons', () => {
    const { toastService, shown, headlines } = setup();
    const [tile, touched] = [document.body.appendChild(document.createElement('div')), vi.fn()];
    tile.className = 'touchable';
    tile.addEventListener('click', touched);
    // A scripted `click()` has no real position, so the answer is fixed: toasts on top, the tile
    // beneath. `makeWay` has to skip the toasts to find the tile.
    replaceMembers(document, { elementsFromPoint: () => [...shown(), tile] });
    toastService.error('Kopierbar', '', 3000, new Error('offline'));
    toastService.success('Gespeichert', '');
    toastService.stickyInfo('Pfeil hinzufügen', '', false);
    shown()[0].querySelector('button')?.click();
    // The first toast stays because its button was pressed. Of the other two, `Gespeichert` goes
    // and passes its click on; the sticky one isn't closable and does neither. That makes one
    // click on the tile.
    for (const toast of shown().slice(1)) toast.click();
    expect(headlines()).toEqual(['Kopierbar', 'Pfeil hinzufügen']);
    expect(touched).toHaveBeenCalledTimes(1);
  });

  it('offer to copy an error only when there is one, and to close unless told otherwise', () => {
    const { toastService, shown } = setup();
    toastService.error('a', '', 3000, new Error('offline'));
    toastService.error('b', '');
    toastService.stickyInfo('c', '', false);
    const buttons = shown().map((toast) => [...toast.querySelectorAll('button')].map((button) => button.ariaLabel));
    expect(buttons).toEqual([['Fehlerdetails kopieren', 'Meldung schließen'], ['Meldung schließen'], []]);
  });
});

it.each([
  {
    error: new HttpErrorResponse({
      status: 409,
      statusText: 'Conflict',
      url: 'https://core.example/panels',
      error: { OriginalExceptionName: 'LockedException', Message: 'locked' },
    }),
    expected: {
      message: 'Http failure response for https://core.example/panels: 409 Conflict',
      status: 409,
      statusText: 'Conflict',
      url: 'https://core.example/panels',
      backendExceptionName: 'LockedException',
      backendMessage: 'locked',
    },
  },
  {
    error: new Error('broken'),
    expected: { message: 'broken', url: 'not available', backendExceptionName: 'unknown', backendMessage: 'unknown' },
  },
])('tells support what is known about $error.message', ({ error, expected }) => {
  const time = new Date('2026-01-31T09:15:00Z');
  // Compares text, so the order of the fields counts too. A plain `Error` has no status, and
  // `JSON.stringify` leaves out undefined fields.
  expect(errorDetails(error, time)).toBe(JSON.stringify({ ...expected, time: '2026-01-31T09:15:00.000Z' }));
});
