/*
 * Checks selection and removal together on a real Konva stage, and the copied page apart from
 * them. Before each canvas test one cell is filled with a picture, three boxes on it and a text,
 * each drawn as a plain rectangle whose stroke shows whether it is marked. Clicks are imitated by
 * setting the transformer's nodes and then calling the selection service, which reads them. The
 * last test needs no canvas: it follows the addresses of local files through copying and release.
 */
import { TestBed } from '@angular/core/testing';
import Konva from 'konva';
import { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import { createEditorPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { fakeServices } from '../../testing/core-service';
import { fakeCanvas } from '../../testing/fake-canvas';
import { replaceMembers } from '../../testing/replace-members';
import { createAudio } from '../../editing/content-kinds/audio/audio-kind';
import { createBoxedAudio } from '../../editing/content-kinds/boxed-audio/boxed-audio-kind';
import { createCheckbox } from '../../editing/content-kinds/checkbox/checkbox-kind';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import { createText } from '../../editing/content-kinds/text/text-kind';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { LocalFiles } from '../../editing/media/local-files';
import { addContent } from '../../model/editor/add-content';
import { ContentManagementService } from './content-management.service';
import { EditorSelectionService } from './editor-selection.service';

describe('contents on the canvas', () => {
  // Shared by all tests of this block; only the contents of its cell are made anew each time.
  const page = createEditorPage();
  const [cell] = page.layout.cells;
  let canvas: CanvasEditorState;
  let picture: EditorContent<'PictureContent'>;
  let boxes: EditorContent[];
  let text: EditorContent;
  let selection: EditorSelectionService;

  const draw = (content: EditorContent, color: string) => {
    const shape = new Konva.Rect({ id: content.id, stroke: color, width: 10, height: 10 });
    // A box is a group whose first child is its frame, which is where the selection service looks
    // for the shape to mark. The id sits on the rectangle, not on the group.
    content.konvaNode = content.parentContent ? new Konva.Group().add(shape) : shape;
    canvas.layer.add(content.konvaNode as Konva.Shape);
    return shape;
  };
  const frameOf = ({ id }: EditorContent) => canvas.stage.findOne<Konva.Rect>(`#${id}`)!;
  const click = (content: EditorContent, withControl = false) => {
    // The service takes the last node of the transformer as the one clicked, so the handles have
    // to be set before it is called.
    canvas.transformer!.nodes([frameOf(content)]);
    selection.selectElement(canvas, page, !withControl);
  };

  beforeEach(() => {
    fakeCanvas();
    fakeServices();
    selection = TestBed.inject(EditorSelectionService);
    const layer = new Konva.Layer();
    const stage = new Konva.Stage({ container: document.createElement('div'), width: 100, height: 100 }).add(layer);
    const transformer = new Konva.Transformer();
    layer.add(transformer);
    canvas = new CanvasEditorState(stage, layer, [], transformer);
    cell.contents = [];
    picture = addContent(page, 0, 'PictureContent', createPicture('a'));
    boxes = [
      addContent(page, 0, 'BoxedAudioContent', createBoxedAudio('b'), { parentContent: picture }),
      addContent(page, 0, 'BoxedAudioContent', createBoxedAudio('c'), { parentContent: picture }),
      addContent(page, 0, 'CheckboxContent', createCheckbox(), { parentContent: picture }),
    ];
    text = addContent(page, 0, 'TextContent', createText());
    // The cell lists boxes beside their picture, so this one loop draws all five contents.
    for (const content of cell.contents) draw(content, 'blue');
  });

  afterEach(() => canvas.stage.destroy());

  it('are selected by clicks, one or several, and marked as long as they are', () => {
    const types: string[] = [];
    // The subject gives its present value at once, so the first entry comes from the empty
    // selection, before any click.
    selection.changeSelectedContents$.subscribe((contents) => types.push(selection.calculateMultiSelectionType(contents)));
    click(boxes[0]);
    click(boxes[1], true);
    // Neither a second click on a selected box nor one on a text, which can't be selected with
    // others, changes the selection or tells the subscribers.
    click(boxes[1], true);
    click(text, true);
    expect(selection.selectedContents).toEqual(boxes.slice(0, 2));
    click(boxes[2], true);
    // In turn: empty at the start, emptied by the plain click, one sound, two sounds, and two
    // sounds with a checkbox. Only the fourth can be merged.
    expect(types).toEqual(['none', 'none', 'none', 'boxed-audio', 'none']);
    expect(boxes.map((box) => frameOf(box).stroke())).toEqual(['red', 'red', 'red']);

    click(picture);
    expect(selection.selectedContents).toEqual([picture]);
    expect([frameOf(boxes[0]).stroke(), frameOf(picture).stroke()]).toEqual(['blue', 'red']);
  });

  it('go with their boxes, from the page, the canvas, its handles and the selection', () => {
    const management = TestBed.inject(ContentManagementService);
    click(boxes[2]);
    management.removeContent(page, boxes[2], canvas);
    // Of five contents four are left, and of three boxes two.
    expect([cell.contents.length, picture.childrenContents.length, selection.selectedContents]).toEqual([4, 2, []]);
    expect(canvas.transformer!.nodes()).toEqual([]);

    // The picture holds this very record, but it is no boxed picture, so the search finds nothing
    // and the picture stays.
    management.removeBoxedPictureByPicture(page, picture.content, 0);
    expect(cell.contents).toContain(picture);
    management.removeBoxedAudioByAudio(page, (boxes[1] as EditorContent<'BoxedAudioContent'>).content.audioContent!, 0);
    expect(picture.childrenContents).toEqual([boxes[0]]);

    management.removeContent(page, picture, canvas);
    expect(cell.contents).toEqual([text]);
    // Frames of boxes lie in groups and the transformer brings rectangles of its own as handles,
    // so only those directly on the layer are counted. The text's is the one left.
    expect(canvas.stage.find('Rect').filter(({ parent }) => parent === canvas.layer).length).toBe(1);
  });

  it('leave the name of a survey to others when that goes, not before', () => {
    const [management, surveys] = [TestBed.inject(ContentManagementService), TestBed.inject(SurveyService)];
    const link = { surveyId: 7, name: 'Montag' };
    const survey = addContent(page, 0, 'SurveyContent', link);
    surveys.existingLinks = [link];
    // A content of another type must leave the list of links alone; only the survey's own removal
    // empties it.
    management.removeContent(page, text);
    expect(surveys.existingLinks).toEqual([link]);
    management.removeContent(page, survey as EditorContent);
    expect(surveys.existingLinks).toEqual([]);
  });
});

it('keeps the new files of a copied page when its editor closes, and no others', async () => {
  fakeServices();
  const localFiles = TestBed.inject(LocalFiles);
  const selection = TestBed.inject(EditorSelectionService);
  const freed = vi.fn();
  // Addresses follow the file names, giving "blob:a" and "blob:b", so the assertion below can tell
  // which one was freed.
  replaceMembers(URL, { createObjectURL: (file: File) => `blob:${file.name}`, revokeObjectURL: freed });
  const [kept, other] = ['a', 'b'].map((name) => localFiles.addressOf(new File([name], name)));
  const page = createEditorPage();
  const sound = addContent(page, 0, 'AudioContent', createAudio(kept));
  page.layout.cells[0].setFile(sound, new File(['a'], 'a.mp3'));
  // Has to be awaited before the second sound is added: the copy then holds the first address
  // alone.
  await selection.copyPage(page, 2);
  addContent(page, 0, 'AudioContent', createAudio(other));

  localFiles.release(selection.copiedContentPage);
  // The copied page still refers to the first address, so only the second is revoked, and just
  // once.
  expect(freed.mock.calls).toEqual([[other]]);
  // The copy keeps the ids of its contents, so the file is found under the id of the original
  // sound.
  expect(selection.copiedContentPage?.layout.cells[0].newFiles[sound.id].file.name).toBe('a.mp3');
});
