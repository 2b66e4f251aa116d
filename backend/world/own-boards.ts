/*
 * Gives three participants a home board of their own, stores a simple board as a template, issues
 * cards to the participants and sets two of them up with accessibility help. Boards are plain data
 * whose tiles name their targets by path; one BoardFiller turns them into grids and hands back the
 * grid ids. The people must be in the store beforehand, since their records are changed and
 * searched here.
 */
import { accessibilityConfigs } from '../people/accessibility';
import { issueCard } from '../people/login-cards';
import type { Person } from '../people/people';
import type { Store } from '../store/store';
import { pills } from './topics/health';
import { type Board, BoardFiller, speaks, type Tile } from './tiles';
import { personId } from './people';

/**
 * The path ends with the tile's own name: link('Musik', 'musical-notes', 'Freizeit') leads to
 * ['Freizeit', 'Musik'], and link('Hilfe', 'sos-button') to ['Hilfe']. Renaming a tile therefore
 * changes its target too.
 */
const link = (name: string, picture: string, ...on: string[]): Tile => ({ name, picture, linksTo: [...on, name] });

/** Participants whose home board is made for them alone. */
const ownBoards: [person: number, board: Board][] = [
  [
    104, // loves music
    {
      color: 'leisure',
      tiles: [
        link('Musik', 'musical-notes', 'Freizeit'),
        link('Sport', 'running-shoe', 'Freizeit'),
        link('Gefühle', 'smiling-face-with-smiling-eyes'),
        link('Essen und Trinken', 'fork-and-knife-with-plate'),
        link('Mein Tag', 'spiral-calendar'),
        link('Hilfe', 'sos-button'),
      ],
    },
  ],
  [
    103, // hits large tiles only
    {
      color: 'plain',
      columns: 2,
      tiles: [
        { ...speaks('Ja', 'thumbs-up'), color: 'leisure' },
        { ...speaks('Nein', 'thumbs-down'), color: 'help' },
        { ...link('Getränke', 'cup-with-straw', 'Essen und Trinken'), color: 'food' },
        { ...speaks('Komm bitte', 'bell', 'Bitte komm zu mir.'), color: 'feelings' },
      ],
    },
  ],
  [
    105, // has her grandchildren first
    {
      color: 'family',
      columns: 4,
      tiles: [
        speaks('Meine Enkel', 'baby', 'Das sind meine Enkel.'),
        link('Fotoalbum', 'framed-picture', 'Familie'),
        link('Garten', 'house-with-garden', 'Freizeit'),
        link('Speiseplan', 'pot-of-food', 'Essen und Trinken'),
        link('Gesundheit', 'red-heart'),
        pills,
        link('Musik', 'musical-notes', 'Freizeit'),
        link('Hilfe', 'sos-button'),
      ],
    },
  ],
];

/** What everybody needs, with a free row for what somebody likes. */
const simpleStart: Board = {
  color: 'plain',
  rows: 3,
  tiles: [
    { ...speaks('Ja', 'thumbs-up'), color: 'leisure' },
    { ...speaks('Nein', 'thumbs-down'), color: 'help' },
    link('Hilfe', 'sos-button'),
    link('Essen und Trinken', 'fork-and-knife-with-plate'),
    link('Gefühle', 'smiling-face-with-smiling-eyes'),
    link('Mein Tag', 'spiral-calendar'),
  ],
};

/** Gives participants home boards, login cards and the help they need. */
export function fillOwnBoards(store: Store): void {
  const people = store.records<Person>('people');
  // The same filler takes the personal boards and the template, and connect is called once, after
  // the last addBoard. A further board belongs before that call.
  const filler = new BoardFiller(store);
  // addBoard gives the id of the new grid, which becomes the start of that person.
  for (const [number, board] of ownBoards) people.change(personId(number), { rootGridId: filler.addBoard(board) });
  const templates = store.records<{ id: number; gridId: number; name: string }>('student templates');
  templates.put({ id: 1, gridId: filler.addBoard(simpleStart), name: 'Einfacher Anfang' });
  filler.connect();

  // Cards can be printed anew at any time; nobody has these.
  for (const person of people.where('kind', 'student')) issueCard({ store, pageAddress: '' }, person);

  // Both participants begin with the same usual settings. The spread is shallow:
  // accessibleNavigation and voiceControl are replaced as whole objects, so what they need must be
  // written out here. The numbers match the people in ownBoards, where 103 has the large tiles.
  const configs = accessibilityConfigs(store);
  const usual = configs.of('');
  configs.set(personId(103), { ...usual, isAvailable: true, accessibleNavigation: { enabled: true, wheelchairModeVisible: true } });
  configs.set(personId(105), { ...usual, isAvailable: true, voiceControl: { enabled: true } });
}
