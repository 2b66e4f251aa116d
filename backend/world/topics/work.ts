/*
 * Describes the board "Arbeit" of the example world: tiles that open pages, a board of spoken
 * phrases about tools, a few single phrases and a list to sign in on. The tiles are plain data,
 * put together once when the module loads. What needs a store, the checklist and the tune, is
 * handed on as a function and runs when somebody calls it with one. The page tiles get their
 * places by calculation and the others by hand, so a change to either group has to keep clear of
 * the other.
 */
import type { CompositionContentRequest } from '../../../app/model/mappers/records/composition-content.record';
import type { AudioContentRecord } from '../../../app/model/mappers/records/media.record';
import type { Store } from '../../store/store';
import { picture, scene, tune } from '../pictures';
import { attendanceList } from '../lists';
import { leads, shows, speaks, type Tile } from '../tiles';

/** Pages in steps, as a slide show, by chance, on some days only. */
const pages: Tile[] = [
  {
    ...shows(
      'Hände waschen',
      'soap',
      { picture: 'soap', text: 'Nimm Seife.', says: ['Mach deine Hände nass.', 'Nimm Seife.'] },
      { picture: 'raised-hand', text: 'Reibe deine Hände.', says: 'Reibe deine Hände. Zähle bis zwanzig.' },
      { picture: 'check-mark-button', text: 'Spüle die Seife ab. Fertig!' },
    ),
    // Stands after the spread, so these settings win over any that come with the spread tile.
    settings: () => ({ enableVolumeSlider: true, enableFontSizeSlider: true }),
  },
  {
    ...shows('Mein Arbeitstag', 'clipboard', { content: checklist }, { picture: 'waving-hand', text: 'Bis morgen!', says: null }),
    settings: () => ({ logActivity: true }),
  },
  {
    ...shows(
      'Unsere Werkstatt',
      'camera-with-flash',
      { picture: 'carpentry-saw', text: 'Hier wird gesägt.', says: null },
      { picture: 'nut-and-bolt', text: 'Hier wird geschraubt.', says: null, interval: 2 },
      { picture: 'package', text: 'Hier wird gepackt.', says: null },
    ),
    // Takes the store because the tune must be saved before there is an id to name here. Each call
    // saves one more audio content. The second page has an interval of its own, 2, beside this 3.
    settings: (store) => ({ pageInterval: 3, backgroundAudio: quietTune(store) }),
  },
  {
    ...shows(
      'Überraschung',
      'wrapped-gift',
      ...['sunflower', 'cat-face', 'balloon', 'doughnut'].map((name) => ({ picture: name, text: 'Das ist für dich!', says: null })),
    ),
    // The four pages differ in their picture alone, so the text fits whichever one is shown.
    settings: () => ({ randomPageOrder: true, showSingleRandomPage: true }),
  },
  shows(
    'Was ist heute?',
    'spiral-calendar',
    { picture: 'hammer-and-wrench', text: 'Heute ist Arbeitstag.', says: null, displayTime: 'EVERY:MO,TU,WE,TH,FR' },
    { picture: 'beach-with-umbrella', text: 'Heute ist Wochenende.', says: null, displayTime: 'EVERY:SA,SU' },
  ),
  shows('Alte Nachrichten', 'newspaper', { text: 'Am Freitag ist Sommerfest.', says: null, displayTime: 'UNTIL:2020-07-01' }),
];

const attendance = shows('Wer ist da?', 'busts-in-silhouette', {
  rows: '1fr 4fr',
  parts: [
    { text: 'Hier meldest du dich an, wenn du kommst.' },
    { area: [1, 2, 2, 3], content: () => ({ listContents: [{ listId: attendanceList, name: 'Wer ist da?' }] }) },
  ],
});

/**
 * Eight tiles in four columns make two full rows, the last one being a board of its own. There is
 * no place here: the board that takes it in adds that.
 */
const tools = leads('Mein Werkzeug', 'toolbox', {
  columns: 4,
  tiles: [
    speaks('Hammer', 'hammer', 'Ich brauche den Hammer.'),
    speaks('Säge', 'carpentry-saw', 'Ich brauche die Säge.'),
    speaks('Schraubendreher', 'screwdriver', 'Ich brauche den Schraubendreher.'),
    speaks('Schraube', 'nut-and-bolt', 'Ich brauche eine Schraube.'),
    speaks('Lineal', 'straight-ruler', 'Ich brauche das Lineal.'),
    speaks('Leiter', 'ladder', 'Ich brauche die Leiter.'),
    speaks('Pinsel', 'paintbrush', 'Ich brauche den Pinsel.'),
    leads('Sicher arbeiten', 'rescue-workers-helmet', {
      tiles: [
        speaks('Helm', 'rescue-workers-helmet', 'Setz den Helm auf!'),
        speaks('Schutzbrille', 'goggles', 'Setz die Schutzbrille auf!'),
        speaks('Handschuhe', 'gloves', 'Zieh Handschuhe an!'),
        speaks('Weste', 'safety-vest', 'Zieh die Weste an!'),
        speaks('Feuerlöscher', 'fire-extinguisher', 'Hier ist der Feuerlöscher.'),
        speaks('Achtung!', 'warning', 'Achtung! Geh ein Stück zurück.'),
      ],
    }),
  ],
});

/**
 * A place is [row, column], counted from 0. The six pages fill columns 0 to 2 of the first two
 * rows: index 4 gives [1, 1]. A seventh would land on [2, 0], where "Ich bin fertig" is. `says:
 * null` follows the spread and so replaces what the tile would say.
 */
export const work = leads('Arbeit', 'hammer-and-wrench', {
  color: 'work',
  columns: 4,
  rows: 3,
  // The place at the lower right belongs to a learning path.
  tiles: [
    ...pages.map((tile, index): Tile => ({ ...tile, says: null, place: [Math.floor(index / 3), index % 3] })),
    { ...tools, place: [0, 3] },
    { ...speaks('Pause', 'hot-beverage', 'Ich mache eine Pause.'), place: [1, 3] },
    { ...speaks('Ich bin fertig', 'check-mark-button'), place: [2, 0] },
    { ...speaks('Wie geht das?', 'red-question-mark', 'Kannst du mir zeigen, wie das geht?'), place: [2, 1] },
    { ...attendance, place: [2, 2] },
  ],
});

/** Things to tick, and a place to write. */
function checklist(store: Store): Partial<CompositionContentRequest> {
  // Drawn without a file of its own: `picture` below turns it into one in the given store.
  const paper = scene('Zettel', '<rect width="1600" height="900" rx="24" fill="#fff6dc"/>', []);
  const style = { fontFamily: '"Roboto", sans-serif', color: '#000000', scale: 0.9 };
  const done = ['Jacke aufgehängt', 'Werkzeug geholt', 'Tisch aufgeräumt'];
  // The boxes start at 8, 26 and 44, and the last ends at 56, above the input field at 64. A
  // fourth would reach from 62 to 74 and overlap it.
  return {
    pictureWithContents: [
      {
        pictureContent: { file: picture(store, paper), style: { scaleType: 2, size: 100 } },
        checkboxContents: done.map((text, index) => ({
          location: { x: 8, y: 8 + index * 18, width: 8, height: 12 },
          caption: { text, position: 2, style },
        })),
        inputboxContents: [{ location: { x: 8, y: 64, width: 84, height: 28 }, placeholder: 'Wie war dein Tag?' }],
        boxedAudioContents: [],
        boxedVideoContents: [],
        boxedPictureContents: [],
        boxedWebVideoContents: [],
        boxedLinkContents: [],
      },
    ],
  };
}

/** Gives the id of an audio content. */
function quietTune(store: Store): number {
  const audios = store.records<{ id: number; content: AudioContentRecord }>('audio contents');
  // The file comes first, as the record below refers to it.
  const file = tune(store, 'Melodie', 'c4 e4 g4 e4 d4 f4 a4 f4');
  return audios.put({ id: audios.nextId(), content: { file, volume: 0.4, startsAt: 0 } }).id;
}
