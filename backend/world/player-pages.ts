/*
 * Fills the board behind the tile "Arbeit" with panels that show different ways of playing pages.
 * The list of panels holds short descriptions; fillPlayerPages makes a grid, links the tile to it
 * and turns each description into a panel, its pages and its face. toPage expands a short page
 * into the full request, for the pages and the face alike. The home board must exist first, as the
 * tile is looked up there by name.
 */
import type { CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest } from '../../app/model/mappers/records/content-descriptor.record';
import type { AudioContentRecord } from '../../app/model/mappers/records/media.record';
import type { PanelSettingsRecord } from '../../app/model/mappers/records/panel.record';
import type { Asker } from '../access';
import { Boards, knownGrids, newGrid, newPanel, newPanelSettings } from '../boards';
import { storePages } from '../contents';
import { addFile } from '../files';
import type { Store } from '../store';
import { exampleFileId, picture, speech } from './pictures';

interface PagePanel {
  name: string;
  picture: string;
  /**
   * A function because some settings, such as background audio, must first put something into the
   * store.
   */
  settings?: (store: Store) => Partial<PanelSettingsRecord>;
  pages: Page[];
}

interface Page extends Partial<Pick<ContentDescriptorRequest, 'interval' | 'displayTime'>> {
  picture?: string;
  text?: string;
  /** One sound each, heard in turn. */
  spoken?: string[];
  /**
   * Its lists replace those made from picture, text and spoken, rather than adding to them.
   */
  content?: (store: Store) => Partial<CompositionContentRequest>;
}

/** Panels for the ways in which pages can be played: in steps, as a slide show, by chance, on some days only. */
const panels: PagePanel[] = [
  {
    name: 'Hände waschen',
    picture: 'soap',
    settings: () => ({ enableVolumeSlider: true, enableFontSizeSlider: true }),
    pages: [
      { picture: 'soap', text: 'Nimm Seife.', spoken: ['Mach deine Hände nass.', 'Nimm Seife.'] },
      { picture: 'raised-hand', text: 'Reibe deine Hände.', spoken: ['Reibe deine Hände. Zähle bis zwanzig.'] },
      { picture: 'check-mark-button', text: 'Fertig!', spoken: ['Fertig! Deine Hände sind sauber.'] },
    ],
  },
  {
    name: 'Mein Arbeitstag',
    picture: 'clipboard',
    // The first page is built wholly by checklist, so it has no picture, text or sound of its own.
    settings: () => ({ logActivity: true }),
    pages: [
      { content: checklist },
      { picture: 'waving-hand', text: 'Bis morgen!' },
    ],
  },
  {
    name: 'Unsere Werkstatt',
    picture: 'camera-with-flash',
    // The panel's interval is 3, and the second page brings its own of 2. melody gives the id of a
    // stored audio content, not a file id.
    settings: (store) => ({ pageInterval: 3, backgroundAudio: melody(store) }),
    pages: [
      { picture: 'carpentry-saw', text: 'Hier wird gesägt.' },
      { picture: 'nut-and-bolt', text: 'Hier wird geschraubt.', interval: 2 },
      { picture: 'package', text: 'Hier wird gepackt.' },
    ],
  },
  {
    name: 'Überraschung',
    picture: 'wrapped-gift',
    settings: () => ({ randomPageOrder: true, showSingleRandomPage: true }),
    pages: ['sunflower', 'cat-face', 'balloon', 'doughnut'].map((name) => ({ picture: name, text: 'Das ist für dich!' })),
  },
  {
    name: 'Was ist heute?',
    picture: 'spiral-calendar',
    pages: [
      { picture: 'hammer-and-wrench', text: 'Heute ist Arbeitstag.', displayTime: 'EVERY:MO,TU,WE,TH,FR' },
      { picture: 'beach-with-umbrella', text: 'Heute ist Wochenende.', displayTime: 'EVERY:SA,SU' },
    ],
  },
  {
    name: 'Alte Nachrichten',
    picture: 'newspaper',
    pages: [{ text: 'Am Freitag ist Sommerfest.', displayTime: 'UNTIL:2020-07-01' }],
  },
];

/**
 * Passed as the maker of the new grid and its panels.
 */
const maker: Asker = { id: '', name: 'Dadez Beispiel', roles: ['Administrator'], groups: [] };

/** Fills the board behind the tile "Arbeit". */
export function fillPlayerPages(store: Store): void {
  const boards = new Boards(store);
  // Matches the visible name, so renaming the tile on the home board makes this throw.
  const tile = boards.panels.where('parentGridId', knownGrids.home).find(({ name }) => name === 'Arbeit');
  if (!tile) throw new Error('There is no tile for the pages');
  const { id: parentGridId } = boards.grids.put(newGrid(boards.grids.nextId(), 2, 3, maker));
  // Only the navigation target of the tile changes; the grid is stored before it because its id is
  // needed here.
  boards.panels.put({ ...tile, navigationGridId: parentGridId });
  panels.forEach(({ name, picture: face, settings, pages }, index) => {
    // Places run row by row through two rows of three: index 4 gets row 1, column 1. The six
    // panels fill the grid exactly, so a seventh would land in row 2 and needs a larger grid
    // above.
    const place = { parentGridId, row: Math.floor(index / 3), column: index % 3 };
    const panel = newPanel({ ...place, id: boards.panels.nextId() }, maker);
    // Pages are stored under the id of their panel and numbered from 1, while the list index
    // starts at 0.
    boards.pages.put({ id: panel.id, pages: storePages(store, pages.map((page, order) => toPage(store, order + 1, page))) });
    // The face is a single page made of the panel's picture and name, and it is kept in the panel
    // itself, apart from the pages to be played. Settings of the example are laid over the
    // defaults, so each one names just what differs.
    boards.panels.put({
      ...panel,
      name,
      hasPageContent: true,
      settings: { ...newPanelSettings, ...settings?.(store) },
      panelContentDescriptors: storePages(store, [toPage(store, 1, { picture: face, text: name })]),
    });
  });
}

/**
 * What remains in times is interval and displayTime; they go unchanged into the request, and a
 * page without them adds neither.
 */
function toPage(store: Store, order: number, { picture: name, text, spoken = [], content, ...times }: Page): ContentDescriptorRequest {
  const style = { bold: false, italic: false, underline: false, fontFamily: 'Roboto, sans-serif', scale: 1, color: '#000000' };
  // Each sort of content starts as a list, empty where the page has none. The spread of content
  // has to stay last, or the empty lists would wipe out what it brings.
  const whole = {
    pictureContents: name ? [{ file: picture(store, name), style: { scaleType: 2, size: 100 } }] : [],
    textContents: text ? [{ text, position: 'Bottom', style }] : [],
    audioContents: spoken.map((words) => sound(store, words)),
    pictureWithContents: [],
    videoContents: [],
    pdfContents: [],
    webContents: [],
    gameContents: [],
    youTubeContents: [],
    ...content?.(store),
  };
  // One cell between the first and second grid lines, which is the whole of a page with one column
  // and one row.
  const cells = [{ columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content: whole }];
  return { order, hasSignificantChanges: false, layoutContent: { columnTemplate: '1fr', rowTemplate: '1fr', cells }, ...times };
}

function sound(store: Store, text: string): AudioContentRecord {
  return { file: speech(store, text), volume: 1, startsAt: 0, transcriptionData: { text, speed: 1, voice: 'de-DE-ConradNeural' } };
}

/** Things to tick, and a place to write. */
function checklist(store: Store): Partial<CompositionContentRequest> {
  const paper = '<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="800"><rect width="1200" height="800" rx="24" fill="#fff6dc"/></svg>';
  const style = { fontFamily: 'Roboto, sans-serif', color: '#000000', scale: 0.9 };
  const done = ['Jacke aufgehängt', 'Werkzeug geholt', 'Tisch aufgeräumt'];
  // The boxes start at y 8, 26 and 44 and are 12 high, so the last ends at 56 and the writing
  // field can begin at 64. A fourth item would start at 62 and run into that field.
  return {
    pictureWithContents: [
      {
        pictureContent: { file: addFile(store, 'pictures', 'Zettel.svg', Buffer.from(paper), exampleFileId('paper')).id, style: { scaleType: 2, size: 100 } },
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

/** A quiet tune in one voice; gives the id of its audio content. */
function melody(store: Store): number {
  // Samples per second. The header below and the length of each note both follow from it.
  const rate = 8000;
  // Frequencies in hertz, one second each, so the tune lasts eight seconds.
  const notes = [262, 330, 392, 330, 294, 349, 440, 349];
  const samples = Int16Array.from({ length: notes.length * rate }, (_, index) => {
    // Seconds since the present note began; it returns to 0 with each note. Sample 12,000 is half
    // a second into the second note, 330 Hz.
    const time = (index % rate) / rate;
    // The peak of 6000 stays well inside the 16-bit limit of 32,767. The last factor lets a note
    // fade to about 5 percent by its end, which softens the change to the next one.
    return 6000 * Math.sin(2 * Math.PI * notes[Math.floor(index / rate)] * time) * Math.exp(-3 * time);
  });
  // A plain WAV header takes 44 bytes, with its numbers in little-endian order. The offsets are
  // fixed by the format, so the writes below must keep them.
  const header = Buffer.alloc(44);
  header.write('RIFF', 0);
  // The size that follows "RIFF" leaves out the first eight bytes: 36 of the header plus 128,000
  // of sound make 128,036.
  header.writeUInt32LE(36 + samples.byteLength, 4);
  header.write('WAVEfmt ', 8);
  // Length of the format block, followed by 1 for uncompressed PCM and 1 for a single channel.
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(rate, 24);
  // Bytes per second: 8,000 samples of two bytes are 16,000. The next two fields, bytes per sample
  // frame and bits per sample, must agree with this and with Int16Array.
  header.writeUInt32LE(rate * 2, 28);
  header.writeUInt16LE(2, 32);
  header.writeUInt16LE(16, 34);
  header.write('data', 36);
  header.writeUInt32LE(samples.byteLength, 40);
  const file = addFile(store, 'audios', 'Melodie.wav', Buffer.concat([header, Buffer.from(samples.buffer)]), exampleFileId('melody'));
  const audios = store.records<{ id: number; content: AudioContentRecord }>('audio contents');
  // The file is wrapped in an audio content record of its own, at volume 0.4, and the id of that
  // record is what the panel's backgroundAudio receives.
  return audios.put({ id: audios.nextId(), content: { file: file.id, volume: 0.4, startsAt: 0 } }).id;
}
