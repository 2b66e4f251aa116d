/**
 * `npm run bench [part …]`: prints how long the things take that people wait for, all or only these parts. It measures and
 * judges nothing.
 */
import { ensureReady } from './build.mjs';
import { ensureInstalled, fail } from './support.mjs';

const parts = {
  mapping: measureBoardMapping,
  boards: measureBoards,
  'slow-boards': measureBoardsSlowed,
  photos: measurePhotos,
  'media-pool': measureMediaPool,
  canvas: measureCanvas,
  organisation: measureLargeOrganisation,
  memory: measureMemory,
};

const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !(name in parts));
if (unknown.length) fail(`There is no part "${unknown.join('", "')}", only ${Object.keys(parts).join(', ')}.`);

ensureInstalled();
// Runs the application's own TypeScript; it is there only once the packages are installed.
const { tsImport } = await import('tsx/esm/api');
const load = (path) => tsImport(path, import.meta.url);
const application = await load('../e2e/bench/measurements.ts');
await ensureReady();

for (const name of wanted.length ? wanted : Object.keys(parts)) {
  console.log(`\n${name}`);
  const start = performance.now();
  try {
    await parts[name]();
    console.log(`(measured in ${Math.round((performance.now() - start) / 1000)} s)`);
  } catch (error) {
    console.error('This could not be measured:', error); // the other parts still can
    process.exitCode = 1;
  }
}

/** Every touch that leads to another board turns its whole answer into models first. */
async function measureBoardMapping() {
  const { fromGridDto } = await load('../app/model/mappers/grid.mapper.ts');
  const answer = JSON.stringify(boardOf(400));
  const prefixes = ['pictures', 'videos', 'pdfs', 'htmls'].map((kind) => `https://example.org/files/${kind}/`);
  const times = [];
  for (let run = 0; run < 51; run++) {
    const record = JSON.parse(answer);
    const start = performance.now();
    fromGridDto(record, ...prefixes, undefined);
    times.push(performance.now() - start);
  }
  print('map a board of 400 panels', median(times));
}

/** As somebody sees it who uses boards all day. */
async function measureBoards() {
  await measureBoardTimes({ runs: 7, slowdown: 1 }, { start: 400, firstTouch: 70, nextTouch: 45, largeBoard: 200 });
}

/** With a processor that is four times slower. */
async function measureBoardsSlowed() {
  await measureBoardTimes({ runs: 3, slowdown: 4 }, { start: 1400, firstTouch: 300, nextTouch: 180, largeBoard: 1500 });
}

async function measureBoardTimes({ runs, slowdown }, goals) {
  const { startSize, start, firstTouch, nextTouch, largeBoard } = await application.measureBoards(runs, slowdown);
  print('start: to the home board of 30 tiles', startSize, 'KB', 250);
  print('start: to the home board of 30 tiles', start, 'ms', goals.start);
  print('from lifting the finger to the next board, first time', firstTouch, 'ms', goals.firstTouch);
  print('from lifting the finger to the next board, again', nextTouch, 'ms', goals.nextTouch);
  print('from lifting the finger to 200 tiles', largeBoard, 'ms', goals.largeBoard);
}

/** As phones make them, chosen in the media pool. */
async function measurePhotos() {
  const { size, time } = await application.measurePhotoBoard();
  print('a board of 30 photos from the media pool', size, 'MB', 15);
  print('until it stands', time, 'ms');
}

/** As staff see it who have never tidied up. */
async function measureMediaPool() {
  const { folder, scrolling, upload, uploading } = await application.measureMediaPool();
  print('2,000 files after their answer', folder, 'ms', 1000);
  print('longest frame while scrolling there', scrolling, 'ms', 50);
  print('upload of 20 photos of 5 MB', upload);
  print('longest frame meanwhile', uploading);
}

/** The page editor, with a photo that has sixty boxes. */
async function measureCanvas() {
  const { dragging, pageChange } = await application.measureCanvas();
  print('longest frame while a box is dragged', dragging, 'ms', 17);
  print('page editor: to a page of 60 boxes', pageChange, 'ms', 100);
}

/** Where staff choose from 9,000 tiles and 2,000 participants. */
async function measureLargeOrganisation() {
  const { treeSearch, openFilter, tickAll } = await application.measureLargeOrganisation();
  print('longest frame: search among 9,000 tiles', treeSearch, 'ms', 200);
  print('opening a list of 2,000 participants', openFilter, 'ms', 200);
  print('ticking them all', tickAll, 'ms', 200);
}

/** Whether it grows while the same is done again and again. All at once: it takes its time, which doesn't count here. */
async function measureMemory() {
  const report = async (what, growth) => print(`heap growth ${what}`, await growth, '%');
  await Promise.all([
    report('from page 20 to 50 in the page editor', application.measurePageMemory()),
    report('from visit 20 to 50 of the page editor', application.measureVisitMemory()),
    report('from change 50 to 500 of the board', application.measureBoardMemory()),
  ]);
}

function boardOf(panelCount) {
  const columns = 20;
  const panel = (id) => ({
    id,
    row: Math.floor(id / columns),
    column: id % columns,
    panelContentDescriptors: [tile(id)],
    hasPageContent: id % 2 === 0,
    navigationGridId: id % 3 === 0 ? id + 1000 : null,
    hasLinkedPanelPageContent: false,
    name: `Taste ${id}`,
    settings: { isAutomaticName: true, backgroundColor: { normal: '#3eaaffff', hover: '#51affcff', down: '#2197ffff' } },
    clickStatistics: { clickCountSelf: id, clickCountTotal: id, clickCountViaLinkOverview: {} },
  });
  return {
    id: 1,
    rows: panelCount / columns,
    columns,
    editingRows: 0,
    editingColumns: 0,
    panels: Array.from({ length: panelCount }, (_, id) => panel(id)),
    gridAccessibilitySettings: { readingDirection: 'RowByRow', readRowInformation: false, readColumnInformation: false },
    learningPathAllocations: [],
    gridViewEntries: [],
  };
}

/** A picture, a name and a sound, as most tiles have them. */
function tile(id) {
  const style = { bold: false, italic: false, underline: false, fontFamily: 'Arial, sans-serif', scale: 1, color: 'black' };
  const content = {
    id,
    pictureContents: [{ file: `picture-${id}`, style: { scaleType: 2, size: 100 } }],
    textContents: [{ text: `Taste ${id}`, position: 'Bottom', style }],
    audioContents: [
      { file: `sound-${id}`, volume: 1, startsAt: 0, transcriptionData: { text: `Taste ${id}`, speed: 1, voice: 'de-DE-ConradNeural' } },
    ],
    pictureWithContents: [],
    videoContents: [],
    pdfContents: [],
    webContents: [],
    gameContents: [],
    listContents: [],
    youTubeContents: [],
  };
  const cell = { id, columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content };
  return { order: 1, layoutContent: { id, columnTemplate: '1fr', rowTemplate: '1fr', cells: [cell] } };
}

function median(values) {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];
}

function print(what, value, unit = 'ms', goal) {
  console.log(`${what.padEnd(52)} ${value.toFixed(2).padStart(8)} ${unit}${goal ? `   (goal: under ${goal})` : ''}`);
}
