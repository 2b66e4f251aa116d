/*
 * Opens one dialog instance for two boards in turn and reads the suggested name each time. The
 * first board's name arrives at once and the second's never does, so anything left over from the
 * first would show in the field.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject, of } from 'rxjs';
import { FavoritesService } from '../../core/boards/favorites.service';
import { CreateFavoriteDialogComponent } from './create-favorite-dialog.component';

it("never offers the name of the board before while this one's is on the way", async () => {
  // `NEVER` stands for a request that is still under way.
  const getNameRecommendation = (gridId: number) => (gridId === 1 ? of('Küche') : NEVER);
  const favoritesService = { favorites$: of([]), loadFavorites: () => of([]), getNameRecommendation };
  TestBed.configureTestingModule({ providers: [{ provide: FavoritesService, useValue: favoritesService }] });
  const fixture = TestBed.createComponent(CreateFavoriteDialogComponent);
  const control$ = new Subject<boolean>();
  fixture.componentRef.setInput('dialogControl$', control$);
  fixture.autoDetectChanges();
  const nameFor = async (gridId: number) => {
    fixture.componentRef.setInput('gridId', gridId);
    await fixture.whenStable();
    control$.next(true);
    await fixture.whenStable();
    // Read while the dialog is open. A missing field gives undefined, which doesn't pass for the
    // expected empty name.
    const name = document.querySelector<HTMLInputElement>('#favorite-name')?.value;
    control$.next(false);
    await fixture.whenStable();
    return name;
  };
  expect([await nameFor(1), await nameFor(2)]).toEqual(['Küche', '']);
});
