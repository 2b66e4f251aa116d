/*
 * Plays the answers of the core service to FavoritesService by hand, with a stubbed GridService in
 * which board 1 is the root. The set-up subscribes to the list before anything is requested, so
 * the empty list at the start is recorded in seen as well. Requests stay open until a test answers
 * or fails them, which fixes the order of request, answer and list change.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Favorite } from '../../model/favorites/favorite';
import { fakeServices } from '../../testing/core-service';
import { FavoritesService } from './favorites.service';
import { GridService } from './grid.service';

describe('FavoritesService', () => {
  const panel = (texts: string[]) => ({
    panelContentDescriptors: [{ layoutContent: { cells: texts.map((text) => ({ content: { textContents: [{ text }] } })) } }],
  });
  const parents: Record<number, unknown> = { 5: panel(['Essen', 'Trinken']), 17: panel([]) };
  const setUp = () => {
    const gridService = { isRoot: (id: number) => of(id === 1), getParentPanel: (id: number) => of(parents[id]) };
    const http = fakeServices([{ provide: GridService, useValue: gridService }]);
    const favorites = TestBed.inject(FavoritesService);
    const seen: string[][] = [];
    favorites.favorites$.subscribe((list) => seen.push(list.map(({ name }) => name)));
    return { http, favorites, seen };
  };

  it('changes the list only after the service has agreed', () => {
    const { http, favorites, seen } = setUp();
    favorites.loadFavorites().subscribe();
    http.expectOne('http://core/favorites').flush([
      { id: 1, name: 'Essen', gridId: 5 },
      { id: 2, name: 'Auch Essen', gridId: 5 },
    ]);
    // The id -1 is a placeholder: the entry in the list is made from the answer, here with id 3.
    favorites.createFavorite(new Favorite(-1, 'Wetter', 6)).subscribe();
    http.expectOne({ method: 'POST', url: 'http://core/favorites' }).flush({ id: 3, name: 'Wetter', gridId: 6 });
    // Refused with 500, so no list with 'Sonne' may turn up in seen.
    favorites.updateFavorite(3, 'Sonne').subscribe({ error: () => undefined });
    http.expectOne('http://core/favorites/3').flush('', { status: 500, statusText: 'Error' });
    const isFavorite: boolean[] = [];
    favorites.isFavorite(5).subscribe((is) => isFavorite.push(is));
    favorites.deleteFavoriteForGrid(5).subscribe();
    // Board 5 has two favorites, hence two requests, but seen gains a single entry once both are
    // answered.
    for (const id of [1, 2]) http.expectOne({ method: 'DELETE', url: `http://core/favorites/${id}` }).flush(null);
    // No favorite of board 5 is left, so this must send nothing; verify would find an open
    // request.
    favorites.deleteFavoriteForGrid(5).subscribe();
    http.verify();
    expect(seen).toEqual([[], ['Essen', 'Auch Essen'], ['Essen', 'Auch Essen', 'Wetter'], ['Wetter']]);
    expect(isFavorite).toEqual([true, false]);
  });

  it('makes no second one when an answer got lost', () => {
    const { http, favorites, seen } = setUp();
    favorites.createFavorite(new Favorite(-1, 'Wetter', 6)).subscribe({ error: () => undefined });
    http.expectOne({ method: 'POST', url: 'http://core/favorites' }).error(new ProgressEvent('error'));
    favorites.createFavorite(new Favorite(-1, 'Sonne', 6)).subscribe();
    // Board 6 is already in the fetched list under id 3, so a rename follows instead of a second
    // POST.
    http.expectOne({ method: 'GET', url: 'http://core/favorites' }).flush([{ id: 3, name: 'Wetter', gridId: 6 }]);
    http.expectOne({ method: 'PATCH', url: 'http://core/favorites/3' }).flush(null);
    http.verify();
    expect(seen.at(-1)).toEqual(['Sonne']);
  });

  // Board 17 has a leading panel without cells and board 1 is the root, so both fall back to their
  // id.
  it.each([
    [5, 'Essen'],
    [17, 'Ebene 17'],
    [1, 'Ebene 1'],
  ])('proposes a name for board %i: %s', (gridId, name) => {
    const named = vi.fn();
    setUp().favorites.getNameRecommendation(gridId).subscribe(named);
    expect(named).toHaveBeenCalledWith(name);
  });
});
