/*
 * Tests the changing of text styles and voices across panels. Both functions work on the contents
 * in place and mark them as changed, so the tests look into the same object afterwards; for voices
 * they also check the returned jobs.
 */
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import { type BulkContents, changeTexts, changeVoices } from './bulk-changes';

/**
 * Wraps one content in the least that the functions walk through: one request with one cell.
 */
function contents(content: unknown): BulkContents {
  const requests = [{ layoutContent: { cells: [{ content }] } }] as unknown as ContentDescriptorRequest[];
  return { id: 7, parentGridId: 1, name: 'Taste', requests, changes: false };
}

describe('changing several panels together', () => {
  const template = { bold: true, italic: false, underline: false, position: 'Top', color: '#ff0000', fontFamily: 'Lexend', scale: 2 };

  it('takes over only the parts of the text style that are switched on', () => {
    const style = { bold: false, italic: true, underline: true, fontFamily: 'Roboto', scale: 1, color: '#000000' };
    const tile = contents({ textContents: [{ text: 'Hallo', position: 'Bottom', style }] });
    // Colour, font and position keep their old values although the template names others.
    changeTexts(tile, template, { style: true, position: false, color: false, font: false, size: true });
    expect(tile.requests[0].layoutContent.cells[0].content.textContents).toEqual([
      {
        text: 'Hallo',
        position: 'Bottom',
        style: { bold: true, italic: false, underline: false, fontFamily: 'Roboto', scale: 2, color: '#000000' },
      },
    ]);
    // With all switches on but no text to change, the panel must not be marked for saving.
    const empty = contents({ textContents: [] });
    changeTexts(empty, template, { style: true, position: true, color: true, font: true, size: true });
    expect([tile.changes, empty.changes]).toEqual([true, false]);
  });

  it('has speech spoken anew where voice or speed differ, and leaves recordings alone', () => {
    const spoken = (text: string, voice: string) => ({ file: text, volume: 1, startsAt: 0, transcriptionData: { text, speed: 1, voice } });
    const recording = { file: 'recorded', volume: 1, startsAt: 0 };
    // One text with another voice, one that already has the wanted voice, and one recording
    // without transcription data.
    const tile = contents({ audioContents: [spoken('Hallo', 'Conrad'), spoken('Tschüs', 'Katja'), recording], textContents: [] });
    const [job, ...others] = changeVoices(tile, { voice: 'Katja', speed: 2 }, { voice: true, speed: false });
    // The speed stays 1 although the template says 2, because its switch is off.
    expect(job.request).toEqual({ text: 'Hallo', speed: 1, voice: 'Katja' });
    expect(others).toEqual([]);
    const files = tile.requests[0].layoutContent.cells[0].content.audioContents.map(({ file }) => file);
    // The placeholder stands in the contents until the new file's id is known, so it must equal
    // that of the job.
    expect(files).toEqual([job.placeholder, 'Tschüs', 'recorded']);
    // After the first call both spoken texts have Katja at speed 1, so the same wish yields no
    // second job.
    expect(changeVoices(tile, { voice: 'Katja', speed: 1 }, { voice: true, speed: true })).toEqual([]);
  });
});
