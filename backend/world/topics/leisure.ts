/*
 * Builds the leisure topic: videos, news, songs, a picture story, an outing, sport and the garden
 * tile from its own module. Media that live in the store are made in callbacks which receive it,
 * whereas the scenes of the story are composed while the module loads. The story's pages share one
 * backdrop and differ in who is present, so it unfolds through the list of figures handed to each
 * scene.
 */
import type { AudioContentRecord } from '../../../app/model/mappers/records/media.record';
import type { Store } from '../../store/store';
import { news, scene, tune, video } from '../pictures';
import { leads, shows, speaks, type Tile } from '../tiles';
import { garden } from './garden';

/**
 * The page's callback hands out this same object on every call, so a change made to it by one user
 * of the content would remain for the next.
 */
const clip = {
  videoId: 'sonnenlicht',
  enhancedPrivacyMode: true,
  autoplay: false,
  mute: false,
  showControls: true,
  forceClosedCaptions: false,
  closedCaptionsLanguage: '',
};

/**
 * A note is a pitch with its octave, and the figure after the hyphen is its length; without one it
 * lasts 1. In the first song e4-1.5 d4-0.5 d4-2 adds up to 4, as much as four plain notes, which
 * is a way to check a bar after an edit.
 */
const songs: [name: string, picture: string, notes: string][] = [
  [
    'Freude, schöner Götterfunken',
    'glowing-star',
    'e4 e4 f4 g4 g4 f4 e4 d4 c4 c4 d4 e4 e4-1.5 d4-0.5 d4-2 e4 e4 f4 g4 g4 f4 e4 d4 c4 c4 d4 e4 d4-1.5 c4-0.5 c4-2',
  ],
  [
    'Nehmt Abschied, Brüder',
    'handshake',
    'g3 c4-1.5 c4-0.5 c4 e4 d4-1.5 c4-0.5 d4 e4 c4-1.5 c4-0.5 e4 g4 a4-3 a4 g4-1.5 e4-0.5 e4 c4 d4-1.5 c4-0.5 d4 e4 c4-1.5 a3-0.5 a3 g3 c4-3',
  ],
  [
    'Zum Geburtstag viel Glück',
    'birthday-cake',
    'g3-0.75 g3-0.25 a3 g3 c4 b3-2 g3-0.75 g3-0.25 a3 g3 d4 c4-2 g3-0.75 g3-0.25 g4 e4 c4 b3 a3-2 f4-0.75 f4-0.25 e4 c4 d4 c4-2',
  ],
];

/**
 * Wraps a song's notes as an audio record, with the file coming from the store under the song's
 * name.
 */
function played(store: Store, name: string, notes: string): AudioContentRecord {
  return { file: tune(store, name, notes), volume: 1, startsAt: 0 };
}

/**
 * Each song becomes a tile with one page, and the song's picture serves for both. The notes are
 * turned into audio only when the page's content is requested. The other three tiles just speak.
 */
const music = leads('Musik', 'musical-notes', {
  tiles: [
    ...songs.map(([name, picture, notes]) =>
      shows(name, picture, { picture, text: name, content: (store) => ({ audioContents: [played(store, name, notes)] }) }),
    ),
    speaks('Lauter', 'speaker-high-volume', 'Bitte mach lauter.'),
    speaks('Leiser', 'speaker-low-volume', 'Bitte mach leiser.'),
    speaks('Wir tanzen', 'woman-dancing', 'Komm, wir tanzen!'),
  ],
});

/**
 * The x and y are the centre of the figure, in units of the 1600 by 900 backdrop.
 */
type Guest = [picture: string, x: number, y: number, size: number];

/**
 * Used by the last two scenes, so everybody keeps their place when the singing starts. The cake
 * has its centre at 440 and a size of 260, so it reaches down to 570, just past the table's upper
 * edge at 560, and appears to stand on it. Moving the table means moving the cake.
 */
const guests: Guest[] = [
  ['woman-white-hair', 560, 390, 330],
  ['birthday-cake', 800, 440, 260],
  ['dog', 1330, 700, 260],
  ['man-curly-hair', 1080, 390, 300],
  ['old-woman', 230, 480, 320],
];

/**
 * Draws the room with floor, garland and table, then adds whoever is passed in. The step goes into
 * the scene's name, which keeps the five scenes apart, so each page needs its own number.
 */
const party = (step: number, ...present: Guest[]) =>
  scene(
    `Geburtstag ${step}`,
    `<rect width="1600" height="900" fill="#fff1e4"/><path d="M0 690H1600V900H0z" fill="#e9c9a4"/>
    <path d="M0 90Q400 210 800 90T1600 90" fill="none" stroke="#e58a8a" stroke-width="8"/><rect x="480" y="560" width="640" height="36" rx="12" fill="#a5693f"/>
    <path d="M540 596v250M1060 596v250" stroke="#a5693f" stroke-width="30"/>`,
    present,
  );

/**
 * The pages are mapped before they are spread, so that a new one gets the smaller text without
 * further ado. The host stands alone at 800, then moves left to 560 and 480 while the door and the
 * first visitor appear on the right.
 */
const birthday: Tile = {
  ...shows(
    'Frieda hat Geburtstag',
    'birthday-cake',
    ...[
      { picture: party(1, ['woman-white-hair', 800, 400, 330]), text: 'Heute hat Frieda Geburtstag. Aber es ist niemand da.' },
      {
        picture: party(2, ['woman-white-hair', 560, 400, 330], ['door', 1380, 500, 380]),
        text: 'Da klopft es an der Tür. Wer kann das sein?',
      },
      {
        picture: party(3, ['woman-white-hair', 480, 400, 330], ['dog', 1240, 650, 300], ['balloon', 1330, 300, 260]),
        text: 'Es ist Bello, der Hund! Er bringt einen Ballon.',
      },
      { picture: party(4, ...guests), text: 'Und alle ihre Freunde! Sie haben einen Kuchen gebacken.' },
      {
        picture: party(5, ...guests, ['party-popper', 1420, 260, 240], ['musical-notes', 560, 160, 160]),
        text: 'Alle singen. Frieda lacht. Das ist der schönste Tag!',
      },
    ].map((page) => ({ ...page, textScale: 0.6 })),
  ),
  settings: () => ({ enableVolumeSlider: true, enableFontSizeSlider: true }),
};

/**
 * The attachments are given by name only, and like the mark for new they are added to the finished
 * tile.
 */
const outing: Tile = {
  ...shows(
    'Ausflug in den Zoo',
    'elephant',
    { picture: 'elephant', text: 'Am Samstag fahren wir in den Zoo.' },
    { picture: 'backpack', text: 'Nimm etwas zu essen und zu trinken mit.' },
    { picture: 'bus', text: 'Der Bus fährt um 9 Uhr.' },
  ),
  attachments: ['Packliste', 'Anmeldung'],
  isNew: true,
};

/**
 * Six tiles wish for an activity; the last two are for during or after the game.
 */
const sport = leads('Sport', 'running-shoe', {
  columns: 4,
  tiles: [
    speaks('Fußball', 'soccer-ball', 'Ich möchte Fußball spielen.'),
    speaks('Schwimmen', 'person-swimming', 'Ich möchte schwimmen gehen.'),
    speaks('Fahrrad', 'bicycle', 'Ich möchte Fahrrad fahren.'),
    speaks('Kegeln', 'bowling', 'Ich möchte kegeln.'),
    speaks('Tischtennis', 'ping-pong', 'Ich möchte Tischtennis spielen.'),
    speaks('Spazieren', 'hiking-boot', 'Ich möchte spazieren gehen.'),
    speaks('Gewonnen!', 'trophy', 'Wir haben gewonnen!'),
    speaks('Ich kann nicht mehr', 'tired-face'),
  ],
});

/**
 * The tile for the garden in the topic of house and ways links here by the names "Freizeit" and
 * "Garten", so this name cannot change alone.
 */
export const leisure = leads('Freizeit', 'soccer-ball', {
  color: 'leisure',
  columns: 4,
  tiles: [
    shows(
      'Videos',
      'television',
      { text: 'So geht die Sonne auf.', content: (store) => ({ videoContents: [{ manifestFile: video(store), volume: 1, startsAt: 0 }] }) },
      { text: 'Das ist ein Clip aus dem Internet.', content: () => ({ youTubeContents: [clip] }) },
    ),
    shows('Nachrichten', 'newspaper', {
      text: 'Das ist heute passiert.',
      // The restriction is written inside the callback, so each call gets a fresh whitelist array.
      content: (store) => ({
        webContents: [{ file: news(store, 'tagesschau-simple-speech'), restrictionType: 'CurrentSite', whitelist: [] }],
      }),
    }),
    garden,
    music,
    birthday,
    outing,
    sport,
    speaks('Ich möchte malen', 'artist-palette'),
    speaks('Ich möchte lesen', 'open-book'),
    speaks('Wir spielen', 'game-die', 'Spielst du mit mir?'),
    speaks('Kino', 'popcorn', 'Ich möchte ins Kino gehen.'),
    speaks('Nichts tun', 'couch-and-lamp', 'Ich möchte heute einfach nichts tun.'),
  ],
});
