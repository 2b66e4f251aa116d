/*
 * Renders the list of favourites together with the editor it contains, against fake services that
 * hold two favourites, and works through real clicks in the page. Each test starts from
 * openList(), which returns once the list stands open.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, NEVER, of } from 'rxjs';
import { FavoritesService } from '../../core/boards/favorites.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { Favorite } from '../../model/favorites/favorite';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { SelectFavoriteDialogComponent } from './select-favorite-dialog.component';

async function openList() {
  const navigationService = { navigateToArea: vi.fn() };
  const favorites$ = new BehaviorSubject([new Favorite(1, 'Küche', 10), new Favorite(2, 'Garten', 20)]);
  TestBed.configureTestingModule({
    providers: [
      { provide: FavoritesService, useValue: { favorites$, loadFavorites: () => of(undefined) } },
      { provide: NavigationService, useValue: navigationService },
    ],
  });
  const fixture = TestBed.createComponent(SelectFavoriteDialogComponent);
  // It emits as soon as ngOnInit subscribes, so the list opens during the first change detection.
  fixture.componentRef.setInput('dialogControl$', of(true));
  fixture.componentRef.setInput('isSlim$', NEVER);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  return { fixture, navigationService };
}

it('edits the favourite whose pencil was touched, also after another one', async () => {
  const { fixture } = await openList();
  // Both rounds use one fixture: the second fails if the editor still holds the board of the
  // first. Both names come from favorites$, so the editor asks for no recommendation, which the
  // fake service couldn't give.
  for (const name of ['Küche', 'Garten']) {
    document.querySelector<HTMLButtonElement>(`[aria-label="${name} bearbeiten"]`)?.click();
    await fixture.whenStable();
    expect(document.querySelector<HTMLInputElement>('#favorite-name')?.value).toBe(name);
  }
});

it('opens a favourite as a board, also from the learning management', async () => {
  const { navigationService } = await openList();
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === 'Garten')?.click();
  // Navigation takes the board's id, 20, not the favourite's own id, 2.
  expect(navigationService.navigateToArea.mock.lastCall).toEqual([NavigationOrigin.GRID, 20]);
});
