/*
 * Plays the opening of several panels against fake panels and a fake clock. Each step pushes an
 * id, lets the quiet time pass and reads the last name that came out of follow().
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of, throwError } from 'rxjs';
import { CurrentPanelNameService } from './current-panel-name.service';
import { NavigationService } from '../navigation/navigation.service';
import { PanelNameService } from './panel-name.service';
import { PanelService } from './panel.service';

beforeEach(() => vi.useFakeTimers());

it('follows each panel that is opened, also after one that cannot be read', async () => {
  const panels: Record<number, object> = {
    4: { id: 4, name: 'Suppe', settings: { isAutomaticName: false } },
    5: { id: 5, name: 'Brot', settings: { isAutomaticName: true } },
    6: { id: 6, name: '', settings: { isAutomaticName: true } },
  };
  // An id that isn't above 0 loads nothing, so no panel is read before the first call of open().
  const currentPanelId$ = new BehaviorSubject(-1);
  const getById = (id: number) => (panels[id] ? of(panels[id]) : throwError(() => new Error('gone')));
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationService, useValue: { currentPanelId$ } },
      { provide: PanelService, useValue: { getById } },
    ],
  });
  let shown = '';
  const following = TestBed.inject(CurrentPanelNameService)
    .follow()
    .subscribe((name) => (shown = name));
  const open = async (id: number) => {
    currentPanelId$.next(id);
    // Names are held back for 100 ms; with a shorter wait the former name would still be shown.
    await vi.advanceTimersByTimeAsync(100);
    return shown;
  };
  expect(await open(4)).toBe('Suppe');
  // The failure is caught inside the inner stream. Otherwise it would end follow(), and panel 5
  // would never show up.
  expect(await open(404)).toBe('Suppe');
  expect(await open(5)).toBe('Brot');
  expect(await open(6)).toBe('Taste 6');
  TestBed.inject(PanelNameService).setManualName('Frisches Brot');
  await vi.advanceTimersByTimeAsync(100);
  expect(shown).toBe('Frisches Brot');
  following.unsubscribe();
});
