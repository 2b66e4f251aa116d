/*
 * Loads the list of games once for the whole app and narrows it step by step with computed
 * signals. Entries pass through toGame, which completes their addresses; then the chosen
 * categories filter them, and finally the search text. The choices are writable signals that
 * outlive a dialog, because the service is a root singleton.
 */
import { HttpClient } from '@angular/common/http';
import { Injectable, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map, throwError } from 'rxjs';
import { AppConfigService } from '../../core/platform/config/app-config.service';
import { searchFor } from '../../model/texts/comparing';

export interface Game {
  name: string;
  description: string;
  url: string;
  pictureUrl: string;
  multiPlayer: boolean;
  singlePlayer: boolean;
  categories: string[];
}

/** As the catalogue lists it: addresses may be relative, and the usual picture isn't named. */
export type GameEntry = Omit<Game, 'pictureUrl'> & { pictureUrl?: string };

/** All games there are, and what somebody last looked for among them: that stays from one choice to the next. */
@Injectable({ providedIn: 'root' })
export class GameCatalogue {
  private readonly http = inject(HttpClient);
  private readonly gameRepUrl = inject(AppConfigService).getAppConfig().gameRepUrl;

  readonly games = rxResource({ stream: () => this.load() });
  /**
   * An empty list while loading or after a failure spares the signals below from checking the
   * state.
   */
  private readonly gamesBasis = computed(() => (this.games.hasValue() ? this.games.value() : []));
  readonly categories = computed(() => [...new Set(this.gamesBasis().flatMap(({ categories }) => categories))].sort());

  readonly selectedCategories = signal<string[]>([]);
  readonly searchValue = signal('');
  readonly selectedGame = signal<Game | undefined>(undefined);

  /** Those of all chosen categories. */
  private readonly gamesList = computed(() =>
    this.gamesBasis().filter((game) => this.selectedCategories().every((category) => game.categories.includes(category))),
  );
  readonly gamesDisplayList = computed(() => {
    // The test is built once per search text and then applied to each name.
    const isFound = searchFor(this.searchValue());
    return this.gamesList().filter(({ name }) => isFound(name));
  });

  private load() {
    const { gameRepUrl } = this;
    // The failure travels through the stream, so the resource ends in its error state and can be
    // reloaded.
    if (!gameRepUrl) return throwError(() => new Error('The configuration names no catalogue of games'));
    return this.http.get<GameEntry[]>(`${gameRepUrl}/db.json`).pipe(map((entries) => entries.map((entry) => toGame(entry, gameRepUrl))));
  }
}

export function toGame(entry: GameEntry, gameRepUrl: string): Game {
  const url = absolute(entry.url, gameRepUrl);
  // The spread comes first so that whole addresses replace the entry's own. With '/memory' and no
  // picture, the picture address ends in '/memory/preview.png'.
  return { ...entry, url, pictureUrl: absolute(entry.pictureUrl ?? '/preview.png', url) };
}

/**
 * Joins without adding a slash, so relative addresses have to begin with one.
 */
function absolute(address: string, base: string): string {
  return address.startsWith('http') ? address : base + address;
}
