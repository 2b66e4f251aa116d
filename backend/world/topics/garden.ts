/*
 * Builds a single garden tile whose five pages each show another kind of content: a picture with
 * boxes on it, a grid layout, a PDF, two web pages side by side, and a game. Content is given as
 * functions, and those that need files receive the store, so files are fetched or added when a
 * page's content is asked for and not while the module loads. The two helper functions below are
 * called from these callbacks and build the written web page and the boxed picture.
 */
import type { CompositionContentRequest } from '../../../app/model/mappers/records/composition-content.record';
import { addFile } from '../../media/files';
import type { Store } from '../../store/store';
import { pictured, said } from '../pages';
import { exampleFileId, pdf, picture, scene, video } from '../pictures';
import { shows, type Tile } from '../tiles';

/**
 * Spread into the three web contents of this tile. The spread copies only the reference to the
 * whitelist, so they share one array, and pushing to it for one page would change the others too.
 */
const restriction = { restrictionType: 'CurrentSite', whitelist: [] };

/** Pages that hold one of everything: boxes on a picture, a layout, a document, other sites. */
export const garden: Tile = {
  ...shows(
    'Garten',
    'house-with-garden',
    { content: (store) => ({ pictureWithContents: [gardenWithBoxes(store)] }) },
    {
      columns: '2fr 1fr',
      rows: '1fr 1fr',
      parts: [
        { area: [1, 2, 1, 3], picture: 'sunflower', text: 'Die Sonnenblume', textAt: 'Top', says: null },
        { area: [2, 3, 1, 2], text: 'Sie wird bis zu drei Meter hoch.', says: null },
        { area: [2, 3, 2, 3], picture: 'honeybee', size: 60 },
      ],
    },
    { content: (store) => ({ pdfContents: [{ file: pdf(store, 'Speiseplan') }] }) },
    {
      columns: '1fr 1fr',
      parts: [
        { content: (store) => ({ webContents: [{ file: greeting(store), ...restriction }] }) },
        { area: [2, 3, 1, 2], content: () => ({ webContents: [{ url: '/sites/page.html', ...restriction }] }) },
      ],
    },
    { content: () => ({ gameContents: [{ url: '/sites/games/ball/', name: 'Spiel' }] }) },
  ),
  says: null,
};

/**
 * Adds a small HTML file to the store and returns its id, which the web content takes as its file.
 * It runs again whenever the page's content is built, with the same file name and the same key for
 * the id.
 */
function greeting(store: Store): string {
  // Buffer.from encodes the string as UTF-8, and the meta tag declares the same, so umlauts stay
  // readable if the text changes.
  const page =
    '<meta charset="utf-8"><body style="font: 2rem sans-serif; text-align: center"><h1>Hallo!</h1><p>Das hat jemand selbst geschrieben.</p>';
  return addFile(store, 'htmls', 'Gruss.html', Buffer.from(page), exampleFileId('greeting')).id;
}

/** The boxes that a picture can have, on a garden. */
function gardenWithBoxes(store: Store): CompositionContentRequest['pictureWithContents'][number] {
  // Spread into the audio, picture, video and web video boxes. The checkbox, the input box and the
  // link go without it.
  const timing = { playWithPreviousSimultaneously: false, playAfterDelay: 0 };
  const caption = { text: 'Gegossen', position: 2, style: { fontFamily: '"Roboto", sans-serif', color: '#000000', scale: 1 } };
  // Locations are percentages of the picture. The sun of the meadow spans 1216 to 1376 of 1600
  // across, or 76 to 86 percent, and the audio box from 74 to 88 covers it, so moving the sun
  // means moving that box as well. The order numbers run on from 1 to 6 across the separate
  // arrays, so a new ordered box needs the next free number and not the next one within its own
  // array.
  return {
    pictureContent: { file: picture(store, meadow), style: { scaleType: 2, size: 100 } },
    boxedAudioContents: [
      { order: 1, location: { x: 74, y: 6, width: 14, height: 24 }, audioContent: said(store, 'Die Sonne scheint.'), ...timing },
    ],
    boxedPictureContents: [
      {
        order: 2,
        location: { x: 4, y: 56, width: 14, height: 25 },
        scaling: 0.25,
        audioContent: said(store, 'Das ist ein Apfelbaum.'),
        pictureContent: pictured(store, 'deciduous-tree'),
        transparencyMode: false,
        ...timing,
      },
      {
        order: 3,
        location: { x: 22, y: 62, width: 10, height: 18 },
        scaling: 0.5,
        audioContent: null,
        pictureContent: pictured(store, 'tulip'),
        transparencyMode: false,
        ...timing,
      },
    ],
    boxedVideoContents: [
      {
        order: 4,
        location: { x: 4, y: 8, width: 28, height: 28 },
        videoContent: { manifestFile: video(store), volume: 1, startsAt: 0 },
        transparencyMode: false,
        ...timing,
      },
    ],
    boxedWebVideoContents: [
      {
        order: 5,
        location: { x: 38, y: 8, width: 30, height: 30 },
        webContent: { url: '/sites/sunrise.mp4', ...restriction },
        autoFullscreen: false,
        transparencyMode: false,
        ...timing,
      },
    ],
    checkboxContents: [{ location: { x: 40, y: 70, width: 5, height: 9 }, caption }],
    inputboxContents: [{ location: { x: 62, y: 60, width: 32, height: 18 }, placeholder: 'Was wächst bei dir?' }],
    boxedLinkContents: [
      { order: 6, location: { x: 62, y: 84, width: 32, height: 8 }, externalLink: '/sites/page.html', text: 'Mehr über Gärten' },
    ],
  };
}

/**
 * Used by a function further up, which works because that function first runs from a page's
 * callback, after the module has loaded. Calling it during loading would reach this constant
 * before it has a value.
 */
const meadow = scene(
  'Garten',
  `<rect width="1600" height="900" fill="#bfe3f7"/><circle cx="1296" cy="160" r="80" fill="#fcd53f"/>
  <path d="M0 520Q400 400 800 500T1600 470V900H0z" fill="#a8d672"/><path d="M0 700Q500 620 1000 690T1600 660V900H0z" fill="#86c250"/>`,
  [],
);
