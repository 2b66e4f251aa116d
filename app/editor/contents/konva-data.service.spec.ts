/*
 * Puts new contents on a page without a canvas, so what is checked is the data: ids, noted files,
 * places, play order and style. One service adds single contents; the other turns texts and fields
 * recognised on PDF pages into boxes, with speech from a fake that answers at once, fails on one
 * word, or waits for the test. Each test starts from its own page. The picture has to be added
 * before its boxes, which attach themselves to the main picture of the cell.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import { TtsService } from '../../core/media/sound/tts.service';
import { createEditorPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { DefaultBoxedContentStyle } from '../../model/options/default-boxed-content-style';
import { fakeServices } from '../../testing/core-service';
import { fakeCanvas } from '../../testing/fake-canvas';
import { replaceMembers } from '../../testing/replace-members';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import { boxesInOrder, numberBoxes } from '../properties/play-order';
import { BoxedContentService } from './boxed-content.service';
import { KonvaDataService } from './konva-data.service';

describe('new contents', () => {
  const file = new File(['a'], 'a.mp3');
  const setUp = () => {
    fakeCanvas();
    replaceMembers(URL, { createObjectURL: () => 'blob:1', revokeObjectURL: () => undefined });
    // Answers synchronously, so a whole run is over when subscribe returns and the tests need not
    // wait. One word fails on purpose.
    const createTTSAudio = vi.fn(({ text }: { text: string }) =>
      text === 'unsagbar' ? throwError(() => new Error()) : of(new Blob([text])),
    );
    // A text needs at least one word character, so the lone dash further down counts as one that
    // can't be spoken.
    const ttsService = { createTTSAudio, isValidText: (text: string) => /\w/.test(text), getFileName: (text: string) => `${text}.mp3` };
    fakeServices([{ provide: TtsService, useValue: ttsService }]);
    // Starting at 7 shows that ids come from the page's counter and not from the number of its
    // contents.
    const page = { ...createEditorPage(), nextContentId: 7 };
    return { page, cell: page.layout.cells[0], data: TestBed.inject(KonvaDataService), boxes: TestBed.inject(BoxedContentService) };
  };
  // Boxes that aren't played, such as checkboxes, have no order and show up as undefined.
  const orders = ({ childrenContents }: EditorContent) =>
    childrenContents.map(({ content }) => ('order' in content ? content.order : undefined));

  it('take the next id of their page, under which their file is noted', () => {
    const { page, cell, data } = setUp();
    data.addPictureFile(file, page, undefined, 0);
    data.addVideoFile({ fileId: 'm5', filename: 'b.mp4' }, page, undefined, 0);
    data.addText(page, undefined, 'page', 0);
    expect(cell.contents.map(({ id, type }) => `${id} ${type}`)).toEqual(['7 PictureContent', '8 VideoContent', '9 TextContent']);
    // A file from this machine is noted as new, with the file itself; one that is stored already
    // is noted for cloning, with its id and name.
    expect([cell.newFiles, cell.cloneFiles]).toEqual([
      { 7: { type: 'PictureContent', file } },
      { 8: { type: 'VideoContent', fileId: 'm5', filename: 'b.mp4' } },
    ]);
    expect([cell.mainPicture?.content.file, cell.mainVideo?.content.manifestFile]).toEqual(['blob:1', 'm5']);
  });

  it('lie on the picture as boxes, behind those that are there', () => {
    const { page, cell, data } = setUp();
    const picture = data.add('PictureContent', createPicture('a'), page, undefined, 0);
    data.addFileAsBoxedContent(file, page, undefined, 0, 'BoxedAudioContent');
    data.addFileAsBoxedContent(file, page, undefined, 0, 'BoxedVideoContent', {
      videoSize: { width: 1, height: 1, aspectRatio: 1 },
    });
    // A given order is taken as it is, even though the sound already has 1; the two before it were
    // counted on to 1 and 2.
    data.addFileAsBoxedContent(file, page, undefined, 0, 'BoxedPictureContent', { order: 1 });
    data.addCheckboxContent(page, undefined, 0);
    expect(orders(picture as EditorContent)).toEqual([1, 2, 1, undefined]);
    expect(cell.contents.length).toBe(5);
    // The picture isn't drawn, so the video takes the fallback size: height 20, and width 20 times
    // 1 divided by 16/9, which is 11.25.
    expect(cell.contents[2].content).toMatchObject({ location: { width: 11.25, height: 20 } });
  });

  it('are made of what was found on PDF pages: spoken in the order of the page, without what can’t be said', () => {
    const { page, cell, data, boxes } = setUp();
    const picture = data.add('PictureContent', createPicture('a'), page, undefined, 0) as EditorContent;
    const place = { left: 10, top: 20, right: 110, bottom: 70 };
    const texts = ['eins', 'zwei', '–', 'vier'].map((text) => ({ text, ...place }));
    const recognition = {
      pageIndex: 0,
      pageWidth: 1000,
      pageHeight: 500,
      fullText: '',
      boxes: texts,
      inputBoxes: [place],
      checkBoxBoxes: [],
    };
    const settings = {
      enableTextBoxes: true,
      enableInputBoxes: true,
      enableCheckboxBoxes: true,
      settings: { speed: 1, selectedVoice: 'Katja' },
    };
    const progress: string[] = [];
    boxes.textToSpeechProgress$.subscribe(({ finished, total }) => progress.push(`${finished}/${total}`));
    boxes.addBoxesToKonva([{ page, recognition }], settings, () => undefined).subscribe();
    // The input box comes first and has no order. Spoken texts keep their place among all texts,
    // so leaving out the third makes a gap between 2 and 4.
    expect(orders(picture)).toEqual([undefined, 1, 2, 4]);
    // Pixels become percent of the page: 10 of 1000 is 1, 20 of 500 is 4, the width of 100 gives
    // 10 and the height of 50 gives 10.
    expect(picture.childrenContents[0].content).toMatchObject({ placeholder: '', location: { x: 1, y: 4, width: 10, height: 10 } });
    // The frame of a spoken text is two pixels larger on each side: 8 of 1000 is 0.8, 18 of 500 is
    // 3.6, 104 of 1000 is 10.4 and 54 of 500 is 10.8. Floating point may miss 3.6 by a hair, hence
    // the tolerance.
    expect(picture.childrenContents[1].content).toMatchObject({
      audioContent: { transcriptionData: { text: 'eins', speed: 1, voice: 'Katja' } },
      location: { x: 0.8, y: expect.closeTo(3.6), width: 10.4, height: 10.8 },
    });
    expect(cell.newFiles[picture.childrenContents[1].id].file.name).toBe('eins.mp3');
    // The first entry is the state at rest on subscribing. The text that can't be spoken counts as
    // a step too, so four are reached before it goes back to rest.
    expect(progress).toEqual(['0/0', '1/4', '2/4', '3/4', '4/4', '0/0']);

    // A failed speech must reach the subscriber as one error and still put the progress back to
    // rest, or it would look as if work went on.
    const failing = { ...recognition, boxes: [{ text: 'unsagbar', ...place }] };
    const error = vi.fn();
    boxes.addBoxesToKonva([{ page, recognition: failing }], settings, () => undefined).subscribe({ error });
    expect([error.mock.calls.length, progress.at(-1)]).toEqual([1, '0/0']);
  });

  it('are played in the order of their texts, also when others were counted before they had all been spoken', () => {
    const { page, cell, data, boxes } = setUp();
    data.add('PictureContent', createPicture('a'), page, undefined, 0);
    data.addFileAsBoxedContent(file, page, undefined, 0, 'BoxedPictureContent');
    // With a subject for each text the test decides when each speech arrives. The keys keep their
    // order, so this is also the order of the texts on the page.
    const speeches: Record<string, Subject<Blob>> = { eins: new Subject(), zwei: new Subject(), drei: new Subject(), vier: new Subject() };
    vi.spyOn(TestBed.inject(TtsService), 'createTTSAudio').mockImplementation(({ text }) => speeches[text]);
    const texts = Object.keys(speeches).map((text) => ({ text, left: 10, top: 20, right: 110, bottom: 70 }));
    const recognition = { pageIndex: 0, pageWidth: 9, pageHeight: 9, fullText: '', boxes: texts, inputBoxes: [], checkBoxBoxes: [] };
    const settings = { enableTextBoxes: true, enableInputBoxes: false, enableCheckboxBoxes: false };
    boxes.addBoxesToKonva([{ page, recognition }], { ...settings, settings: { speed: 1, selectedVoice: '' } }, () => undefined).subscribe();
    for (const text of ['drei', 'vier', 'zwei', 'eins']) {
      speeches[text].next(new Blob([text]));
      speeches[text].complete();
      // Numbers the boxes anew when only the last two texts have been spoken. The orders of the
      // first two, which arrive afterwards, must still put them in front.
      if (text === 'vier') numberBoxes(boxesInOrder(page));
    }
    const names = boxesInOrder(page).map(({ id }) => cell.newFiles[id].file.name);
    // The boxed picture was there before the texts and stays ahead of them; the order of arrival,
    // beginning with the third text, leaves no trace.
    expect(names).toEqual(['a.mp3', 'eins.mp3', 'zwei.mp3', 'drei.mp3', 'vier.mp3']);
  });

  it('take this machine’s usual frame; one for the whole page goes to media only, to each its own', () => {
    const { page, cell, data, boxes } = setUp();
    data.add('PictureContent', createPicture('a'), page, undefined, 0);
    data.addFileAsBoxedContent(file, page, undefined, 0, 'BoxedAudioContent');
    data.addFileAsBoxedContent(file, page, undefined, 0, 'BoxedPictureContent');
    data.addCheckboxContent(page, undefined, 0);
    // The picture underneath is skipped. The cast only lets the style be read from all three; just
    // the first is a sound.
    const [, sound, picture, checkbox] = cell.contents as EditorContent<'BoxedAudioContent'>[];
    const style = { ...DefaultBoxedContentStyle, borderRadius: 12 };
    boxes.setBoxedContentStyleForContentPage(style, page);
    expect([sound, picture, checkbox].map(({ content }) => content.style?.borderRadius)).toEqual([12, 12, undefined]);
    // Each box needs a style object of its own, or changing the frame of one would change the
    // other's.
    expect(sound.content.style).not.toBe(picture.content.style);

    boxes.applyDefaultBoxedContentStyle(checkbox);
    // No usual frame has been set so far, so the box gets null instead of a style.
    expect(checkbox.content.style).toBeNull();
    boxes.setDefaultBoxedContentStyle(style);
    boxes.applyDefaultBoxedContentStyle(checkbox);
    expect(checkbox.content.style).toEqual(sound.content.style);
    // Broken JSON in the storage must not keep a box from being made.
    localStorage.setItem('defaultBoxedContentStyle', '{');
    expect(() => boxes.applyDefaultBoxedContentStyle(sound)).not.toThrow();
  });
});
