/*
 * Fills the store with traces of use: click counts for four weeks, one setting and some
 * favourites. It reads the panels on the home board and finds other tiles by their names, so the
 * boards have to be filled first.
 */
import { Boards, knownGrids } from '../boards/boards';
import type { StoredClicks } from '../boards/clicks';
import type { Store } from '../store/store';
import { personId } from './people';
import { tileAt } from './tiles';

const days = 28;
const hours = [8, 10, 12, 15];

/** What people leave behind in some weeks: touches, marks on their favourite boards, and a setting. */
export function fillHabits(store: Store): void {
  const boards = new Boards(store);
  const clicks = store.records<StoredClicks>('clicks');
  const topics = boards.panels.where('parentGridId', knownGrids.home);
  for (let daysAgo = 1; daysAgo <= days; daysAgo++) {
    topics.forEach(({ id: panelId, linkedPanelId }, place) => {
      const hour = new Date();
      hour.setDate(hour.getDate() - daysAgo);
      // Day 1 and place 0 pick hours[1], which is 10 o'clock local time; the ISO text below then
      // gives that hour in UTC.
      hour.setHours(hours[(daysAgo + place) % hours.length] ?? 8, 0, 0, 0);
      const isFree = [0, 6].includes(hour.getDay());
      // On day 1 the first topic gets 7 % 9 + 12 = 19 touches, or 7 at a weekend. On a free day
      // the sum can be 0, as on day 9 with 63 % 9, and then no record is written.
      const count = ((daysAgo * 7 + place * 5) % 9) + (isFree ? 0 : 12 - place);
      const text = `${hour.toISOString().slice(0, 13)}:00:00Z`;
      if (count) clicks.put({ id: `${panelId} ${text}`, panelId, linkedPanelId: linkedPanelId ?? undefined, hour: text, count });
    });
  }

  // Pictures that lie in the media pool are found without looking for the switch first.
  const settings = store.records<{ id: string; settings: object }>('settings');
  for (const person of [1, 2, 3, 5, 6, 7]) settings.put({ id: personId(person), settings: { UseMediaPoolForFileSelection: true } });

  const favorites = store.records<{ id: number; name: string; gridId: number; owner: string }>('favorites');
  const mark = (person: number, name: string, ...tile: string[]) =>
    favorites.put({ id: favorites.nextId(), name, gridId: tileAt(boards, ...tile).navigationGridId ?? 0, owner: personId(person) });
  for (const person of [1, 3]) {
    mark(person, 'Wochenplan', 'Essen und Trinken', 'Wochenplan');
    mark(person, 'Beispiele für Ebenen', 'Beispiele für Ebenen');
    mark(person, 'Werkstatt für Entwickler', 'Werkstatt für Entwickler');
  }
}
