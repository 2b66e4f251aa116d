/*
 * Builds the board of tasks and surveys. Questions are made once as constants and then combined
 * into tiles, so the same page can stand in a practice tile and in a quiz, and an edit to it
 * reaches both. What differs is the tile around it: practice tiles are wrapped to show each result
 * immediately, while the quizzes only log activity. That wrapper replaces a tile's settings as a
 * whole and does not merge them.
 */
import { scene } from '../pictures';
import { ask, label, spot } from '../picture-tasks';
import { exercise } from '../exercises';
import { surveyIds } from '../surveys';
import { arrange, assign, choose } from '../task-pages';
import { type Tile, leads, shows } from '../tiles';

/**
 * The name serves twice, as the tile's and as the survey's. A page of thanks follows the survey
 * itself.
 */
const survey = (name: string, picture: string, surveyId: number): Tile =>
  shows(name, picture, { content: () => ({ surveyContent: { surveyId, name } }) }, { picture: 'party-popper', text: 'Danke!' });

/** Each result is shown before the next page comes. */
const atOnce = (tile: Tile): Tile => ({ ...tile, settings: () => ({ showEachResultImmediately: true, logActivity: true }) });

/**
 * Only the right answer carries the flag; the others simply leave it out.
 */
const barking = choose({ text: 'Wer bellt?', picture: 'speaker-high-volume' }, [
  { text: 'Katze', picture: 'cat' },
  { text: 'Hund', picture: 'dog', correct: true },
  { text: 'Kuh', picture: 'cow' },
  { text: 'Ente', picture: 'duck' },
]);
/**
 * Three of the six answers are correct, so the flag may be set more than once in a question.
 */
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
/**
 * The answers show just a number, since a text would give the solution away. Each tune is a title
 * with its notes: the first runs down from c5 to c4, the second up from c4 to c5.
 */
const highNotes = choose({ text: 'Welche Töne steigen nach oben?', picture: 'musical-notes' }, [
  { picture: 'keycap-1', tune: ['Töne nach unten', 'c5 b4 a4 g4 f4 e4 d4 c4-2'] },
  { picture: 'keycap-2', tune: ['Töne nach oben', 'c4 d4 e4 f4 g4 a4 b4 c5-2'], correct: true },
]);
/**
 * The place is the position in the solution, counted from 0, and is independent of the order
 * written here. Getting up is listed second but has place 0, where it is fixed; then come washing,
 * breakfast and the way to work. Places must be distinct and without gaps.
 */
const morning = arrange({ text: 'Was kommt zuerst?', picture: 'sunrise' }, [
  { text: 'Frühstücken', picture: 'bread', place: 2 },
  { text: 'Aufstehen', picture: 'bed', place: 0, isFixed: true },
  { text: 'Zur Arbeit fahren', picture: 'bus', place: 3 },
  { text: 'Waschen', picture: 'soap', place: 1 },
]);
/**
 * Nothing is fixed here. The solution is shopping, stirring, baking, and the list deliberately
 * starts with another step.
 */
const baking = arrange({ text: 'Wie wird ein Kuchen daraus?', picture: 'birthday-cake' }, [
  { text: 'Backen', picture: 'fire', place: 2 },
  { text: 'Einkaufen', picture: 'shopping-cart', place: 0 },
  { text: 'Rühren', picture: 'bowl-with-spoon', place: 1 },
]);
/**
 * The category is an index into the first list: the eagle's 1 means "In der Luft", the whale's 0
 * "Im Wasser". Reordering the habitats would therefore change the answers without any error.
 */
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

/**
 * Sky with grass from 560 down to 900, the backdrop of both scenes below.
 */
const meadow = '<rect width="1600" height="900" fill="#cfe9fb"/><rect y="560" width="1600" height="340" fill="#a9d58b"/>';
/**
 * The labels below point into this scene, so moving a figure here means adjusting its target
 * there.
 */
const street = scene('Vor dem Haus', meadow, [
  ['sun', 1380, 150, 220],
  ['house', 420, 470, 520],
  ['deciduous-tree', 950, 480, 460],
  ['automobile', 1330, 700, 300],
]);
/**
 * All figures are percentages of the scene: first the label's box as x, y, width and height, then
 * the point it refers to. The sun's point [87, 29] is 1392 and 261 in scene units, right at the
 * lower edge of a sun centred on 1380 and 150 with size 220. A label may list several words for
 * the same thing. The bicycle at the end is not in the picture.
 */
const outside = label(
  'Was siehst du?',
  street,
  [
    { words: ['Haus', 'Wohnhaus'], at: [4, 4, 16, 11], pointsTo: [22, 32] },
    { words: ['Baum'], at: [41, 4, 16, 11], pointsTo: [57, 30] },
    { words: ['Sonne'], at: [80, 38, 16, 11], pointsTo: [87, 29] },
    { words: ['Auto', 'Wagen'], at: [55, 86, 16, 11], pointsTo: [77, 82] },
  ],
  ['Fahrrad'],
);
/**
 * The fish, the snowman and the flying cow are the mistakes; the rest is an ordinary garden. The
 * fish lies inside the area of the tree, which makes it seem to grow there.
 */
const muddle = scene('Verkehrter Garten', meadow, [
  ['sun', 1400, 150, 220],
  ['deciduous-tree', 1050, 450, 520],
  ['fish', 1060, 330, 150],
  ['house', 350, 480, 480],
  ['snowman', 760, 700, 260],
  ['cow', 640, 150, 200],
  ['tulip', 1380, 760, 170],
]);
/**
 * Each area is x, y, width and height in percent and leaves a small margin around its figure. The
 * cow is centred on 640 and 150 with size 200, so it spans 540 to 740 across; its area from 33 to
 * 47 percent spans 528 to 752. Moving a figure in the scene requires working its area out again.
 */
const mistakes = spot('Was stimmt hier nicht?', muddle, [
  ['Ein Fisch wächst nicht am Baum.', [60, 26, 13, 21]],
  ['Im Sommer schmilzt der Schneemann.', [39, 62, 17, 31]],
  ['Eine Kuh kann nicht fliegen.', [33, 5, 14, 24]],
]);
/**
 * Both questions are open, with no correct answer marked. The ids differ only in their last digit,
 * so a copied question needs an id of its own.
 */
const weekend = ask(
  2,
  { id: '2b1e6c3a-5c0e-4b57-8f0b-0d5a7f6a1c01', text: 'Was machst du am Wochenende gern?', picture: 'soccer-ball' },
  { id: '2b1e6c3a-5c0e-4b57-8f0b-0d5a7f6a1c02', text: 'Wer ist dabei?', picture: 'people-hugging' },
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
    atOnce(shows('Beschriften', 'label', outside)),
    atOnce(shows('Fehler finden', 'magnifying-glass-tilted-left', mistakes)),
    { ...shows('Erzählen', 'writing-hand', weekend), settings: () => ({ logActivity: true }) },
    { ...shows('Bilderquiz', 'framed-picture', outside, mistakes), settings: () => ({ logActivity: true }) },
    atOnce(shows('Übung', 'memo', exercise('milk'))),
    atOnce(shows('Rätsel mit Lösung', 'light-bulb', exercise('seasons'))),
    { ...shows('Rätsel', 'thinking-face', exercise('seasons'), exercise('fruits')), settings: () => ({ logActivity: true }) },
    { ...shows('Quiz', 'trophy', barking, morning, homes), settings: () => ({ logActivity: true }) },
    {
      ...shows('Großes Quiz', 'sports-medal', barking, morning, homes, outside, mistakes, exercise('milk'), weekend),
      // Without immediate results, unlike the practice tiles that use the same pages.
      settings: () => ({ logActivity: true }),
    },
  ],
});
