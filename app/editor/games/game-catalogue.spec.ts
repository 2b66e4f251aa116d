/*
 * Checks how catalogue entries become games with whole addresses, and how chosen categories and
 * search text narrow the list. The catalogue's request is answered by a fake HTTP backend.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AppConfigService } from '../../core/platform/config/app-config.service';
import { provideHttp } from '../../testing/provide-http';
import { GameCatalogue, type GameEntry, toGame } from './game-catalogue';

const base = 'https://games.example';

/**
 * A complete entry, in which a test names just the fields it is about.
 */
function entry(name: string, categories: string[] = [], fields: Partial<GameEntry> = {}): GameEntry {
  return { name, description: '', url: `/${name}`, singlePlayer: true, multiPlayer: false, categories, ...fields };
}

// A relative picture address continues the game's own address, not that of the catalogue, as the
// second case shows.
it.each([
  [{ url: '/memory' }, `${base}/memory`, `${base}/memory/preview.png`],
  [{ url: 'https://other.example/m', pictureUrl: '/m.png' }, 'https://other.example/m', 'https://other.example/m/m.png'],
  [{ url: '/memory', pictureUrl: 'https://other.example/m.png' }, `${base}/memory`, 'https://other.example/m.png'],
])('the addresses of a game are whole: %o', (fields, url, pictureUrl) => {
  expect(toGame(entry('Memory', [], fields), base)).toMatchObject({ url, pictureUrl });
});

it('finds games by all their chosen categories and a part of their name', async () => {
  TestBed.configureTestingModule({
    providers: [provideHttp(), { provide: AppConfigService, useValue: { getAppConfig: () => ({ gameRepUrl: base }) } }],
  });
  const catalogue = TestBed.inject(GameCatalogue);
  // The resource sends its request from an effect, which tick runs; expectOne would find nothing
  // before.
  TestBed.tick();
  const entries = [entry('Memory', ['Tiere', 'ruhig']), entry('Fang den Ball', ['Übung', 'ruhig']), entry('Ballett', ['Tiere'])];
  TestBed.inject(HttpTestingController).expectOne(`${base}/db.json`).flush(entries);
  // The resource takes over the answer asynchronously.
  await vi.waitUntil(() => catalogue.games.hasValue());
  const shown = () => catalogue.gamesDisplayList().map(({ name }) => name);

  // Sorted by character code, which puts capitals before small letters and 'Ü' after both.
  expect(catalogue.categories()).toEqual(['Tiere', 'ruhig', 'Übung']);
  catalogue.searchValue.set('bALL');
  expect(shown()).toEqual(['Fang den Ball', 'Ballett']);
  catalogue.selectedCategories.set(['ruhig']);
  expect(shown()).toEqual(['Fang den Ball']);
  catalogue.searchValue.set('');
  catalogue.selectedCategories.set(['ruhig', 'Tiere']);
  expect(shown()).toEqual(['Memory']);
});
