/*
 * Tests the plain functions and the geometry behind the media pool's contents, without rendering a
 * component. Small builders make files and folders from ids, so that a case can hold several
 * records of the same entry.
 */
import { MediaPoolDirectory, type MediaPoolEntry, MediaPoolFile, nameOf } from '../../model/media-pool/media-pool-entry';
import { infoText, questionFor } from './entry-texts';
import { areTouching, GridGeometry } from './grid-geometry';
import { addEntries, liesWithin, recordsOf, removeEntries } from './loaded-folders';

const file = (id: number, size = 1024) => new MediaPoolFile(id, '', `${id}.png`, 'picture', size, false);
/**
 * Sorts the mixed entries into the two lists that a folder keeps.
 */
const folder = (id: number, ...entries: MediaPoolEntry[]) =>
  new MediaPoolDirectory(
    id,
    `Ordner ${id}`,
    entries.filter((entry) => entry instanceof MediaPoolDirectory),
    entries.filter((entry) => entry instanceof MediaPoolFile),
    true,
    false,
    0,
  );
const contentsOf = ({ directories, files }: MediaPoolDirectory) => [...directories, ...files].map(nameOf);

describe('what happens to an entry', () => {
  it('happens to its records in the tree and in what a search has found', () => {
    // Two separate records of the same folder, as a search would make one beside the tree's.
    const [inTree, found] = [folder(2, file(1), file(2)), folder(2, file(1), file(2))];
    const loaded = [folder(1, inTree, file(1)), folder(1, found)];
    // A folder may have the same id as a file.
    removeEntries(loaded, [file(1)]);
    expect([contentsOf(loaded[0]), contentsOf(inTree), contentsOf(found)]).toEqual([['Ordner 2'], ['2.png'], ['2.png']]);
    // The target is a third record, matched by its key and not by being the same object.
    addEntries(loaded, folder(2), [file(3), folder(4)]);
    expect([contentsOf(inTree), contentsOf(found)]).toEqual([
      ['Ordner 4', '2.png', '3.png'],
      ['Ordner 4', '2.png', '3.png'],
    ]);
    expect(recordsOf(loaded, folder(2))).toEqual([inTree, found]);
  });

  it('never puts a folder into itself', () => {
    const outer = folder(1, folder(2, folder(3)));
    // The moved folder itself and one two levels below it count; folder 4 doesn't, though a file
    // with that id is among the entries.
    expect([folder(1), folder(3), folder(4)].map((target) => liesWithin(target, [file(4), outer]))).toEqual([true, true, false]);
  });
});

describe('the places of many entries', () => {
  const geometry = new GridGeometry(600, 2000);

  it('fill the width and leave no entry out', () => {
    // With 16 pixels per rem a cell is at least 120 wide and its gap 16: (600 - 16) / 136 is about
    // 4.3, so four fit.
    expect(geometry.columns).toBe(4);
    expect(geometry.cellOf(3).right).toBeCloseTo(600 - 16);
    expect(geometry.cellOf(1999).bottom).toBeLessThan(geometry.height);
  });

  it('are drawn only around what is in sight', () => {
    // Rows are 136 high, so rows 100 up to 104 are in sight; three more on both sides give 97 up
    // to 107, the end not included.
    const { from, to } = geometry.drawn(13_600, 500);
    expect([from, to - from]).toEqual([97 * 4, 10 * 4]);
    expect(geometry.drawn(geometry.height, 500).to).toBe(2000);
  });

  it('are hit by a rectangle that touches them', () => {
    const { right, bottom } = geometry.cellOf(0);
    // The rectangle starts at the cell's lower right corner: sharing that one point is a hit, one
    // pixel further right isn't.
    const hit = (left: number) => areTouching(geometry.cellOf(0), { left, top: bottom, right: 600, bottom: 600 });
    expect([hit(right), hit(right + 1)]).toEqual([true, false]);
  });
});

it('says what is selected and what waits to be pasted', () => {
  const text = (selected: MediaPoolEntry[], waiting: MediaPoolEntry[] = []) => infoText(selected, waiting, 'move', (bytes) => `${bytes} B`);
  expect(text([file(1)])).toBe('1 Element ausgewählt (1024 B)');
  expect(text([file(1), folder(2)])).toBe('2 Elemente ausgewählt');
  // The leading space remains when nothing is selected.
  expect(text([], [file(1), file(2)])).toBe(' (2 Elemente in der Zwischenablage [Verschieben])');
});

it('names what is about to be lost', () => {
  expect(questionFor('deleteForGood', [folder(1)])).toEqual({
    caption: 'Ordner löschen',
    description:
      'Möchten Sie den Ordner "Ordner 1" inklusive dessen Inhalte wirklich permanent löschen?\nDer Vorgang kann nicht rückgängig gemacht werden.',
  });
  expect(questionFor('delete', [file(1)]).description).toBe('Möchten Sie die Datei "1.png" wirklich löschen?');
  expect(questionFor('restore', [file(1), folder(1)])).toEqual({
    caption: 'Elemente wiederherstellen',
    description: 'Möchten Sie die ausgewählten Elemente wirklich wiederherstellen?',
  });
});
