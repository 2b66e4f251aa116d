import { surveyIds } from '../surveys';
import { arrange, assign, choose } from '../task-pages';
import { type Tile, leads, shows } from '../tiles';

const survey = (name: string, picture: string, surveyId: number): Tile =>
  shows(name, picture, { content: () => ({ surveyContent: { surveyId, name } }) }, { picture: 'party-popper', text: 'Danke!' });

/** Each result is shown before the next page comes. */
const atOnce = (tile: Tile): Tile => ({ ...tile, settings: () => ({ showEachResultImmediately: true, logActivity: true }) });

const barking = choose({ text: 'Wer bellt?', picture: 'speaker-high-volume' }, [
  { text: 'Katze', picture: 'cat' },
  { text: 'Hund', picture: 'dog', correct: true },
  { text: 'Kuh', picture: 'cow' },
  { text: 'Ente', picture: 'duck' },
]);
const fruits = choose(
  { text: 'Was wächst am Baum?', picture: 'deciduous-tree' },
  [
    { text: 'Apfel', picture: 'red-apple', correct: true },
    { text: 'Karotte', picture: 'carrot' },
    { text: 'Kirschen', picture: 'cherries', correct: true },
    { text: 'Brot', picture: 'bread' },
    { text: 'Birne', picture: 'pear', correct: true },
    { text: 'Kartoffel', picture: 'potato' },
  ],
  1,
);
const highNotes = choose({ text: 'Welche Töne steigen nach oben?', picture: 'musical-notes' }, [
  { picture: 'keycap-1', tune: ['Töne nach unten', 'c5 b4 a4 g4 f4 e4 d4 c4-2'] },
  { picture: 'keycap-2', tune: ['Töne nach oben', 'c4 d4 e4 f4 g4 a4 b4 c5-2'], correct: true },
]);
const morning = arrange({ text: 'Was kommt zuerst?', picture: 'sunrise' }, [
  { text: 'Frühstücken', picture: 'bread', place: 2 },
  { text: 'Aufstehen', picture: 'bed', place: 0, isFixed: true },
  { text: 'Zur Arbeit fahren', picture: 'bus', place: 3 },
  { text: 'Waschen', picture: 'soap', place: 1 },
]);
const baking = arrange({ text: 'Wie wird ein Kuchen daraus?', picture: 'birthday-cake' }, [
  { text: 'Backen', picture: 'fire', place: 2 },
  { text: 'Einkaufen', picture: 'shopping-cart', place: 0 },
  { text: 'Rühren', picture: 'bowl-with-spoon', place: 1 },
]);
const homes = assign(
  [
    { text: 'Im Wasser', picture: 'water-wave' },
    { text: 'In der Luft', picture: 'cloud' },
    { text: 'Auf dem Land', picture: 'seedling' },
  ],
  [
    { text: 'Adler', picture: 'eagle', category: 1 },
    { text: 'Wal', picture: 'spouting-whale', category: 0 },
    { text: 'Pferd', picture: 'horse', category: 2 },
    { text: 'Fisch', picture: 'fish', category: 0 },
    { text: 'Biene', picture: 'honeybee', category: 1 },
  ],
);

/** Pages that ask something. */
export const tasks = leads('Aufgaben', 'puzzle-piece', {
  columns: 4,
  tiles: [
    survey('Wie war dein Tag?', 'speech-balloon', surveyIds.day),
    survey('Was essen wir am Freitag?', 'pizza', surveyIds.meal),
    atOnce(shows('Auswählen', 'check-mark-button', barking, fruits, highNotes)),
    atOnce(shows('Ordnen', 'keycap-1', morning, baking)),
    atOnce(shows('Sortieren', 'card-index-dividers', homes)),
    { ...shows('Quiz', 'trophy', barking, morning, homes), settings: () => ({ logActivity: true }) },
  ],
});
