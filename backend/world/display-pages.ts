/*
 * Adds a tile called "Garten" to the board "Freizeit" and gives it five pages of mixed content,
 * from boxes on a drawing to a PDF and embedded sites. The builders nest: text goes into a cell,
 * cells into a page, and addPages stores the finished pages under the id of the new panel. Files
 * are stored while the pages are being built, because the page records refer to them. The board
 * has to be in the store before fillDisplayPages runs.
 */
import { readFileSync } from 'node:fs';
import type { CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest, LayoutCellRequest } from '../../app/model/mappers/records/content-descriptor.record';
import type { TextContentRecord } from '../../app/model/mappers/records/media.record';
import type { Asker } from '../access';
import { Boards, newPanel, newPanelSettings } from '../boards';
import { storePages } from '../contents';
import { addFile } from '../files';
import type { Store } from '../store';
import { exampleFileId, picture, speech, video } from './pictures';

/** Boards of the example world belong to nobody in particular. */
const maker: Asker = { id: '', name: 'Dadez Beispiel', roles: ['Administrator'], groups: [] };

/** A panel whose pages hold one of everything: boxes on a picture, a layout, a document, other sites. */
export function fillDisplayPages(store: Store): void {
  const boards = new Boards(store);
  const leisure = boards.panels.all().find(({ name }) => name === 'Freizeit');
  // The lookup takes the first panel of that name, so the boards must be filled earlier. A tile
  // with no board behind it counts as missing too, because that grid becomes the parent.
  if (!leisure?.navigationGridId) throw new Error('There is no board for the pages');
  addPages(store, { parentGridId: leisure.navigationGridId, row: 0, column: 2 }, 'Garten', pages(store));
}

/** Puts a tile with these pages onto a board; gives its id. */
export function addPages(
  store: Store,
  place: { parentGridId: number; row: number; column: number },
  name: string,
  pages: ContentDescriptorRequest[],
): number {
  const boards = new Boards(store);
  // The id is settled first because the stored pages and the panel record must share it.
  const panel = newPanel({ ...place, id: boards.panels.nextId() }, maker);
  boards.pages.put({ id: panel.id, pages: storePages(store, pages) });
  const face = cell({
    pictureContents: [{ file: picture(store, 'house-with-garden'), style: { scaleType: 2, size: 100 } }],
    textContents: [text(name, 'Bottom')],
  });
  // The defaults of newPanel are spread first so that the fields below win. The face of the tile
  // is stored as a page of its own, apart from the pages that open behind it.
  boards.panels.put({
    ...panel,
    name,
    hasPageContent: true,
    settings: newPanelSettings,
    panelContentDescriptors: storePages(store, [page(1, '1fr', '1fr', [face])]),
  });
  return panel.id;
}

function pages(store: Store): ContentDescriptorRequest[] {
  const restriction = { restrictionType: 'CurrentSite', whitelist: [] };
  // Found next to this module through import.meta.url, so the working directory doesn't matter. A
  // missing PDF makes readFileSync throw before any page is stored.
  const plan = addFile(store, 'pdfs', 'Speiseplan.pdf', readFileSync(new URL('speiseplan.pdf', import.meta.url)), exampleFileId('plan'));
  const greeting = addFile(
    store,
    'htmls',
    'Gruss.html',
    Buffer.from('<meta charset="utf-8"><body style="font: 2rem sans-serif; text-align: center"><h1>Hallo!</h1><p>Das hat jemand selbst geschrieben.</p>'),
    exampleFileId('greeting'),
  );
  // Areas count grid lines from 1, and a cell stops at its end line. On page 2, [1, 2, 1, 3] fills
  // the wide left column over both rows, while [2, 3, 1, 2] and [2, 3, 2, 3] split the narrow
  // right column into top and bottom.
  return [
    page(1, '1fr', '1fr', [cell({ pictureWithContents: [garden(store)] })]),
    page(2, '2fr 1fr', '1fr 1fr', [
      cell({ pictureContents: [{ file: picture(store, 'sunflower'), style: { scaleType: 2, size: 100 } }], textContents: [text('Die Sonnenblume', 'Top')] }, [1, 2, 1, 3]),
      cell({ textContents: [text('Sie wird bis zu drei Meter hoch.', 'Center')] }, [2, 3, 1, 2]),
      cell({ pictureContents: [{ file: picture(store, 'honeybee'), style: { scaleType: 1, size: 60 } }] }, [2, 3, 2, 3]),
    ]),
    page(3, '1fr', '1fr', [cell({ pdfContents: [{ file: plan.id }] })]),
    page(4, '1fr 1fr', '1fr', [
      cell({ webContents: [{ file: greeting.id, ...restriction }] }, [1, 2, 1, 2]),
      cell({ webContents: [{ url: '/sites/page.html', ...restriction }] }, [2, 3, 1, 2]),
    ]),
    page(5, '1fr', '1fr', [cell({ gameContents: [{ url: '/sites/game.html', name: 'Spiel' }] })]),
  ];
}

/** The boxes that a picture can have, on a garden. */
function garden(store: Store): CompositionContentRequest['pictureWithContents'][number] {
  // The same words are spoken and kept as the transcription, so text and sound can't drift apart.
  const said = (words: string) => ({
    file: speech(store, words),
    volume: 1,
    startsAt: 0,
    transcriptionData: { text: words, speed: 1, voice: 'de-DE-ConradNeural' },
  });
  const timing = { playWithPreviousSimultaneously: false, playAfterDelay: 0 };
  const picturing = (name: string) => ({ file: picture(store, name), style: { scaleType: 2, size: 100 } });
  const caption = { text: 'Gegossen', position: 2, style: { fontFamily: 'Roboto, sans-serif', color: '#000000', scale: 1 } };
  // Locations are percentages of the picture. The sun of the drawing sits at 1296 / 1600 = 81 %
  // across and 160 / 900 = 18 % down, and the audio box is centred on it: 74 + 14 / 2 = 81 and 6 +
  // 24 / 2 = 18. Whoever moves something in the drawing has to move its box too. The orders 1 to 6
  // run on across the lists.
  return {
    pictureContent: { file: addFile(store, 'pictures', 'Garten.svg', Buffer.from(scene), exampleFileId('garden')).id, style: { scaleType: 2, size: 100 } },
    boxedAudioContents: [{ order: 1, location: { x: 74, y: 6, width: 14, height: 24 }, audioContent: said('Die Sonne scheint.'), ...timing }],
    boxedPictureContents: [
      { order: 2, location: { x: 4, y: 56, width: 14, height: 25 }, scaling: 0.25, audioContent: said('Das ist ein Apfelbaum.'), pictureContent: picturing('deciduous-tree'), transparencyMode: false, ...timing },
      { order: 3, location: { x: 22, y: 62, width: 10, height: 18 }, scaling: 0.5, audioContent: null, pictureContent: picturing('tulip'), transparencyMode: false, ...timing },
    ],
    boxedVideoContents: [
      { order: 4, location: { x: 4, y: 8, width: 28, height: 28 }, videoContent: { manifestFile: video(store), volume: 1, startsAt: 0 }, transparencyMode: false, ...timing },
    ],
    boxedWebVideoContents: [
      {
        order: 5,
        location: { x: 38, y: 8, width: 30, height: 30 },
        webContent: { url: '/sites/sunrise.mp4', restrictionType: 'CurrentSite', whitelist: [] },
        autoFullscreen: false,
        transparencyMode: false,
        ...timing,
      },
    ],
    checkboxContents: [{ location: { x: 40, y: 70, width: 5, height: 9 }, caption }],
    inputboxContents: [{ location: { x: 62, y: 60, width: 32, height: 18 }, placeholder: 'Was wächst bei dir?' }],
    boxedLinkContents: [{ order: 6, location: { x: 62, y: 84, width: 32, height: 8 }, externalLink: '/sites/page.html', text: 'Mehr über Gärten' }],
  };
}

const scene = `<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="900" viewBox="0 0 1600 900">
<rect width="1600" height="900" fill="#bfe3f7"/><circle cx="1296" cy="160" r="80" fill="#fcd53f"/>
<path d="M0 520Q400 400 800 500T1600 470V900H0z" fill="#a8d672"/><path d="M0 700Q500 620 1000 690T1600 660V900H0z" fill="#86c250"/></svg>`;

export function text(words: string, position: string): TextContentRecord {
  const style = { bold: false, italic: false, underline: false, fontFamily: 'Roboto, sans-serif', scale: 1, color: '#000000' };
  return { text: words, position, style };
}

/** @param area the first and the last column line, then those of the rows */
export function cell(content: Partial<CompositionContentRequest>, [columnStart, columnEnd, rowStart, rowEnd] = [1, 2, 1, 2]): LayoutCellRequest {
  // Lists that the caller leaves out stay empty instead of missing. They are spread before the
  // given content, so a given list replaces its empty one; the other way round, every cell would
  // come out empty.
  const nothing = {
    pictureContents: [],
    textContents: [],
    audioContents: [],
    pictureWithContents: [],
    videoContents: [],
    pdfContents: [],
    webContents: [],
    gameContents: [],
    youTubeContents: [],
  };
  return { columnStart, columnEnd, rowStart, rowEnd, content: { ...nothing, ...content } };
}

export function page(order: number, columnTemplate: string, rowTemplate: string, cells: LayoutCellRequest[]): ContentDescriptorRequest {
  return { order, hasSignificantChanges: false, layoutContent: { columnTemplate, rowTemplate, cells } };
}
